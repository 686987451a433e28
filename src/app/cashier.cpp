/*
 * Takes the player through a simulated payment. While the cashier is open, qoGlobalUtil::pay asks
 * him to confirm, and a yes posts the order with his login ticket to the server.
 */
#include "cashier.h"
#include "base/Http.h"
#include "base/number.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoLogin.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Scene.h"
#include "client/ui/bubble.h"
#include "rules/common/texts.h"
#include <fmt/format.h>
#include <optional>

static std::optional<Http> http;

// That it went well he hears from the game server.
static void pay(const std::string& server, const std::string& order) {
    // The question may still be on the screen when the cashier closes, and a yes then does
    // nothing.
    if (!http) return;
    http->post(
        server + "/pay", "order=" + urlEncoded(order) + "&ticket=" + urlEncoded(g_Login.ticket), [](bool arrived, std::string_view body) {
            if (!arrived || !Value::parse(body)["paid"].flag()) showBubble("支付失败，请稍后再试");
        });
}

void openCashier(const std::string& server) {
    http.emplace();
    qoGlobalUtil::pay = [server](std::string_view order) {
        auto parts = Split(order, ";");  // the price in hundredths, the goods' name, and what only the server reads
        // Makes sure that there is a name to show, even in an order without one.
        parts.resize(2);
        // An order that starts with 600 shows a price of 6. The order is copied because the answer
        // comes after this call has returned.
        g_MessageBox.showYesNo(fmt::format("【模拟支付】支付{}元购买{}？\n不会产生真实费用。", textOf(numberOf(parts[0]) / 100), parts[1]),
                               {&overlay(), [server, order = std::string(order)] { pay(server, order); }});
    };
}

void closeCashier() {
    qoGlobalUtil::pay = {};
    http.reset();
}
