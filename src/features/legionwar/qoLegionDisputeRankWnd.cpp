// The five rankings of the disputes and of the contest for the throne: of legions, of servers and of players.
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/qoIconHelper.h"
#include "features/legion/qoLegionWnd.h"
#include "features/rank/standings.h"
#include "msg_LegionDispute.h"
#include "qoLegionDisputeHandler.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "warDisplay.h"

using Ranking = ELegionDisputeType;

class qoLegionDisputeRankWnd : public qoLegionWnd {
public:
    void init() override {
        arrange("xkbi/legiondispute_rank.xkbi");
        ui->rows("list")->empty = ui->node("nothing");
    }
    void list(Ranking type, const Value& entries);
};

static Window<qoLegionDisputeRankWnd> window("LegionDisputeRank", Dark | Outside, [] {
    window.show();
    askDisputeRanks(Ranking::Prestige);
});
void showLegionDisputeRankWnd(Ranking type, const Value& rankList) { window.show().list(type, rankList); }

static Value ownEntry(Ranking type, const Value& entries) {
    if (type == Ranking::Prestige) return kLegionDisputeHandler->selfLegionInfo;
    if (type == Ranking::Distance) return kLegionDisputeHandler->forKingMapInfo["SelfServer"];
    if (type == Ranking::LegionRank) return entries.find("LegionId", legionInfo()["LegionId"].whole());
    for (Value entry : entries)
        if (type == Ranking::PlayerRank && entry["PlayerBaseInfo"]["PlayerId"].whole() == g_Self->getPlayerId()) return entry;
    return {};
}

static void showEntry(const Layout& row, const Value& entry, Ranking type) {
    bool ofLegion = type == Ranking::Prestige || type == Ranking::LegionRank, ofPlayer = !ofLegion && type != Ranking::Distance;
    std::string reached = SprintfHHMMSS(entry["Tm"].real() + kTimeHandler->getTimeZoneDelt());
    showStanding(row, entry);
    row.label("unit")->show(type == Ranking::Prestige ? "声望" : "里程");
    row.digits("score")->show(entry[type == Ranking::Prestige ? "Prestige" : "Distance"].real());
    row.node("legion")->visible = ofLegion;
    row.node("player")->visible = ofPlayer;
    row.label("server")->show(type == Ranking::Distance ? serverLabel(entry) : "");
    row.image("badge")->show(qoIconHelper::getLegionIconPath(entry["IconId"].num()));
    row.label("legionName")->show(entry["LegionName"].text());
    qoLegionHelp::setLegionLvTexture(*row.image("legionLevel"), entry["Level"].num());
    if (ofPlayer) showPlayerCard(row, entry["PlayerBaseInfo"]);
    row.label("note")->show(type == Ranking::LegionRank ? serverLabel(entry) : ofPlayer && entry["Tm"] ? reached : "");
}

void qoLegionDisputeRankWnd::list(Ranking type, const Value& entries) {
    static constexpr struct {
        const char *title, *place, *score;
    } captions[] = {
        {"声望排行", "我的军团:", "军团声望:"},
        {"区服里程排行", "我的区服:", "区服里程:"},
        {"军团里程排行", "我的军团:", "军团里程:"},
        {"个人里程排行", "我的排名:", "我的里程:"},
        {"军团里程统计", "", ""}};
    auto& caption = captions[type - Ranking::Prestige];
    Value own = ownEntry(type, entries);
    bool ranked = own["Rank"].num() > 0;
    ui->label("title")->show(caption.title);
    ui->node("own")->visible = bool(own);
    ui->label("placeCaption")->show(caption.place);
    ui->label("scoreCaption")->show(caption.score);
    ui->label("ownPlace")->show(ranked ? own["Rank"].text() : "未上榜");
    ui->label("ownPlace")->color(ranked ? FONT_COLOR_WHITE : FONT_COLOR_RED);
    ui->label("ownScore")->show(own[type == Ranking::Prestige ? "Prestige" : "Distance"].text());
    ui->rows("list")->fill(entries, [type](const Layout& row, const Value& entry) { showEntry(row, entry, type); });
    ui->rows("list")->showRow(0);
}
