// A character and its account, for the length of a call. Change `state` and `account` in place; the call saves them.
//
// account: mail, premium, tokens; if set: developer, ban {ban_type, reason, message, punishment}, devices [digests]
// state:   name, gender, level, xp, rank, gold, tp, ss, prestige, merit, pvp_points
//          elements [3 numbers], talents [3 ids], points {wind, fire, lightning, earth, water}
//          wears {weapon, back_item, accessory, clothing, hairstyle, face, hair_color, skin_color}, poses {win: id, …}
//          inventory {id: count} (skills and poses too), talent_skills and senjutsu_skills {id: level}
//          equipped_skills, equipped_senjutsu_skills [ids], recruits ["npc_3", "char_7"]
//          pets [{pet_id, pet_swf, pet_name, pet_level, pet_xp, pet_mp, pet_skills}]
//          if set: class, senjutsu, pet (the pet_id at its side), name_color, welcome_claimed, villager {zeal},
//                  double_xp_until, tokens_spent, clan and crew {id, and the member's own fields}, today, battle,
//                  settled_battle, put_away {id: count}, and a record for each feature that keeps notes
#pragma once

#include "platform/data/Value.h"

namespace server {

struct Call;

class Player {
public:
    Player(Call& call, int id, int accountId);

    const int id;
    const int accountId;
    Value state;
    Value account;

    int level() const { return state["level"].toInt(); }
    int rank() const { return state["rank"].toInt(); }
    bool isPremium() const { return account["premium"].toBool(); }
    bool isVillager() const { return state.has("villager"); }
    QString gendered(QString id) const; // with the gender's digit for "%s"

    // Of a currency ("gold", "tokens", "xp") or of a thing ("material_1").
    qint64 amountOf(const QString& id) const;

    // All take a reward list: {"gold_500", "hair_20_%s", "material_1:3"}, or the same as one text joined by ",".
    // In place of a second of what is owned only once comes its price. Answers the entries as they were granted.
    QStringList grant(const Value& rewards);
    void pay(const Value& price);    // refuses if anything is lacking
    void refund(const Value& price); // gives back what was paid, which then doesn't count as spent

    int adoptPet(const Value& pet); // {pet_swf, pet_name, pet_level, pet_skills}; answers its pet_id
    Value petAtSide() const;        // one of `pets`, to be changed in place; an empty record if there is none

    // Rises by one level if experience and rank allow it. The game learns of a new level only from a reply's
    // `level_up`, or as it leaves the ring, so `grant` leaves this to those who tell it.
    bool levelUp();
    qint64 experienceForNextLevel() const;
    bool isAtTheTop() const;

    // For as long as it lasts, `grant` doubles all experience. Both are in seconds.
    void doubleExperienceFor(int seconds);
    qint64 doubleExperienceLeft() const;

    Value notes(const QString& feature);                           // a record that lasts, for a feature's own state
    Value today();                                                 // a record that is empty again each day
    void oncePerDay(const QString& deed, const QString& sentence); // sets it in `today`; refuses the second time

private:
    Value holderOf(const QString& id) const;

    Call& call;
};

} // namespace server
