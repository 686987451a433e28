// Whatever window is open, nothing lies on what is to be read, and nothing cuts it off: not for a beginner and not for whoever has
// everything, though all bear the longest names and count in millions. Ink is compared with ink, since letters and pictures have clear rims.
// And whoever puts his finger on the words below an icon hits something.
// GAME_LONG=1 sends all players through all windows, on both screens.
#include "base/trap.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Painter.h"
#include "engine/Scroll.h"
#include "engine/ZoomMap.h"
#include "features/battle/qoCombatSystem.h"
#include "server/host/Answer.h"
#include "support/Walk.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <cstdlib>
#include <regex>
#include <set>
#include <tuple>

namespace {

// They move all the time, or stand in a crowd.
constexpr std::string_view leftOut[] = {"Combat", "FirstCombat", "Gallery", "Wawaji", "LegionWarBattleField"};

// Seals lie across what is done, and a line through an old price.
bool isMeant(const Node& over) {
    // Only the picture's path or a tilted fill decides. An upright fill or any other picture over
    // words still counts against them.
    auto* image = dynamic_cast<const Image*>(&over);
    bool isSeal = image && (image->path.find("seal") != std::string::npos || image->path.find("ylq") != std::string::npos);
    return isSeal || (dynamic_cast<const Fill*>(&over) && over.angle != 0);
}

// Its edges may lie under the panels around it, since a finger moves it.
bool isMap(const Node& node) {
    // Reader::look hands this on to everything below such a node. Words in there are not checked,
    // but their pictures still count as covers for others.
    auto* scroll = dynamic_cast<const Scroll*>(&node);
    return (scroll && scroll->way == Scroll::Both) || dynamic_cast<const ZoomMap*>(&node) || node.name == "map";
}

// Boxes that don't touch give a size of zero, never a negative one: x from 0 to 10 and from 20 to
// 30 gives x 20 and width 0. Reader::note relies on this to drop what is out of sight.
Box common(const Box& one, const Box& other) {
    Point low{std::max(one.x, other.x), std::max(one.y, other.y)};
    return {low.x, low.y, std::max(std::min(one.x + one.width, other.x + other.width) - low.x, 0.f),
            std::max(std::min(one.y + one.height, other.y + other.height) - low.y, 0.f)};
}

// Two opposite corners are enough for scaled and mirrored nodes. Mirroring swaps low and high,
// hence the minimum and the absolute difference.
Box placed(const Matrix& at, Box box) {  // nothing that is read here stands upside down
    Point low = at.at(box.x, box.y), high = at.at(box.x + box.width, box.y + box.height);
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

// Notes where letters are drawn, and what after them.
class Reader : Painter {
    // One sheet lies on the stack for each clipping node around the current one, above the first
    // for the whole screen.
    struct Sheet {
        Box seen;  // beyond it nothing is drawn,
        Box room;  // and beyond this a finger can't bring it into sight either
    };
public:
    // The whole tree is walked here, so a Reader holds one moment of the stage. It keeps pointers
    // to nodes: ask for faults() before anything is destroyed, and build a new Reader after
    // changes.
    explicit Reader(const Stage& stage, std::string_view guest = {}) : stage(stage), guest(guest) { look(*stage.root, {}, {}, false); }

    // Texts and pictures were noted in the order of painting, so each text is held only against
    // what came later. Those before the last veil are skipped.
    std::vector<std::string> faults() {
        std::vector<std::string> found;
        for (size_t i = veiled; i < texts.size(); i++) {
            const Text& text = texts[i];
            // A text without ink divides 0 by 1 and so never has a fault.
            auto share = [&](auto&& isLost) {
                return float(std::ranges::count_if(text.ink, isLost)) / float(std::max<size_t>(text.ink.size(), 1));
            };
            // Shares of the ink that may be lost before it is a fault. Of 200 points, 11 outside
            // are too many, 41 under a picture, or 31 under other letters.
            constexpr float Cut = 0.05f, Covered = 0.2f, Crossed = 0.15f;
            // Measured against the room and not against what is seen, since words that can be
            // scrolled into sight are not lost.
            if (share([&](Point p) { return !text.sheet.room.has(p); }) > Cut) found.push_back(placeOf(*text.node) + " is cut off");
            // The boxes are compared first because isOpaque may have to fetch the pixels of a
            // texture. Ink that is clipped away can't be covered, so it must also lie within what
            // is seen.
            for (size_t k = text.after; k < pictures.size(); k++)
                if (Drawn& over = pictures[k]; over.place.meets(text.box) && !mayCover(*over.node, *text.node) &&
                                               share([&](Point p) { return text.sheet.seen.has(p) && isOpaque(over, p); }) > Covered)
                    found.push_back(placeOf(*text.node) + " lies under " + placeOf(*over.node));
            // The lower text gives its ink, the upper one the boxes of its letters. One node may
            // note several texts, as each digit is one, and these don't count against each other.
            for (size_t k = i + 1; k < texts.size(); k++)
                if (const Text& over = texts[k]; over.box.meets(text.box) && over.node != text.node && !mayCover(*over.node, *text.node) &&
                                                 share([&](Point p) { return text.sheet.seen.has(p) && over.has(p); }) > Crossed)
                    found.push_back(placeOf(*text.node) + " is crossed by " + placeOf(*over.node));
        }
        return found;
    }
private:
    // One call of text() or one digit of a Digits node. All points and boxes are in world
    // coordinates, so that texts of different nodes can be compared.
    struct Text {
        const Node* node;
        Box box;
        Sheet sheet;
        std::vector<Point> ink;
        std::vector<Box> letters;
        // An index into pictures where the later ones begin. A digit takes it after its own
        // picture has been noted, or it would lie under itself.
        size_t after;  // so many pictures
        bool has(Point p) const {
            return std::ranges::any_of(letters, [&](auto& letter) { return letter.has(p); });
        }
    };
    // Here "to" is in the node's own coordinates, "part" in fractions of the texture, and "place"
    // is the visible box in the world. "back" leads from the world to the node.
    struct Drawn {
        const Node* node;
        Ref<Texture> texture;  // none: a fill
        Matrix back;
        Box to, part, place;
        float alpha;
        // Fetched by isOpaque when a point first falls on the picture, so most of the cost arises
        // only where something overlaps.
        Picture pixels;
    };

    static constexpr float Far = 1e5f;

    // The nearest window around the node, or the node itself if it is one; null for what stands
    // outside all windows.
    static const qoBaseWnd* windowOf(const Node& node) {
        const Node* at = &node;
        while (at && !dynamic_cast<const qoBaseWnd*>(at)) at = at->parent();
        return static_cast<const qoBaseWnd*>(at);
    }
    // A window may lie on the words of another, unless it is the guest. Within one window, or
    // where neither node has one, only what isMeant allows may cover.
    bool mayCover(const Node& over, const Node& text) const {
        auto* window = windowOf(over);
        return isMeant(over) || (window != windowOf(text) && !(window && window->name == guest));
    }

    static bool isOpaque(Drawn& drawn, Point p) {
        if (!drawn.place.has(p)) return false;
        // A fill has no pixels, so its whole box counts as soon as it is dense enough.
        if (!drawn.texture) return drawn.alpha > 0.4f;
        if (!drawn.pixels) drawn.pixels = drawn.texture->picture();
        Point own = drawn.back.at(p);
        // With "to" starting at 10 and 100 wide, and "part" starting at 0.5 and 0.25 wide, a point
        // at 60 gives u = 0.5 + 0.5 * 0.25 = 0.625. For v the height is turned round, since rows
        // of pixels run downwards and y runs upwards.
        float u = drawn.part.x + (own.x - drawn.to.x) / drawn.to.width * drawn.part.width;
        float v = drawn.part.y + (1 - (own.y - drawn.to.y) / drawn.to.height) * drawn.part.height;
        // This must come before the pixel is fetched, as rounding at a rim could lead outside the
        // picture.
        if (u < 0 || v < 0 || u >= 1 || v >= 1) return false;
        uint32_t pixel = drawn.pixels.row(int(v * float(drawn.pixels.height())))[int(u * float(drawn.pixels.width()))];
        // The pixel's own alpha and that of the node count together: 153 of 255 is 0.6, but in a
        // node at half strength it is 0.3 and hides nothing.
        return float(pixel >> 24) / 255 * drawn.alpha > 0.4f;
    }

    // As Node::paint does, but it knows whose picture comes.
    void look(const Node& node, const Matrix& from, const Paint& handed, bool moves) {
        if (!node.visible || node.covered || node.alpha <= 0) return;
        Matrix at = from * node.matrix();
        // Only the alpha matters for what can be seen, so colours are left white. It multiplies on
        // the way down: two nodes at 0.5 give 0.25, too faint for text() to note.
        Paint paint{{1, 1, 1, handed.tint.a * node.tint.a * node.alpha}};
        moves |= isMap(node);
        bool cuts = node.cuts();
        if (cuts) {
            clip(at, {0, 0, node.width, node.height});
            if (auto* scroll = dynamic_cast<const Scroll*>(&node)) {
                // clip() has just pushed this node's sheet, so the one before it belongs to what
                // is around. Along the way it scrolls, the room reaches Far beyond the outer one
                // at both ends; across it, the node's own edges still cut.
                Box& room = sheets.back().room;
                const Box& around = sheets[sheets.size() - 2].room;
                if (scroll->way & Scroll::Up) std::tie(room.y, room.height) = std::pair(around.y - Far, around.height + 2 * Far);
                if (scroll->way & Scroll::Side) std::tie(room.x, room.width) = std::pair(around.x - Far, around.width + 2 * Far);
            }
        }
        size_t i = 0;
        auto& below = node.children();
        for (; i < below.size() && below[i]->z() < 0; i++) look(*below[i], at, paint, moves);
        // Set only after the children with negative z, since each of them leaves its own node
        // here. It is set again before drawOver for the same reason.
        drawing = &node;
        isMoved = moves;
        node.draw(*this, at, paint);
        for (; i < below.size(); i++) look(*below[i], at, paint, moves);
        drawing = &node;
        node.drawOver(*this, at, paint);
        if (cuts) unclip();
    }

    // Digits are drawn as pictures but read as words, so each is noted as both. The points of its
    // grid that are opaque become its ink.
    void picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part) override {
        if (!note(const_cast<Texture*>(&texture), at, to, paint, part) || isMoved || !dynamic_cast<const Digits*>(drawing)) return;
        constexpr float Grain = 3;
        Text digit{drawing, placed(at, to), sheets.back(), {}, {}, pictures.size()};
        for (float x = 0; x < to.width; x += Grain)
            for (float y = 0; y < to.height; y += Grain)
                if (Point p = at.at(to.x + x, to.y + y); isOpaque(pictures.back(), p)) digit.ink.push_back(p);
        digit.letters.push_back(digit.box);
        texts.push_back(std::move(digit));
    }
    void fill(const Matrix& at, Box to, const Paint& paint) override { note(nullptr, at, to, paint, {0, 0, 1, 1}); }
    // Returns false, and notes nothing, if no part is in sight. Otherwise the picture is the last
    // in the list, where picture() and the test for a veil look for it.
    bool note(Ref<Texture> texture, const Matrix& at, Box to, const Paint& paint, Box part) {
        Box place = common(placed(at, to), sheets.back().seen), seen = stage.seen();
        if (place.width <= 0 || place.height <= 0) return false;
        pictures.push_back({drawing, std::move(texture), at.back(), to, part, place, paint.tint.a, {}});
        if (place.width < seen.width || place.height < seen.height) return true;
        // What fills the screen is a veil only if all probes are opaque; one clear probe keeps the
        // texts below under examination.
        bool isVeil = true;
        for (float x : {0.1f, 0.5f, 0.9f})
            for (float y : {0.1f, 0.5f, 0.9f}) isVeil &= isOpaque(pictures.back(), {seen.x + x * seen.width, y * seen.height});
        // With 12 texts noted so far, faults() begins at index 12.
        if (isVeil) veiled = texts.size();
        return true;
    }
    void text(const TextLines& lines, const Matrix& at, const Paint& paint) override {
        // Text left out here is neither checked nor held against others.
        if (paint.tint.a < 0.4f || isMoved || dynamic_cast<const EditBox*>(drawing)) return;
        constexpr int Grain = 2;  // every other pixel is enough
        Text text{drawing, {}, sheets.back(), {}, {}, pictures.size()};
        for (auto& letter : lines.letters()) {
            if (letter.sign <= ' ') continue;
            SignShape shape = drawSign(letter.sign, lines.style.face, lines.style.size);
            for (int y = 0; y < shape.height; y += Grain)
                for (int x = 0; x < shape.width; x += Grain)
                    if (shape.cover[size_t(y * shape.width + x)] > 150)
                        text.ink.push_back(at.at(letter.x + float(shape.left + x), letter.y + float(shape.top - y)));
            // A shape hangs down from its top: with top 20 and height 24 its lower edge is at -4.
            text.letters.push_back(placed(
                at, {letter.x + float(shape.left), letter.y + float(shape.top - shape.height), float(shape.width), float(shape.height)}));
        }
        text.box = placed(at, {0, 0, std::max(lines.size.x, lines.style.width), lines.size.y});
        // Texts wholly out of sight are dropped, so a long list is judged by the rows that show at
        // least in part.
        if (!text.ink.empty() && text.box.meets(text.sheet.seen)) texts.push_back(std::move(text));
    }
    void clip(const Matrix& at, Box to) override {
        Box place = placed(at, to);
        sheets.push_back({common(place, sheets.back().seen), common(place, sheets.back().room)});
    }
    void unclip() override { sheets.pop_back(); }
    bool sees(const Matrix& at, Box box) const override { return placed(at, box).meets(sheets.back().seen); }

    const Stage& stage;
    const std::string_view guest;  // a window that mustn't lie on the words of others either
    const Node* drawing = nullptr;
    bool isMoved = false;
    // Built from stage, which therefore has to be declared before it. This first sheet stays, so
    // back() is valid outside all clips too.
    std::vector<Sheet> sheets{{stage.seen(), stage.seen()}};
    std::vector<Text> texts;
    std::vector<Drawn> pictures;
    size_t veiled = 0;  // so many texts lie behind a veil or a full window
};

// Lays a finger on each caption: it is centred below an icon that stands beside it.
class Toucher {
public:
    Toucher(Stage& stage, Node& window) : stage(stage) { look(window); }

