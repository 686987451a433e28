// Nonsense for all that comes from outside: frames of the game server, answers over HTTP, and requests to the stand-in server. It
// begins with what servers really say and spoils it, so that it gets far: a seasoned player opens any window and taps any button,
// and the server's true answers reach him spoilt. The same seed gives the same nonsense.
//
//   Fuzz fuzz(7, 10000);
//   fuzz.run(2000);
//   EXPECT_EQ(fuzz.faults, 0);                       // exceptions; crashes and leaks are the sanitizers' to find
#pragma once
#include "app/connection.h"
#include "app/game.h"
#include "base/clock.h"
#include "base/network.h"
#include "base/trap.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/online.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/Stage.h"
#include "rules/protocol/addresses.h"
#include "server/host/Answer.h"
#include "server/host/Guest.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <deque>
#include <random>
#include <set>

class Fuzz {
public:
    Fuzz(unsigned seed, double biggest = 1e300) : biggest(biggest), chance(seed) {
        world.chance = seed;
        player = world.enter(guest().account, 1);
        beginner = world.enter(1001, 2);
        beginner->gain({{ECommonAwardType::Hero, 1001, 1},
                        {ECommonAwardType::Item, 2041601, 3},
                        {ECommonAwardType::Item, 1010101, 1},
                        {ECommonAwardType::HeroFrag, 1001, 9}});
        told = onFault;
        count = &faults;
        onFault = [](std::string_view what, std::string_view message) {
            ++*count;
            told(what, message);
        };
        goOnline("nowhere");
        g_WsMsgHandler = std::make_unique<qoWsMsgHandler>(std::make_unique<Tapped>(sent));
        for (auto* window = AnyWindow::first; window; window = window->next) windows.push_back(window);
        std::ranges::stable_sort(windows, {}, [](auto* window) { return std::string_view(window->name); });
        learn();
    }
    ~Fuzz() {
        g_GameStateMachine.setStateImmediate(GameState_Invalid);
        goOffline();
        onFault = told;
    }

    void run(int inputs) {
        for (int i = 0; i < inputs; i++) {
            if (i % 200 == 0) begin();
            if (i % 40 == 0) open();
            if (i % 4 == 0) pass();
            input();
        }
        pass();
    }
    int faults = 0;
    std::set<int> relayed;  // the kinds of request that the client has sent: how far the taps get

private:
    struct Tapped : Line {
        explicit Tapped(std::deque<std::string>& sent) : sent(sent) {}
        void write(const std::string& frame) override { sent.push_back(frame); }
        std::deque<std::string>& sent;
    };

    int upTo(int n) { return int(chance() % unsigned(n + 1)); }
    template <class List> auto& anyOf(List& list) { return list[upTo(int(list.size()) - 1)]; }

    void learn() {  // what the servers say
        for (int id = 0; id < 20000; id++) {
            if (nameOf(MSG_ID(id)) == "unknown") continue;
            (id % 2 ? answers : asked).push_back(id);
            if (id % 2 == 0 && id >= 300)
                for (auto& frame : beginner->hear(MSG_ID(id), Value::record())) frames.push_back(frame);
        }
        frames.push_back(
            R"({"Header":{"MsgID":217},"Msg":{"AreaID":1,"DefaultSid":1,"ServerList":[{"ServerId":1,"SortId":1,"ServerName":"a","ServerStatus":1,"WSIP":"MTI3","WSPort":""}]}})");
        frames.push_back(R"({"status":0,"message":"","data":{"token":"a","userid":1,"expire":5,"bind_name":"","bind_phone":"1"}})");
    }

    void begin() {  // in the game, mostly with a sound snapshot
        g_GameStateMachine.setStateImmediate(GameState_Invalid);
        sent.clear();
        bool sound = upTo(3);
        for (auto request : {MSG_ID::WS_Login_Game_Req, MSG_ID::WS_Login_GameComplete_Req})
            for (auto& frame : player->hear(request, Value::record()))
                g_WsMsgHandler->receive(sound ? frame : spoilt(Value::parse(frame), 100).json());
        if (g_Self) hideLoadingWnd();
    }

    void open() {
        if (g_Self) trap("opening", [&] { lookAt(*anyOf(windows)); });
    }

    static void findButtons(Node& node, std::vector<Node*>& found) {
        if (!node.visible) return;
        if (dynamic_cast<Button*>(&node) && node.name != "close") found.push_back(&node);
        for (auto& child : node.children()) findButtons(*child, found);
    }

