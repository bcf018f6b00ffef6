// Making accounts and characters, and checking passwords. What newcomers own is in world/rules/start.json.
#pragma once

#include "server/Call.h"

namespace server {

int createAccount(Call& call, const QString& username, const QString& password, const QString& mail = {});

// The account's id; refuses if either is wrong, and for a while after several wrong ones.
int checkPassword(Call& call, const QString& username, const QString& password, const QString& device = {});

// Refuses a game that is too old for this server.
void checkBuild(Call& call, const Value& build);

// Refuses a name that isn't well-formed, or looks like that of another character than `ownId`.
void checkCharacterName(Call& call, const QString& name, int ownId = 0);

struct Newcomer {
    QString name;
    int gender = 0;
    int element = 1;
    QString hairColor = "0|0";
    int hairStyle = 1;
};
Player createCharacter(Call& call, int account, const Newcomer& newcomer);
Value blankCharacter(const Newcomer& newcomer); // the fields that every character has

constexpr int charactersOfAnAccount = 6;

// At every start. A new server gets the account that the log-in form is filled in with, its characters and the
// villagers; an older saved game gets those whom it has never had, and the fields that its characters lack.
void settleVillage(Call& call);

} // namespace server
