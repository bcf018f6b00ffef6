// The post. Letters lie in the table `mails` (see Schema.cpp), and go with their character.
#pragma once

#include "server/Call.h"

namespace server::mail {

// The numbers are the game's: they decide what the reading view offers.
enum class Type {
    Plain = 1,
    FriendRequest = 2,
    ClanInvitation = 3,
    Receipt = 4, // shows rewards that were granted already
    Gift = 5,    // its rewards wait to be claimed
    CrewInvitation = 6,
};

struct Letter {
    QString sender;
    QString title;
    QString body;
    Value rewards;           // a reward list; sending grants nothing
    Type type = Type::Plain; // a plain letter with rewards becomes a gift
    Value about; // never shown: what accepting needs to know, such as {clan: 3}, or a reward list that is due
                 // `instead`, should an update drop what is enclosed
};

// Answers the letter's id. A letter to a character that has been deleted is dropped, and that is 0.
int send(Call& call, int characterId, const Letter& letter);

// For prizes that are `due` once, such as those of a season. If the clock was ahead, it ends again: then only what is
// more than before is sent.
void sendOnce(Call& call, int characterId, const QString& due, Letter letter);

// Since a letter was sent, an update may have dropped some of what is enclosed.
struct Contents {
    QStringList rewards; // what it brings today
    QStringList dropped; // what has no substitute, and stays in the letter in case it comes back
};
Contents contentsOf(Call& call, const Value& rewards, const Value& instead);

bool hasUnread(Call& call, const Player& player);

} // namespace server::mail