    // The middle of the icon is tried first. If that isn't felt, something else lies over it or it
    // takes no touch, and its caption isn't blamed.
    std::set<std::string> faults() {
        std::set<std::string> found;
        for (Node* caption : captions) {
            Point middle = caption->toWorld({caption->width / 2, caption->height / 2});
            auto icon = std::ranges::find_if(buttons, [&](Button* button) { return isBelow(*caption, middle, *button); });
            if (icon != buttons.end() && isSeen(*caption, middle) && feel((*icon)->toWorld({(*icon)->width / 2, (*icon)->height / 2})) &&
                !feel(middle))
                found.insert(placeOf(*caption) + " can't be touched below " + placeOf(**icon));
        }
        return found;
    }
private:
    void look(Node& node) {
        if (!node.visible) return;
        if (auto* button = dynamic_cast<Button*>(&node); button && button->enabled && button->tap) buttons.push_back(button);
        auto* label = dynamic_cast<Label*>(&node);
        auto* digits = dynamic_cast<Digits*>(&node);
        // Only captions anchored at their middle can be centred below an icon, and empty ones give
        // a finger nothing to aim at.
        if (node.anchor.x == 0.5f && ((label && !label->text.empty()) || (digits && !digits->text.empty()))) captions.push_back(&node);
        for (auto& child : node.children()) look(*child);
    }
    static bool isIn(const Node& group, const Node* node) {
        while (node && node != &group) node = node->parent();
        return node;
    }
    // An icon 80 by 80 passes, being narrower than 120, and its caption may be just under 160
    // wide, with its middle less than 30 below the foot. A button of 150 by 90 is too flat, since
    // 135 is the limit. The caption must also be somewhere within the icon's parent.
    static bool isBelow(const Node& caption, Point middle, const Button& icon) {
        constexpr float Aside = 10, Below = 30, Widest = 200, Flat = 1.5f;
        Point foot = icon.toWorld({icon.width / 2, 0});
        return !icon.title && icon.width < std::min(Widest, Flat * icon.height) && std::abs(foot.x - middle.x) < Aside &&
               foot.y > middle.y && foot.y < middle.y + Below && caption.width < 2 * icon.width && isIn(*icon.parent(), &caption);
    }
    static bool isSeen(const Node& node, Point at) {
        for (const Node* around = &node; around; around = around->parent())
            if (around->cuts() && !around->has(at)) return false;
        return true;
    }
    // Any button of the window that is held will do, not just the icon. Holding is asked before
    // the lift, which would end it.
    bool feel(Point at) {
        stage.press(0, at);
        bool felt = std::ranges::any_of(buttons, [&](Button* button) { return stage.isHeld(*button); });
        // The lock lasts until the function returns, so the finger is lifted under it.
        auto lock = stage.lock();  // so nothing comes of it
        stage.lift(0, at);
        return felt;
    }

