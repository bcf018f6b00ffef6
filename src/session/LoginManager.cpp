/*
 * Runs the way into an account: an entry screen, a login form and a registration form, one visible
 * at a time. A login is typed, or taken from the saved one by quick login, and both go through
 * sendLogin. Its success saves the login, fills the player's state and opens the character
 * selection; a refusal is sorted by status. Registration ends back at the entry screen and doesn't
 * log the player in. The saved login loads in the background and may arrive after the player has
 * begun to type.
 */
#include "session/LoginManager.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"
#include "boot/DeviceId.h"
#include "net/Account.h"
#include "net/AmfManager.h"

#include <QLocale>
#include <QSysInfo>

namespace {

enum Status { Modded = -1, Banned = 0, WrongLogin = 2, Maintenance = 505 };

// Each row ties a link, given by its path within the clip, to a page. The constructor wires them
// all in one loop.
const std::pair<const char*, const char*> webPages[]{
    {"ui_continue.txt_forgot", "forgot-password"}, {"ui_continue.txt_website", "home"},
    {"ui_continue.txt_help", "discord"},           {"ui_register.txt_tnc", "terms"},
    {"ui_register.txt_policy", "privacy"},         {"ui_register.txt_help", "discord"}};

// Who was let in last. In memory alone, for a device without a keychain: making a character leads back to the form.
FeatureState<Login, Lasts::ForTheRun> lastLogin;

// What is wrong with a registration; empty if nothing is.
QString objectionTo(const Login& login, const QString& repeated, const QString& mail)
{
    // The first failed check is the one told, so a short password is named before an empty
    // username.
    if (login.password.size() < 6)
        return "Password should contain at least 6 symbols !";
    if (repeated != login.password)
        return "Incorrect password !";
    if (login.user.isEmpty())
        return "Username can't be empty !";
    return mail.isEmpty() ? "Mail can't be empty !" : "";
}

// Serves both forms, since they use the same names for these two fields.
Login typedInto(const Clip& form)
{
    return {form["txt_user"].text(), form["txt_pass"].text()};
}

QString systemCapabilities()
{
    // One arg call with all three values fills the places in a single pass, so a percent sign in a
    // system's name can't be taken for a placeholder. The text ends like "ARCH=x86_64&L=en-US".
    return QString("OS=%1&ARCH=%2&L=%3")
        .arg(QSysInfo::prettyProductName(), QSysInfo::currentCpuArchitecture(), QLocale::system().bcp47Name());
}

} // namespace

// The password fields are taken from the two forms, so the forms have to be initialized before
// them. Members follow the order of their declaration, not of this list.
LoginManager::LoginManager(Main& main)
    : Screen(main, "LoginManager"), entry(clip["ui_login"]), loginForm(clip["ui_continue"]),
      registerForm(clip["ui_register"]),
      passwords{{{loginForm["txt_pass"], loginForm["btn_show"], loginForm["btn_hide"]},
                 {registerForm["txt_pass"], registerForm["btn_show1"], registerForm["btn_hide1"]},
                 {registerForm["txt_repeat"], registerForm["btn_show2"], registerForm["btn_hide2"]}}}
{
    main.removeAllChildsFromLoader();
    onClick(entry["btn_login"], &LoginManager::navigate, loginForm);
    onClick(entry["btn_register"], &LoginManager::navigate, registerForm);
    onClick(entry["btn_quicklogin"], &LoginManager::quickLogin);
    onClick(entry["btn_clearSaved"], &LoginManager::clearSavedLoginConfirmation);
    wireForm(loginForm, "btn_login", &LoginManager::login);
    wireForm(registerForm, "btn_register", &LoginManager::registerUser);
    // The handlers hold references into passwords, so its elements have to stay where they are
    // while the screen lives.
    for (const PasswordField& field : passwords) {
        onClick(field.show, [&field] {
            field.reveal(true);
            field.text.focus();
        });
        onClick(field.hide, [&field] {
            field.reveal(false);
            field.text.focus();
        });
    }
    for (const auto& [link, page] : webPages)
        onClick(clip[link], [&main, page = page] { main.openWebPage(page); });
    for (const Clip& subScreen : {entry, loginForm, registerForm})
        subScreen["txt_version"].setText(Character.build_num);

    // The entry screen has to stand before the saved login is asked for, because offer moves on to
    // the login form only if the entry is still visible.
    navigate(entry);
    SavedLogin::load(main, scope.guard(std::bind_front(&LoginManager::offer, this)));
}

