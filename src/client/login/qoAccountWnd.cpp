// The account system's front: one form that asks for one thing at a time. A page says what it shows and what its buttons do; the
// roads between pages follow what g_Login remembers of the player's wish.
#include "base/Store.h"
#include "base/number.h"
#include "base/platform.h"
#include "client/online/online.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoLogin.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/fit.h"
#include "engine/EditBox.h"
#include "loginWindows.h"
#include "rules/common/settings.h"
#include "rules/common/trimmed.h"
#include "rules/protocol/addresses.h"

namespace {

using Check = E_AccountCheckType;

// One input of a page. The pages fill it by position, so the order of the members counts: {hint,
// false, true, phone} is a field for digits that starts with phone in it.
struct Field {
    const char* hint = nullptr;
    bool password = false, digits = false;
    std::string text;
};
enum Offer {
    Open,
    Closed,  // grey: he is only told why not
    ByCode,  // open where text messages can be sent
};
struct Link {
    const char* title;
    Function<void()> tap;
    Offer offer = Open;
};
// A page as plain data, which show() lays over the one form. It can have two fields at most, as
// the form has two boxes. Most pages fill it by position, so a new member belongs at the end.
struct Page {
    std::string title, text;
    std::vector<Field> fields;
    Link main;
    std::vector<Link> links;
    Function<void()> back;   // none: the window closes
    bool registers = false;  // what is typed there is still there when he comes back
};

// Pages follow each other in two ways: a button calls the next showX() itself, or it posts a
// request and the event tied in init() goes on from there. What the road is for stands in
// g_Login.accountCheckType. It has to be set before showPhone(), and the code page, its answer and
// the password page read it again.
class qoAccountWnd : public qoBaseWnd {
public:
    void init() override;
    void onSecond() override;
    void onHide() override {
        g_Login.endAttempt();
        showLoginControls(true);
    }
    bool onBack() override;

    void showNormalLogin();
    void showNormalReg();
    void showFastReg();
    void showBindMobile(const std::string& phone = "");  // with one when he comes back to correct it
    void showPhone(const std::string& phone = "");
    void showInputVrify();
    void showSetPwd();
    void showAcUp();
    void showAcUpNormal();
    void showAcCenter();
    void showAcChangePwd();
    void upgrade();
private:
    void show(Page page);
    void showRegistration(const char* heading, const std::string& name, const Function<void()>& send);
    // Reads the box and not the page, so it must be called before show() fills the boxes anew.
    std::string typed(int field) const { return trimmed(fields[field]->text); }
    bool asked(int field, const char* otherwise) const;  // a bubble says so when the field is empty
    bool takeAccount();                                  // the name and the password, when both are there
    void sendCode();
    void onCheckCodeAck();
    void setPassword();
    void pull(bool open);

    // The page on show. The rows of links and the fields' done handlers read it through this, so
    // show() stores it before it fills the form.
    Page page;
    Ref<Label> title, text, message;  // text: above the fields; message: in their place
    Ref<EditBox> fields[2];
    Ref<Button> eyes[2], main, again, pullDown, back, close;
    Ref<Rows> links, remembered;
    // Kept by show() when a registering page is left, and emptied once the account is made. The
    // fast registration takes up only the password, as its name is proposed.
    std::string newName, newPassword;
    std::string forgotten;  // the account whose password he has forgotten
    // Seconds until another code can be asked for; 0 opens the button.
    int cdCount = 0;
};

// What the account server is asked, in the application's name. Only those who make an account describe the device.
void post(const std::string& url, Value fields, AccountPost type) {
    fields.set("appid", g_Login.appid);
    bool makes = url == visitorPost_url || url == registerPost_url || url == visitorBindPost_url;
    g_HttpMsgHandler->sendPostMsg(url, makes ? g_Login.withDevice(fields) : fields, type);
}
// Needs g_Login.phoneregAc. The road goes on at Event_Account_Check, with the page for the code.
void checkPhone() {  // that no account has it yet
    post(checkAccountPost_url, {{"account", g_Login.phoneregAc}, {"account_type", E_AccountType::E_PHONE}, {"check_code", ""}},
         E_QO_MSG_AC_CHECK);
}
// True means that the bubble has been shown and the caller should stop.
bool toldOfPhone() {  // which is all that an account can have
    if (!g_Login.bind_phone.empty()) showBubble("主公您已完成手机帐号绑定:" + g_Login.bind_phone);
    return !g_Login.bind_phone.empty();
}
// A Closed link turns grey but keeps its tap, so that tap has to test the condition itself and say
// why. A ByCode link without text messages gets another tap in place of its own.
void offer(Button& button, const Link& link) {
    bool lacksCodes = link.offer == ByCode && !qoGlobalUtil::sendSmsCode;
    button.titled(link.title);
    button.grey = lacksCodes || link.offer == Closed ? Node::Yes : Node::AsAbove;
    button.tap = link.tap;
    if (lacksCodes) button.tap = [] { showBubble("当前版本暂不支持短信验证"); };
}
// Adds the user and token of the login that is running, for requests that change an existing
// account.
Value mine(Value fields) {
    fields.set("userid", qoGlobalUtil::getUserId());
    fields.set("token", qoGlobalUtil::getUserToken());
    return fields;
}

}

