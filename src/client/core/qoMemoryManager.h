// Lets go of what nobody uses, at chosen moments: after a change of phase and after every sixth battle. A request is carried out
// in the next frame, so never in the middle of the code that asks.
#pragma once

class qoMemoryManager {
public:
    void freeUnusedMem() { freeMem = true; }
    void testFreeUnusedMem();  // counted: every sixth call asks
    void update();
private:
    bool freeMem = false;
    int freeMemCurCount = 0;
};
inline qoMemoryManager g_MemMgr;