    Stage& stage;
    std::vector<Button*> buttons;
    std::vector<Node*> captions;
};

// Everybody else bears the longest name there can be, in Chinese signs or in capitals, and is as strong as the strongest.
void exaggerate(std::string& message, bool capitals) {
    // Empty names stay empty. Powers of four to six digits grow: 12345 becomes 1888888, but 999
    // and 1234567 stay, the latter because no word ends after its sixth digit.
    static const std::regex players("\"(RoleName|PlayerName|KillerName)\":\"[^\"]+\""), legions("\"LegionName\":\"[^\"]+\""),
        powers("\"(Power|FV)\":[0-9]{4,6}\\b");
    message = std::regex_replace(message, players, capitals ? "\"$1\":\"WWWWWWWWWWWWWWWW\"" : "\"$1\":\"慕容紫霄云中君客\"");
    message = std::regex_replace(message, legions, "\"LegionName\":\"慕容紫霄云中君客\"");
    message = std::regex_replace(message, powers, "\"$1\":1888888");
}

using Case = std::tuple<int, bool>;  // a life stage, and whether the screen is 16:9
struct Words : testing::TestWithParam<Case> {};

std::vector<Case> cases() {
    // An index into lifeStages, so it depends on the order of that list.
    constexpr int Rich50 = 6;
    // Any value of GAME_LONG counts here, even 0, as only its presence is asked.
    if (!std::getenv("GAME_LONG")) return {{0, false}, {Rich50, true}};
    std::vector<Case> all;
    for (int stage = 0; stage < int(lifeStages.size()); stage++)
        for (bool narrow : {false, true}) all.emplace_back(stage, narrow);
    return all;
}

TEST_P(Words, CanBeRead) {
    auto [stage, narrow] = GetParam();
    Walk walk(lifeStages[size_t(stage)], 1);
    Shaken& game = walk.game;
    // The narrow screen goes with capitals and the other with Chinese signs, so the short run of
    // two cases tries both.
    game.retell = [capitals = narrow](std::string& message) { exaggerate(message, capitals); };
    game.stage.cut = narrow ? Stage::cutOn(1920, 1080) : 0;
    // Only a fault with the same words in both looks is told, and each once. Something that fades
    // or slides away within the pause is forgiven.
    auto read = [&](const std::string& place) {
        auto faults = Reader(game.stage).faults();
        if (faults.empty()) return;
        game.pass(1.5);  // what passes may
        auto still = Reader(game.stage).faults();
        std::set<std::string> told;
        for (auto& fault : faults)
            if (std::ranges::count(still, fault) && told.insert(fault).second) ADD_FAILURE() << place << ": " << fault;
    };
    auto touch = [&](const std::string& place) {
        // A locked stage takes no touch, so every caption would seem dead.
        if (auto* front = frontWindow(); front && !game.stage.locked())
            for (auto& fault : Toucher(game.stage, *front).faults()) ADD_FAILURE() << place << ": " << fault;
    };
    for (auto* window = AnyWindow::first; window; window = window->next) {
        if (std::ranges::count(leftOut, std::string_view(window->name))) continue;
        trap("opening", [&] { lookAt(*window); });
        game.pass(1);
        read(window->name);
        touch(window->name);
        // The first tab was read on opening. The window is asked for anew each time, as a tab may
        // have closed it, and openTab ends the loop when it returns false.
        for (int tab = 2; window->shown() && Shaken::openTab(*window->shown(), tab); tab++) {
            game.pass(0.5);
            read(window->name + ("/" + std::to_string(tab)));
            touch(window->name + ("/" + std::to_string(tab)));
        }
        g_CombatSystem.finish();
        // Whatever else is open goes before the next window comes, or touch() might take a
        // leftover for the front window.
        for (Scene* scene : {&overlay(), g_Scene.get()})
            for (auto* shown : scene->shown())
                if (shown->name != "Main") shown->hide(false);
        Texture::purge();
    }
}

TEST(Message, SparesWhatItIsAbout) {
    Shaken game;
    for (auto* window : {"GetWay", "Mail"}) {
        ASSERT_TRUE(lookAt(window));
        game.pass(1);
        showBubble("关卡未开放");
        game.pass(0.5);
        // Without this the test would pass even if no bubble had come.
        EXPECT_TRUE(shownWindow("Bubble"));
        for (auto& fault : Reader(game.stage, "Bubble").faults()) ADD_FAILURE() << fault;
        hideWindow(window);
        game.pass(4);
    }
}

// The test framework needs a different name for each case, so the screen is part of it.
std::string nameOf(const testing::TestParamInfo<Case>& info) {
    auto [stage, narrow] = info.param;
    return std::string(lifeStages[size_t(stage)].name) + (narrow ? "_16_9" : "");
}
INSTANTIATE_TEST_SUITE_P(Journey, Words, testing::ValuesIn(cases()), nameOf);

}
