// The line-up: who stands where, and what they are worth together.
#include "heroes.h"
#include "rules/battle/places.h"
#include "rules/common/constants.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/tech/qoTechTable.h"
#include "server/legion/legions.h"
#include "server/people/battles.h"
#include <algorithm>
#include <cmath>
#include <set>

// Keeps the line-up and works out what it adds to those who fight. Layout holds hero ids, 0 for
// nobody: cells 0 to 8 are the battlefield, 9 to 11 the supporting partners. The occupied battle
// cells form a shape whose technology gives points, and each partner gives a share of his fight
// value. weighFormation turns both into the line-up's own fight value from the FV stored with the
// heroes, so these must be weighed before it runs.
constexpr int battleCells = 9, allCells = 12;

static Value formation(Player& player) {
    Value own = player.own("Formation");
    // Whoever has no layout yet gets twelve empty cells, so callers can read any cell without a
    // check.
    if (!own["Layout"]) own.set("Layout", Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    return own;
}

static Start first([](Player& player) {
    player.own("Formation").set("Layout", Value::list({0, firstHero, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
});

// The level of a technology that works: 0 before the player has reached its own.
static int studied(Player& player, const qoTechRecord* tech) {
    // A null technology counts as level 0, so callers may pass on a lookup that found nothing.
    return tech && player.level() >= tech->unlockLvl ? player.list("TechList").find("TechId", tech->id)["Level"].num() : 0;
}

static int shapeOf(const Value& layout) {
    bool cells[battleCells];
    for (int cell = 0; cell < battleCells; cell++) cells[cell] = layout[cell].num() > 0;
    return getFormationId(cells);
}

static int worth(Player& player, int hero) {
    // An empty cell has the id 0 and is worth 0, as is a hero who isn't in the list.
    for (Value entry : player.data["HeroList"])
        if (hero && infoOf(entry)["TemplateId"].num() == hero) return infoOf(entry)["FV"].num();
    return 0;
}

static HeroAttributes shapeBonus(Player& player) {
    HeroAttributes points{};
    auto* shape = qoTechTable.find(shapeOf(formation(player)["Layout"]));
    // A level above 0 also means that `shape` was found, so it can be read here.
    if (int level = studied(player, shape))
        for (auto& attr : {shape->attr1, shape->attr2}) points.at(attr.type) += attr.at(level);
    return points;
}

static HeroAttributes partnerBonus(Player& player) {
    Value layout = formation(player)["Layout"];
    HeroAttributes points{};
    auto share = [&](EParterAttrType position) {
        auto* tech = qoTechTable.getParterTechRecord(position);
        int level = studied(player, tech);
        // Positions count from 1, so position 1 is cell 9. A partner worth 2000 gives 100 points
        // at a share of 0.05.
        double points = level ? worth(player, layout[battleCells - 1 + position].num()) * tech->attr1.at(level) : 0;
        // The small deduction keeps rounding errors from costing a point: 30.0000000001 stays 30,
        // while 30.2 becomes 31.
        return std::ceil(points - 1e-6);  // as his line-up tells him
    };
    points[EAttrType::PhysicAttack] = points[EAttrType::MagicAttack] = share(EParterAttrType::Attack);
    points[EAttrType::PhysicDefend] = points[EAttrType::MagicDefend] = share(EParterAttrType::Defend);
    points[EAttrType::HP] = share(EParterAttrType::HP);
    return points;
}

HeroAttributes server::formationBonus(Player& player) {
    HeroAttributes points = shapeBonus(player), partners = partnerBonus(player);
    for (size_t type = 0; type < points.size(); type++) points[type] += partners[type];
    return points;
}

int server::supportersOf(Player& player) {
    int count = 0;
    for (int cell = battleCells; cell < allCells; cell++) count += formation(player)["Layout"][cell].num() > 0;
    return count;
}

void server::describeBonus(Value wave, BonusKind kind, EAttrAdditionType addition, const HeroAttributes& bonus) {
    Value attrs = Value::list();
    for (int type = EAttrType::Force; type <= EAttrType::MaxNum; type++)
        if (bonus[type] > 0) attrs.add(Value::list({type, addition, bonus[type]}));
    // The list is made even if there is no bonus to put into it.
    if (!wave["BattleAttrList"]) wave.set("BattleAttrList", Value::list());
    if (attrs.size()) wave["BattleAttrList"].add({{"BattleAttrType", int(kind)}, {"AttrList", attrs}});
}

void server::describeLineup(Player& player, Value wave, Presence presence) {
    describeBonus(wave, BonusKind::Shape, EAttrAdditionType::Fixed, shapeBonus(player));
    describeBonus(wave, BonusKind::Partners, EAttrAdditionType::Fixed, partnerBonus(player));
    if (presence == Presence::AtHome) describeBonus(wave, BonusKind::Blessing, EAttrAdditionType::Percent, blessingsOf(player.id()));
    wave.set("TechDetail", {{"Level", studied(player, qoTechTable.find(shapeOf(formation(player)["Layout"])))}});
}

// Each fighter gains what the shape and the partners give, and counts for as much more.
void server::weighFormation(Player& player) {
    Value own = formation(player), layout = own["Layout"];
    double fv = 0, each = 0;
    int fighters = 0;
    // Partners aren't added here; they count through formationBonus alone.
    for (int cell = 0; cell < battleCells; cell++) {
        int hero = worth(player, layout[cell].num());
        fv += hero;
        fighters += hero > 0;
    }
    own.set("TechId", shapeOf(layout));
    HeroAttributes bonus = formationBonus(player);
    // The bonus is priced for one fighter and multiplied by their number below: worth 120 each, it
    // adds 360 for three.
    for (int type = EAttrType::HP; type <= EAttrType::MaxNum; type++) each += bonus[type] * qoFvAttrTable[type].value;
    own.set("FV", int(fv + each * fighters));
    // Reads the FV set just above, so the order matters. The best value can rise but not fall.
    own.set("BestFV", std::max(own["FV"].num(), own["BestFV"].num()));
}

static void check(Player& player, const Value& layout) {
    std::set<int> seen;
    int fighters = 0;
    for (int cell = 0; cell < allCells; cell++) {
        int hero = layout[cell].num();
        if (!hero) continue;
        // One set serves all twelve cells, so a hero can't fight and support at the same time.
        if (!owns(player, hero) || !seen.insert(hero).second) refuse(EErrorCode::InvalidId);
        if (player.hero(hero)["PartnerInfo"]["MasterTid"].num()) refuse(EErrorCode::ConditionNotMet);  // he serves another
        fighters += cell < battleCells;
        // Each supporting cell has a technology of its own: cell 9 needs that of position 1, cell
        // 11 that of position 3.
        if (cell >= battleCells && !studied(player, qoTechTable.getParterTechRecord(cell - battleCells + 1))) refuse(EErrorCode::NotOpen);
    }
    if (fighters < 1 || fighters > MAX_FIGHT_CELL) refuse(EErrorCode::ConditionNotMet);
}

static Value show(Player& player) { return {{"Formation", formation(player)}, {"GodInfo", player.show("GodInfo")}}; }

static Block block("Formation", formation);
static Answer told(MSG_ID::WS_SyncData_Formation_Req, [](Player& player, const Value&) { return show(player); });
static Answer saved(MSG_ID::WS_Formation_Save_Req, [](Player& player, const Value& ask) {
    check(player, ask["Layout"]);
    Value layout = Value::list();
    // Copies just the twelve cells as numbers, so nothing else from the request is stored.
    for (int cell = 0; cell < allCells; cell++) layout.add(ask["Layout"][cell].num());
    formation(player).set("Layout", layout);
    // Before the reply, so that it shows the new fight value.
    weighFormation(player);
    return show(player);
});
