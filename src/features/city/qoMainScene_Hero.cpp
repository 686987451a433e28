/*
 * Lets figures stroll through the city and picks who they are. Walkers keeps a pool of figures for
 * each kind of person, and every six seconds launch looks for a resting figure in each pool and
 * somebody for it to show. The figure then walks from door to door by runs on its node feet, and
 * marks itself as resting through isHide when the way is done, which is what launch looks for. A
 * touch halts feet while the avatar goes on moving, and opens the player's window or lets the hero
 * speak.
 */
#include "qoMainScene_Hero.h"
#include "base/Random.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoSelf.h"
#include "engine/Stage.h"
#include "features/friends/qoFriendHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "qoMainWnd_Building.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

constexpr float Speed = 100, Size = 0.7f;

static Value playerOf(const Walker& person) { return person.who == Walker::Friend ? person.detail["PlayerBaseInfo"] : person.detail; }
// Heroes give a template id, players a player id. The two are different numberings, so ids may be
// compared only within one of them.
Uid Walker::id() const { return who == Hero ? detail["HeroBaseInfo"]["TemplateId"].num() : playerOf(*this)["PlayerId"].whole(); }

namespace {
struct Body : Button {  // who walks before a sign doesn't keep a finger from it
    using Button::Button;
    bool press(const Touch& touch) override {
        // From the button up over the figure to the street; the street's parent is the node that
        // holds the houses, which signedAt searches.
        const Node* street = parent()->parent();
        return !qoBuildingCommon::signedAt(*street->parent(), touch.at) && Button::press(touch);
    }
};
}

qoMainScene_Hero::qoMainScene_Hero(const std::vector<Point>& doors) : doors(doors) {
    visible = false;
    figure->scale = Size;  // the avatar sets its own
    figure->add(avatar);
    name = make<Label>(TextStyle{.size = 20, .color = rgb(0xF7F0E0), .outline = 2});
    body = make<Body>("", 72.f, 102.f);
    body->anchor = {0.5f, 0};
    body->zoom = 1;
    body->tap = [this] { onAvatarTouch(); };
    for (const Ref<Node>& part : std::initializer_list<Ref<Node>>{feet, figure, name, body}) add(part);
}

void qoMainScene_Hero::refresh(const Walker& person) {
    // To be read before the assignment. launch empties playerDetail when somebody else is to take
    // the figure, and that makes this true and the look be built anew.
    bool isNew = !playerDetail.who;
    playerDetail = person;
    if (isNew || person.who == Walker::Friend) show();  // a friend may bear another name by now
    actionStroll();
}

void qoMainScene_Hero::show() {
    bool hero = playerDetail.who == Walker::Hero;
    // Another player is shown as the hero whose template id is his HeadId.
    avatar->refreshHeroTemplateId(hero ? int(playerDetail.id()) : playerOf(playerDetail)["HeadId"].num());
    name->show(hero ? "" : playerOf(playerDetail)["RoleName"].text());
    if (auto* look = qoAvatarTable.getRecord(avatar->getAvatarId())) name->y = 0.8f * float(look->hudOffset.y);  // just over his head
}

// ---- His way

static int doorExcept(int count, int one, int other) {
    int door;
    do door = randomInt(0, count - 1);
    while (door == one || door == other);
    return door;
}

void qoMainScene_Hero::actionStroll() {
    if (doors.size() < 4) return;  // else no door may be left
    // He doesn't start at the door where he started last, nor go to the one where he ended last,
    // nor come out and go in at the same one.
    int from = doorExcept(int(doors.size()), lastStart, -1), to = doorExcept(int(doors.size()), from, lastEnd);
    lastStart = from;
    lastEnd = to;
    Point out = doors[from], in = doors[to];
    // From 80 above the first door down to the street, across, and up to 80 above the second. The
    // random heights keep the figures from walking in one line.
    Point way[] = {
        {out.x, out.y + 80}, {out.x, out.y + float(randomInt(-50, 40))}, {in.x, in.y + float(randomInt(-50, 50))}, {in.x, in.y + 80}};
    put(way[0].x, way[0].y);
    isHide = false;
    visible = true;
    name->visible = body->enabled = false;
    avatar->stop();
    avatar->alpha = 0;
    avatar->play("move", true);
    avatar->run().fadeTo(1, 1);
    feet->stop();
    feet->speed = 1;
    // This wait hangs on feet like the walk itself, so a halt of feet holds up both.
    feet->run().wait(0.5f).then([this] { name->visible = body->enabled = true; });
    Run& walk = feet->run();
    for (int leg = 0; leg < 3; leg++) {
        Point a = way[leg], b = way[leg + 1];
        // Between 10 and 100 units are added to the length, so that the pace differs a little: a
        // leg of 300 with 50 added takes 3.5 seconds.
        float seconds = (std::hypot(b.x - a.x, b.y - a.y) + float(randomInt(10, 100))) / Speed;
        walk.then([this, a, b] {
            // The first and the last leg go straight down and up, with equal x, and leave him
            // facing as he was.
            if (a.x != b.x) figure->stretchX = b.x > a.x ? -1 : 1;
        });
        walk.glide([this, a, b](float part) { put(std::lerp(a.x, b.x, part), std::lerp(a.y, b.y, part)); }, seconds);
    }
    walk.then([this] {
            name->visible = body->enabled = false;
            avatar->run().fadeTo(0, 0.5f);
        })
        .wait(1)
        .then([this] {
            // After the fade of half a second, within the wait of one, the figure is free for
            // launch again.
            isHide = true;
            visible = false;
        });
}

