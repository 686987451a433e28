// The account server: registration, login, binding and passwords, over HTTP forms that carry a signature. An answer is
// {"status":0,"data":{...}}, or another status and a message for the player.
#include "accounts.h"
#include "Page.h"
#include "base/number.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include <algorithm>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace server {

static constexpr int NamedAccount = 1, PhoneAccount = 3;  // what a registration or a binding is about

struct Complaint {
    const char* text;
};
static void demand(bool fine, const char* complaint) {
    if (!fine) throw Complaint{complaint};
}

// ---- Secrets

static std::string digits(const unsigned char* bytes, size_t size) {
    std::string text;
    for (size_t i = 0; i < size; i++) text.append({"0123456789abcdef"[bytes[i] >> 4], "0123456789abcdef"[bytes[i] & 15]});
    return text;
}

static std::string secret() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no chance for secrets");
    return digits(bytes, sizeof bytes);
}

static std::string hashOf(const std::string& password, const std::string& salt) {
    unsigned char hash[32];
    PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), 20000,
                      EVP_sha256(), sizeof hash, hash);
    return digits(hash, sizeof hash);
}

static bool alike(const std::string& a, const std::string& b) {
    return !a.empty() && a.size() == b.size() && !CRYPTO_memcmp(a.data(), b.data(), a.size());
}

static void setPassword(Value account, const std::string& password) {
    demand(password.size() >= 6 && password.size() <= 20, "密码需要6-20位");
    std::string salt = secret();
    account.set("Salt", salt);
    account.set("Password", hashOf(password, salt));
}

static bool isPassword(const Value& account, const std::string& password) {
    return alike(account["Password"].text(), hashOf(password, account["Salt"].text()));
}

// ---- Accounts

Value account(int id) { return shared("Accounts")[id]; }

static Value newAccount() { return {{"Id", 1001 + shared("Accounts").size()}, {"Name", ""}, {"Phone", ""}, {"Bound", false}}; }
static void keep(const Value& account) { shared("Accounts").set(account["Id"].text(), account); }

static Value accountNamed(const std::string& name) {
    for (auto [id, account] : shared("Accounts").fields())
        if (!name.empty() && (account["Name"].text() == name || account["Phone"].text() == name)) return account;
    return {};
}

static bool isName(const std::string& name) {
    auto plain = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    return name.size() >= 4 && name.size() <= 20 && std::ranges::all_of(name, plain);
}

static bool isPhone(const std::string& phone) {
    return phone.size() >= 6 && phone.size() <= 15 && phone.find_first_not_of("0123456789") == phone.npos;
}

static void name(Value account, const std::string& name, int kind) {
    bool phone = kind == PhoneAccount;
    demand(phone ? isPhone(name) : isName(name), phone ? "手机号不正确" : "账号需要4-20位字母和数字");
    Value other = accountNamed(name);
    demand(!other || other == account, "账号已被使用");
    account.set(phone ? "Phone" : "Name", name);
}

static Value bindings(const Value& account) {
    return {{"userid", account["Id"]},
            {"bind_email", ""},
            {"bind_name", account["Bound"].flag() ? account["Name"].text() : ""},
            {"bind_phone", account["Phone"]}};
}

static Value loggedIn(Value account) {
    account.set("Token", secret());
    Value data = bindings(account);
    data.set("token", account["Token"]);
    data.set("expire", serverTime() + 30 * 86400);
    return data;
}

int accountOf(const Value& id, const std::string& ticket) {
    Value known = account(id.num());
    return alike(known["Ticket"].text(), ticket) ? id.num() : 0;
}

std::string ticketFor(int id, const std::string& token) {
    Value known = account(id);
    if (!alike(known["Token"].text(), token)) return "";
    known.set("Ticket", secret());
    return known["Ticket"].text();
}

std::pair<int, std::string> guestAccount() {
    Value known = accountNamed("guest");
    if (!known) {
        known = newAccount();
        known.set("Name", "guest");
        keep(known);
    }
    known.set("Ticket", secret());
    return {known["Id"].num(), known["Ticket"].text()};
}

std::string smsCode(const std::string& phone) {
    unsigned char bytes[4];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no chance for codes");
    std::string code = std::to_string(100000 + (bytes[0] | bytes[1] << 8 | bytes[2] << 16) % 900000);
    shared("SmsCodes").set(phone, {{"Code", code}, {"Until", serverTime() + 600}});
    return code;
}

