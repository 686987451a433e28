/*
 * Draws pictures, texts, bars and buttons, and carries a button's touch from press to tap. Texts
 * are laid out when they change, while pictures named by a path are mostly fetched in draw, at the
 * size of the box. A button's press, tick and lift share pressed, held and since: press starts
 * them, tick turns a long touch into hold, and lift taps only if no hold came, the finger stayed
 * and isRead agrees.
 */
#include "Controls.h"
#include "Painter.h"
#include "Stage.h"
#include "base/files.h"
#include "base/number.h"
#include <algorithm>

// ---- Pictures

Image::Image(std::string_view path, float width, float height) : Node(width, height) { show(path); }

// Without a width the box takes the picture's own size, so the texture must be loaded at once;
// otherwise draw fetches it at the size of the box.
void Image::show(std::string_view shown) {
    path = shown;
    texture = nullptr;
    if (width == 0 && !path.empty()) {
        texture = Texture::of(path);
        resize(texture->width(), texture->height());
    }
}

void Image::show(Ref<Texture> shown) {
    // With the old path left, draw would replace this texture by that path's picture as soon as
    // the sizes differ.
    path.clear();
    texture = std::move(shown);
    if (texture && width == 0) resize(texture->width(), texture->height());
}

void Image::mask(std::string_view path) { shape = path.empty() ? nullptr : Texture::of(path); }

void Image::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!texture && path.empty()) return;
    if (!painter.sees(at, {0, 0, width, height})) return;
    bool fits = texture && int(texture->width()) == int(width) && int(texture->height()) == int(height);
    if (!fits && !path.empty()) texture = Texture::of(path, int(width), int(height));  // a plate may have grown with its text
    if (shape) painter.masked(*texture, *shape, at, {0, 0, width, height}, paint);
    else painter.picture(*texture, at, {0, 0, width, height}, paint);
}

void Fill::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (radius > 0) painter.veil(at, {0, 0, width, height}, paint, centre, radius);
    else painter.fill(at, {0, 0, width, height}, paint);
}

// ---- Texts

Label::Label(const TextStyle& style, std::string_view text) : text(text), style(style) { measure(); }

void Label::show(std::string_view shown) {
    if (text == shown) return;
    text = shown;
    measure();
}

void Label::color(Color color) {
    if (style.color == color) return;
    style.color = color;
    // The lines are made from the whole style, its color included, so even a new color needs new
    // ones.
    measure();
}

void Label::restyle(const TextStyle& changed) {
    if (style == changed) return;
    style = changed;
    measure();
}

void Label::measure() {
    lines = make<TextLines>(text, style);
    // A width in the style stays the box's width however short the text is; the height comes from
    // the lines.
    resize(style.width > 0 ? style.width : lines->size.x, lines->size.y);
}

void Label::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (painter.sees(at, {0, 0, width, height})) painter.text(*lines, at, paint);
}

static float widthOf(char c) { return c == '.' || c == ',' ? 0.5f : 1; }  // of a place on the strip

void Digits::show(std::string_view shown) {
    text = shown;
    float places = 0;
    // "1,234.5" takes 5 + 2 * 0.5 = 6 places.
    for (char c : text) places += widthOf(c);
    resize(sign.x * places, sign.y);
}

void Digits::show(double number) { show(textOf(number)); }

void Digits::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (!painter.sees(at, {0, 0, width, height})) return;
    texture = Texture::of(strip);  // anew each time: another strip is another colour
    float part = sign.x / texture->width(), x = 0;
    for (char c : text) {
        // The strip begins with '+' and goes on in the order of the character codes, so '.' is
        // place 3 and '0' place 5. Of a '.' only the middle half is cut out, from 3.25 to 3.75
        // places.
        int place = c - '+';
        float width = widthOf(c), edge = (1 - width) / 2;
        // A character beyond the strip's end is left out but keeps its room; the 0.01 allows for
        // rounding at the last place.
        if (place >= 0 && (place + 1) * part < 1.01f)
            painter.picture(*texture, at, {x, 0, sign.x * width, sign.y}, paint, {(place + edge) * part, 0, part * width, 1});
        x += sign.x * width;
    }
}

// ---- Bars

Bar::Bar(std::string_view path, float width, float height) : Node(width, height), path(path) {}

Run& Bar::glideTo(double part, float seconds) {
    return run().glide(
        [this, to = float(part), begin = filled](float t) mutable {
            // Read again at the start, because filled may have changed between the call and the
            // first step of the glide.
            if (t == 0) begin = filled;
            show(begin + (to - begin) * t);
        },
        seconds);
}

void Bar::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (path.empty() || !painter.sees(at, {0, 0, width, height})) return;
    auto filling = Texture::of(path, int(width), int(height));
    if (from == Round) return painter.round(*filling, at, {0, 0, width, height}, paint, filled);
    // "hp.png" lies on "hp_0.png". A round bar has returned before this and gets no ground.
    std::string ground = path.substr(0, path.rfind('.')) + "_0.png";
    if (!bare) painter.picture(*Texture::of(ground, int(width), int(height)), at, {0, 0, width, height}, paint);
    // The picture is cut, not squeezed: filled to 0.3 from the right, x is 0.7, both in the box
    // and in the picture.
    float x = from == Left ? 0 : 1 - filled;
    painter.picture(*filling, at, {x * width, 0, filled * width, height}, paint, {x, 0, filled, 1});
}

