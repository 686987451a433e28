/*
 * Puts the stage on a window, or on a context without a display, and turns the window's events
 * into calls on the stage. A frame goes from show to gather, where the stage hands itself to the
 * painter, and on to draw, which sends it to the window or to memory of our own; shot goes the
 * same way but reads the pixels back. The size last seen, the painter's memory and the kept canvas
 * together decide whether a frame may be skipped or merely retouched. The caller loops over poll,
 * show and rest, and rest relies on the figures that show has just left.
 */
#include "Screen.h"
#include "CardPainter.h"
#include "EditBox.h"
#include "Stage.h"
#include <SDL.h>
#include <chrono>
#include <cmath>
#include <ctime>
#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <stdexcept>
#include <thread>
#include <utility>

using Clock = std::chrono::steady_clock;

// ---- Ways to draw: a window, or the card alone

static const std::string NoDisplay = "no display: start the game on a desktop, or with --headless";

// Owns the video subsystem, the window and its context. A constructor that throws runs no
// destructor, so whatever goes wrong after SDL's start must go through fail(), which closes what
// is open by then.
struct Seen {  // SDL's
    explicit Seen(const Screen::Options& options) {
        // Without these two SDL would also report a finger as a mouse and a mouse as a finger, and
        // hear() would press the stage twice for one touch.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // the input method shows by itself what is being composed
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
#ifdef __linux__
        if (!SDL_getenv("DISPLAY") && !SDL_getenv("WAYLAND_DISPLAY") && !SDL_getenv("SDL_VIDEODRIVER")) throw std::runtime_error(NoDisplay);
#endif
        if (SDL_InitSubSystem(SDL_INIT_VIDEO)) fail(NoDisplay);
        std::string_view driver = SDL_GetCurrentVideoDriver();  // SDL falls back on one that nobody sees
        // Such a driver is accepted if the environment names one itself; otherwise the game would
        // run with nothing to see.
        if (!SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy")) fail(NoDisplay);
        // SDL reads these attributes when it makes the window and the context, so they have to be
        // set before both.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        for (auto unused : {SDL_GL_DEPTH_SIZE, SDL_GL_STENCIL_SIZE}) SDL_GL_SetAttribute(unused, 0);
        int width = options.width, height = options.height;
        if (SDL_Rect room; SDL_GetDisplayUsableBounds(0, &room) == 0 && (room.w < width || room.h < height)) {  // a small laptop
            // One scale for both sides keeps the shape, and 0.95 leaves room for the window's
            // frame. For 1480 x 720 in a room of 1366 x 700 the smaller ratio is 0.923, times 0.95
            // is 0.877, which gives 1297 x 631.
            float scale = std::min(float(room.w) / float(width), float(room.h) / float(height)) * 0.95f;
            width = int(float(width) * scale);
            height = int(float(height) * scale);
        }
        int flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
        if (!window || !(context = SDL_GL_CreateContext(window))) fail("the display can't draw with OpenGL ES 3");
        SDL_GL_SetSwapInterval(1);
        // SDL may start with text input on, while followTyping() begins from typing = false and
        // acts on changes alone; this makes the two agree.
        SDL_StopTextInput();
    }
    ~Seen() { close(); }
    Seen(const Seen&) = delete;
    // From the inside out: the context needs its window, and both need the video subsystem. Either
    // may still be null after an early failure.
    void close() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    [[noreturn]] void fail(const std::string& what) {
        // Fetched before close(), whose own SDL calls could replace the message. NoDisplay
        // explains itself and gets no addition.
        std::string why = what == NoDisplay ? "" : SDL_GetError();
        close();
        throw std::runtime_error(what + (why.empty() ? "" : ": " + why));
    }
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
};

// A context with no surface at all: there is no default framebuffer to draw on, so pictures go to
// the one that aim() binds.
struct Unseen {  // the card without a display; Mesa does it on any processor
    Unseen() {
        // Asked without a display, EGL names the extensions of the client itself, which is what
        // has to be known before a display can be had.
        if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless"))
            throw std::runtime_error("no graphics driver that works without a display (libegl-mesa0)");
        display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
        // The surface type is 0 because EGL otherwise looks for configurations that can draw on
        // windows, which a driver without a display needn't have.
        const int wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE},
                  version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        int found = 0;
        // Each step needs the one before. Where one fails, context stays null and the check below
        // reports them all alike.
        if (eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
            eglChooseConfig(display, wanted, &config, 1, &found) && found)
            context = eglCreateContext(display, config, nullptr, version);
        if (!context || !eglMakeCurrent(display, nullptr, nullptr, context))
            throw std::runtime_error("the graphics driver can't draw with OpenGL ES 3 (libgl1-mesa-dri)");
    }
    ~Unseen() {
        // A context that is still current would outlive its destruction, so it is let go first.
        eglMakeCurrent(display, nullptr, nullptr, nullptr);
        eglDestroyContext(display, context);  // the display stays: the next screen has it back at once
    }
    Unseen(const Unseen&) = delete;
    EGLDisplay display = nullptr;
    EGLContext context = nullptr;
};

