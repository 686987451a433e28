// What every window is made of: init() finds the controls and binds them, refresh() shows how things stand.
//
//   void qoArenaWnd::init() {
//       Layout ui = load("xkbi/arena.xkbi");         // its control "close" closes the window
//       rank = ui.digits("rank");
//       ui.onTap("record", showArenaRecordWnd);
//       on(Event_ArenaWon, [this] { celebrate(); });                 // what happens once; ends with the window
//   }
//   void qoArenaWnd::refresh() { rank->show(kArenaHandler->rank()); }
//
// While a window can be seen it is refreshed after each message and once a second, whatever has changed and whoever has changed it; one
// that was covered is refreshed before it is seen again. So refresh() may come at any moment, and without news nobody sees that it came:
//
// - It keeps the tab, the place in a list, what is typed, and every choice that can still be made. What belongs to the opening (the first
//   tab, the scroll to the own row, a sound, a request) stands in present(), which the operation that opens the window calls.
// - It looks up what it shows: the window keeps the number of a hero or a letter, not his record, which a new line replaces.
// - It never asks the server. What the client doesn't hold is asked for when its reason changes: askAnew(gameDay, WS_World_GetRuler_Req).
// - Where its subject has gone, it closes the window.
// - It hides parts of the window, never the window: `visible`, `covered` and `speed` are set by its scene in each drawn frame.
//
// A window in the midst of a show of its own says so in isPerforming(), and one under a finger is left alone anyway. So are all that are
// seen while a finger counts, and then until the answer comes, since they show already what is asked for. They are refreshed when that is
// over.
#pragma once
#include "base/Value.h"
#include "client/core/events.h"
#include "engine/Layout.h"
#include <optional>

class qoBaseWnd : public Node {
public:
    qoBaseWnd();
    virtual void init() = 0;
    virtual void refresh() {}
    virtual bool isPerforming() const { return false; }
    virtual void onFrameUpdate(double) {}  // 30 times a second while shown, for windows marked EveryFrame
    virtual void onSecond() {}             // once a second while shown: countdowns
    virtual void onHide() {}
    virtual bool putAway() { return false; }  // the card that floats over it, if any: the back key does so first
    virtual bool onBack() {                   // what its cross does, and a tap beside it
        hide();
        return true;
    }

    void show();  // in front of the others; the main scene's table calls it
    void hide(bool animated = true);
    bool isShow() const { return parent() && state != Goes; }
    bool isFading() const { return state == Comes || state == Goes; }
    void giveWay();                                   // to the window that it has just opened, until that one closes
    void move(float dt, bool waits, bool isCovered);  // for its scene, each drawn frame: on its way in or out
    void keepTrue(bool news);                         // for its scene, each frame: refreshes it when it is due and can be seen
    void draw(Painter& painter, const Matrix&, const Paint&) const override;
    void drawOver(Painter& painter, const Matrix&, const Paint&) const override;
    Function<void()> showCB;
    int traits = 0;
protected:
    Layout load(const char* file);  // the layout becomes part of the window
    void darken();                  // what lies behind, as Dark does, but the city keeps all its panels
    void on(Event event, Function<void()> hear) { ears.emplace_back(event, std::move(hear)); }
    void askAnew(Function<Value()> reason, Function<void()> ask);  // when the reason reads otherwise, or the line is new
    void unheld() override {
        ears.clear();
        Node::unheld();
    }
private:
    void begin(float seconds);
    bool isExchanged() const;
    void gone();
    void askWhatIsNew();

    struct Question {
        Function<Value()> reason;
        Function<void()> ask;
        std::optional<std::string> known;  // the reason, as it was when last asked; none until the window has opened, which asks by itself
    };
    std::vector<Question> questions;
    std::vector<Ear> ears;
    Ref<Node> content;
    Weak<qoBaseWnd> instead;  // seen in its place
    enum { Gone, Comes, Stands, Goes } state = Gone;
    float way = 0, length = 1;       // in or out: the part that lies behind it, and all of it in seconds
    Ref<Counted> lock;               // nothing can be touched meanwhile
    mutable float patience = 0;      // for how many more seconds it waits until all that comes in sight has been painted,
    mutable bool unpainted = false;  // which some of it wasn't in the last frame
    int linesBefore = 0;             // new lines before it was opened
    bool outdated = false;           // something may have changed since it was refreshed,
    bool missed = false;             // while it couldn't be seen
};
