#include "bubble.h"
#include "Scene.h"
#include "base/log.h"
#include "base/utf8.h"
#include "engine/EditBox.h"
#include "engine/Rich.h"
#include "engine/Stage.h"
#include "rules/common/constants.h"
#include <algorithm>
#include <cmath>

class qoBubble : public qoBaseWnd {
public:
    void init() override;
    void say(std::string_view text, double delay, double stay);
    void sink() { ground->y = ground->height / 2; }
    void onFrameUpdate(double) override {
        if (ground->alpha > 0 && front.get() != frontWindow()) makeRoom(ground->y);
    }
private:
    void makeRoom(float from);
    Ref<Image> ground;
    Ref<Label> label;
    float home = 0;
    Weak<qoBaseWnd> front;  // for whose words it has made room
};
static Window<qoBubble> window("Bubble", OnTop | Lasting | Passing | EveryFrame);

void showBubble(std::string_view text, double delay, double stay) {
    if (!text.empty()) window.show().say(a2u(text), delay, stay);
}
void notOpenYet() { showBubble("功能暂未开放"); }
void moveBubble() {
    if (auto* shown = window.shown()) shown->sink();
}

void qoBubble::init() {
    Layout ui = load("xkbi/bubble.xkbi");
    ground = ui.image("ground");
    label = ui.label("text");
    home = ground->y;
}

static Box seenOf(const Node& node) {
    Point low = node.toWorld({0, 0}), high = node.toWorld({node.width, node.height});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static void findWords(const Node& node, Box sheet, std::vector<Box>& words) {  // sheet: beyond it they are cut off
    if (!node.visible) return;
    Box place = seenOf(node);
    if (node.cuts()) sheet = place;
    auto* label = dynamic_cast<const Label*>(&node);
    auto* rich = dynamic_cast<const Rich*>(&node);
    auto* image = dynamic_cast<const Image*>(&node);
    if (rich) place.width = std::min(place.width, rich->toWorld({rich->text.x, 0}).x - place.x);  // its lines seldom fill it
    if (rich && rich->running()) place = {sheet.x, place.y, sheet.width, place.height};           // it will slide through all of its strip
    bool isRead = dynamic_cast<const Digits*>(&node) || rich || dynamic_cast<const EditBox*>(&node);
    bool isTab = dynamic_cast<const Button*>(&node) && node.height < 90 && node.width < 400;  // its words may be painted
    bool isTitle = image && image->path.find("image/title/") != std::string::npos;
    if ((isRead || isTab || isTitle || (label && !label->text.empty())) && place.meets(sheet)) words.push_back(place);
    for (auto& child : node.children()) findWords(*child, sheet, words);
}

// Whoever reads it may need the words on which it would lie, also those of a window that opens while it stands. It moves up or down a little
// where that spares some of them, and rather those of news and gains, which are gone in a moment.
void qoBubble::makeRoom(float from) {
    constexpr float Farthest = 230, Step = 6, WorthAText = 200, WorthNews = 2000;
    std::vector<Box> words, news;
    qoBaseWnd* window = frontWindow();
    front = window;
    if (window)
        for (auto& part : window->children()) {
            float now = part->scale;
            if (window->isFading()) part->scale = 1;  // as it will stand once it has sprung up
            findWords(*part, g_Stage->seen(), words);
            part->scale = now;
        }
    for (qoBaseWnd* above : overlay().shown())
        if (above->traits & Passing && above != this) findWords(*above, g_Stage->seen(), news);
    for (auto& ring : g_Stage->root->children())  // the waiting circle turns before everything
        if (ring->z() > ZORDER_TOP) news.push_back({ring->x - ring->width / 2, ring->y - ring->height / 2, ring->width, ring->height});
    auto costOf = [&](float y) {
        ground->y = y;
        auto covered = [place = seenOf(*ground)](auto& all) {
            return float(std::ranges::count_if(all, [&](auto& word) { return word.meets(place); }));
        };
        return std::abs(y - from) + WorthAText * covered(words) + WorthNews * covered(news);
    };
    float best = from, least = costOf(from);
    for (float way = -Farthest; way <= Farthest; way += Step)
        if (float cost = costOf(home + way); cost < least) {
            least = cost;
            best = home + way;
        }
    ground->y = best;
}

void qoBubble::say(std::string_view text, double delay, double stay) {
    echo("bubble: " + std::string(text));
    label->show(text);
    ground->resize(label->width + 160, ground->height);
    ground->stop();
    ground->alpha = 0;
    ground->scale = 0.9f;
    label->put(ground->width / 2, ground->height / 2);
    constexpr double Noticing = 1, Reading = 0.15;  // a sign
    stay = std::max(stay, Noticing + Reading * signCount(text));
    ground->run()
        .wait(delay < 2 ? float(delay) : 0)
        .then([this] { makeRoom(home); })
        .fadeTo(1, 0.2f)
        .along()
        .scaleTo(1, 0.2f)
        .ease(Out)
        .wait(float(stay))
        .fadeTo(0, 0.3f)
        .then([this] { hide(); });
}