// Whether a processor does the graphics card's work, and can draw on textures in the order of pictures.
static bool drawnByProcessor() {
    // The context must be current by now: without one there is no name to read.
    std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    if (!name.starts_with("llvmpipe") || !epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888")) return false;
    unsigned frame, texture;
    glGenFramebuffers(1, &frame);
    glGenTextures(1, &texture);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glBindTexture(GL_TEXTURE_2D, texture);
    // Whether a texture in this order can be drawn on is up to the driver, even where it has the
    // extension; so a small one is attached and the framebuffer asked.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, 8, 8, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    bool can = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteTextures(1, &texture);
    glDeleteFramebuffers(1, &frame);
    return can;
}

// Everything behind Screen. Members are destroyed from the last to the first, so canvas and
// painter go while the context of window or unseen, declared before them, still exists.
struct Screen::Inside {
    explicit Inside(const Options& options) : width(options.width), height(options.height) {
        if (options.hidden) unseen = std::make_unique<Unseen>();
        else window = std::make_unique<Seen>(options);
        // Needs the context made just above, and the painter needs the answer.
        retouches = options.retouch && drawnByProcessor();
        painter = std::make_unique<CardPainter>(retouches);
    }
    std::pair<int, int> size() const;          // of the target
    Box stageIn(int width, int height) const;  // where the stage stands on a target, in pixels: its sides may lie outside
    Point toStage(float x, float y) const;
    double gather(const Stage& stage, Box place, bool whole);  // returns the milliseconds that it took
    void draw(Box place, bool whole);
    bool aim(int w, int h);
    void copy(int w, int h);
    int finger(SDL_FingerID id, bool lifted);
    void hear(const SDL_Event& event, Stage& stage);
    void followTyping(const Stage& stage);

    std::unique_ptr<Seen> window;
    std::unique_ptr<Unseen> unseen;
    std::unique_ptr<CardPainter> painter;
    int width, height;               // of a hidden screen
    bool retouches = false;          // what is drawn on is kept, and copied to the window
    unsigned frame = 0, target = 0;  // what pictures are drawn on, and its size
    Ref<Sheet> canvas;               // the target, if it is kept
    // The size that the memory behind frame was made for; aim() makes it anew when another is
    // asked for.
    std::pair<int, int> aimed;
    std::pair<int, int> seen;  // the size of the frame that is seen; none: it is lost
    Clock::time_point due;     // when this frame should have begun
    double effort = 0;         // seconds of processor, the driver's threads too, for each of the last frames drawn
    // typing is what SDL was last told about text input, not what the stage wants now.
    bool away = false, closed = false, typing = false;
    bool left = false;  // for another window, over which the mouse may be let go
    // The place in this list, plus one, is the finger's number on the stage; -1 marks a place that
    // is free again.
    std::vector<SDL_FingerID> fingers;
};

Screen::Screen(const Options& options) : inside(std::make_unique<Inside>(options)) {}
Screen::~Screen() = default;
bool Screen::background() const { return inside->away; }

// ---- Drawing

std::pair<int, int> Screen::Inside::size() const {
    std::pair size(width, height);
    if (window) SDL_GL_GetDrawableSize(window->window, &size.first, &size.second);
    return size;
}

// Works in whatever unit it is given: drawing passes pixels, touches pass the window's points,
// which differ on dense displays.
Box Screen::Inside::stageIn(int width, int height) const {
    if (float cut = Stage::cutOn(float(width), float(height)); cut > 0) {
        // As much is cut off on the left as on the right, in whole pixels, so the stage fills the
        // target's height and its place begins at a negative x.
        float hidden = std::round(cut * float(height) / Stage::Height);
        return {-hidden, 0, float(width) + 2 * hidden, float(height)};
    }
    // The smaller ratio lets the whole stage fit, with bars beside or above it. At least 1 is kept
    // for each side, since toStage() divides by them.
    float scale = std::min(float(width) / Stage::Width, float(height) / Stage::Height);
    float w = std::max(std::round(Stage::Width * scale), 1.f), h = std::max(std::round(Stage::Height * scale), 1.f);
    return {std::floor((float(width) - w) / 2), std::floor((float(height) - h) / 2), w, h};
}

// Begin, draw and prepare belong together in this order, and come before anything is bound or
// cleared; so show() can still decide to draw nothing.
double Screen::Inside::gather(const Stage& stage, Box place, bool whole) {
    auto start = Clock::now();
    // The third number is how much is cut off at the left: -x when the stage reaches beyond the
    // target, 0 when there are bars.
    painter->begin(int(place.width), int(place.height), int(std::max(-place.x, 0.f)), whole);
    stage.draw(*painter);
    painter->prepare();
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Draws what gather() collected on the framebuffer that is bound. Clearing comes before the
// scissor is set, so that the bars turn black too; afterwards the scissor keeps pictures out of
// them.
void Screen::Inside::draw(Box place, bool whole) {
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    if (whole) glClear(GL_COLOR_BUFFER_BIT);
    int x = int(place.x), y = int(place.y), w = int(place.width), h = int(place.height);
    glViewport(x, y, w, h);
    glScissor(x, y, w, h);
    glEnable(GL_SCISSOR_TEST);
    painter->end(whole);
    if (unsigned fault = glGetError()) throw std::runtime_error("the graphics driver fails (" + std::to_string(fault) + ")");
}

// At memory of our own, kept from picture to picture. Whether the last frame is still there, and may be retouched.
bool Screen::Inside::aim(int w, int h) {
    if (!frame) glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    // At the same size the memory is still good, but its content counts as the last frame only
    // where it is kept for retouching. A new size always means drawing everything.
    if (std::exchange(aimed, {w, h}) == std::pair(w, h)) return retouches;
    if (retouches) {
        canvas = make<Sheet>(true, w, h, 1, 1);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvas->texture, 0);
    } else {
        if (!target) glGenRenderbuffers(1, &target);
        glBindRenderbuffer(GL_RENDERBUFFER, target);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, w, h);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, target);
    }
    return false;
}

