// Asks the player before something is done: he answers with one of two buttons.
//
//   g_MessageBox.showYesNo("确定花费50元宝购买？", {this, [this] { buy(); }});
//
// A question asked while one is open takes its place. The box goes before its answer is carried out, so an answer may ask again.
#pragma once
#include "engine/Call.h"
#include <string_view>

struct qoMessageBox {
    // useColor: in one colour, without the text's own
    void showYesNo(std::string_view text, const Call& yes, const Call& no = {}, bool useColor = false);
};
inline qoMessageBox g_MessageBox;
