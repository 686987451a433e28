// A mode's score awards in pages of ten, opened at the first that isn't claimed.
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
    void showSum();
    void turnToUnclaimed();
    void showPage(int number, int cell = 0);
    void fillPage();
    void showAward(const Layout& cell, const ScoreAward& row) const;

    ScoreAwards (*const state)();
    void (*const claim)(int score);
    std::optional<Layout> ui;
    int page = 0, unclaimed = 0;  // the first award that wasn't when he last looked
};
