// Music and sounds of the game, and the player's two switches for them.
//
//   g_Audio.playSound(UI_AWARD);
//   g_Audio.preLoadMgr.preHero(2002);                // before a battle
#pragma once
#include "rules/common/enums.h"
#include <map>
#include <string>
#include <string_view>
#include <vector>

constexpr const char *BGM_CITY = "audio/music/bgm_city.mp3", *BGM_FIGHT = "audio/music/bgm_fight.mp3",
                     *BGM_FIGHT_BALANCE_LOSE = "audio/music/bgm_balance_lose.mp3",
                     *BGM_FIGHT_BALANCE_WIN = "audio/music/bgm_balance_win.mp3", *BGM_FIGHT_CHEER_LOSE = "audio/music/bgm_cheer_lose.mp3",
                     *BGM_FIGHT_CHEER_WIN = "audio/music/bgm_cheer_win.mp3", *BGM_FIGHT_WARPATH = "audio/music/bgm_warpath.mp3",
                     *BGM_LOGIN = "audio/music/bgm_world.mp3", *BGM_PUB = "audio/music/bgm_bar.mp3",
                     *BGM_WORLD = "audio/music/bgm_world.mp3";
constexpr const char *
    UI_AWARD = "audio/sound/ui_itemget.mp3",
   *UI_BATTLE_MPFULL = "audio/sound/ui_battle_mpfull.mp3", *UI_BUILDING_UPGRADE_FINISH = "audio/sound/ui_bigsuccess.mp3",
   *UI_CLICK = "audio/sound/ui_click.mp3", *UI_CLICK_FORMATION = "audio/sound/ui_click_formation.mp3",
   *UI_CLICK_GUIDE = "audio/sound/ui_click_guide.mp3", *UI_FIGHT = "audio/sound/ui_fight.mp3",
   *UI_EQUIP_GEM_INSERT = "audio/sound/ui_success.mp3", *UI_EQUIP_GEM_REMOVE = "audio/sound/ui_success.mp3",
   *UI_EQUIP_OPEN_ATTR = "audio/sound/ui_success.mp3", *UI_EQUIP_OPEN_HOLE = "audio/sound/ui_bigsuccess.mp3",
   *UI_EQUIP_RESET = "audio/sound/ui_bigsuccess.mp3", *UI_EQUIP_UPGRADE = "audio/sound/ui_success.mp3",
   *UI_HERO_DECOMPOSE_SUCCESS = "audio/sound/ui_bigsuccess.mp3", *UI_ITEM_GET = "audio/sound/ui_itemget.mp3",
   *UI_NEWHERO = "audio/sound/ui_newhero.mp3", *UI_PUB_AWARD = "audio/sound/ui_pub_award.mp3",
   *UI_TECH_UPGRADE_FINISH = "audio/sound/ui_success.mp3";

// What a button's click sounds like; its `sound` says so. 0 is the common click.
enum SoundTag { SOUNDTAG_NOSOUND = 10, SOUNDTAG_GUIDE, SOUNDTAG_FORMATION, SOUNDTAG_ENTERGAME, SOUNDTAG_STARTFIGHT };

class qoAudioPreLoad {  // one file at a time, so that no frame waits for it
public:
    void addTask(std::string_view path);
    void preHero(int hero);
    void preAvatar(int avatar);
    void stop() { working = false; }
    void update();
private:
    struct Task {
        std::string path;
        bool loaded = false;
    };
    std::vector<Task> taskList;
    bool working = false;
    double startTime = 0, lastTaskTime = 0;
};

class qoAudioSystem {
public:
    void init();  // reads the player's switches
    bool isMusicMute() const { return musicMute; }
    bool isSoundMute() const { return soundMute; }
    void setMusicMute(bool mute);
    void setSoundMute(bool mute);
    void playMusic(std::string_view path);                    // nothing changes when it plays already
    int playSound(std::string_view path, bool loop = false);  // an id, or -1; the same file starts once in 0.125 s
    int playVoice(int avatar, ESoundType occasion);           // the same; silent on channels without voices
    void stopSound(int id);
    void stopAllSound();
    const std::string& curMusicName() const { return music; }
    qoAudioPreLoad preLoadMgr;
private:
    std::string music;
    std::map<std::string, double, std::less<>> started;
    bool musicMute = false, soundMute = false;
};
inline qoAudioSystem g_Audio;
