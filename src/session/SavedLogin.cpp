#include "session/SavedLogin.h"

#include "app/host/Options.h"

namespace {

const QString userKey = "login_username";
// Apart from that one, which must always go with the password that the keychain may still hold.
const QString nameOnlyKey = "last_username";

// Earlier builds kept the password among the options.
QString takePlainPassword(Runtime& runtime)
{
    const Value password = runtime.options()[passwordKey];
    if (!password.isMissing()) {
        runtime.options().remove(passwordKey);
        runtime.saveOptions();
    }
    return password.toString();
}

} // namespace

void SavedLogin::load(Main& main, std::function<void(std::optional<Login>)> done)
{
    const QString user = main.runtime.options()[userKey].toString();
    const QString plainPassword = takePlainPassword(main.runtime);
    if (user.isEmpty())
        return done({});
    if (!plainPassword.isEmpty()) {
        save(main, {user, plainPassword});
        return done(Login{user, plainPassword});
    }
    main.runtime.secrets->load(passwordKey, [&main, user, done](const std::optional<QString>& password) {
        const bool forgottenMeanwhile = main.runtime.options()[userKey].toString() != user;
        if (!password || password->isEmpty() || forgottenMeanwhile)
            return done({});
        done(Login{user, *password});
    });
}

// The keychain answers after the next screen has cleared the stage, so the message stands over that one.
void SavedLogin::save(Main& main, const Login& login)
{
    main.runtime.secrets->save(passwordKey, login.password, [&main, user = login.user](bool saved) {
        main.runtime.options().remove(nameOnlyKey);
        main.runtime.options().set(saved ? userKey : nameOnlyKey, user);
        main.runtime.saveOptions();
        if (!saved && user != main.runtime.settings.readyUser)
            main.giveMessage("Your password wasn't saved: this device has no keychain to keep it in.");
    });
}

void SavedLogin::forget(Main& main)
{
    main.runtime.secrets->forget(passwordKey);
    main.runtime.options().remove(userKey);
    main.runtime.options().remove(nameOnlyKey);
    main.runtime.saveOptions();
}

QString SavedLogin::nameWithoutPassword(Main& main)
{
    return main.runtime.options()[nameOnlyKey].toString();
}
