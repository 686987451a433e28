/*
 * Edits one line of text and shows the part of it around the caret. Places are counted in signs,
 * while text holds UTF-8 bytes, and byteOf leads from one to the other. Typing, deleting and add
 * end in change, which replaces the bytes, lays the lines out anew, places the caret and then
 * calls changed. The order matters, because place measures with the new lines. Who is being edited
 * is known to the stage, not to the line.
 */
#include "EditBox.h"
#include "Layout.h"
#include "Painter.h"
#include "Stage.h"
#include "Texture.h"
#include "base/utf8.h"
#include <algorithm>

bool EditBox::editing() const { return g_Stage && g_Stage->focused() == this; }

void EditBox::edit() {
    g_Stage->focus(this);
    if (whole) chooseAll();
    else place(signCount(text));
}

void EditBox::chooseAll() {
    place(signCount(text));
    // After place, which clears it. An empty text can't be chosen.
    all = !text.empty();
}

// Collects in the order of the children, which is the order editNext follows; a hidden node leaves
// out everything in it.
static void findLines(Node& node, std::vector<EditBox*>& all) {
    if (!node.visible) return;
    if (auto* line = dynamic_cast<EditBox*>(&node); line && line->enabled) all.push_back(line);
    for (auto& child : node.children()) findLines(*child, all);
}

void EditBox::editNext() {
    Node* window = this;
    while (window->parent() && !window->modal) window = window->parent();
    std::vector<EditBox*> all;
    findLines(*window, all);
    // After the last of 3 comes (2 + 1) % 3 = 0. A line that is hidden or disabled isn't in the
    // list, and then nothing happens.
    auto own = std::ranges::find(all, this);
    if (own != all.end() && all.size() > 1) all[size_t(own - all.begin() + 1) % all.size()]->edit();
}

static Node* windowInFront(Node& node) {
    if (!node.visible) return nullptr;
    // Children go first, the last one before the others, so a window within a window is found
    // before the outer one.
    for (size_t i = node.children().size(); i-- > 0;)
        if (Node* found = windowInFront(*node.children()[i])) return found;
    return node.modal ? &node : nullptr;
}

void EditBox::editFirst() {
    std::vector<EditBox*> all;
    if (Node* window = windowInFront(*g_Stage->root)) findLines(*window, all);
    if (!all.empty()) all.front()->edit();
}

void EditBox::show(std::string_view shown) {
    // Without lines even an equal text, such as the empty one at the start, must still be laid
    // out.
    if (text == shown && lines) return;
    text = shown;
    lay();
    place(signCount(text));
}

// Half a face's code would swallow the signs behind it.
void EditBox::add(std::string_view more) {
    int count = signCount(text);
    if (!most || count + signCount(more) <= most) change(count, 0, more);
}

size_t EditBox::byteOf(int sign) const { return firstSigns(text, sign).size(); }

void EditBox::lay() {
    // A password gets one dot for each sign, so the caret's count fits both the text and what is
    // seen.
    std::string seen;
    if (!password) seen = text;
    else
        for (int i = signCount(text); i > 0; i--) seen += "●";
    // Laid out from the left without a width; place does the aligning through slid.
    TextStyle plain = style;
    plain.width = 0;
    plain.align = 0;
    lines = make<TextLines>(seen, plain);
}

void EditBox::place(int sign) {
    all = false;
    caret = std::clamp(sign, 0, signCount(text));
    since = 0;
    if (!lines) lay();
    float x = lines->caret(caret).x;
    // Moves just enough to keep the caret in sight: with room 264 and the caret at 300, slid
    // becomes at least 36. The next line takes back what would leave empty room at the end.
    slid = std::clamp(slid, std::max(x - room(), 0.f), x);
    slid = std::min(slid, std::max(lines->size.x - room(), 0.f));
    int first = 0;
    while (lines->caret(first).x < slid) first++;
    slid = lines->caret(first).x;                                               // it begins with a whole sign
    // Negative here: a text of 100 in a room of 264, aligned by 0.5, gets -82 and is drawn 82
    // further right.
    if (lines->size.x < room()) slid = (lines->size.x - room()) * style.align;  // a short text stands still, and where its style says
}

void EditBox::change(int from, int count, std::string_view typed) {
    // Both are taken before the text changes. Deleting sign 1 of "a汉b" removes bytes 1 to 4, the
    // last not included.
    size_t begin = byteOf(from), end = byteOf(from + count);
    text.replace(begin, end - begin, typed);
    lay();
    place(from + signCount(typed));
    if (changed) changed();
}

