/*
 * Keeps one looping skeleton at one place of a fighter's body and changes it among the buffs worn
 * there. show() swaps the skeleton and moves its buff to the end of worn, so the front is what has
 * been unseen longest. Each frame update() lets takeTurn() change the sign if a second has passed,
 * replaces it at once if its buff is over, and then places it.
 */
#include "BuffSign.h"
#include "rules/battle/qoCombat.h"
#include <algorithm>

constexpr int BehindBody = -10, BeforeBody = 10;

// The list is searched as one text, so part of a listed name counts as well.
static bool isOneOf(std::string_view looks, std::string_view look) { return looks.find(look) != looks.npos; }

static float sizeOf(std::string_view look) {
    if (look == "fangcunhe_03") return 1.2f;
    if (look == "beihouguangxiao3_yellow_2") return 0.85f;
    return isOneOf("liuchan_skill1_02 liuchan_skill1_04 liuchan_skill1_06", look) ? 1.125f : 1;
}

void BuffSign::show(int shownBuff, std::string_view look) {
    std::string path = "effect/vorl/buff/" + std::string(look) + "/" + std::string(look);
    // The same sign asked for again plays on, and its turn isn't lengthened.
    if (visible && buff == shownBuff && sign && sign->path == path) return;
    if (sign) sign->remove();
    buff = shownBuff;
    sign = make<Skeleton>(path);
    sign->play("animation", true, look == "fangcunhe_03" ? 0.6f : 1);
    sign->scale = sizeOf(look);
    sign->alpha = 0;
    sign->run().wait(0.1f).fadeTo(1, 0.2f);
    add(sign);
    visible = true;
    sinceTurn = 0;
    // One entry for each buff: a new look replaces the old one.
    std::erase_if(worn, [&](const Worn& w) { return w.buff == buff; });
    worn.push_back({buff, std::string(look)});
}

// Cuts short the wait and fade that show() began.
void BuffSign::appear() {
    if (!visible) return;
    sign->stop();
    sign->alpha = 1;
}

void BuffSign::takeTurn(const qoHero& hero) {
    if (sinceTurn < 1) return;
    sinceTurn = 0;
    std::erase_if(worn, [&](const Worn& w) { return !hero.battle.buffs.heroHasBuff(hero, w.buff); });
    // While a sign is up, the next must differ in buff and in look, since two buffs that look
    // alike would only restart the same picture. With none up, the first in line will do.
    auto next =
        std::ranges::find_if(worn, [&](const Worn& w) { return !visible || (w.buff != buff && !sign->path.ends_with("/" + w.look)); });
    if (next == worn.end()) return;
    // A copy, because show() erases this entry from worn before it reads the look for the last
    // time.
    Worn longestUnseen = *next;  // showing it moves it to the end
    show(longestUnseen.buff, longestUnseen.look);
}

void BuffSign::update(const qoHero& hero, float headHeight, bool facesRight) {
    takeTurn(hero);
    if (visible && !hero.battle.buffs.heroHasBuff(hero, buff)) {
        visible = false;
        // A full second, so that takeTurn() doesn't wait and the next sign comes in the same
        // frame.
        sinceTurn = 1;
        takeTurn(hero);
    }
    if (visible) place(headHeight, hero.fixPosition.y, facesRight);
}

void BuffSign::place(float headHeight, float ground, bool facesRight) {
    std::string_view look = std::string_view(sign->path).substr(sign->path.rfind('/') + 1);
    if (where == Anchor::Front) {
        // behind him, so that his face is seen
        constexpr std::string_view aura =
            "huanrao_blue lvbu_3effect2_1 zhangfei_skill05 xiongmaoguai_skill1_2 dongzhuo_sp_skill4_3 zhurong_skill1_2";
        constexpr std::string_view whole =
            "fangcunhe_03 judunbing_skill1_2 daqiao_skill1_2 zhoutai_skill3_1 chanshi_skill1_2 chanshi_skill1_4 "
            "dingfeng_skill2_2 xiongmaoguai_skill2_2 dongzhuo_sp_skill2_3 zhaoyun_sp_skill4_3 luoxiaohei4_skill1_06";
        // The order counts: zhurong_skill1_2 is also in aura, and tested later it would lose its
        // shift of -20.
        Point at =
            isOneOf("dun_xixue heixiu1_skill1_03", look)  ? Point{0, headHeight / 2}
            : look == "zhurong_skill1_2"                  ? Point{-20, 0}
            : isOneOf(whole, look) || isOneOf(aura, look) ? Point{}
            : look == "daodunbing_skill1_2"               ? Point{20, 0}
            : look == "buff_zhaoyun_skill3_2"
                ? Point{-10, 0}
                : Point{30, headHeight / 2};
        // Offsets are written for one who faces right, and mirrored for the other side.
        put(facesRight ? at.x : -at.x, at.y);
        setZ(isOneOf(aura, look) ? BehindBody : BeforeBody);
    } else if (where == Anchor::Head) {
        bool around = look == "buff_zd_jiuqi" || look == "suoding";  // flames and chains
        float above = look == "buff_zd_jiuqi" ? -110 : look == "sunce_phyattack_2" ? 0 : look == "mabi" ? -100 : 30;
        Point at{0, look == "suoding" ? 20 : headHeight + above};
        // higher up lie a boss's plate and the like, so in the farthest line it hangs behind his head
        constexpr float Highest = 540, Beside = 62;
        // With ground 200 and head height 330 the sign would reach 560, so high is 20: it hangs 20
        // lower and 62 to the side behind him. Ground is his fixed position, so the sign doesn't
        // change place when he goes out to strike.
        float high = ground + headHeight + 30 - Highest;
        if (!around && high > 0) at = {facesRight ? -Beside : Beside, at.y - high};
        put(at.x, at.y);
        setZ(look == "buff_zd_jiuqi" ? BehindBody : BeforeBody);
    } else {
        constexpr std::string_view over =
            "xiandengsishi_skill1_1 zhoutai_skill4_1 zhangchunhua_skill3_2 liuchan_skill1_02 liuchan_skill1_04 liuchan_skill1_06";
        put(0, look == "beihouguangxiao1_yellow_2" ? 50 : 0);
        // At the feet a sign lies behind the body unless it is listed in over.
        setZ(isOneOf(over, look) ? BeforeBody : BehindBody);
        sign->stretchX = facesRight && look == "zhaoyun_sp_skill3_2" ? -1 : 1;  // the dragon looks at the enemy
    }
}
