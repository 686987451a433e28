// What every window is made of: init() finds the controls and binds them, refresh() shows the data.
//
//   void qoArenaWnd::init() {
//       Layout ui = load("xkbi/arena.xkbi");         // its control "close" closes the window
//       rank = ui.digits("rank");
//       ui.onTap("record", showArenaRecordWnd);
//       on(Event_Update_Arena, [this] { refresh(); });               // ends with the window
//   }
#pragma once
#include "client/core/events.h"
#include "engine/Layout.h"

class qoBaseWnd : public Node {
public:
    qoBaseWnd();
    virtual void init() = 0;
    virtual void onFrameUpdate(double) {}  // 30 times a second while shown, for windows marked EveryFrame
    virtual void onSecond() {}             // once a second while shown: countdowns
    virtual void onHide() {}
    virtual bool onBack() {  // the phone's back key
        hide();
        return true;
    }

    void show();  // in front of the others; the main scene's table calls it
    void hide(bool animated = true);
    bool isShow() const { return parent() && !hiding; }
    bool isFading() const { return opening || hiding; }
    void setPrevWnd(qoBaseWnd* window);  // not seen while this one is shown
    void giveWay();                      // to the window that it has just opened, until that one closes
    Function<void()> showCB, hideCB;
    int traits = 0;
protected:
    Layout load(const char* file);  // the layout becomes part of the window
    void darken();                  // what lies behind, as Dark does, but the city keeps all its panels
    void on(Event event, Function<void()> hear) { ears.emplace_back(event, std::move(hear)); }
    void unheld() override {
        ears.clear();
        Node::unheld();
    }
private:
    void fade(float to, float seconds, Function<void()> then);
    void gone();
    std::vector<Ear> ears;
    Ref<Node> content, door = make<Node>();  // the door opens and closes it, whatever the window does with its own runs
    Weak<qoBaseWnd> prevWnd;
    Ref<Counted> lock;  // nothing can be touched while it opens or closes
    bool open = false, opening = false, hiding = false;
};