static Window<qoAccountWnd> window("Account", Dark, showAccount);
void showAccount() {
    showLoginControls(false);
    window.show().showNormalLogin();
}
void showAcCenter() {
    showLoginControls(false);
    window.show().showAcCenter();
}
void showAccountUpgrade() {
    if (!toldOfPhone()) window.show().upgrade();
}

void qoAccountWnd::init() {
    Layout ui = load("xkbi/account.xkbi");
    title = ui.label("title");
    text = ui.label("text");
    message = ui.label("message");
    main = ui.button("main");
    back = ui.button("back");
    close = ui.button("close");
    again = ui.button("again");
    pullDown = ui.button("pull");
    links = ui.rows("links");
    remembered = ui.rows("remembered");
    for (int i = 0; i < 2; i++) {
        fields[i] = ui.get<EditBox>("field" + std::to_string(i + 1));
        // An attempt to log in belongs to what stood in the form when it was made, so typing ends
        // it, as do the list, a new page and closing.
        fields[i]->changed = [this] {
            g_Login.endAttempt();
            pull(false);  // the remembered accounts would hide the password
        };
        eyes[i] = ui.button("eye" + std::to_string(i + 1));
        eyes[i]->tap = [this, i] {
            // Copied first, because show("") below empties the field.
            std::string typed = fields[i]->text;
            fields[i]->password = !fields[i]->password;
            fields[i]->show("");  // the same text would stay as it is
            fields[i]->show(typed);
            eyes[i]->show(fields[i]->password ? "ui/image/login/login/lg_eye.png" : "ui/image/login/login/lg_eye1.png");
        };
    }
    back->tap = [this] { onBack(); };
    again->tap = [this] { sendCode(); };
    pullDown->tap = [this] {
        g_Login.endAttempt();
        pull(!remembered->visible);
    };

    on(Event_Account_Login, [this] { hide(); });
    // page.registers is cleared before anything else is shown: showBindMobile() passes through
    // show(), which would otherwise save the old name and password again. An account with a name
    // is then offered a phone; one made by phone has it already and logs in.
    on(Event_Account_Register, [this] {
        g_Login.visitor_use = false;
        page.registers = false;
        newName = newPassword = "";
        if (g_Login.account_type == E_AccountType::E_USER_NAME) showBindMobile();
        else g_Login.login();
    });
    on(Event_Account_Check, [this] { showInputVrify(); });
    on(Event_Account_CheckCode, [this] { onCheckCodeAck(); });
    on(Event_Account_BindPhone, [] { g_Login.login(); });
    on(Event_Account_Up, [this] { hide(); });
    // The old password no longer serves, so he is led to log in with the new one.
    on(Event_Account_ChangePwd, [this] { showNormalLogin(); });
    on(Event_Account_VisitorReg_Ack, [this] { showFastReg(); });
}

bool qoAccountWnd::onBack() {
    if (auto leave = page.back) leave();  // a copy: it replaces the page
    else hide();
    return true;
}

