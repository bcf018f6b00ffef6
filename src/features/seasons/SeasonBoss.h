#pragma once

#include "app/kit/Kestrova.h"

// A boss of a seasonal event, with the figures that its sheet shows to this player.
struct SeasonBoss {
    QStringList ids; // the boss, and who fights beside it
    QString name, description;
    int lowLevel = 0, highLevel = 0;
    qint64 gold = 0; // and as much experience
    QStringList rewards;
    QString background;

    // From the `bosses` of an event's record. A story has one, of which the last battle counts.
    static std::vector<SeasonBoss> listOf(const Value& bosses);

    QString id() const { return ids.value(0); }

    // Fills a `boss-sheet`, but for its picture.
    void showOn(const Clip& sheet, Kestrova& icons) const;

    // The arguments of `startBattle`, and whether its reply is meant for them.
    Value startArguments() const;
    bool isAnsweredBy(const Value& reply) const;
};
