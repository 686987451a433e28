// The written rules: pages of res/config/rules.txt, from 1 the common ones (RuleType_...), from 101 those that show more than text.
#pragma once
#include <string>
#include <vector>

struct RulePage {
    std::string title;
    std::vector<std::string> lines;
};
const RulePage* rulePage(int number);  // none for an unknown one
