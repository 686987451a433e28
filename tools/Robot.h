// A player who is a program. From the first start he plays by taps on the stage alone: he follows the guide's finger, takes what
// the game gives him, and fights level after level; when he loses he summons, arranges and strengthens his heroes.
//
//   Robot robot([&](double seconds) { client.pass(seconds); });
//   robot.playTo(30006);                             // throws when he is stuck, or when an error has been logged
//   std::puts(robot.report().c_str());
#pragma once
#include "base/log.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/EditBox.h"
#include "engine/Stage.h"
#include "features/campaign/qoWarPathHandler.h"
#include <fmt/format.h>
#include <stdexcept>

// Plays the campaign by pressing the stage, but reads the game's own state to decide what comes
// next: playTo fights the current level, and grow follows a fight that wasn't won. A tap is a
// touch followed by settle, which lets time pass until the stage is free, no guide is up and react
// finds a window that leaves a choice. Time passes only through wait, which also counts ended
// battles and throws on a newly logged error. So after any tap another window may be in front, and
// controls have to be looked up again.
class Robot {
public:
    explicit Robot(Function<void(double seconds)> pass) : letPass(std::move(pass)) {}

    void playTo(int level) {  // until he has won that one
        settle();
        while (!hasWon(level)) {
            int next = kWarPathHandler->levelModes[ELevelType::Normal].curLevelId;
            // A fight that couldn't even be started counts as a lost try too. Six tries are each
            // followed by grow, the seventh throws; a win starts the count again.
            if (fight(next)) tries = 0;
            else if (++tries > MostTries) fail(fmt::format("can't win level {}", next));
            else grow();
        }
    }

    std::string report() const {
        return fmt::format("{:.0f} min, {} taps ({} on the finger), {} battles ({} lost); level {}, {} heroes, power {}", seconds / 60,
                           taps, guided, battles, lost, g_Self->getLevel(), g_GameData["HeroList"].size(), g_Self->getFightValue());
    }

    Function<void()> beforeTouch;  // for whoever watches him, or gets in his way
    int guided = 0;                // taps on the finger

private:
    static constexpr int MostTries = 6;  // at one level
    static constexpr double Glance = 0.3, MostWait = 900;

    // ---- His eyes and his finger

    static bool hasWon(int level) { return kWarPathHandler->blevelPassed(level / 10000, level); }
    // No window gives the empty name, which react knows as one to wait through.
    static std::string front() { return frontWindow() ? frontWindow()->name : ""; }
    static Point middleOf(const Node& node) { return node.toWorld({node.width / 2, node.height / 2}); }

    // A control that exists but is hidden counts as absent. The default window is looked up at
    // each call, so a path is sought in whatever is in front by then.
    static Ref<Node> seen(std::string_view path, qoBaseWnd* window = frontWindow()) {
        Ref<Node> node = window ? findNode(window, path) : nullptr;
        return node && node->shown() ? node : nullptr;
    }

    static qoBaseWnd* mask() {
        for (auto* window : overlay().shown())
            if (window->name == "Guide") return window;
        return nullptr;
    }

    [[noreturn]] void fail(const std::string& why) const {
        throw std::runtime_error(fmt::format("the robot {}, in the window {}", why, front()));
    }

    // Runs after each bit of time, yet must count an end once: settled keeps whether a Balance
    // window was up at the last look. If BalanceLose stays for three looks, the first adds one to
    // battles and to lost, the others nothing; once it has gone, the next end counts again.
    void count() {
        bool before = std::exchange(settled, false);
        for (auto* window : g_Scene ? g_Scene->shown() : std::vector<qoBaseWnd*>()) {
            if (!window->name.starts_with("Balance")) continue;
            settled = true;
            battles += !before;
            lost += !before && window->name == "BalanceLose";
        }
    }

    void wait(double time = Glance) {
        letPass(time);
        seconds += time;
        count();
        if (errorsLogged() > errorsBefore) fail("has met an error");
    }

    // False means that there is no such control; true doesn't promise that a tap was made.
    bool touch(const Ref<Node>& node) {
        if (!node) return false;
        if (beforeTouch) beforeTouch();
        if (auto* button = dynamic_cast<Button*>(node.get()); button && !button->read.empty()) wait(0.5);  // to read it
        // The callback and the reading pause may have changed the stage, so he looks once more and
        // lets it be if the moment has passed.
        if (g_Stage->locked() || !node->shown()) return true;
        taps++;
        if (!g_Stage->seen().has(middleOf(*node))) fail("can't see the " + node->name);
        g_Stage->tap(middleOf(*node));
        return true;
    }
    bool touch(std::string_view path) { return touch(seen(path)); }

    // True tells that the control was there, not where it led; enter asks front() for that.
    bool tap(std::string_view path) {  // and he sees to all that comes of it
        if (!touch(path)) return false;
        settle();
        return true;
    }

    // ---- What he does without thinking