static void checkCode(const std::string& phone, const std::string& code) {
    Value sent = shared("SmsCodes")[phone];
    demand(alike(sent["Code"].text(), code) && serverTime() <= sent["Until"].real(), "验证码错误");
}

// ---- Forms

using Form = const HttpAsk&;

static int number(Form form, const char* field) { return toInt(numberOf(form.field(field))); }

static Value owner(Form form) {
    Value known = account(number(form, "userid"));
    demand(alike(known["Token"].text(), form.field("token")), "登录已过期,请重新登录");
    return known;
}

// What the form names: a name, or a phone that its owner has shown to be his.
static void bind(Value account, Form form) {
    int kind = number(form, "account_type");
    if (kind == PhoneAccount) checkCode(form.field("account"), form.field("check_code"));
    name(account, form.field("account"), kind);
    account.set("Bound", true);
}

static Value login(Form form) {
    Value known = accountNamed(form.field("account"));
    demand(known && isPassword(known, form.field("password")), "账号或密码错误");
    return loggedIn(known);
}

static Value refresh(Form form) { return loggedIn(owner(form)); }

static Value enroll(Form form) {
    Value made = newAccount();
    bind(made, form);
    setPassword(made, form.field("password"));
    keep(made);
    return loggedIn(made);
}

static Value visit(Form) {
    Value made = newAccount();
    made.set("Offered", "player" + made["Id"].text());
    keep(made);
    return {{"userid", made["Id"]}, {"fast_name", made["Offered"]}};
}

static Value settle(Form form) {  // a visitor with a name of his own is as good as registered
    Value known = account(number(form, "userid"));
    demand(known["Offered"] && !known["Password"], "账号已被使用");
    std::string wanted = form.field("account");
    setPassword(known, form.field("password"));
    name(known, wanted, NamedAccount);
    known.set("Bound", wanted != known["Offered"].text());
    return loggedIn(known);
}

static Value isFree(Form form) {
    demand(!accountNamed(form.field("account")), "账号已被使用");
    return {};
}

static Value verify(Form form) {
    checkCode(form.field("phone"), form.field("check_code"));
    return {};
}

static Value bindMore(Form form) {
    Value known = owner(form);
    bind(known, form);
    return bindings(known);
}

static Value upgrade(Form form) {  // of visitors alone: it sets a password without asking for the old one
    Value known = owner(form);
    demand(!known["Bound"].flag(), "账号已经升级");
    bind(known, form);
    setPassword(known, form.field("password"));
    return bindings(known);
}

static Value resetPassword(Form form) {
    checkCode(form.field("account"), form.field("check_code"));
    Value known = accountNamed(form.field("account"));
    demand(bool(known), "账号不存在");
    setPassword(known, form.field("password"));
    return {};
}

static Value changePassword(Form form) {
    Value known = owner(form);
    demand(isPassword(known, form.field("old_pass")), "原密码错误");
    setPassword(known, form.field("new_pass"));
    return {};
}

template <Value (*run)(Form)> static std::string answer(Form form) {
    Value undo = Value::parse(shared("Accounts").json());
    try {
        demand(isSigned(form.form, settings()["keys"]["appSecret"].text()), "签名错误");
        return Value{{"status", 0}, {"message", ""}, {"data", run(form)}}.json();
    } catch (const Complaint& complaint) {
        World::here->data.set("Accounts", undo);
        return Value{{"status", 1}, {"message", complaint.text}}.json();
    }
}

static Page pages[] = {
    {"/user/login", answer<login>},          {"/auth1/refresh_token", answer<refresh>},   {"/user/register", answer<enroll>},
    {"/user/fast_reg1", answer<visit>},      {"/user/fast_reg2", answer<settle>},         {"/user/check_account", answer<isFree>},
    {"/sms/verify", answer<verify>},         {"/sms/verifyIOS", answer<verify>},          {"/user/account_bind", answer<bindMore>},
    {"/user/visitor_bind", answer<upgrade>}, {"/user/reset_pass", answer<resetPassword>}, {"/user/edit_pass", answer<changePassword>},
};

}
