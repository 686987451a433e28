// The pages of the activity window, a tab each.
#pragma once
#include "client/ui/PagedWnd.h"

Ref<Page> createActivityWnd_Vip();
Ref<Page> createActivityWnd_Sign();
Ref<Page> createActivityWnd_VipDaily();
Ref<Page> createActivityWnd_Answer();
Ref<Page> createActivityWnd_HeroSummon();
Ref<Page> createActivityWnd_Card();
Ref<Page> createActivityWnd_LuckCat();
Ref<Page> createActivityWnd_Desire();
Ref<Page> createActivityWnd_Tili();
Ref<Page> createActivityWnd_Upgrade();
Ref<Page> createActivityWnd_SignCard();

void watchSummonPhase();  // once a second, whichever page is open
void hideActivityWnd();
void previewActivityHero(int hero);  // in place of the activity window, until the preview closes
