// Holds windows: makes, keeps, shows, refreshes and frees them. Each state of the game (logo, login, the game itself) has a scene of its
// own; what must be seen over all of them, as bubbles and questions, lies on one that stays.
#pragma once
#include "Window.h"
#include <map>

class Scene : public Node {
public:
    explicit Scene(int z = 0);
    qoBaseWnd& hold(const AnyWindow& window, Ref<qoBaseWnd> (*create)());  // made if need be
    qoBaseWnd& open(const AnyWindow& window, Ref<qoBaseWnd> (*create)());
    qoBaseWnd* find(const AnyWindow& window) const;
    void frame(double dt);  // of the game: 1/30 s
    void freeWnd();         // the heavy ones that are hidden

    qoBaseWnd* top() const;                 // the window in front that takes touches
    qoBaseWnd* full() const;                // the full window that hides all behind it
    std::vector<qoBaseWnd*> shown() const;  // from the back to the front
private:
    void tick(float dt) override;
    std::map<const AnyWindow*, Ref<qoBaseWnd>> windows;
    double second = 0;
    int known = 0;  // of the news
};
extern Ref<Scene> g_Scene;  // the running one
void noteNews();            // a message has been taken in: what is open may look otherwise
void endScene();            // with all its windows, at the end of the frame
Scene& overlay();           // the one above it
void dismissOverlay();      // hides and frees all of it that isn't lasting
qoBaseWnd* frontWindow();   // of both: what the player looks at
bool isOnTheWay();          // he waits for a window that opens, or for an answer that may open one
void goBack();              // out of it, as a finger on its cross or beside it does

bool tap(std::string_view path);  // "record", "rivals/2/fight": of the window in front, as a finger does
