// Making accounts and characters, and checking passwords. What newcomers own is in world/rules/start.json.
#pragma once

#include "server/Call.h"

namespace server {

int createAccount(Call& call, const QString& username, const QString& password, const QString& mail = {});

// The account's id; refuses if either is wrong.
int checkPassword(Call& call, const QString& username, const QString& password);

struct Newcomer {
    QString name;
    int gender = 0;
    int element = 1;
    QString hairColor = "0|0";
    int hairStyle = 1;
};
Player createCharacter(Call& call, int account, const Newcomer& newcomer);

// Gives a server without accounts the one that the log-in form is filled in with.
void ensureReadyAccount(Call& call);

} // namespace server