void Screen::Inside::copy(int w, int h) {  // to the window, which may have lost what it showed before
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    glViewport(0, 0, w, h);
    painter->copy(canvas);
}

// Seconds of processor, of the driver's threads too.
static double since(std::clock_t before) { return double(std::clock() - before) / CLOCKS_PER_SEC; }

// Collects the frame first and compares it with the last; a frame that is seen already costs no
// drawing and no swap, and leaves last.drawn false for rest().
void Screen::show(const Stage& stage) {
    last.drawn = false;
    if (inside->away) return;
    auto [width, height] = inside->size();
    Box place = inside->stageIn(width, height);
    last.cpu = inside->gather(stage, place, false);
    // The new size is stored in any case. If it differs, or seen was emptied, the frame is drawn
    // whether or not the painter found a change.
    if (std::exchange(inside->seen, {width, height}) == std::pair(width, height) && !inside->painter->changed()) return;

    // Two clocks: this one counts work by the processor, so waiting for the display doesn't enter
    // effort, while start measures the time that passes.
    std::clock_t before = std::clock();
    auto start = Clock::now();
    bool kept = false;
    // After a swap the window's own buffer may hold anything, so without a kept canvas the frame
    // is drawn there whole.
    if (inside->window && !inside->retouches) glBindFramebuffer(GL_FRAMEBUFFER, 0);
    else kept = inside->aim(width, height);
    inside->draw(place, !kept);
    if (inside->window) {
        if (inside->retouches) inside->copy(width, height);
        SDL_GL_SwapWindow(inside->window->window);
    } else glFinish();
    inside->painter->drawing = Clock::now() - start;
    double driver = since(before);
    // Each frame moves the average by a tenth of the way, so one costly frame doesn't change the
    // pace. From 0, with frames of 10 ms, it passes the limit of 8.3 ms in rest() at the 18th.
    inside->effort = std::lerp(inside->effort, driver, 0.1);
    // Filled in the order of Figures' members; last.cpu is carried over from gather() above.
    last = {inside->painter->calls, inside->painter->quads, last.cpu, true, inside->painter->postponed, driver * 1000};
}

// Not every display waits for its next picture, and without a graphics card a frame costs more processor than all else in it. There
// nothing needs the faster pace, however little a frame has changed: it would cost twice as much, and come and go with the effort.
void Screen::rest(double slowInterval) {
    constexpr double Fast = 1 / 60.0;
    bool slow = inside->away || (last.drawn && (inside->retouches || inside->effort > Fast / 2));
    // The interval is added to when the frame was due, not to the present, so small delays in
    // waking don't add up.
    inside->due += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(slow ? slowInterval : Fast));
    inside->due = std::max(inside->due, Clock::now());  // what was missed isn't made up for
    std::this_thread::sleep_until(inside->due);
}