    void pass() {
        moveClock(200);
        pollNetwork();
        trap("frame", game::frame);
        stage.update(0.2f);
        std::vector<Node*> buttons;
        if (auto* front = frontWindow(); front && upTo(5)) findButtons(*front, buttons);
        if (buttons.empty()) return stage.tap({float(upTo(1480)), float(upTo(720))});
        Node* button = anyOf(buttons);
        stage.tap(button->toWorld({button->width / 2, button->height / 2}));
    }

    void relay() {  // a true request of the client, and its answers
        Value request = Value::parse(sent.front());
        sent.pop_front();
        relayed.insert(request["Header"]["MsgID"].num());
        for (auto& frame : player->hear(MSG_ID(request["Header"]["MsgID"].num()), upTo(5) ? request["Msg"] : spoilt(request["Msg"], 3))) {
            (frames.size() < 2000 ? frames.emplace_back() : anyOf(frames)) = frame;
            g_WsMsgHandler->receive(upTo(2) ? spoilt(frame) : frame);
        }
    }

    void input() {
        if (!sent.empty()) relay();
        std::string text = spoilt(upTo(3) ? anyOf(frames) : made());
        switch (upTo(9)) {
        case 0: return g_HttpMsgHandler->handlerMsg(upTo(20), text);
        case 1: return g_HttpMsgHandler->handlerPostMsg(AccountPost(E_QO_MSG_REG + upTo(12)), upTo(20), text);
        case 2:
        case 3: beginner->hear(MSG_ID(anyOf(asked)), Value::parse(text)["Msg"]["RetData"]); return;
        default: g_WsMsgHandler->receive(text);
        }
    }

    std::string made() {  // any message, with fields that others have
        Value data = Value::record();
        for (int i = upTo(5); i > 0; i--) {
            Value other = Value::parse(anyOf(frames))["Msg"]["RetData"];
            for (auto [name, field] : other.fields())
                if (!upTo(2)) data.set(name, field);
        }
        return Value{{"Header", {{"MsgID", anyOf(answers)}}},
                     {"Msg", {{"RetData", data}, {"RetCode", upTo(5000)}, {"SyncId", anyOf(asked)}}}}
            .json();
    }

    Value nonsense() {
        switch (upTo(10)) {
        case 0: return {};
        case 1: return -1;
        case 2: return biggest;
        case 3: return std::min(biggest, 2147483647.0);
        case 4: return Value::record();
        case 5: return Value::list();
        case 6: return "";
        case 7: return "吕布\n[color=0xZZ]\\\"";
        case 8: return Value::list({1, "a", Value::record()});
        case 9: return 0.5;
        default: return upTo(10000);
        }
    }

    Value spoilt(const Value& value, int rate) {
        if (!upTo(rate)) return nonsense();
        Value copy = value;
        if (value.isList()) {
            copy = Value::list();
            for (Value item : value) copy.add(spoilt(item, rate));
        } else if (value.isRecord()) {
            copy = Value::record();
            for (auto [name, field] : value.fields()) copy.set(name, name == "Header" ? field : spoilt(field, rate));
        }
        return copy;
    }

    std::string spoilt(const std::string& text) {
        if (upTo(9)) return spoilt(Value::parse(text), 3 << upTo(8)).json();
        std::string bytes = text;
        for (int i = upTo(4); i >= 0 && !bytes.empty(); i--) {
            size_t at = size_t(upTo(int(bytes.size()) - 1));
            switch (upTo(3)) {
            case 0: bytes.resize(at); break;
            case 1: bytes[at] = char(upTo(255)); break;
            case 2: bytes.erase(at, size_t(upTo(20))); break;
            default: bytes.insert(at, bytes.substr(0, size_t(upTo(50))));
            }
        }
        return bytes;
    }

    static inline int* count = nullptr;
    static inline void (*told)(std::string_view, std::string_view) = nullptr;
    const double biggest;  // of its numbers: sums of the greatest wrap round, which the daily build calls a fault
    std::mt19937 chance;
    Stage stage;
    World world;
    Ref<Player> player, beginner;     // whom the client plays, and who sends the server nonsense
    std::vector<int> asked, answers;  // messages to the server and from it
    std::vector<std::string> frames;
    std::deque<std::string> sent;  // by the client, and not yet answered
    std::vector<const AnyWindow*> windows;
};
