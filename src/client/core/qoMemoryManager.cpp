/*
 * Carries out requested cleanups as a frame step, after the phase's own update.
 */
#include "qoMemoryManager.h"
#include "client/ui/Scene.h"
#include "engine/Texture.h"
#include "qoGameStateMachine.h"
#include <utility>

static EachFrame memory(FrameStep_Memory, [](double) { g_MemMgr.update(); });

void qoMemoryManager::testFreeUnusedMem() {
    constexpr int freeMemMaxCount = 4;
    // Five calls find 0 to 4 and return; the sixth finds 5 and asks.
    if (freeMemCurCount++ <= freeMemMaxCount) return;
    freeMemCurCount = 0;
    freeUnusedMem();
}

void qoMemoryManager::update() {
    if (!std::exchange(freeMem, false)) return;
    if (g_Scene) g_Scene->freeWnd();
    Texture::purge();
}
