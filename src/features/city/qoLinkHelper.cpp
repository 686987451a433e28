/*
 * Looks a name up among the registered links, to open its feature or tell whether it is closed; an
 * unknown name opens nothing and doesn't count as closed.
 */
#include "qoLinkHelper.h"
#include "qoFunHelper.h"

static const Link* linkOf(std::string_view name) {
    const Link* link = Link::first;
    while (link && link->name != name) link = link->next;
    return link;
}

void execLink(std::string_view name) {
    auto* link = linkOf(name);
    if (link && (!link->lock || !qoFunHelper::isLockAndTip(link->lock))) link->open();
}

bool isLinkClosed(std::string_view name) {
    auto* link = linkOf(name);
    if (!link) return false;
    return (link->lock && qoFunHelper::isLockNoTip(link->lock)) || (link->closed && link->closed());
}