void qoAccountWnd::show(Page shown) {
    g_Login.endAttempt();
    // Here page is still the one being left and the boxes still hold what was typed. So a name
    // typed for a registration is there again after a look at the phone page and back.
    if (page.registers) {
        newName = fields[0]->text;
        newPassword = fields[1]->text;
    }
    page = std::move(shown);
    pull(false);
    title->show(page.title);
    text->show(page.fields.empty() ? "" : page.text);
    message->show(page.fields.empty() ? page.text : "");
    back->visible = bool(page.back);
    close->visible = !page.back;
    // With one field, box 0 is used and box 1 is only hidden. It keeps its old text, so a page
    // should read no more fields than it declares.
    for (int i = 0; i < 2; i++) {
        bool used = i < int(page.fields.size());
        fields[i]->visible = used;
        eyes[i]->visible = used && page.fields[i].password;
        if (!used) continue;
        fields[i]->placeholder = page.fields[i].hint;
        fields[i]->password = page.fields[i].password;
        fields[i]->digits = page.fields[i].digits;
        // Another name takes the place of the one that stands there, and what nobody can read is typed anew.
        fields[i]->whole = page.fields[i].password || (!page.fields[i].text.empty() && !page.fields[i].digits);
        // Leaves room for the eye, where there is one.
        fields[i]->beside = eyes[i]->visible ? 44 : 0;
        fields[i]->show(page.fields[i].text);
        // With two fields, finishing the first leads to the second and finishing the second
        // presses the main button. With one field, 0 + 1 < 1 fails and the first sends at once.
        fields[i]->done = [this, i] {
            if (i + 1 < int(page.fields.size())) fields[i + 1]->edit();
            else if (auto send = main->tap) send();  // a copy: it replaces the page
        };
        // The field has just been masked again, so its eye must go back to the matching picture.
        eyes[i]->show("ui/image/login/login/lg_eye.png");
    }
    // Off for each page. Those that want them, the login and the code page, switch them on after
    // show() returns; before it, that would be lost.
    pullDown->visible = again->visible = false;
    offer(*main, page.main);
    // Each link takes 160, so the three of the login page make a row 480 wide.
    links->resize(160.f * float(page.links.size()), links->height);
    links->fill(int(page.links.size()), [this](const Layout& row, int i) { offer(*row.button("link"), page.links[i]); });
}

// Spaces alone count as empty, since typed() trims them.
bool qoAccountWnd::asked(int field, const char* otherwise) const {
    if (!typed(field).empty()) return true;
    showBubble(otherwise);
    return false;
}

// The second question isn't asked when the first fails, so one bubble appears at a time. g_Login
// is touched only when both fields are filled.
bool qoAccountWnd::takeAccount() {
    if (!asked(0, "请输入账号") || !asked(1, "请输入密码")) return false;
    g_Login.account = typed(0);
    g_Login.pwd = typed(1);
    return true;
}

// ---- Logging in

void qoAccountWnd::showNormalLogin() {
    // The first page of the road. It has no back, so onBack() closes the window. Success comes as
    // Event_Account_Login, which hides it.
    show({"账号登录",
          "",
          {{"请输入账号/手机号", false, false, g_Login.username}, {"请输入密码(6-20位)", true}},
          {"登录",
           [this] {
               if (!takeAccount()) return;
               g_Login.login();
               pull(false);
           }},
          {{"快速登录",
            [this] {
                if (g_Login.visitor_use) return showFastReg();  // the name that was proposed still waits
                // An empty record is enough, as post() adds the application and the device.
                // Event_Account_VisitorReg_Ack then opens the fast registration.
                post(visitorPost_url, Value::record(), E_QO_MSG_VISITOR);
                pull(false);
            }},
           {"手机注册",
            [this] {
                g_Login.accountCheckType = Check::E_NORMAL_MOB_REG;
                showPhone();
            },
            ByCode},
           {"找回密码",
            [this] {
                g_Login.accountCheckType = Check::E_FINDBACK_PWD;
                // Taken before showPhone(), which puts other text into the same box.
                forgotten = typed(0);
                showPhone();
            },
            ByCode}},
          {}});
    pullDown->visible = g_Login.getLocalAccount().size() > 0;
}

// Closing uses an empty Value: its size is 0, so the list is hidden. Opening it with no remembered
// account ends the same way.
void qoAccountWnd::pull(bool open) {
    Value accounts = open ? g_Login.getLocalAccount() : Value();
    remembered->visible = accounts.size() > 0;
    if (!remembered->visible) return;
    // As high as its rows: three accounts give three steps.
    remembered->resize(remembered->width, remembered->step * float(accounts.size()));
    remembered->fill(accounts, [this](const Layout& row, const Value& known) {
        // A copy for the taps, which come long after the reference to the row's value has ended.
        std::string account = known["account"].text();
        row.button("account")->titled(account);
        fitWidth(*row.button("account")->title, 360);  // beside the cross
        row.onTap("account", [this, account] {
            // Only the name is filled in from here. The password that stood there may belong to
            // another account, so it's emptied.
            fields[0]->show(account);
            fields[1]->show("");
            pull(false);
        });
        row.onTap("delete", [this, account] {
            g_MessageBox.showYesNo("确定要删除此账号登录记录吗?", {this, [this, account] {
                                                                       g_Login.delLocalAccount(account);
                                                                       showNormalLogin();
                                                                   }});
        });
    });
}