// Gives both forms the same behavior. Enter and the button share one send method, so the checks in
// it hold for either.
void LoginManager::wireForm(const Clip& form, const QString& sendButton, void (LoginManager::*send)())
{
    onClick(form[sendButton], send);
    on(form, Event::Enter, send);
    onClick(form["btn_back"], &LoginManager::navigate, entry);
    onClick(form["btn_empty"], &LoginManager::emptyFields);
}

// A form always opens with its passwords masked.
void LoginManager::navigate(const Clip& subScreen)
{
    for (const Clip& each : {entry, loginForm, registerForm})
        each.setVisible(each == subScreen);
    for (const PasswordField& field : passwords)
        field.reveal(false);
    focusForm();
}

// The keys go to the first field that is empty, or else to the last, where Enter sends the form.
void LoginManager::focusForm()
{
    // On the entry screen neither form is visible. The registration form is then picked here, but
    // the test at the end keeps it from taking the focus.
    const Clip& form = loginForm.isVisible() ? loginForm : registerForm;
    Clip next;
    // The choice moves on while the field held so far has text. With a username and no mail, it
    // goes from txt_user to txt_mail and stays there; with all filled, it ends at txt_repeat.
    // Fields a form doesn't have are skipped.
    for (const char* name : {"txt_user", "txt_mail", "txt_pass", "txt_repeat"})
        if (const Clip field = form.find(name); field && (!next || !next.text().isEmpty()))
            next = field;
    if (form.isVisible())
        next.focus();
}

void LoginManager::object(const QString& objection)
{
    main.showMessage(objection);
    focusForm();
}

void LoginManager::PasswordField::reveal(bool revealed) const
{
    // Changes just how the text is shown, then swaps the two buttons so that the one offered does
    // the opposite.
    text.changeText([revealed](movie::Text& settings) { settings.password = !revealed; });
    show.setVisible(!revealed);
    hide.setVisible(revealed);
}

void LoginManager::fillIn(const Login& login)
{
    loginForm["txt_user"].setText(login.user);
    loginForm["txt_pass"].setText(login.password);
}

// Clears both forms, whichever one's button was pressed.
void LoginManager::emptyFields()
{
    fillIn({});
    for (const char* field : {"txt_user", "txt_mail", "txt_pass", "txt_repeat"})
        registerForm[field].setText("");
    focusForm();
}

// Without a saved login, the local server's ready account is one tap away. A keychain may take its time, and by then
// the player may have begun without it.
void LoginManager::offer(const std::optional<Login>& found)
{
    // Kept even if the player has begun to type, so quick login works with a saved login that
    // comes late.
    saved = found;
    if (!loginForm["txt_user"].text().isEmpty())
        return;
    const Settings& settings = main.runtime.settings;
    // Whoever comes back from an account of their own doesn't mean the ready one.
    const QString last = Character.account_username.isEmpty() ? SavedLogin::lastUser(main) : Character.account_username;
    const bool hasOwnAccount = !last.isEmpty() && last != settings.readyUser;
    // The password is filled in just when the login remembered from this run belongs to the same
    // user; otherwise the name stands alone.
    const Login own{last, last == lastLogin.user ? lastLogin.password : QString()};
    // A saved login comes first, then the player's own last name, then the ready account. If the
    // last user was "ann" and the ready one is "test", the form shows "ann"; with no last user it
    // shows "test".
    fillIn(saved.value_or(hasOwnAccount ? own : Login{settings.readyUser, settings.readyPassword}));
    // Comes after filling in, because navigate places the focus by which fields are empty.
    if (!saved && !settings.readyUser.isEmpty() && entry.isVisible())
        navigate(loginForm);
}

void LoginManager::clearSavedLoginConfirmation()
{
    // The login is held in the store, in lastLogin, in saved and in the form. All four are
    // cleared, or quick login or a later visit could still offer it.
    confirm("Are you sure that you want to clear your saved login data?", [this] {
        SavedLogin::forget(main);
        lastLogin.reset();
        saved.reset();
        fillIn({});
    });
}

void LoginManager::login()
{
    const Login typed = typedInto(loginForm);
    if (typed.user.isEmpty())
        return object("Username can't be empty !");
    if (typed.password.isEmpty())
        return object("Password can't be empty !");
    sendLogin(typed);
}

