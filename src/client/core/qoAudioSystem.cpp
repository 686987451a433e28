/*
 * Plays music and effects under two mute switches that are kept in the configuration, and loads
 * sound files ahead in small steps. Effects and voices pass through playSound(), which drops what
 * is muted, empty or repeated too soon. Preload tasks are gathered by addTask() and worked off by
 * update(), once a frame.
 */
#include "qoAudioSystem.h"
#include "base/Store.h"
#include "base/clock.h"
#include "base/log.h"
#include "client/online/qoLogin.h"
#include "engine/Audio.h"
#include "engine/Controls.h"
#include "qoGameStateMachine.h"
#include "rules/hero/qoAvatarSoundTable.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>

static EachFrame preload(FrameStep_Audio, [](double) { g_Audio.preLoadMgr.update(); });

static double now() { return double(millisecondNow()) / 1000; }

static void click(const Button& button) {
    static constexpr const char* sounds[] = {"", UI_CLICK_GUIDE, UI_CLICK_FORMATION, UI_FIGHT, UI_FIGHT};
    // A sound of 0 gives -10 and so the common click; 10 gives the empty path, which playSound()
    // ignores; 12 gives UI_CLICK_FORMATION.
    int tag = button.sound - SOUNDTAG_NOSOUND;
    g_Audio.playSound(tag >= 0 && tag < int(std::size(sounds)) ? sounds[tag] : UI_CLICK);
}

void qoAudioSystem::init() {
    setMusicMute(numberOf(qoGameCore::getConfigValue("setting_musicmute")) == 1);
    setSoundMute(numberOf(qoGameCore::getConfigValue("setting_soundmute")) == 1);
    audio::effectsVolume(0.75f);
    onTapped = click;
    for (auto* path : {BGM_LOGIN, UI_CLICK, UI_CLICK_GUIDE, UI_FIGHT, UI_AWARD, UI_EQUIP_UPGRADE, UI_BUILDING_UPGRADE_FINISH, UI_NEWHERO,
                       UI_BATTLE_MPFULL, UI_PUB_AWARD, BGM_CITY, BGM_FIGHT_WARPATH, BGM_FIGHT, BGM_FIGHT_CHEER_WIN, BGM_FIGHT_CHEER_LOSE,
                       BGM_FIGHT_BALANCE_WIN, BGM_FIGHT_BALANCE_LOSE, BGM_PUB})
        audio::preload(path);  // in the order in which a new player hears them
}

void qoAudioSystem::setMusicMute(bool mute) {
    musicMute = mute;
    audio::musicVolume(mute ? 0 : 1);  // it goes on unheard
    qoGameCore::setConfigValue("setting_musicmute", mute);
}

void qoAudioSystem::setSoundMute(bool mute) {
    soundMute = mute;
    // The switch is otherwise read only when a sound starts, so those already playing must be
    // stopped here.
    if (mute) stopAllSound();
    qoGameCore::setConfigValue("setting_soundmute", mute);
}

void qoAudioSystem::playMusic(std::string_view path) {
    if (path == music) return;
    music = path;
    static constexpr std::string_view once[] = {BGM_FIGHT_CHEER_WIN, BGM_FIGHT_CHEER_LOSE, BGM_FIGHT_BALANCE_WIN, BGM_FIGHT_BALANCE_LOSE};
    echo("qoAudioSystem:playMusic: " + music);
    // The second argument asks for a loop: all but the four pieces for a battle's end repeat.
    audio::music(path, std::ranges::find(once, path) == std::end(once));
}

int qoAudioSystem::playSound(std::string_view path, bool loop) {
    if (soundMute || path.empty()) return -1;
    auto [last, first] = started.try_emplace(std::string(path), 0);
    double since = now() - last->second;
    // A refused call doesn't renew the time: after a start at 0 s, one at 0.1 s is dropped and one
    // at 0.13 s plays. A negative difference, from a clock set back, blocks nothing.
    if (!first && since >= 0 && since < 0.125) return -1;
    last->second = now();
    return audio::play(path, loop);
}

int qoAudioSystem::playVoice(int avatar, ESoundType occasion) {
    return playSound(qoAvatarTable.getAvatarSoundPath(avatar, occasion, g_Login.channel));
}

void qoAudioSystem::stopSound(int id) {
    // The -1 of a sound that never started may be passed in as it is.
    if (id >= 0) audio::stop(id);
}
void qoAudioSystem::stopAllSound() { audio::stopAll(); }

// ---- Preloading

void qoAudioPreLoad::addTask(std::string_view path) {
    // Tasks stay in the list after loading, so a path asked for again isn't loaded twice.
    if (path.empty() || g_Audio.isSoundMute() || std::ranges::find(taskList, path, &Task::path) != taskList.end()) return;
    taskList.push_back({std::string(path)});
    working = true;
    startTime = lastTaskTime = now();
}

void qoAudioPreLoad::preHero(int hero) {
    if (auto* record = qoHeroTable.find(hero)) preAvatar(record->avatarId);
}

void qoAudioPreLoad::preAvatar(int avatar) {
    static constexpr std::string_view soon[] = {"move", "behit", "die", "phyattack", "skill1", "skill2"};
    for (auto* record : qoAvatarSoundTable.getSoundList(avatar))
        if (std::ranges::find(soon, record->sequenceName) != std::end(soon)) {
            addTask(record->sound1);
            addTask(record->sound2);
        }
}

void qoAudioPreLoad::update() {
    if (!working || now() <= lastTaskTime + 0.25) return;
    // Gives up five seconds after the last new task. With more than 0.25 s between files, fewer
    // than 20 are loaded in that time.
    if (now() > startTime + 5) return stop();
    lastTaskTime = now();
    auto task = std::ranges::find(taskList, false, &Task::loaded);
    if (task == taskList.end()) return;
    task->loaded = true;
    audio::preload(task->path);
}
