// The one login that the device remembers: the user name among the options, the password in the keychain alone.
#pragma once

#include "app/Main.h"

struct Login {
    QString user, password;
};

namespace SavedLogin {

// `done` may run inside the call. It gets nothing unless both parts are there.
void load(Main& main, std::function<void(std::optional<Login>)> done);
// If the device has no safe place for it, only the name is remembered, and the player is told.
void save(Main& main, const Login& login);
void forget(Main& main);
// At each start: a keychain that was locked then still has what it was to forget.
void forgetAgain(Runtime& runtime);
// Who logged in last, also if the password couldn't be kept or can't be had.
QString lastUser(Main& main);

} // namespace SavedLogin
