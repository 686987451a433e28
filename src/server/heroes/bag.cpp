// The bag: selling, opening boxes and making things of others.
#include "boxes.h"
#include "heroes.h"
#include "rules/bag/qoItemTable.h"
#include "rules/bag/shelfLife.h"
#include "rules/common/Cells.h"
#include "rules/common/enums.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/calendar.h"
#include "server/host/times.h"
#include "server/social/notices.h"
#include <algorithm>
#include <map>

using Type = ECommonAwardType;

// Reads how many the player asks for, from 1 to 10000. The limit also bounds the loops and
// products that the handlers below make with the count.
static int countIn(const Value& asked) {
    int count = asked.num();
    if (count < 1 || count > 10000) refuse(EErrorCode::InvalidId);
    return count;
}

// Caps an amount at two thousand million, which still fits an int. The product has to be made in
// double before it comes here: 300000 gold times 10000 is 3e9 and would overflow as an int.
static int held(double count) { return int(std::min(count, 2e9)); }

static void sell(Player& player, int id, int count) {
    player.pay({Type::Item, id, count});
    player.gain({Type::Gold, 0, held(double(qoItemTable[id].sellPrice) * count)});
}

static Answer sale(MSG_ID::WS_Bag_SaleItem_Req, [](Player& player, const Value& ask) -> Value {
    for (Value item : ask["ItemList"]) {
        if (!qoItemTable.isItemCanSell(item[0].num())) refuse(EErrorCode::ConditionNotMet);
        // There is no upper limit as in countIn, but a negative count would turn payment and gain
        // round.
        if (item[1].num() < 1) refuse(EErrorCode::InvalidId);
        sell(player, item[0].num(), item[1].num());
    }
    return {};
});

// ---- Room

void server::stow(Player& player, const std::vector<Award>& awards) {
    // A bag that is already over its capacity may stay so but not grow: with room for 100 and 105
    // pieces in it, awards without equipment pass, and one more piece is refused. The test follows
    // the gain, so it counts on a refusal undoing what the request has changed.
    int before = player.data["BagEquipList"].size();
    player.gain(awards);
    if (player.data["BagEquipList"].size() > std::max(before, player.data["CapacityInfo"]["Bag"].num())) refuse(EErrorCode::BagFull);
}

// ---- Items that keep for some days only

namespace {
// The two columns of config/item that matter for keeping; days is 0 for what keeps for ever.
struct ShelfLife {
    int id = 0, days = 0;
};
}
static Table<ShelfLife> shelfLives("config/item", [](Cells& c, ShelfLife& r) {
    // Cells can be read only in order, so the columns between the two are skipped one by one. This
    // number must change if columns are put in or taken out there.
    constexpr int ColumnsBetween = 21;
    c >> r.id;
    for (int i = 0; i < ColumnsBetween; i++) c.next();
    c >> r.days;
});

static Value stackOf(Player& player, int id) { return player.data["BagItemList"].find("TemplateId", id); }
static bool hasExpired(const Value& stack) { return hasExpired(stack, serverTime()); }

// A stack has one date, that of its newest, but none after the activity that takes it in payment. One that is over is sold first, so that
// it doesn't become fresh again.
static Gain perishable(Type::Item, [](Player& player, const Award& award) {
    int days = shelfLives[award.id].days;
    // False is returned before anything in the bag is touched.
    if (!days) return false;
    if (Value old = stackOf(player, award.id); hasExpired(old)) sell(player, award.id, old["Count"].num());
    // The stack is looked up anew at each step, because the sale above may have removed it and
    // this line may have made it.
    if (!stackOf(player, award.id)) player.list("BagItemList").add({{"TemplateId", award.id}});
    grow(stackOf(player, award.id), "Count", award.count);
    double until = serverTime() + days * Day, end = dropsUntil(player, award.id);
    // An end of 0 sets no limit. With 7 days to keep and an end 3 days from now, the whole stack
    // gets 3 days, the older items in it too.
    stackOf(player, award.id).set("TimeLimit", end ? std::min(until, end) : until);
    return true;
});

int server::countFresh(Player& player, int item) { return hasExpired(stackOf(player, item)) ? 0 : player.count({Type::Item, item}); }

void server::payFresh(Player& player, const Award& price) {
    if (price.type == Type::Item && hasExpired(stackOf(player, price.id))) refuse(EErrorCode::NotEnoughItem);
    player.pay(price);
}

static Answer expired(MSG_ID::WS_Bag_SaleLimit_Req, [](Player& player, const Value&) -> Value {
    // The expired stacks are gathered first, since selling changes the very list that the loop
    // walks through.
    std::vector<Award> over;
    for (Value item : player.data["BagItemList"])
        if (hasExpired(item)) over.push_back({Type::Item, item["TemplateId"].num(), item["Count"].num()});
    for (auto& item : over) sell(player, item.id, item.count);
    return {};
});

// ---- Boxes

static void addTo(std::vector<Award>& awards, const Award& more) {
    // Equal things are added up in one entry, so many draws give a short list and the sum is
    // capped by held.
    auto known = std::ranges::find_if(awards, [&](auto& award) { return award.type == more.type && award.id == more.id; });
    if (known == awards.end()) awards.push_back(more);
    else known->count = held(double(known->count) + more.count);
}

// Draws by weight: the roll is lowered by each row's weight until it reaches 0 or less. With
// weights 50, 30 and 20 a roll of 60 leaves 10 after the first row and -20 after the second, which
// is drawn. A set without weights gives nullptr and adds nothing, so callers must expect that.
const qoItemBoxRecord* server::draw(int set, std::vector<Award>& awards) {
    auto rows = qoItemBoxTable.getRecord(set);
    int weights = 0;
    for (auto* row : rows) weights += row->weight;
    if (weights < 1) return nullptr;
    int at = roll(1, weights);
    auto* drawn = *std::ranges::find_if(rows, [&](auto* row) { return (at -= row->weight) <= 0; });
    addTo(awards, {drawn->awardType, drawn->templateId, drawn->count});
    return drawn;
}

