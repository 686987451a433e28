// The accounts that players log in with. Passwords, tokens and tickets are kept only as their hashes.
#pragma once
#include "base/Value.h"

namespace server {

int accountOf(const Value& id, const std::string& ticket);  // 0 unless the login server gave this ticket to that account
Value account(int id);                                      // none for nobody's id
std::string hashOfSecret(const std::string& secret);        // of a token or a ticket

std::string ticketFor(int id, const std::string& token);  // a new one; "" unless the account server gave this token
std::pair<int, std::string> guestAccount();               // and its ticket: without a password, nobody else can use it
std::string smsCode(const std::string& phone);            // makes the code that a text message would bring

}
