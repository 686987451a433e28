// The account server: registration, login, binding and passwords, over HTTP forms that carry a signature. An answer is
// {"status":0,"data":{...}}, or another status and a message for the player.
#include "accounts.h"
#include "Ledger.h"
#include "Page.h"
#include "Strangers.h"
#include "base/number.h"
#include "rules/common/settings.h"
#include "rules/protocol/forms.h"
#include <algorithm>
#include <cmath>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace server {

static constexpr int NamedAccount = 1, PhoneAccount = 3;  // what a registration or a binding is about
static constexpr int FirstAccount = 1001;
static constexpr int CodeTries = 5, CodeSeconds = 600;

using Form = const HttpAsk&;

// Thrown out of the form's transaction, which takes back whatever the form has changed. outcome()
// then runs count in a transaction of its own and answers with the text.
struct Complaint {
    const char* text;
    Function<void()> count{};  // a failed try: all that stays of a refused form
};

static void demand(bool fine, const char* complaint) {
    if (!fine) throw Complaint{complaint};
}

// ---- Secrets

static std::string digits(const unsigned char* bytes, size_t size) {
    std::string text;
    // The upper half of each byte comes first: 0xA7 becomes "a7", so the text is twice as long as
    // the bytes.
    for (size_t i = 0; i < size; i++) text.append({"0123456789abcdef"[bytes[i] >> 4], "0123456789abcdef"[bytes[i] & 15]});
    return text;
}

static std::string secret() {
    unsigned char bytes[16];
    // Without random bytes it throws, since a token made of whatever the array held could be
    // foreseen.
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no chance for secrets");
    return digits(bytes, sizeof bytes);
}

// A single round without salt, unlike hashOf(): what issue() passes in is 16 random bytes, not a
// word that somebody has chosen. It gives 64 digits.
std::string hashOfSecret(const std::string& secret) {
    unsigned char hash[32];
    if (!EVP_Digest(secret.data(), secret.size(), hash, nullptr, EVP_sha256(), nullptr)) throw std::runtime_error("no hash for secrets");
    return digits(hash, sizeof hash);
}

// Slow on purpose of its 20000 rounds, so that trying many words takes long. The salt goes in as
// its text of digits. A change to the rounds, the digest or that form would make every password
// kept so far a wrong one.
static std::string hashOf(const std::string& password, const std::string& salt) {
    unsigned char hash[32];
    PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), 20000,
                      EVP_sha256(), sizeof hash, hash);
    return digits(hash, sizeof hash);
}

// An empty kept text matches nothing, so an account without a password or token can't be entered
// with an empty one. The sizes are compared first because CRYPTO_memcmp reads the same length from
// both; its time doesn't tell where they differ.
static bool alike(const std::string& a, const std::string& b) {
    return !a.empty() && a.size() == b.size() && !CRYPTO_memcmp(a.data(), b.data(), a.size());
}

// Only the hash is kept, so the plain text can be had from this return value alone. There is one
// of each kind to an account: a new Token or Ticket ends the one before.
static std::string issue(Value account, const char* kind) {
    std::string made = secret();
    account.set(kind, hashOfSecret(made));
    return made;
}

static bool wasIssued(const Value& account, const char* kind, const std::string& shown) {
    return alike(account[kind].text(), hashOfSecret(shown));
}

// ---- Passwords

static void setPassword(Value account, const std::string& password) {
    // The size is in bytes. This is checked before anything is set.
    demand(password.size() >= 6 && password.size() <= 20, "密码需要6-20位");
    std::string salt = secret();
    account.set("Salt", salt);
    account.set("Password", hashOf(password, salt));
}

// Whoever knew the old one is out.
static void replacePassword(Value account, const std::string& password) {
    setPassword(account, password);
    account.remove("Token");
    account.remove("Ticket");
    // Only after the commit, since a change that is refused must put nobody out. It takes the id
    // along and not the account, whose Value is good for this request alone.
    afterCommit([id = account["Id"].num()] {
        if (auto& end = World::here->onNewPassword) end(id);
    });
}

// Account and address together, such as "1001 " and the sender: wrong guesses at one account don't
// count against the same address at another.
static std::string guesserOf(const Value& account, Form form) { return account["Id"].text() + " " + form.sender; }

static bool isAtHome(const Value& account, Form form) {
    for (Value home : account["Homes"])
        if (home.text() == form.sender) return true;
    return false;
}