// ---- New accounts

void qoAccountWnd::showRegistration(const char* heading, const std::string& name, const Function<void()>& send) {
    // send() runs after takeAccount() has put the name and password into g_Login, which is where
    // both senders read them.
    auto enroll = [this, send] {
        if (takeAccount()) send();
    };
    auto byPhone = [this] {
        // Differs from E_NORMAL_MOB_REG, which the login page sets, in where back leads from the
        // phone page: here to the registration, there to the login.
        g_Login.accountCheckType = Check::E_MOBILE_REG;
        showPhone();
    };
    show({.title = heading,
          .fields = {{"请输入账号(4-20位字母和数字组成)", false, false, name}, {"请输入密码(6-20位)", true, false, newPassword}},
          .main = {"注册", enroll},
          .links = {{"手机注册", byPhone, ByCode}},
          .back = [this] { showNormalLogin(); },
          .registers = true});
}

void qoAccountWnd::showNormalReg() {
    showRegistration("注册账号", newName, [] {
        // Event_Account_Register looks at this type to decide whether to offer a phone, so it's
        // set before the request.
        g_Login.account_type = E_AccountType::E_USER_NAME;
        post(registerPost_url,
             {{"account", g_Login.account},
              {"password", g_Login.pwd},
              {"account_type", g_Login.account_type},
              {"check_code", g_Login.check_code}},
             E_QO_MSG_REG);
    });
}

void qoAccountWnd::showFastReg() {
    // Remembered so that the fast login comes back to this page instead of asking for another
    // visitor. The finished registration clears it.
    g_Login.visitor_use = true;
    showRegistration("快速注册", g_Login.proposedName, [] {
        post(visitorRegPost_url, {{"userid", g_Login.userId}, {"account", g_Login.account}, {"password", g_Login.pwd}}, E_QO_MSG_REG);
    });
}

// The account exists by now, so declining and going back both log in rather than return to the
// registration.
void qoAccountWnd::showBindMobile(const std::string& phone) {
    show({"绑定手机",
          "绑定手机后可随时找回密码",
          {{"请输入手机号", false, true, phone}},
          {"立即绑定",
           [this] {
               if (!asked(0, "请输入手机号")) return;
               g_Login.accountCheckType = Check::E_NORMAL_BIND;
               g_Login.phoneregAc = typed(0);
               g_Login.check_code = "";
               checkPhone();
           },
           ByCode},
          {{"暂不绑定", [] { g_Login.login(); }}},
          [] { g_Login.login(); }});
}

// ---- The road by which a phone is confirmed: its number, the code that it receives, and a password where one is needed

void qoAccountWnd::showPhone(const std::string& phone) {
    // Copied for the handlers below, so that they keep the purpose this page was opened for even
    // if g_Login's changes.
    Check why = g_Login.accountCheckType;
    const char* about = why == Check::E_FINDBACK_PWD ? "找回密码" : why == Check::E_MOBILE_UP ? "升级为手机账号" : "手机注册";
    auto back = [this, why] {
        // An upgrade starts from a running login, so there is no login page to return to and the
        // window just closes.
        if (why == Check::E_MOBILE_UP) return hide();
        g_Login.accountCheckType = Check::E_NONE;
        if (why == Check::E_MOBILE_REG) showNormalReg();
        else showNormalLogin();
    };
    // Only of the one that was logged in last it's known.
    bool isLast = forgotten.empty() || forgotten == g_Login.username || forgotten == qoGameCore::getConfigValue("account");
    // He is turned away only when it's certain that no phone is bound: the bindings must be known,
    // and they describe the last account alone. With "abc" forgotten and "xyz" logged in last,
    // isLast is false and he is asked for the number.
    if (why == Check::E_FINDBACK_PWD && isLast && g_Login.knowsBindings && g_Login.bind_phone.empty())
        return show({about, "该账号未绑定手机，无法找回密码。", {}, {"知道了", [this] { hide(); }}, {}, back});
    show({about,
          "",
          {{"请输入手机号", false, true, phone}},
          {"下一步",
           [this, why] {
               if (!asked(0, "账号不能为空")) return;
               if (numberOf(typed(0)) == 0) return showBubble("请输入手机号");
               g_Login.phoneregAc = typed(0);
               // For a lost password the phone should already belong to an account, so the test
               // that nobody has it would be wrong here.
               if (why == Check::E_FINDBACK_PWD) return showInputVrify();
               checkPhone();
           }},
          {},
          back});
}