void LoginManager::quickLogin()
{
    if (!saved)
        return main.showMessage("You don't have saved account");
    // Sends the saved login itself, whatever the form holds by now.
    sendLogin(*saved);
}

void LoginManager::sendLogin(const Login& login)
{
    // Set before the answer, so a refused player's name is there too: the ban screen shows it, and
    // offer takes it as the last user.
    Character.account_username = login.user;
    // The login travels with the request, so logResponse saves what was sent and not what the
    // fields hold by then.
    ask("SystemLogin.loginUser", loginArguments(login.user, login.password, deviceId(main.runtime)),
        &LoginManager::logResponse, login)
        .otherwise(&LoginManager::onLoginRefused);
}

void LoginManager::logResponse(const Login& login, const Value& reply)
{
    // A reply that doesn't match is turned away before anything is saved or applied, and the
    // player stays on this screen.
    if (reply["__"].toString() != Character.__)
        return main.showMessage("Incorrect Session. Please restart the game");
    SavedLogin::save(main, login);
    // Assigns the Login part alone, leaving the rest of the FeatureState as it is.
    static_cast<Login&>(lastLogin) = login;
    // Has to come before the character selection is loaded, which reads the account's id and
    // session key from Character as soon as it is made.
    applyLogin(reply);
    Character.takeCalendar(reply);
    main.loadPanel("Panels.CharacterSelect");
    destroy();
}

void LoginManager::onLoginRefused(const Value& reply)
{
    const int status = reply["status"].toInt();
    const Value ban = reply["ban_info"];
    focusForm();
    // Tested before the status, because a lost connection can carry status 2 as well and would be
    // told as a wrong password.
    if (AmfManager::isConnectionLost(reply))
        reportFailure(main, reply);
    else if (status == WrongLogin)
        main.showMessage("You've entered the wrong username or password!");
    else if (status == Maintenance)
        main.showMessage("Game is under maintenance, please try again later");
    else if (status == Modded)
        main.showBanInfo("7",
                         "Modded Game Detected. \nPlease re-download your game\n"
                         "If you continue using this version, then your account will be deleted asap!",
                         "Bad modders detected - " + Character.build_num, {});
    else if (status == Banned && ban.isRecord())
        main.showBanInfo(ban["ban_type"].toString(), ban["reason"].toString(), ban["message"].toString(),
                         ban["punishment"].toString());
    else if (isRefusal(reply) && reply.has("result")) // too many tries, or a full disk
        reportFailure(main, reply);
    else
        main.getError(reply["error"].toString());
}

void LoginManager::registerUser()
{
    const Login typed = typedInto(registerForm);
    const QString mail = registerForm["txt_mail"].text();
    // Checked here before anything is sent. An objection leaves the fields as they are and puts
    // the focus back in the form.
    if (const QString objection = objectionTo(typed, registerForm["txt_repeat"].text(), mail); !objection.isEmpty())
        return object(objection);
    change("SystemLogin.registerUser", {typed.user, mail, typed.password, systemCapabilities()}, [this, typed] {
        regResponse(typed);
    }).otherwise([this, typed](const Value& reply) { onRegistrationRefused(typed, reply); });
}

// After a lost reply the account may be there all the same. Then its password opens it.
void LoginManager::onRegistrationRefused(const Login& login, const Value& reply)
{
    const auto tell = [this](const Value& refusal) {
        reportFailure(main, refusal);
        focusForm();
    };
    // An answer that did arrive is final, so it is told at once. A login is tried just when the
    // outcome is unknown.
    if (!AmfManager::isConnectionLost(reply))
        return tell(reply);
    // Success proves that the account exists with this password, and it is reported like a normal
    // registration. A refusal is told as the lost connection it began with, since the player never
    // asked to log in.
    ask("SystemLogin.loginUser", loginArguments(login.user, login.password, deviceId(main.runtime)), [this, login] {
        regResponse(login);
    }).otherwise([tell] { tell(AmfManager::connectionLost()); });
}

// Reached from a confirmed registration and from the login that stands in for a lost one. The
// player still has to log in from the entry screen.
void LoginManager::regResponse(const Login& login)
{
    main.showMessage("Registered Successfully !");
    navigate(entry);
    // Whoever has just made an account doesn't mean to play with the ready one.
    if (const QString ready = main.runtime.settings.readyUser; !ready.isEmpty() && typedInto(loginForm).user == ready)
        fillIn(login);
}
