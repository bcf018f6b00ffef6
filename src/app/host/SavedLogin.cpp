#include "app/host/SavedLogin.h"

namespace {

const QString userKey = "login_username";
// Apart from that one, which must always go with the password that the keychain may still hold.
const QString nameOnlyKey = "last_username";
const QString passwordKey = "login_password", entryKey = "login_entry";

// The keychain's entries that are to go, apart from the options, since those may be reset. A locked keychain deletes
// nothing and reports no error, so only a password that could be saved proves that they have gone.
const QString forgottenStore = "forgotten";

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

// Where the keychain has the password. Earlier builds had one entry for all players of a machine, and the last to log
// in has left theirs there.
QString savedEntry(Runtime& runtime)
{
    return runtime.options()[entryKey].orElse(passwordKey).toString();
}

// Another player may have left theirs there since, and still needs it.
void clearFormerEntry(Runtime& runtime, const QString& entry, const QString& password)
{
    runtime.secrets->load(entry, [&runtime, entry, password](const std::optional<QString>& found) {
        if (found == password)
            runtime.secrets->forget(entry);
    });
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
    main.runtime.secrets->load(savedEntry(main.runtime), [&main, user, done](const std::optional<QString>& password) {
        const bool forgottenMeanwhile = main.runtime.options()[userKey].toString() != user;
        if (!password || password->isEmpty() || forgottenMeanwhile)
            return done({});
        done(Login{user, *password});
    });
}

// The keychain answers after the next screen has cleared the stage, so the message stands over that one.
void SavedLogin::save(Main& main, const Login& login)
{
    Runtime& runtime = main.runtime;
    const QString entry = passwordKey + " of " + runtime.settings.dataFolder;
    runtime.secrets->save(entry, login.password, [&main, &runtime, entry, login](bool saved) {
        const QString former = savedEntry(runtime);
        Value options = runtime.options();
        options.remove(nameOnlyKey);
        options.set(saved ? userKey : nameOnlyKey, login.user);
        if (saved) {
            options.set(entryKey, entry);
            runtime.stores.open(forgottenStore).remove(entry);
            forgetAgain(runtime);
            runtime.stores.clear(forgottenStore);
        }
        runtime.saveOptions();
        if (saved && former != entry)
            clearFormerEntry(runtime, former, login.password);
        if (!saved && login.user != runtime.settings.readyUser)
            main.giveMessage("Your password wasn't saved: the keychain is locked, or there is none.");
    });
}

void SavedLogin::forget(Main& main)
{
    main.runtime.stores.open(forgottenStore).set(savedEntry(main.runtime), true);
    main.runtime.stores.flush(forgottenStore);
    forgetAgain(main.runtime);
    main.runtime.options().remove(userKey);
    main.runtime.options().remove(nameOnlyKey);
    main.runtime.saveOptions();
}

void SavedLogin::forgetAgain(Runtime& runtime)
{
    for (const QString& entry : runtime.stores.open(forgottenStore).keys())
        runtime.secrets->forget(entry);
}

QString SavedLogin::lastUser(Main& main)
{
    const Value options = main.runtime.options();
    return options[nameOnlyKey].orElse(options[userKey]).toString();
}
