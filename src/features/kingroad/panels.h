// Inside the king road's windows: the pages of its tabs, each shown in the window's layout, and the hero of the season.
#pragma once
#include "engine/Layout.h"

void hideKingRoadWnd();
void refreshKingRoadWnd();
bool tellSeasonOver();  // false while the season runs

void showKingRoadLevels(const Layout& ui);
void fillKingRoadLevels(const Layout& ui);     // so many that they are shown anew only when their record has come
void scrollToKingRoadLevel(const Layout& ui);  // that he has reached
void showKingRoadMilestone(const Layout& ui);  // the next tenth level beyond those in sight
void showKingRoadTasks(const Layout& ui);
void showKingRoadExchanges(const Layout& ui);
void showKingRoadRanks(const Layout& ui);

class FeaturedHero : public Node {  // <featuredhero name="layerDetail" at="1160,44"/>, 296 x 486
public:
    FeaturedHero() { add(ui.root()); }
    void refresh() const;
private:
    Layout ui{"xkbi/tb_kingroad_hero.xkbi"};
};