// ---- Buttons

Button::Button(std::string_view picture, float width, float height) : Node(width, height), picture(picture) { ticks = true; }

void Button::show(std::string_view shown) { picture = shown; }

void Button::titled(std::string_view text) {
    if (!title) {
        title = make<Label>(TextStyle{.face = Face::Print, .size = std::max(20.f, height * 0.4f), .color = rgb(0xF7F0E0), .outline = 2});
    }
    // A title that is already in the button keeps its place, so one moved by other code stays
    // there when the text changes.
    if (title->parent() != this) {
        title->put(width / 2, height / 2);
    }
    if (!title->parent()) add(title);  // a row that shows something else has lost what code had added
    title->show(text);
}

static std::string stateOf(const std::string& picture, const char* state) {
    size_t dot = picture.rfind('.');
    // "ok.png" with "_press" becomes "ok_press.png"; without a dot the state goes at the end.
    std::string other = picture.substr(0, dot) + state + (dot == picture.npos ? "" : picture.substr(dot));
    // a real picture without that state stands for itself
    return findAsset(other).empty() && !findAsset(picture).empty() ? picture : other;
}

void Button::draw(Painter& painter, const Matrix& at, const Paint& paint) const {
    if (picture.empty() || !painter.sees(at, {0, 0, width, height})) return;
    // The first that holds wins: a disabled button is gray even while it is selected.
    const char* state = !enabled ? "_gray" : selected ? "_sel" : pressed ? "_press" : "";
    auto texture = Texture::of(*state ? stateOf(picture, state) : picture, int(width), int(height));
    painter.picture(*texture, at, {0, 0, width, height}, paint);
}

// What a button bears belongs to it also where it hangs out of its box: words below it, a red dot on its corner. A glow around it doesn't.
static bool bears(const Button& button, const Node& part, Point at) {
    // In a button 100 wide, an image of 30 counts and one of 140 doesn't, though what lies in it
    // is still searched. A hidden child hides all below it.
    return std::ranges::any_of(part.children(), [&](auto& child) {
        bool drawn = dynamic_cast<const Label*>(child.get()) || dynamic_cast<const Digits*>(child.get()) ||
                     (dynamic_cast<const Image*>(child.get()) && child->width < button.width);
        return child->visible && ((drawn && child->has(at)) || bears(button, *child, at));
    });
}

static bool covers(const Button& button, Point at) {
    const Node* hanging = button.hanging.get();
    return button.has(at) || bears(button, button, at) ||
           (hanging && hanging->visible && (hanging->has(at) || bears(button, *hanging, at)));
}

bool Button::press(const Touch& touch) {
    if (!covers(*this, touch.at)) return false;
    // A disabled button takes the touch but isn't pressed, so lift does nothing.
    if (!enabled) return true;
    pressed = true;
    if (counts) lock = g_Stage->lock();
    held = false;
    since = 0;
    // lift restores this very scale; a button at 0.8 with a zoom of 0.9 goes to 0.72 and back.
    unzoomed = scale;
    scale = unzoomed * zoom;
    if (down && !touch.lost) down();
    return true;
}

void Button::tick(float dt) {
    if (!pressed || !hold || (held && again <= 0)) return;
    if (!covers(*this, g_Stage->touched)) return;  // the finger has slid off it
    since += dt;
    // The first hold comes after 0.3 seconds, the others after again. A long frame makes up for
    // several: with again 0.1, since 0.55 calls hold three times. pressed is tested anew, as hold
    // itself may end the touch.
    while (pressed && since >= (held ? again : 0.3f)) {
        since -= held ? again : 0.3f;
        held = true;
        hold();
        if (again <= 0) return;
    }
}

bool Button::isRead() {
    if (read.empty()) return true;
    // Before the tests, since it may change whether the button is enabled and which words stand
    // there.
    if (renew) renew();
    if (!enabled || g_Stage->locked()) return false;  // its window closes, or asks for something
    Eyes::State state = g_Stage->eyes.of(*this);
    if (state == Eyes::Changed && unread) unread();
    if (state != Eyes::Read) run().glide([this](float t) { angle = 6 * (1 - t) * std::sin(19 * t); }, 0.3f);  // it shakes its head
    return state == Eyes::Read;
}

void Button::lift(const Touch& touch) {
    if (!std::exchange(pressed, false)) return;
    // Let go before isRead, which refuses while the stage is locked.
    lock = nullptr;
    scale = unzoomed;
    float dx = touch.at.x - touch.start.x, dy = touch.at.y - touch.start.y;
    // tap may remove the button from its parent; this reference keeps it alive until up has been
    // called.
    Ref<Node> self = this;
    bool tapped = enabled && !held && !touch.lost && covers(*this, touch.at) && dx * dx + dy * dy <= MOVE_TEST_DELTA;
    if (tapped && isRead() && tap) {
        if (onTapped) onTapped(*this);
        tap();
    }
    if (up) up();
}

void Pad::lift(const Touch& touch) {
    // Comes for a lost touch too, unlike tapped.
    if (lifted) lifted(touch);
    if (tapped && !touch.lost) tapped();
}
bool Pad::has(const Touch& touch) const { return Node::has(touch.at); }
