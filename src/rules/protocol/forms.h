// The forms that the account and report servers take: the fields in their names' order, then an MD5 over them and a secret
// that both sides know.
//
//   http.post(loginPost_url, signedForm({{"account", name}, {"password", typed}}, settings()["keys"]["appSecret"].text(), Encoded), answer);
#pragma once
#include "base/Value.h"

enum FormStyle { Plain, Encoded };  // the report server takes texts as they are

std::string signedForm(const Value& fields, std::string_view secret, FormStyle style);
bool isSigned(std::string_view form, std::string_view secret);