// Draws on memory of our own even when there is a window, because its pixels can be read back
// reliably; what the window shows stays as it is.
Picture Screen::shot(const Stage& stage) {
    auto [width, height] = inside->size();
    Box place = inside->stageIn(width, height);
    double cpu = inside->gather(stage, place, true);
    std::clock_t before = std::clock();
    bool kept = inside->aim(width, height);
    inside->draw(place, !kept);
    // The driver's work is finished here so that it counts in the figures rather than in the
    // reading.
    glFinish();
    inside->seen = {};  // the painter remembers this one now
    last = {inside->painter->calls, inside->painter->quads, cpu, true, 0, since(before) * 1000};
    Picture picture(width, height);
    std::vector<uint32_t> line(static_cast<size_t>(width));
    for (int y = 0; y < height; y++) {  // from the foot up, and red and blue the other way round
        glReadPixels(0, height - 1 - y, width, 1, GL_RGBA, GL_UNSIGNED_BYTE, line.data());
        uint32_t* to = picture.row(y);
        // Green and alpha stay, the outer two change places: 0xFF332211 becomes 0xFF112233.
        for (uint32_t c : line) *to++ = (c & 0xFF00FF00) | (c & 255) << 16 | (c >> 16 & 255);
    }
    return picture;
}

// ---- Hearing

Point Screen::Inside::toStage(float x, float y) const {  // from the window's points, y down
    int width, height;
    SDL_GetWindowSize(window->window, &width, &height);
    Box place = stageIn(width, height);
    return {(x - place.x) * Stage::Width / place.width, Stage::Height - (y - place.y) * Stage::Height / place.height};
}

// Finds the finger's number, or gives it the lowest free one. With ids 7 and 9 down they are 1 and
// 2; when 7 is lifted its place is free, and a new id 12 becomes 1 while 9 remains 2.
int Screen::Inside::finger(SDL_FingerID id, bool lifted) {  // 1, 2, ...; the mouse is 0
    size_t i = 0;
    while (i < fingers.size() && fingers[i] != id) i++;
    if (i == fingers.size()) {
        for (i = 0; i < fingers.size() && fingers[i] != -1;) i++;
        if (i == fingers.size()) fingers.push_back(id);
        fingers[i] = id;
    }
    // Freed after the place was found, so the lifting itself still carries the number that the
    // press had.
    if (lifted) fingers[i] = -1;
    return int(i) + 1;
}

