// A player as the server keeps him. Answer.h tells how features use him.
#pragma once
#include "Notices.h"
#include "base/Value.h"
#include "rules/common/errors.h"
#include "rules/common/records.h"
#include "rules/protocol/MSG_ID.h"
#include <map>
#include <string>
#include <vector>

namespace server {

[[noreturn]] void refuse(EErrorCode code);
EErrorCode refusal(const Function<void()>& run);  // with which it was refused, or 0; it takes nothing back

class Player : public Counted {
public:
    explicit Player(Value data) : data(std::move(data)) {}

    // What is kept of him: BaseInfo, Wealth, BagItemList, HeroList ... as his client sees them, and what features keep.
    Value data;
    Value own(std::string_view name);                  // the record of that name, made when first asked
    Value list(std::string_view name);                 // or the list
    Value today(std::string_view name);                // the same, but empty again every morning (what it leaves: Owed.h)
    void did(const std::string& deed, int times = 1);  // counted for tasks and activities:
    int done(std::string_view deed) const;             // ever
    int doneToday(std::string_view deed);

    // A fight counts for the day and the activities in which it began, so he lives in that moment until it is over.
    double moment() const;
    int day() const;  // as serverDay()

    int id() const { return data["BaseInfo"]["PlayerId"].num(); }
    int server() const { return data["ServerId"].num(); }
    int level() const { return data["BaseInfo"]["Level"].num(); }
    int vip() const { return data["BaseInfo"]["VipLevel"].num(); }
    Value hero(int templateId);         // refuses when he hasn't got it,
    Value equip(const Value& equipId);  // in the bag or on a hero

    int count(const Award& what) const;  // how much of it he has
    void gain(const Award& award);
    void gain(const std::vector<Award>& awards);
    void pay(const Award& price);  // refuses when he has less; counted as "SpendGold", "SpendDiamond" ...
    void pay(const std::vector<Award>& prices);

    void push(MSG_ID message, const Value& data);        // its RetData: unasked, after the answer; lost when he isn't there
    void sync(MSG_ID request);                           // his client will send that request at once, and not only when a Watch sees it
    void answerAs(MSG_ID answer) { answerId = answer; }  // where a request has several kinds of answers
    MSG_ID answering() const { return answerId; }

    Value show(std::string_view block);  // as in the snapshot; none for an unknown name

    // For the server itself
    void catchUp();  // to what has fallen due, before anything is done for him,
    void settle();   // and afterwards what follows from it
    void entersFight();
    Value snapshot(bool activities);  // all blocks but the activities, which come when his client has loaded; or those alone
    std::vector<std::string> hear(MSG_ID ask, const Value& fields);  // the frames that answer a request
    std::vector<std::string> keepInStep();  // every few seconds: the notices of what has changed without a request of his
    void notify(MSG_ID request);            // the bare notice
    Notices notices;
    Function<void(const std::string& frame)> line;  // to his client, while he is there
    std::string ticket;                             // with which he came
private:
    void recover();
    void endDay();
    void tell(const std::string& frame);
    Value run(MSG_ID ask, Value (*answer)(Player&, const Value&), const Value& fields);
    EErrorCode serve(const Function<void()>& work);
    void tellUncarried(const Value& result);
    bool isNews(const char* block, std::string* before = nullptr);
    void tellChanges(MSG_ID ask, Value& result);

    std::map<std::string, std::string> told;  // blocks, as his client knows them
    struct Order {                            // for a fight
        std::string ask, answer;
        double time = 0;
        bool lineLost = false;
        bool isRepeatedBy(const std::string& request) const;
    } lastStart;
    double fightingSince = 0;
    bool dayEnds = false;
    MSG_ID answerId{};
    std::vector<std::string> pushed;
    bool busy = false;
};

void grow(Value record, std::string_view field, int by = 1);  // a sum of money or a counter: it stops where an int ends
std::string frame(MSG_ID id, const Value& fields);

}
