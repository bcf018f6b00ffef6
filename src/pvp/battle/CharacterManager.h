#pragma once

#include "Combat/rules/fighters/CharacterManagerBase.h"

namespace pvp {

// A fighter as the PvP server describes it. Nothing is worked out here: its stats are the server's last word.
//
//     {id, name, level, rank, xp, elements, talents, special_class, senjutsu, scrolls,
//      stat {hp, maxHp, cp, maxCp, sp, maxSp, agility}, point {wind, fire, lightning, water, earth, free},
//      set {weapon, back_item, clothing, hairstyle, face, hair_color, skin_color, animations, skills,
//           talents, senjutsus}}
//
// Without `stat`, `set` and `point` it is no fighter.
class CharacterManager : public combat::CharacterManagerBase {
public:
    static bool isFighter(const Value& record);
    explicit CharacterManager(const Value& record); // adds to it what the base reads

    int getMaxHP() const { return stat("maxHp"); }
    int getMaxCP() const { return stat("maxCp"); }
    int getMaxSP() const { return stat("maxSp"); }
    int getCurrentHP() const { return stat("hp"); }
    int getCurrentCP() const { return stat("cp"); }
    int getCurrentSP() const { return stat("sp"); }
    int getAgility() const { return stat("agility"); }
    bool isDead() const { return character["stats"]["hp"].toNumber() <= 0; }

    qint64 getCurrentXP() const { return character["xp"].toInt64(); }
    int getMaxXP() const;
    QString getSpecialClass() const { return character["special_class"].toString(); }
    bool isSage() const { return getRank() >= 8; }
    QString getSenjutsu() const { return character["senjutsu"].toString(); }

    int getScrolls() const { return character["scrolls"].toInt(); }
    void updateScrolls(int count);
    Value getEnemyRandomSkills() const { return character["enemy_random_skills"]; } // turns to wait, by skill
    void updateEnemyRandomSkills(const Value& skills);
    void updateStats(const Value& changes); // of those that it has

    int getID() const override;
    void setCharId(int id) { substitutedId = id; }
    void revertCharId() { substitutedId = -1; }

private:
    int stat(const char* name) const { return character["stats"][name].toInt(); }

    int substitutedId = -1;
};

} // namespace pvp