// Passes one event on. The mouse is finger 0, and positions are turned into the stage's before
// they leave here.
void Screen::Inside::hear(const SDL_Event& event, Stage& stage) {
    auto touched = [&] {
        int width, height;
        SDL_GetWindowSize(window->window, &width, &height);
        // SDL gives fingers as fractions of the window, from 0 to 1, unlike the mouse, which comes
        // in points.
        return toStage(event.tfinger.x * float(width), event.tfinger.y * float(height));
    };
    static const struct {
        SDL_Keycode code;
        KeyPress key;
    } keys[] = {
        {SDLK_BACKSPACE, KeyPress::Back}, {SDLK_DELETE, KeyPress::Delete},  {SDLK_LEFT, KeyPress::Left},
        {SDLK_RIGHT, KeyPress::Right},    {SDLK_HOME, KeyPress::Home},      {SDLK_END, KeyPress::End},
        {SDLK_RETURN, KeyPress::Enter},   {SDLK_KP_ENTER, KeyPress::Enter}, {SDLK_ESCAPE, KeyPress::Escape},
        {SDLK_AC_BACK, KeyPress::Escape},
    };
    switch (event.type) {
    case SDL_QUIT: closed = true; break;
    case SDL_APP_WILLENTERBACKGROUND: away = true; break;
    case SDL_APP_DIDENTERFOREGROUND: away = false; break;
    case SDL_WINDOWEVENT:
        seen = {};  // uncovered, or moved to another display
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED || event.window.event == SDL_WINDOWEVENT_HIDDEN) away = true;
        if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_SHOWN) away = false;
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) left = true;
        break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) stage.press(0, toStage(float(event.button.x), float(event.button.y)));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) stage.lift(0, toStage(float(event.button.x), float(event.button.y)));
        break;
    case SDL_MOUSEMOTION:
        // Movement without the left button is dropped: the stage hears of a mouse only between
        // press and lift.
        if (event.motion.state & SDL_BUTTON_LMASK) stage.drag(0, toStage(float(event.motion.x), float(event.motion.y)));
        break;
    case SDL_MOUSEWHEEL: {
        int x, y;
        SDL_GetMouseState(&x, &y);
        float right = event.wheel.preciseX, up = event.wheel.preciseY;  // two fingers on a touchpad move a row to its side
        // The stage takes a single number, so the stronger direction wins: right 3 and up 1 give
        // -3, right 1 and up 3 give 3.
        stage.wheel(toStage(float(x), float(y)), std::abs(right) > std::abs(up) ? -right : up);
        break;
    }
    case SDL_FINGERDOWN: stage.press(finger(event.tfinger.fingerId, false), touched()); break;
    case SDL_FINGERMOTION: stage.drag(finger(event.tfinger.fingerId, false), touched()); break;
    case SDL_FINGERUP: stage.lift(finger(event.tfinger.fingerId, true), touched()); break;
    case SDL_TEXTINPUT: stage.type(event.text.text); break;
    case SDL_KEYDOWN:
        for (auto [code, key] : keys)
            if (event.key.keysym.sym == code && !(key == KeyPress::Enter && event.key.repeat)) stage.key(key);  // held, it sends once
        if (auto* field = dynamic_cast<EditBox*>(stage.focused())) {
            if (event.key.keysym.sym == SDLK_TAB) field->editNext();
            if (event.key.keysym.sym == SDLK_a && event.key.keysym.mod & KMOD_CTRL) field->chooseAll();
            bool copies = event.key.keysym.sym == SDLK_c, cuts = event.key.keysym.sym == SDLK_x;
            // Nothing chosen leaves the clipboard as it was. A cut fills the clipboard first,
            // since afterwards the text would be gone.
            if (std::string chosen = field->chosen(); (copies || cuts) && event.key.keysym.mod & KMOD_CTRL && !chosen.empty()) {
                SDL_SetClipboardText(chosen.c_str());
                if (cuts) stage.key(KeyPress::Delete);
            }
        } else if (event.key.keysym.sym == SDLK_TAB) EditBox::editFirst();
        // Pasting goes the same way as typing. SDL hands over a copy that has to be freed here.
        if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL)
            if (char* copied = SDL_GetClipboardText()) {
                stage.type(copied);
                SDL_free(copied);
            }
        break;
    }
}

void Screen::Inside::followTyping(const Stage& stage) {  // the keyboard opens beside what it writes in
    const Node* typed = stage.focused();
    // SDL is told when this changes, not at each poll, so an open keyboard isn't opened again and
    // again.
    if (typed && !typing) SDL_StartTextInput();
    if (!typed && typing) SDL_StopTextInput();
    typing = typed;
    if (!typed) return;
    int width, height;
    SDL_GetWindowSize(window->window, &width, &height);
    Box place = stageIn(width, height);
    // The field's upper left corner on the stage; SDL wants it in the window's points with y down,
    // hence the turn below.
    Point corner = typed->toWorld({0, typed->height});
    float scale = place.width / Stage::Width;
    SDL_Rect box{int(place.x + corner.x * scale), int(place.y + (Stage::Height - corner.y) * scale), int(typed->width * scale),
                 int(typed->height * scale)};
    SDL_SetTextInputRect(&box);
}

// Fits the stage, empties the queue, lets go of what was held if the player was elsewhere, and
// then follows the focus. A hidden screen has no events and is merely fitted.
bool Screen::poll(Stage& stage) {
    auto fit = [&] {
        auto [width, height] = inside->size();
        stage.cut = Stage::cutOn(float(width), float(height));
    };
    // Before the events, so that touches meet the stage as it is laid out now, and once more after
    // them, since one may have changed the size.
    fit();
    if (!inside->window) return true;
    bool wasAway = inside->away;
    SDL_Event event;
    // A held key counts once, and while a field has the focus Escape goes to the stage instead.
    auto leaves = [&] {
        auto key = event.key.keysym.sym;
        return event.type == SDL_KEYDOWN && !event.key.repeat && (key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !stage.focused();
    };
    while (SDL_PollEvent(&event)) {
        // With no back set, the key reaches the stage through hear() like the others.
        if (back && leaves()) back();
        else inside->hear(event, stage);
    }
    fit();
    if (std::exchange(inside->left, false) || (wasAway && !inside->away)) {  // what a finger held would go on by itself
        // Kept until the block ends, so that it covers every lift in the loop.
        Ref<Counted> nothingTapped = stage.lock();
        // Runs up to and including size(): 0 is the mouse, and the fingers' numbers begin at 1.
        for (int finger = 0; finger <= int(inside->fingers.size()); finger++) stage.lift(finger, stage.touched);
    }
    inside->followTyping(stage);
    return !inside->closed;
}
