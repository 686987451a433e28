/*
 * Runs the linked callbacks, latest registered first, then reveals wayOut in shown windows that
 * have one.
 */
#include "Mishap.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"

void Mishap::tell(Kind kind) {
    if (!g_Self || !g_Scene) return;
    for (auto* row = first; row; row = row->next) row->run(kind);
    for (auto* window : g_Scene->shown())
        if (auto wayOut = findNode(window, "wayOut")) wayOut->visible = true;
}
