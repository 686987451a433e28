// What the phone reminds the player of while the game is closed: three meals of stamina a day, the next free draw of the
// tavern, and what the servers have announced. Each reminder is a numbered slot of settings, from which the phone makes its
// notification.
//
//   kPushCenter->pushOnceMessage(EPushType::E_PUB_FREE, "12:18:05", kPushCenter->textOf(EPushType::E_PUB_FREE));
#pragma once
#include "Handler.h"
#include "rules/common/enums.h"
#include <string>
#include <string_view>

inline void (*initPushType)(int slots) = nullptr;  // tells the phone how many there are

class qoPushCenter {
public:
    qoPushCenter();
    void initServerPush();
    void pushFixMessage();  // the meals, when activities are known
    void pushOnceMessage(int slot, std::string_view time, std::string_view content, std::string_view voice = "");
    void pushRepeatMessage(int slot, std::string_view time, std::string_view content, std::string_view voice = "");
    void clearMessage(int slot);
    void clearAllMessages();
    void setPushOn(int slot);
    void setPushOff(int slot);
    void setSettingPushOn(int slot);  // the player's own switch
    void setSettingPushOff(int slot);
    bool isSilentTime() const;  // nobody is woken
    static const char* textOf(int slot);
private:
    void saveMessage(int slot, std::string_view time, std::string_view content, std::string_view voice, bool repeat);
};
extern Handler<qoPushCenter> kPushCenter;