// Its owner has asked. From where he does so nobody else's guesses keep him out.
static void noteHome(Value account, Form form) {
    constexpr int Most = 10;
    // The allowances live in memory beside the ledger, so this isn't undone if the form is refused
    // later on.
    World::here->strangers->guesses.renew(guesserOf(account, form));
    if (isAtHome(account, form)) return;
    if (!account["Homes"]) account.set("Homes", Value::list());
    account["Homes"].add(form.sender);
    // The eleventh address pushes out the one that was added first. An address that is already
    // listed keeps its place, however often it is used.
    if (account["Homes"].size() > Most) account["Homes"].remove(0);
}

// Two limits apply: five guesses at once from one address, and fifty from all addresses that are
// new to the account. A known address is exempt from the second, so strangers can't use up the
// owner's tries.
static void checkPassword(const Value& known, Form form, const char* field, const char* complaint) {
    auto& strangers = *World::here->strangers;
    std::string guesser = guesserOf(known, form), id = known["Id"].text();
    bool isSpent = strangers.guesses.isSpent(guesser) || (!isAtHome(known, form) && strangers.guessesOfAll.isSpent(id));
    // Comes before the hash, so whoever has used up his tries doesn't cost the server its 20000
    // rounds.
    demand(!isSpent, "尝试次数过多，请一分钟后再试");
    if (alike(known["Password"].text(), hashOf(form.field(field), known["Salt"].text()))) return;
    // Both are counted before the throw and stay counted, since the transaction that it takes back
    // doesn't hold them. A wrong guess from a known address counts among those of all too.
    strangers.guesses.spend(guesser);
    strangers.guessesOfAll.spend(id);
    demand(false, complaint);
}

// ---- Accounts

Value account(int id) { return World::here->ledger().touch({Ledger::Accounts, id}); }

static Value newAccount() {
    Ledger& ledger = World::here->ledger();
    // Numbers go up from the last one; the very first account is 1001.
    int id = std::max(ledger.lastAccount() + 1, FirstAccount);
    Value made = ledger.addAccount(id);
    made.set("Id", id);
    made.set("Name", "");
    made.set("Phone", "");
    made.set("Bound", false);
    return made;
}

static Value accountNamed(const std::string& name) { return account(World::here->ledger().accountNamed(name)); }

// Clients know an account that has bound nothing by its number, and offer that for the next login.
static Value visitorNumbered(const std::string& number) {
    Value known = account(toInt(numberOf(number)));
    // Once something is bound, the number no longer finds the account, and only its name or phone
    // does.
    return known["Bound"].flag() ? Value() : known;
}

// Also true of an empty text, so both callers check the size as well.
static bool isDigits(const std::string& text) { return text.find_first_not_of("0123456789") == text.npos; }
static bool isPhone(const std::string& phone) { return phone.size() >= 6 && phone.size() <= 15 && isDigits(phone); }

static bool isName(const std::string& name) {  // never a number, which would be somebody's phone or a visitor
    auto plain = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    return name.size() >= 4 && name.size() <= 20 && std::ranges::all_of(name, plain) && !isDigits(name);
}

static void name(Value account, const std::string& name, int kind) {
    bool phone = kind == PhoneAccount;
    demand(phone ? isPhone(name) : isName(name), phone ? "手机号不正确" : "账号需要4-20位字母和数字");
    Value other = accountNamed(name);
    // His own name is no obstacle: settle() may be sent twice with the same one.
    demand(!other || other == account, "账号已被使用");
    account.set(phone ? "Phone" : "Name", name);
}

// The name of an account that isn't bound is left empty here, though settle() may have given it
// the offered one.
static Value bindings(const Value& account) {
    return {{"userid", account["Id"]},
            {"bind_email", ""},
            {"bind_name", account["Bound"].flag() ? account["Name"].text() : ""},
            {"bind_phone", account["Phone"]}};
}

static Value session(const Value& account, const std::string& token) {
    Value data = bindings(account);
    data.set("token", token);
    data.set("expire", serverTime() + 30 * 86400);
    return data;
}

static Value loggedIn(const Value& account, Form form) {
    noteHome(account, form);
    return session(account, issue(account, "Token"));
}

// Gives 0 where the ticket doesn't fit, which is no account's number, as they begin at 1001.
int accountOf(const Value& id, const std::string& ticket) { return wasIssued(account(id.num()), "Ticket", ticket) ? id.num() : 0; }

// Trades a token for a ticket. The token stays good, the ticket before it doesn't, and a wrong
// token gives an empty text.
std::string ticketFor(int id, const std::string& token) {
    Value known = account(id);
    return wasIssued(known, "Token", token) ? issue(known, "Ticket") : "";
}

std::pair<int, std::string> guestAccount() {
    std::pair<int, std::string> guest;
    transact([&] {
        const char* name = "(guest)";  // which nobody can register
        // The same account serves each time and is made only once. Every call issues a new ticket,
        // which ends the former one.
        Value known = accountNamed(name);
        if (!known) known = newAccount();
        known.set("Name", name);
        guest = {known["Id"].num(), issue(known, "Ticket")};
    });
    return guest;
}