void qoAccountWnd::showInputVrify() {
    Check why = g_Login.accountCheckType;
    // A named account only lacks the phone and is done after the code. A visitor still has to
    // choose a password, so his button says that there is a next step.
    bool named = why == Check::E_MOBILE_UP && g_Login.accountUp_type == E_AccountUpPhone::E_NAME;
    show({"短信验证",
          "已向" + g_Login.phoneregAc + "发送短信验证,请注意查收",
          {{"请输入验证码", false, true}},
          {why == Check::E_NORMAL_BIND ? "完成"
           : named                     ? "完成升级"
                                       : "下一步",
           [this] {
               if (!asked(0, "请输入验证码")) return;
               // Kept beyond this check, because binding, registering and setting a password send
               // the same code again.
               g_Login.check_code = typed(0);
               post(getTargetPlatform() == "ios" ? verifyPost_url_IOS : verifyPost_url,
                    {{"zone", "86"}, {"phone", g_Login.phoneregAc}, {"sms_key", g_Login.sms_appkey}, {"check_code", g_Login.check_code}},
                    E_QO_MSG_VERIFY);
           }},
          {},
          [this, why] {
              // The number goes back with him, to be corrected instead of typed anew.
              if (why == Check::E_NORMAL_BIND) showBindMobile(g_Login.phoneregAc);
              else showPhone(g_Login.phoneregAc);
          }});
    fields[0]->whole = true;  // the next code takes the place of the last one
    // After show(), which hides this button. Each arrival on this page sends a code, also when he
    // comes back from the password page.
    again->visible = true;
    sendCode();
}

// Without a number nothing is sent and no countdown starts. Calling onSecond() at once shows 60
// and locks the button without waiting for the next tick.
void qoAccountWnd::sendCode() {
    if (g_Login.phoneregAc.empty()) return;
    cdCount = 60;
    onSecond();
    qoGlobalUtil::GameCallSDKFunction("getVrify", g_Login.phoneregAc);
}

// Shows the count first and lowers it afterwards: 60 is shown and 59 kept, and so on down to 1.
// The call after that finds 0, opens the button and leaves the count alone, so it never goes below
// 0.
void qoAccountWnd::onSecond() {
    again->enabled = cdCount == 0;
    again->titled(cdCount ? "重新获取(" + std::to_string(cdCount) + ")" : "获取验证码");
    if (cdCount) cdCount--;
}

void qoAccountWnd::onCheckCodeAck() {
    Check why = g_Login.accountCheckType;
    // Built once for the two ways that bind a phone to the account in use; the roads that need a
    // password make their own request.
    Value bind = mine({{"account", g_Login.phoneregAc}, {"account_type", E_AccountType::E_PHONE}, {"check_code", g_Login.check_code}});
    if (why == Check::E_NORMAL_BIND) return post(accountBindPost_url, bind, E_QO_MSG_BINDPHONE);
    // Registrations, lost passwords and visitors go on to choose a password. What remains is a
    // named account, which keeps its password and only has the phone bound.
    if (why != Check::E_MOBILE_UP || g_Login.accountUp_type == E_AccountUpPhone::E_Visitor) return showSetPwd();
    hide();
    post(accountBindPost_url, bind, E_QO_MSG_AC_UP);
}

void qoAccountWnd::showSetPwd() {
    Check why = g_Login.accountCheckType;
    const char* complete = why == Check::E_FINDBACK_PWD ? "完成并进入游戏" : why == Check::E_MOBILE_UP ? "完成升级" : "完成注册";
    // Back leads to the code page for a lost password or an upgrade, and to the phone page for a
    // registration.
    show({"设置密码", "", {{"请输入密码", true}}, {complete, [this] { setPassword(); }}, {}, [this, why] {
              if (why == Check::E_FINDBACK_PWD || why == Check::E_MOBILE_UP) showInputVrify();
              else showPhone(g_Login.phoneregAc);
          }});
}

