// `Character`: the one record of the session, the account and the character being played. The server never pushes
// state, so whoever hears of a change in a reply writes it here.
//
// The subjects stand in the headers of player/. A text that is none, such as every text of the character before one is
// chosen, is the null QString. What only one feature needs is that feature's own: see Storage/FeatureState.h.
#pragma once

#include "Storage/player/Battle.h"
#include "Storage/player/Groups.h"
#include "Storage/player/Inventory.h"
#include "Storage/player/Session.h"

class Clip;
struct Reward;

struct PlayerState : player::Session, player::Inventory, player::Groups, player::Battles {
    Value char_id;
    QString character_name;
    int character_gender = 0; // 0 male, 1 female

    // Decimal texts.
    QString character_xp, character_lvl, character_rank, character_gold, character_tp, character_prestige;
    qint64 character_pvp_point = 0, character_merit = 0;
    qint64 character_ss = 0; // sage points

    QString character_element_1, character_element_2, character_element_3; // "0" for an empty slot
    QString character_talent_1 = "", character_talent_2 = "", character_talent_3 = "";
    QString character_class;    // the id of its class skill; empty or "null" without a class
    QString character_senjutsu; // the type of its sage mode

    int atrrib_wind = 0, atrrib_fire = 0, atrrib_lightning = 0, atrrib_water = 0, atrrib_earth = 0;
    int atrrib_free = 0;

    // The decimal texts as numbers; none is 0.
    int level() const;
    int rank() const; // 1 Genin to 9 Senior Diduv Tutor
    qint64 xp() const;
    qint64 gold() const;
    qint64 tp() const;
    qint64 prestige() const;
    bool isPremium() const { return account_type == 1; }
    QString fighterId() const { return "char_" + char_id.toString(); }

    void reachLevel(const Value& level);   // each brings a free element point
    void takeCalendar(const Value& reply); // what a reply says of the seasons and of when the day ends

    // A negative amount pays.
    void addXp(qint64 amount);
    void addGold(qint64 amount);
    void addTp(qint64 amount);
    void addPrestige(qint64 amount);
    void addMerit(qint64 amount);
    void addSagePoints(qint64 amount);
    void addPvpPoints(qint64 amount);
    void addTokens(qint64 amount);

    // A list of entries, or one text of them joined by ",": see Storage/Reward.h.
    void addRewards(const Value& rewards);
    void addReward(const Reward& reward);
    QStringList fillRewards(QStringList rewards) const; // with the character's gender in place of "%s"

    // A player's name as HTML: escaped, and in that character's own colour if it has one.
    QString colorifyText(const Value& characterId, const QString& name) const;
    void recolor(const Clip& text, std::optional<quint32> colour = {}) const; // by default in `name_color`
};

extern PlayerState Character;