void EditBox::type(std::string_view typed) {
    std::string fits;
    // Chosen signs make room for new ones: with most 7 and 7 signs there, nothing fits unless all
    // are chosen, and then 7 do.
    int chosen = all ? signCount(text) : 0, room = most > 0 ? std::max(most - signCount(text) + chosen, 0) : 1 << 20;
    while (!typed.empty() && room > 0) {
        char32_t sign = nextSign(typed);
        if (sign < ' ' || sign == 0x7F || (digits && (sign < '0' || sign > '9'))) continue;
        addSign(fits, sign);
        room--;
    }
    // If no sign was fit to type, a chosen text stays as it is.
    if (!fits.empty()) change(chosen ? 0 : caret, chosen, fits);
}

void EditBox::key(KeyPress key) {
    int count = signCount(text);
    if (all && (key == KeyPress::Back || key == KeyPress::Delete)) return change(0, count, "");
    switch (key) {
    case KeyPress::Back:
        if (caret > 0) change(caret - 1, 1, "");
        break;
    case KeyPress::Delete:
        if (caret < count) change(caret, 1, "");
        break;
    case KeyPress::Left: place(caret - 1); break;
    case KeyPress::Right: place(caret + 1); break;
    case KeyPress::Home: place(0); break;
    case KeyPress::End: place(count); break;
    case KeyPress::Escape: g_Stage->focus(nullptr); break;
    case KeyPress::Enter:
        // Before done, so that a line which done begins to edit keeps the focus.
        g_Stage->focus(nullptr);
        if (done) done();
        break;
    }
}

bool EditBox::press(const Touch& touch) { return has(touch.at); }

void EditBox::lift(const Touch& touch) {
    if (!enabled || touch.lost || !has(touch.at)) return;
    // Only the first tap chooses everything; once it is being edited, a tap places the caret.
    if (whole && !editing()) return edit();
    g_Stage->focus(this);
    if (!lines) lay();
    float x = toOwn(touch.at).x - rim + slid;
    // The caret goes to the nearer side of a sign: with edges at 0, 20 and 40, x = 12 is past the
    // middle at 10 but not at 30, so it stands before sign 1.
    int sign = 0, count = signCount(text);
    while (sign < count && (lines->caret(sign).x + lines->caret(sign + 1).x) / 2 < x) sign++;
    place(sign);
}

void EditBox::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!painter.sees(at, {0, 0, width, height})) return;
    if (!ground.empty()) painter.picture(*Texture::of(ground, int(width), int(height)), at, {0, 0, width, height}, paint);
    float before = slid > 0 ? 0 : 1;                                   // of a long text that is the end of another sign
    painter.clip(at, {rim - before, 0, room() + 4 + before, height});  // it ends inside the frame, and so does its caret
    bool types = editing();
    Matrix inside = at * Matrix{1, 0, 0, 1, rim, 0};
    if (types && all && lines) {
        Paint chosen = paint;
        chosen.tint = {0.17f, 0.37f, 0.53f, 0.35f * paint.tint.a};
        // Only the part in sight is marked, whether the text has slid or stands aligned.
        float from = std::max(-slid, 0.f), to = std::min(lines->size.x - slid, room());
        painter.fill(inside, {from - 2, (height - style.size) / 2 - 3, to - from + 4, style.size + 6}, chosen);
    }
    if (!text.empty() && lines) {
        painter.text(*lines, inside * Matrix{1, 0, 0, 1, -slid, (height - lines->size.y) / 2}, paint);
    } else if (!types && !placeholder.empty()) {
        TextStyle hint = style;
        hint.color = faint;
        hint.outline = 0;
        hint.width = 0;
        hint.align = 0;
        TextLines shown(placeholder, hint);
        painter.text(shown, inside * Matrix{1, 0, 0, 1, 0, (height - shown.size.y) / 2}, paint);
    }
    // Seen for 0.6 of each second; place sets since to 0, so it shows right after every move.
    if (types && since - std::floor(since) < 0.6f) {
        Paint line = paint;
        line.tint = {style.color.r * paint.tint.r, style.color.g * paint.tint.g, style.color.b * paint.tint.b, paint.tint.a};
        float x = lines ? lines->caret(caret).x - slid : 0;
        painter.fill(inside, {x, (height - style.size) / 2, 2, style.size}, line);
    }
    painter.unclip();
}

static Kind<EditBox> kind("edit", [](EditBox& e, const Element& from) {
    e.style = from.text();
    e.ground = from.picture();
    e.placeholder = from["hint"];
    e.most = int(from.number("most"));
    e.password = from.yes("password");
    e.digits = from.yes("digits");
    e.whole = from.yes("whole");
    e.changed = e.done = {};
    e.show(from["text"]);
});
