// A label that counts down: <countdown name="left" style="light" before="剩余时间:" form="ms"/> in a layout.
//
//   left->start(end - kTimeHandler->getServerTime());
//   left->over = [this] { askAgain(); };
#pragma once
#include "engine/Controls.h"

class qoTimeLabel : public Label {
public:
    qoTimeLabel() { ticks = true; }
    void start(double seconds);
    void clear();
    void setSpecialString(std::string_view text);  // in place of the time, until the next start
    double left() const;                           // seconds
    Function<void()> over;
    std::string before, after, normalTip;            // normalTip: while no time runs
    enum Form { HHMMSS, MMSS, Auto } form = HHMMSS;  // Auto: hours and minutes until the last minute
    void tick(float) override;
private:
    void write();
    double end = -1;  // on the device's steady clock; below 0 while no time runs
    int shown = -1;
};
