/*
 * Fills one side of a talk from a line and hides the other, putting in the player's name and
 * portrait where the line stands for him.
 */
#include "Speakers.h"
#include "client/player/qoSelf.h"
#include "engine/Rich.h"
#include "qoIconHelper.h"

Speakers::Speakers(const Layout& ui)
    : left{ui.node("left"), ui.image("leftCard"), ui.label("leftName"), ui.label("leftText")},
      right{ui.node("right"), ui.image("rightCard"), ui.label("rightName"), ui.label("rightText")} {}

static std::string withPlayer(std::string text) {
    constexpr std::string_view word = "玩家";
    // The search goes on behind the inserted name, else a name that holds the word itself would be
    // replaced without end.
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; at += g_Self->getName().size())
        text.replace(at, word.size(), g_Self->getName());
    return text;
}

bool Speakers::show(const Value& line) {
    if (!line) return false;
    // 1 is left, any other number right.
    bool atLeft = line["dir"].num() == 1;
    left.side->visible = atLeft;
    right.side->visible = !atLeft;
    Speaker& speaker = atLeft ? left : right;
    std::string name = line["name"].text();
    // 0 takes the player's own avatar.
    int avatar = line["avatarId"].num();
    speaker.name->show(name == "玩家" || name == "主角" ? g_Self->getName() : name);
    speaker.card->show(qoIconHelper::getHeroCardIconPath(avatar ? avatar : g_Self->getAvatarId()));
    speaker.text->show(withPlayer(plainText(line["desc"].text())));
    return true;
}
