// The rules of a feature, a page each: res/config/rules.txt.
#include "rules.h"
#include "tips.h"
#include "engine/files.h"
#include "engine/log.h"
#include "online/addresses.h"
#include "ui/Window.h"
#include <algorithm>
#include <map>

// The file is read at the first call and kept. A line such as "== 21 Title" opens page 21, and the
// lines after it are its text; those before the first heading are dropped. A number that comes
// twice goes on with the same page under the later title.
static const std::map<int, RulePage>& pages() {
    static const auto all = [] {
        std::map<int, RulePage> pages;
        std::string file;
        readFile(findAsset("config/rules.txt"), file);
        RulePage* page = nullptr;
        for (size_t from = 0; from < file.size();) {
            // The last line may lack its line break: find then gives npos, and min turns that into
            // the end of the file.
            size_t end = std::min(file.find('\n', from), file.size());
            std::string line = file.substr(from, end - from);
            from = end + 1;
            if (line.starts_with("== ")) {
                size_t space = line.find(' ', 3);
                // A number must follow the signs, as stoi throws without one.
                page = &pages[std::stoi(line.substr(3))];
                // In "== 21 Title" the space is at 5 and the title starts at 6. Without a second
                // space the start is the end of the line, which leaves the title empty.
                page->title = line.substr(std::min(space, line.size() - 1) + 1);
            } else if (page) {
                page->text += line + '\n';
            }
        }
        return pages;
    }();
    return all;
}

// The pointer stays good, since the map is static and doesn't change once built.
const RulePage* rulePage(int number) {
    auto page = pages().find(number);
    return page == pages().end() ? nullptr : &page->second;
}

namespace {

class qoRuleCommonWnd : public qoBaseWnd {
public:
    void init() override;
    void refreshRuleType(int rule);
private:
    Ref<Label> title, detail;
    Ref<Scroll> scroll;
};
Window<qoRuleCommonWnd> window{"RuleCommon", Dark | Outside, [] { showRuleWnd(21); }};

}

void showRuleWnd(int rule) { window.show().refreshRuleType(rule); }

void qoRuleCommonWnd::init() {
    Layout ui = load("xkbi/rule_common.xkbi");
    title = ui.label("title");
    detail = ui.label("detail");
    scroll = ui.get<Scroll>("scroll");
}

void qoRuleCommonWnd::refreshRuleType(int rule) {
    auto* page = rulePage(rule);
    if (!page) return echoInfo("无效规则类型");
    std::string text = page->text;
    constexpr int osRank = 30, android1 = 11, android2 = 12;     // builds without the ranking of recharges
    if (rule == osRank && (g_playformType == android1 || g_playformType == android2))
        if (size_t at = text.find("、充值排行"); at != text.npos) text.erase(at, std::string_view("、充值排行").size());
    title->show(page->title);
    detail->show(text);
    // The content is at least as high as the window on it, so that a short text still hangs from
    // the top.
    scroll->content->resize(scroll->width, std::max(scroll->height, detail->height));
    detail->put(0, scroll->content->height);
    scroll->scrollTo({});
}
