// A window of the legion: it keeps its layout, and goes when the player quits the legion.
//
//   void qoLegionWelfareWnd::init() {
//       arrange("xkbi/legion_welfare.xkbi");
//       follow();
//   }
#pragma once
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTabWnd.h"
#include "legion.h"
#include "msg_Legion.h"
#include "qoLegionHandler.h"
#include "qoLegionHelp.h"
#include "rules/legion/qoLegionTables.h"
#include <optional>

class qoLegionWnd : public qoTabWnd {
public:
    virtual void refresh() {}
protected:
    void arrange(const char* file, std::initializer_list<Event> changes = {});  // shown anew on these
    void follow(Function<bool()> isPerforming = {});                            // kept up with all that the player holds of his legion
    void goOnRemoval();                                                         // when the player is thrown out of the legion
    void ruleIs(int page);                                                      // of its button "rule"
    void hintAtMore(Scroll& strip);  // its "moreLeft" and "moreRight" blink while more lies on their side
    std::optional<Layout> ui;
};
