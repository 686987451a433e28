// A mode's score awards in pages of ten. It opens at the first that isn't claimed, and goes on to the next after each claim.
#pragma once
#include "client/ui/qoBaseWnd.h"
#include "rules/rank/scoreAwards.h"
#include <optional>

class ScoreAwardWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
    void refresh() override;
protected:
    ScoreAwardWnd(ScoreAwards (*state)(), void (*claim)(int score)) : state(state), claim(claim) {}
private:
    void showPage(int number, int cell = 0);
    void fillPage();
    void showAward(const Layout& cell, const ScoreAward& row) const;

    ScoreAwards (*const state)();
    void (*const claim)(int score);
    std::optional<Layout> ui;
    int page = 0;
    int claimed = -1;  // how many, when it last turned to the next
};