// Fragments take the name of the hero or item that they belong to, with the word for fragments
// behind it.
static std::string nameOf(const qoItemBoxRecord& content) {
    switch (content.awardType) {
    case Type::Hero: return qoHeroTable[content.templateId].name;
    case Type::HeroFrag: return qoHeroTable[content.templateId].name + "碎片";
    case Type::EquipFrag: return qoItemTable[content.templateId].name + "碎片";
    default: return qoItemTable[content.templateId].name;
    }
}

// However many boxes are opened at once, it is one piece of news.
static void tellOfLuck(const Player& player, const qoItemRecord& box, const std::vector<const qoItemBoxRecord*>& contents) {
    constexpr size_t Named = 3;
    std::vector<std::string> names;
    // Skips draws that gave nothing and names that are there already, so the same prize drawn ten
    // times is named once.
    for (auto* content : contents)
        if (content && content->isNotify && !std::ranges::count(names, nameOf(*content))) names.push_back(nameOf(*content));
    if (names.empty()) return;
    std::string all = names[0];
    // Up to three names are told; a fourth turns the end into "and other treasures".
    for (size_t i = 1; i < std::min(names.size(), Named); i++) all += "、" + names[i];
    announce(namedInNews(player.id()) + "打开" + box.name + "，获得了" + all + (names.size() > Named ? "等珍宝" : "") + "！");
}

// Takes the boxes and, where the box needs a key, as many keys as boxes. The type is tested before
// anything is paid.
static const qoItemRecord& takeBox(Player& player, int id, int count) {
    auto& box = qoItemTable[id];
    if (box.type != EItemType::Box) refuse(EErrorCode::InvalidId);
    player.pay({Type::Item, id, count});
    if (box.key) player.pay({Type::Item, box.key, count});
    return box;
}

static Answer open(MSG_ID::WS_Bag_OpenBox_Req, [](Player& player, const Value& ask) -> Value {
    int count = countIn(ask["Count"]);
    auto& box = takeBox(player, ask["TemplateId"].num(), count);
    if (box.subType == EBoxType::Selectable) refuse(EErrorCode::ConditionNotMet);
    std::vector<Award> awards;
    std::vector<const qoItemBoxRecord*> drawn;
    // Three boxes with one part of two rounds make six draws. All go into one list, so that stow
    // tests the room once, for the whole.
    for (int i = 0; i < count; i++)
        for (auto& part : box.box)
            for (int round = 0; round < part.roundNum; round++) drawn.push_back(draw(part.itemId, awards));
    stow(player, awards);
    tellOfLuck(player, box, drawn);
    return {{"AwardList", awardList(awards)}};
});

// Lists the rows of a selectable box, part after part. The preview shows them in this order and
// the choice comes back as a position in it, so both handlers must use this list.
static std::vector<const qoItemBoxRecord*> choices(int id) {
    std::vector<const qoItemBoxRecord*> all;
    if (qoItemTable[id].subType != EBoxType::Selectable) refuse(EErrorCode::InvalidId);
    for (auto& part : qoItemTable[id].box)
        for (auto* row : qoItemBoxTable.getRecord(part.itemId)) all.push_back(row);
    return all;
}

static Award awardIn(const qoItemBoxRecord& row, int boxes = 1) { return {row.awardType, row.templateId, held(double(row.count) * boxes)}; }

static Answer look(MSG_ID::WS_Bag_SelectableBoxPreView_Req, [](Player&, const Value& ask) -> Value {
    Value list = Value::list();
    for (auto* row : choices(ask["TemplateId"].num())) list.add({{"Item", awardList({awardIn(*row)})[0]}});
    return {{"AwardList", list}};
});

static Answer choose(MSG_ID::WS_Bag_SelectableBoxOpen_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["TemplateId"].num(), count = countIn(ask["Count"]), index = ask["Index"].num();
    auto all = choices(id);
    // Index counts from 1. It is tested before the box is taken.
    if (index < 1 || index > int(all.size())) refuse(EErrorCode::InvalidId);
    auto& box = takeBox(player, id, count);
    Award chosen = awardIn(*all[index - 1], count);
    stow(player, {chosen});
    tellOfLuck(player, box, {all[index - 1]});
    return {{"AwardList", awardList({chosen})}};
});

// ---- Recipes

static Answer compose(MSG_ID::WS_Bag_ItemCompose_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["TemplateId"].num(), count = countIn(ask["Count"]);
    auto& recipe = qoItemTable[id].itemCompose;
    if (recipe.empty()) refuse(EErrorCode::InvalidId);
    // In a recipe roundNum is how many of the part go into one piece: 3 of a part for 5 pieces
    // cost 15.
    for (auto& part : recipe) player.pay({Type::Item, part.itemId, part.roundNum * count});
    player.gain({Type::Item, id, count});
    return {};
});

// Adds up awards by type and id and returns them sorted by both. Gold with id -1 and 100, and gold
// with id 0 and 50, become one entry with id 0 and 150.
std::vector<Award> server::summed(const std::vector<Award>& awards) {
    std::map<std::pair<int, int>, int> counts;
    for (auto& award : awards)  // currencies have no id: some tables say 0, others -1
        if (award.count > 0) counts[{award.type, std::max(award.id, 0)}] += award.count;
    std::vector<Award> sums;
    for (auto [what, count] : counts) sums.push_back({what.first, what.second, count});
    return sums;
}