// ---- Codes by text message: each is good for a few tries and one use

static Value codes() { return sharedByAll("SmsCodes"); }

std::string smsCode(const std::string& phone) {
    unsigned char bytes[4];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no chance for codes");
    // Three random bytes make a number below 16777216; its remainder is 0 to 899999, so the code
    // has six digits, 100000 to 999999.
    std::string code = std::to_string(100000 + (bytes[0] | bytes[1] << 8 | bytes[2] << 16) % 900000);
    attempt([&] {  // one that can't be kept is a wrong one
        // Codes that have run out are swept whenever a new one is made, which keeps the record
        // small. They are gathered first, so that nothing is removed from the fields while the
        // loop goes over them.
        std::vector<std::string> over;
        for (auto [number, sent] : codes().fields())
            if (sent["Until"].real() < serverTime()) over.emplace_back(number);
        for (auto& number : over) codes().remove(number);
        // Replaces an earlier code for the same phone, and its count of tries with it.
        codes().set(phone, {{"Code", code}, {"Until", serverTime() + CodeSeconds}, {"Tries", CodeTries}});
    });
    return code;
}

static void checkCode(const std::string& phone, const std::string& code) {
    Value sent = codes()[phone];
    // After the fifth wrong try none are left, and then even the right code is refused.
    demand(sent["Tries"].num() > 0 && serverTime() <= sent["Until"].real(), "验证码已失效，请重新获取");
    if (alike(sent["Code"].text(), code)) return;
    // The count is written after the form has been taken back, or it would be taken back too. So
    // the number left is worked out now, and codes() is asked anew then.
    throw Complaint{"验证码错误", [phone, left = sent["Tries"].num() - 1] { codes()[phone].set("Tries", left); }};
}

static void spendCode(const std::string& phone, const std::string& code) {
    checkCode(phone, code);
    // A part of the form's transaction: if a later step complains, the code is there again and can
    // be used for another attempt.
    codes().remove(phone);
}

// ---- Forms

static int number(Form form, const char* field) { return toInt(numberOf(form.field(field))); }

static Value owner(Form form) {
    Value known = account(number(form, "userid"));
    // Stands before whatever a form does to an account by its number, since anybody can send a
    // number.
    demand(wasIssued(known, "Token", form.field("token")), "登录已过期，请重新登录");
    return known;
}

// What the form names: a name, or a phone that its owner has shown to be his.
static void bind(Value account, Form form) {
    int kind = number(form, "account_type");
    // The code is spent before the phone is entered, so a number gets into an account only with a
    // code that was sent for it. Any other kind is treated as a name.
    if (kind == PhoneAccount) spendCode(form.field("account"), form.field("check_code"));
    name(account, form.field("account"), kind);
    account.set("Bound", true);
}

static Value login(Form form) {
    const char* wrong = "账号或密码错误";
    // Name and phone go before the number. An unknown account and a wrong password get the same
    // words, so the answer doesn't tell which it was.
    Value known = accountNamed(form.field("account"));
    if (!known) known = visitorNumbered(form.field("account"));
    demand(bool(known), wrong);
    checkPassword(known, form, "password", wrong);
    // From now on settle() refuses this account: he has shown that he knows his password.
    known.remove("Offered");
    return loggedIn(known, form);
}

// The token stays, since the answer may be lost.
static Value refresh(Form form) {
    Value known = owner(form);
    noteHome(known, form);
    return session(known, form.field("token"));
}

static Value newAccountFor(Form form) {
    Allowance& allowed = World::here->strangers->accounts;
    demand(!allowed.isSpent(form.sender), "当前网络注册的账号过多，请稍后再试");
    // Counted only once the account is really there, so a form that fails over its name or
    // password uses up nothing. The sender is copied, while the allowance belongs to the World and
    // can be referred to.
    afterCommit([&allowed, sender = form.sender] { allowed.spend(sender); });
    return newAccount();
}

static Value enroll(Form form) {
    std::string wanted = form.field("account");
    // Only what could be registered is looked up, so "(guest)" isn't found this way. With the
    // right password a second registration becomes a login; with a wrong one the name is simply
    // taken.
    if (Value known = isName(wanted) || isPhone(wanted) ? accountNamed(wanted) : Value()) {  // perhaps his own: the answer may be lost
        checkPassword(known, form, "password", "账号已被使用");
        return loggedIn(known, form);
    }
    // The account is made before its name and password are checked. If either is refused, the
    // transaction takes it back.
    Value made = newAccountFor(form);
    bind(made, form);
    setPassword(made, form.field("password"));
    return loggedIn(made, form);
}

