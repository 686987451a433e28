/*
 * Reads the rules file into numbered pages at the first request and keeps them unchanged, so the
 * pointers handed out stay valid while the program runs.
 */
#include "rules.h"
#include "base/files.h"
#include <map>
#include <sstream>

static std::map<int, RulePage> readPages() {
    std::string file;
    readFile(findAsset("config/rules.txt"), file);
    std::istringstream lines(file);
    std::map<int, RulePage> pages;
    RulePage* page = nullptr;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("== ")) {  // "== 14 寻宝"
            // A number that comes twice goes on filling the same page, under the later title.
            page = &pages[std::stoi(line.substr(3))];
            page->title = line.substr(line.find(' ', 3) + 1);
        } else if (page && !line.empty()) {
            page->lines.push_back(line);
        }
    }
    return pages;
}

const RulePage* rulePage(int number) {
    static const auto pages = readPages();
    auto page = pages.find(number);
    return page == pages.end() ? nullptr : &page->second;
}