void qoAccountWnd::setPassword() {
    Check why = g_Login.accountCheckType;
    // Both registrations by phone make a new account; they differ only in the page they came from.
    bool fresh = why == Check::E_MOBILE_REG || why == Check::E_NORMAL_MOB_REG;
    std::string password = typed(0);  // as the login will take it
    if (password.empty()) return showBubble("请输入密码");
    Value ask{{"account", g_Login.phoneregAc},
              {"password", password},
              {"account_type", E_AccountType::E_PHONE},
              {"check_code", g_Login.check_code}};
    // The visitor is already logged in, so the request carries his user and token, and g_Login
    // keeps its account and password.
    if (why == Check::E_MOBILE_UP) {
        ask.set("bind_type", 1);
        return post(visitorBindPost_url, mine(ask), E_QO_MSG_AC_UP);
    }
    // Set before the request, so that they are in place when Event_Account_Register calls login().
    // The phone type also keeps that handler from offering to bind a phone.
    g_Login.account = g_Login.phoneregAc;
    g_Login.pwd = password;
    g_Login.account_type = E_AccountType::E_PHONE;
    post(fresh ? registerPost_url : findpwdBackPost_url, ask, fresh ? E_QO_MSG_REG : E_QO_MSG_FINDBACKPWD);
}

// ---- The account that is logged in

void qoAccountWnd::showAcCenter() {
    // Read once, so that the text, the grey buttons and the taps of this page agree with each
    // other.
    bool isOut = !qoGlobalUtil::getLoginState();
    std::string help = settings()["links"]["help"].text();
    // The upgrade is closed to those who are logged out or have a phone. It's open to a visitor,
    // who can take a name without any code, and depends on text messages for a named account,
    // which can only add a phone.
    show({"账号中心",
          isOut ? "尚未登录" : "当前账号\n" + g_Login.account,
          {},
          {"升级账号",
           [this, isOut] {
               if (isOut) return showBubble("请登录后再升级账号");
               if (!toldOfPhone()) upgrade();
           },
           isOut || !g_Login.bind_phone.empty() ? Closed
           : g_Login.bind_name.empty()          ? Open
                                                : ByCode},
          {{"切换账号", [] { g_Login.onChangeAc(); }},
           {"修改密码",
            [this, isOut] {
                if (isOut) return showBubble("请登录后再修改密码");
                showAcChangePwd();
            },
            isOut ? Closed : Open},
           {"帮助", [help] { qoGlobalUtil::GameCallSDKFunction("openurl", help); }, help.empty() ? Closed : Open}},
          {}});
}

// A visitor gets a name or a phone, a name gets a phone.
void qoAccountWnd::upgrade() {
    // Without a name he is a visitor and chooses between the two ways. Otherwise both types are
    // set before showPhone(): the first gives the road its purpose, the second spares him the
    // password page.
    if (g_Login.bind_name.empty()) return showAcUp();
    g_Login.accountCheckType = Check::E_MOBILE_UP;
    g_Login.accountUp_type = E_AccountUpPhone::E_NAME;
    showPhone();
}

void qoAccountWnd::showAcUp() {
    // With no fields, show() puts the text in the middle of the form instead of above it.
    show({"升级账号",
          "您正在使用游客账号，\n升级后游戏进度不会丢失。",
          {},
          {"立即升级", [this] { showAcUpNormal(); }},
          {{"暂不升级", [this] { hide(); }}},
          {}});
}

void qoAccountWnd::showAcUpNormal() {
    show({"升级账号",
          "",
          {{"请输入账号"}, {"请输入密码(6-20位)", true}},
          {"完成升级",
           [this] {
               // takeAccount() isn't used here, as it would overwrite the account in g_Login
               // before the server has agreed to the new one.
               if (!asked(0, "请输入账号") || !asked(1, "请输入密码")) return;
               post(visitorBindPost_url,
                    mine({{"bind_type", 1},
                          {"check_code", ""},
                          {"account", typed(0)},
                          {"password", typed(1)},
                          {"account_type", E_AccountType::E_USER_NAME}}),
                    E_QO_MSG_AC_UP);
           }},
          {{"手机升级",
            [this] {
                g_Login.accountCheckType = Check::E_MOBILE_UP;
                // Makes onCheckCodeAck() lead to the password page, as a visitor has no password
                // to keep.
                g_Login.accountUp_type = E_AccountUpPhone::E_Visitor;
                showPhone();
            },
            ByCode}},
          {}});
}

void qoAccountWnd::showAcChangePwd() {
    show({"修改密码",
          "",
          {{"请输入原密码", true}, {"请输入新密码(6-20位)", true}},
          {"修改",
           [this] {
               if (!asked(0, "请输入原密码") || !asked(1, "请输入新密码")) return;
               // Event_Account_ChangePwd answers this and opens the login page.
               post(change_pwd, mine({{"old_pass", typed(0)}, {"new_pass", typed(1)}}), E_QO_MSG_CHANGEPWD);
           }},
          {},
          {}});
}