static Value visit(Form form) {
    Value made = newAccountFor(form);
    // For account 1001 this is "player1001". There is no password yet, so nobody can log in to it
    // until settle() has set one.
    made.set("Offered", "player" + made["Id"].text());
    return {{"userid", made["Id"]}, {"fast_name", made["Offered"]}};
}

// A visitor with a name of his own is as good as registered. Until he has logged in he may not know that he is, since the answer may
// have been lost: so he can ask again, and whoever has forgotten his password begins anew.
static Value settle(Form form) {
    Value known = account(number(form, "userid"));
    // Offered is there from visit() until the first login(), and settle() itself leaves it, so
    // that the form can be repeated in between.
    demand(bool(known["Offered"]), "账号已被使用");
    std::string wanted = form.field("account");
    // The first call sets the password, and each later one has to show it. Otherwise whoever sends
    // the number could replace it.
    if (known["Password"]) checkPassword(known, form, "password", "该账号已注册，请用首次填写的密码登录");
    else setPassword(known, form.field("password"));
    name(known, wanted, NamedAccount);
    // Whoever keeps "player1001" remains a visitor, who can log in by his number and still use
    // upgrade(). Another name makes him a registered player.
    known.set("Bound", wanted != known["Offered"].text());
    return loggedIn(known, form);
}

static Value isFree(Form form) {
    demand(number(form, "account_type") != PhoneAccount || isPhone(form.field("account")), "手机号不正确");
    demand(!accountNamed(form.field("account")), "账号已被使用");
    return {};
}

static Value verify(Form form) {
    // Leaves the code in place, as the form that follows has to show it again to spendCode(). A
    // wrong one costs a try here too.
    checkCode(form.field("phone"), form.field("check_code"));
    return {};
}

static Value bindMore(Form form) {
    Value known = owner(form);
    bind(known, form);
    return bindings(known);
}

static Value upgrade(Form form) {  // of visitors alone: it sets a password without asking for the old one, and he plays on
    Value known = owner(form);
    // bind() sets the flag, so this works once for an account; after that a password is changed
    // with the old one or a code.
    demand(!known["Bound"].flag(), "账号已经升级");
    bind(known, form);
    setPassword(known, form.field("password"));
    return bindings(known);
}

static Value resetPassword(Form form) {
    // Codes are kept by phone, so an account can't be reset by its name. If no account has that
    // phone, the complaint below puts the code back.
    spendCode(form.field("account"), form.field("check_code"));
    Value known = accountNamed(form.field("account"));
    demand(bool(known), "账号不存在");
    replacePassword(known, form.field("password"));
    // He has proved himself by the code, so this address gets all its guesses back. He still has
    // to log in, since his token is gone.
    noteHome(known, form);
    return {};
}

static Value changePassword(Form form) {
    Value known = owner(form);
    // The token alone isn't enough. The old password is asked for under the same limits as in
    // login().
    checkPassword(known, form, "old_pass", "原密码错误");
    replacePassword(known, form.field("new_pass"));
    return {};
}

static Value outcome(Value (*run)(Form), Form form) {
    Value data;
    try {
        // The signature is checked before a transaction is begun, so a form that fails it never
        // reaches its handler.
        demand(isSigned(form.form, settings()["keys"]["appSecret"].text()), "签名错误");
        // The catch has to be outside of this: a Complaint must fly through transact() for the
        // changes to be taken back.
        transact([&] { data = run(form); });
    } catch (const Complaint& complaint) {
        if (complaint.count) transact(complaint.count);
        return {{"status", 1}, {"message", complaint.text}};
    }
    return {{"status", 0}, {"message", ""}, {"data", data}};
}

// Makes a plain function of each handler, as the table below needs. Refusals that aren't
// complaints, such as NotSaved, become an answer of the same shape, so the client always has a
// status to read.
template <Value (*run)(Form)> static std::string answer(Form form) {
    Value said;
    if (EErrorCode refused = refusal([&] { said = outcome(run, form); })) said = {{"status", 1}, {"message", errorText(refused)}};
    return said.json();
}

static Page pages[] = {
    {"/user/login", answer<login>},          {"/auth1/refresh_token", answer<refresh>},   {"/user/register", answer<enroll>},
    {"/user/fast_reg1", answer<visit>},      {"/user/fast_reg2", answer<settle>},         {"/user/check_account", answer<isFree>},
    {"/sms/verify", answer<verify>},         {"/sms/verifyIOS", answer<verify>},          {"/user/account_bind", answer<bindMore>},
    {"/user/visitor_bind", answer<upgrade>}, {"/user/reset_pass", answer<resetPassword>}, {"/user/edit_pass", answer<changePassword>},
};

}
