#include "qoWarLevelTag.h"
#include "campaign.h"
#include "client/ui/bubble.h"
#include "client/ui/effects.h"
#include "qoWarPathHandler.h"
#include "rules/campaign/qoForceTables.h"

qoWarLevelTag::qoWarLevelTag(ELevelType mode, int level)
    : levelType(mode), levelId(level), forceId(level / 10000), last(level == kWarPathHandler->getLastLevelId(forceId)) {
    resize(ui.root()->width, ui.root()->height);
    anchor = {0.5f, 0};
    name = "stage" + std::to_string(level % 10000);
    add(ui.root());
    bubbleAt = ui.node("talk")->x;
    arrowAt = ui.node("arrow")->y + (isGeneral() ? 20.f : -60.f);
    ui.node("solider")->visible = !isGeneral();
    ui.node("general")->visible = isGeneral();
    ui.node("boss")->visible = last;
    ui.label("name")->show(qoForceSetTable[level].name);
    auto& icon = qoForceSetTable[level].levelIcon;
    ui.button("btnGeneralStage")->show(icon.empty() ? "image/icon/leveltag/50003.png" : icon);
    for (auto* button : {"btnGeneralStage", "btnSoliderStage"}) ui.onTap(button, [this] { onTouch(); });
}

bool qoWarLevelTag::isGeneral() const { return levelType == ELevelType::Nightmare ? last : levelId % 10000 % 3 == 0; }

bool qoWarLevelTag::isLocked() const {
    if (levelType == ELevelType::Elite && !kWarPathHandler->blevelPassed(forceId, levelId)) return true;
    return !(levelType == ELevelType::Normal || isGeneral()) || kWarPathHandler->levelModes[levelType].curLevelId < levelId;
}

void qoWarLevelTag::refresh(EForceEnterWay way) {
    int now = kWarPathHandler->levelModes[levelType].curLevelId;
    bool locked = isLocked(), passed = levelType == ELevelType::Normal && levelId < now;
    ui.root()->grey = locked ? Yes : AsAbove;
    ui.button("btnSoliderStage")
        ->show(locked   ? "image/warpath/forcedetail/stage_disable.png"
               : passed ? "image/warpath/forcedetail/stage_passed.png"
                        : "image/warpath/forcedetail/stage_normal.png");
    int stars = kWarPathHandler->getLevelStar(levelType, forceId, levelId);
    ui.get<Stars>("stars")->show(stars, stars);

    hideArrow();
    stop();
    bool sought = levelType == g_curFragLevelMode && levelId == g_curFragLevelId;
    if (way == EForceEnterWay::FragWay ? sought : !locked && levelId == now) point();
    if (way != EForceEnterWay::FragWay && !locked && levelId == now && levelType != ELevelType::Nightmare) talk();
}

void qoWarLevelTag::hideArrow() {
    ui.node("arrow")->visible = ui.node("talk")->visible = false;
    ui.node("arrow")->stop();
}

void qoWarLevelTag::point() {
    Ref<Node> arrow = ui.node("arrow");
    arrow->visible = true;
    arrow->y = arrowAt;
    bob(*arrow, 15, 0.9f);
}

// First whoever waits there has his say, then the arrow points at him.
void qoWarLevelTag::talk() {
    auto& words = qoForceSetTable[levelId].desc2;
    if (words.empty()) return;
    Ref<Node> bubble = ui.node("talk"), arrow = ui.node("arrow");
    ui.label("words")->show(words);
    bubble->x = x < 740 ? bubbleAt : bubbleAt - 400;  // towards the middle of the map
    bubble->visible = true;
    bubble->alpha = 1;
    arrow->visible = false;
    bubble->stop();
    bubble->run().wait(2).fadeTo(0, 1).hide();
    run().wait(2.5f).then([arrow] { arrow->visible = true; });
}

void qoWarLevelTag::onTouch() {
    if (levelType == ELevelType::Nightmare) return;  // fought from the panel beside the map
    if (isLocked()) return showBubble("关卡尚未解锁");
    bool beaten = levelType == ELevelType::Normal && !isGeneral() && levelId < kWarPathHandler->levelModes[levelType].curLevelId;
    if (!beaten) showLevelDialog(levelType, forceId, levelId);
}
