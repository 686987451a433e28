// A window about one of the player's heroes. It follows him, and closes when he has gone.
//
//   void qoHeroAwakeWnd::fill() { setHeroName(*ui->label("name"), hero.info); }
//   void showHeroAwakeWnd(const Value& hero) { window.show().present(OwnHero(hero)); }
#pragma once
#include "client/ui/qoBaseWnd.h"
#include "heroDisplay.h"

class HeroWnd : public qoBaseWnd {
public:
    void present(const OwnHero& shown) {
        hero = shown;
        if (hero) fill();
    }
    void refresh() override {
        hero = hero.again();
        if (hero) fill();
        else hide();
    }
protected:
    virtual void fill() = 0;
    OwnHero hero;
};