void qoMainScene_Hero::pause(float seconds) {
    feet->speed = 0;
    // Ends the fade-in and the wait of an earlier pause, so a second touch counts its seconds from
    // the start. The fade may have been cut off halfway, hence the full alpha next.
    avatar->stop();
    avatar->alpha = 1;
    avatar->run().wait(seconds).then([this] {
        feet->speed = 1;
        avatar->play("move", true);
    });
}

void qoMainScene_Hero::onAvatarTouch() {
    if (playerDetail.who != Walker::Hero) {
        pause(5);
        avatar->play("idle", true);
        Value entry = kFriendHandler->getFriendInfoById(playerDetail.id());  // since he set out they may have met, or parted
        return entry ? showFriendInfo(entry) : showFriendRecommend(playerOf(playerDetail));
    }
    pause(3);
    g_Audio.playVoice(qoHeroTable[int(playerDetail.id())].avatarId, ESoundType::E_CLICK);
    constexpr const char* motions[] = {"phyattack", "skill1", "skill2", "win"};
    avatar->playAnimationOnce(motions[randomInt(0, 3)], "idle");
}

// ---- All of them

Walkers::Walkers(Ref<Node> street, std::vector<Point> doors) {
    // The pools are indexed by kind; the one for Nobody stays empty.
    for (auto [who, count] : {std::pair{Walker::Hero, 5}, {Walker::Friend, 2}, {Walker::Recommended, 2}})
        for (int i = 0; i < count; i++) {
            pools[who].push_back(make<qoMainScene_Hero>(doors));
            street->add(pools[who].back());
        }
    refreshHero();
    kFriendHandler->FriendsRecommendAckData = {};  // they come when they have been recommended anew
}

void Walkers::onSecond() {
    // A unit of height weighs as much as 64 of x: at x 300 and y 100 the order is 540 * 64 + 300 =
    // 34860, and one step down adds 64.
    for (auto& pool : pools)
        for (auto& walker : pool) walker->setZ(int(std::ceil((640 - walker->y) * 64 + walker->x)));  // who is further down stands in front
    // next starts at 0, so the first second sends somebody out at once; after that it is the
    // seconds 7, 13 and so on.
    if (++seconds < next) return;
    refreshHero();
    next = seconds + 6;
}

void Walkers::refreshHero() {
    launch(Walker::Friend, kFriendHandler->frienddata["FriendsList"]);
    launch(Walker::Recommended, kFriendHandler->FriendsRecommendAckData["RecommendList"]);
    launch(Walker::Hero, g_GameData["HeroList"]);
}

static bool hasLeft(const Walker& person) {  // he is no longer what he was when he first set out
    if (!person.who) return false;
    if (person.who == Walker::Hero) return !kHeroHandler->hasHeroByTemplateId(int(person.id()));
    // One comparison for both kinds: a friend has left when he isn't found among the friends, a
    // recommended player when he is.
    return bool(kFriendHandler->getFriendInfoById(person.id())) != (person.who == Walker::Friend);
}

// Sends out at most one figure. The person it showed last goes again if he still fits; otherwise
// somebody is drawn from people. With no figure at rest, or nobody suitable drawn, the next round
// tries again.
void Walkers::launch(Walker::Who who, const Value& people) {
    auto& pool = pools[who];
    auto idle = std::ranges::find_if(pool, [](auto& walker) { return walker->isHide; });
    if (idle == pool.end()) return;
    auto walks = [&](const Walker& person) {  // a stranger who has become a friend may still be on his way
        return std::ranges::any_of(pools, [&](auto& walkers) {
            return std::ranges::any_of(walkers, [&](auto& other) {
                const Walker& shown = other->playerDetail;
                // Friends and recommended players count as one kind here, as both have player ids.
                // Resting figures are passed over, so the idle one doesn't find itself.
                return !other->isHide && (shown.who == Walker::Hero) == (who == Walker::Hero) && shown.id() == person.id();
            });
        });
    };
    // A reference into the figure: emptying it also tells refresh that somebody new is coming.
    Walker& before = (*idle)->playerDetail;
    if (hasLeft(before) || walks(before)) before = {};  // another figure may have taken him while this one rested
    if (before.who == Walker::Friend) before.detail = kFriendHandler->getFriendInfoById(before.id());
    if (before.who) return (*idle)->refresh(before);
    // Those drawn may be gone or on their way already, so the number of draws is limited to nine.
    // An empty list isn't drawn from.
    for (int draws = 0; people.size() && draws < 9; draws++) {
        Walker person{who, people[randomInt(0, people.size() - 1)]};
        if (!hasLeft(person) && !walks(person)) return (*idle)->refresh(person);
    }
}
