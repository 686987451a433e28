// A window of the legion: it keeps its layout, and goes when the player has left the legion or was thrown out.
//
//   void qoLegionPartyWnd::init() {
//       arrange("xkbi/legion_party.xkbi");
//       ruleIs(RuleType_LegionParty);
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
    void refresh() override;
    virtual bool beginsFight() const { return false; }  // one that is paid for: the window goes with that alone
protected:
    void arrange(const char* file) { ui = load(file); }
    void forOfficers() { officersOnly = true; }  // goes when he is none any more
    void ruleIs(int page);                       // of its button "rule"
    void hintAtMore(Scroll& strip);              // its "moreLeft" and "moreRight" blink while more lies on their side
    std::optional<Layout> ui;
private:
    bool officersOnly = false;
};