    void settle() {  // until a window is in front in which he has a choice
        // The limit is counted in passed seconds, which wait adds up, so 900 of them end the loop
        // however fast the program runs.
        for (double until = seconds + MostWait; seconds < until;) {
            wait();
            if (g_Stage->locked()) continue;
            // The guide goes before the window in front.
            if (mask()) followFinger();
            else if (!react(front())) return;
        }
        fail("is stuck");
    }

    void followFinger() {
        if (touch(seen("btnFunc", mask()))) {
            guided++;
            return;
        }
        Ref<Node> likeness = seen("dragged", mask());
        if (!likeness) return;
        Node& finger = *likeness->parent();
        Point from = middleOf(finger), to = from;
        // The finger shows the way by moving. Its last place before the likeness hides, or the
        // guide goes, is where the drag must end.
        for (; mask() && likeness->shown(); wait(0.1)) to = middleOf(finger);
        g_Stage->press(0, from);
        // Ten steps, from 0.1 to 1.0. The bound of 1.05 leaves room for rounding in the sum, so
        // the last step is neither lost nor doubled.
        for (float part = 0.1f; part < 1.05f; part += 0.1f) {
            g_Stage->drag(0, {std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part)});
            wait(0.05);
        }
        g_Stage->lift(0, to);
    }

    // True means seen to, or only to be waited for, and settle goes on; false means that he has a
    // choice here. An empty control in the table stands for mere waiting.
    bool react(const std::string& window) {
        static constexpr struct {
            std::string_view window, control;
        } reflexes[] = {
            {"", ""},
            {"Logo", ""},
            {"Loading", ""},
            {"WsConnectWait", ""},
            {"GuideXianzi", ""},
            {"FirstWorld", ""},
            {"ServerNotice", "close"},
            {"Login", "start"},
            {"RoleCreate", "create"},
            {"MessageBox", "right"},
            {"ShowNewRole", "name"},
            {"GuideTitle", "btnTouch"},
            {"GuideTalk", "btnTouch"},
            {"CombatTalk", "btnTouch"},
            {"ShowNewBoss", "notice"},
            {"ShowLevelUp", "finish"},
            {"ShowNewFunc", "finish"},
            {"ShowNewGod", "finish"},
            {"ShowHeroStarUp", "finish"},
            {"AwardMuch", "close"},
            {"PubGetHero", "btnTouch"},
            {"PubGetItem", "btnSure"}};
        for (auto& reflex : reflexes)
            if (reflex.window == window) {
                // It must be touch, not tap: tap would call settle, and that would come back here.
                // A control that isn't there yet is tried again on settle's next round.
                !reflex.control.empty() && touch(reflex.control);
                return true;
            }
        if (window == "Account") {
            enroll();
            return true;
        }
        if (window == "Combat") {
            command();
            return true;
        }
        if (window == "PubGetNewHero") {
            touch("btnsure") || touch("btnsureTen") || touch("btnTouch");
            return true;
        }
        if (window == "BalanceWin" || window == "BalanceLose") return !isSettled(window);
        // The Pub leaves a choice only once its controls are shown. Windows not named above leave
        // one at once.
        return window == "Pub" && !seen("controls");
    }

    // Takes one step a call: first the link to the quick form, then, when settle comes round
    // again, the form itself.
    void enroll() {  // quickly, with the name that is proposed, and without a phone
        auto* title = dynamic_cast<Label*>(seen("title").get());
        if (!title || title->text != "快速注册") {
            touch("links/0/link");
            wait(1);
            return;
        }
        touch("field2");
        // Only an empty box is typed into, or a second round would append to the password.
        if (auto* password = dynamic_cast<EditBox*>(g_Stage->focused()); password && password->text.empty()) g_Stage->type("taoyuan3");
        touch("main");
        wait(1);
    }

    void command() {
        for (int card = 1; card <= 5; card++)
            if (seen(fmt::format("hero{}/mpFull", card))) touch(fmt::format("hero{}/btnFrame", card));
    }

    bool isSettled(const std::string& window) {
        if (!seen("btnReturn")) return false;
        // A window or the guide may still come up over the result, so the same one must be in
        // front after a pause.
        wait();  // more may be celebrated
        return front() == window && !mask();
    }

    // ---- His ways

    void leave() {
        for (const char* way : {"btnReturn", "finish", "close", "btnKnow"})
            if (tap(way)) return;
        if (frontWindow() && frontWindow()->traits & Outside)
            g_Stage->tap({g_Stage->seen().x + 20, Stage::Height / 2});  // a tap beside it closes it
        settle();
    }

    void goHome() {
        // Leaves at most twenty windows; the next one that isn't Main throws.
        for (int windows = 0; front() != "Main"; leave())
            if (++windows > 20) fail("doesn't find home");
    }

    bool enter(std::string_view control, std::string_view window) {
        goHome();
        return tap(control) && front() == window;
    }

    void bringIntoView(std::string_view list, int row) {
        auto* rows = dynamic_cast<Rows*>(seen(list).get());
        for (int pulls = 0; rows && row < rows->count() && !rows->has(middleOf(*(*rows)[row].root())) && pulls < 20; pulls++) {
            // The finger pulls against the way he wants to look: a row left of the list's middle
            // needs a pull of 200 to the right, one on the right a pull to the left.
            Point from = middleOf(*rows), to{from.x + (middleOf(*(*rows)[row].root()).x < from.x ? 200.f : -200.f), from.y};
            g_Stage->press(0, from);
            g_Stage->drag(0, {(from.x + to.x) / 2, to.y});
            g_Stage->drag(0, to);
            wait();
            g_Stage->lift(0, to);
            wait(1);
        }
    }

    void goToChapter(int force) {
        if (front() == "BalanceWin" || front() == "BalanceLose") tap("btnReturn");
        // The window's name doesn't tell whose map it shows, hence the remembered chapter.
        if (front() == "WarForce" && chapter == force) return;
        if (front() != "WarPath" && !enter("menuFight", "WarPath")) return;
        // Forces count from 1, rows from 0.
        bringIntoView("forces", force - 1);
        tap(fmt::format("forces/{}/open", force - 1));
        chapter = force;
    }

    bool fight(int level) {
        // 30006 is force 3, stage 6. As 6 divides by 3, it has the general's button, and chests
        // are looked for after the win.
        int force = level / 10000, stage = level % 10000;
        goToChapter(force);
        tap(fmt::format("stage{}/{}", stage, stage % 3 ? "btnSoliderStage" : "btnGeneralStage"));
        // The tap on btnFight returns only when settle has seen the battle through. The handler,
        // not the result window, says whether it was won.
        if (!tap("btnAttack") || !tap("btnFight") || !hasWon(level)) return false;
        if (stage % 3 == 0) collect(force);
        if (level == kWarPathHandler->getLastLevelId(force)) takeGifts();
        return true;
    }

    // ---- What the game gives him

    void collect(int force) {
        goToChapter(force);
        for (int chest = 1; chest <= 3; chest++)
            if (seen(fmt::format("light{}", chest)) && tap(fmt::format("chest{}", chest))) tap("btnGet");
        if (Ref<Node> first = seen("btnFirst"); first && first->grey != Node::Yes) tap("btnFirst");
    }

    void takeAll(const char* control) {
        // The path names the first row each time, so this goes on until that row has no button to
        // show, or 30 are taken.
        for (int taken = 0; taken < 30 && tap(control);) taken++;
    }

    void takeGifts() {
        if (!enter("menuTask", "Task")) return;
        if (seen("notifySuccess") && tap("tab1")) takeAll("mainTasks/0/btnGetAward");
        if (seen("notifyDaily") && tap("tab2")) takeAll("dailyTasks/0/btnGetAward");
    }

    void summon() {
        if (!enter("Pub", "Pub")) return;
        for (auto [stall, token] : {std::pair{0, "BarCard"}, {1, "BarMoney"}})
            while (front() == "Pub" && (seen(fmt::format("draws/{}/waits", stall)) || g_GameData["Wealth"][token].num() > 0)) {
                wait(3);
                tap(fmt::format("draws/{}/btnPub", stall));
            }
    }

    // ---- His heroes

    void grow() {
        takeGifts();
        summon();
        if (enter("menuHero", "HeroList") && seen("dot4") && tap("tab4") && tap("fragments/0/btnTouch")) tap("compose");
        // The line-up is arranged after summoning and before strengthening, so the cards opened
        // below are those that will fight.
        if (enter("menuFormation", "Formation")) tap("btnAuto");
        if (!enter("menuHero", "HeroList")) return;
        for (int card = 0; card < 5; card++) {
            if (!tap(fmt::format("lineup/{}/btnTouch", card))) break;
            strengthen();
            leave();
        }
    }

    void strengthen() {
        if (tap("btnAddExp")) {
            tap("btnFast");
            leave();
        }
        for (std::string slot : {"Weapon", "Armor", "Mount", "Cloak", "Book", "Magic"})
            if (seen("equip" + slot + "/plus") && tap("equip" + slot + "/btnFrame")) tap("btnWear");
        tap("layerBase/btnAuto");
        for (int rises = 0; rises < 10 && seen("dot3") && tap("tab3"); rises++) tap("btnAdvance");
        if (seen("dot4") && tap("tab4")) tap("btnStarUp");
        // Each round looks for the dot afresh and takes the next of four skills: 0, 1, 2, 3, 0 and
        // so on, at most 15 turns each.
        for (int rises = 0; rises < 60 && seen("dot2") && tap("tab2"); rises++) tap(fmt::format("skills/{}/btnAddUp", rises % 4));
    }

    const Function<void(double)> letPass;
    // Taken when he is made, so errors logged earlier don't stop him.
    const int errorsBefore = errorsLogged();
    double seconds = 0;
    int taps = 0, battles = 0, lost = 0;
    int tries = 0, chapter = 0;  // at the level before him; whose map he opened last
    bool settled = false;        // a battle's end has been counted
};
