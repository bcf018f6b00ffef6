#pragma once

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/DBCharacter.h"

namespace legacy {

class Pet : public CharacterBattle {
public:
    Pet(Context& context, const DBCharacter& record, const QString& swfName, const QString& clsName);

    void setLoadedSwf(const LoadedMoviePtr& movie);
    void setBattleAction(const Value& action = nullptr) override;

    unsigned petId() const; // the player's own number for it; `id` is its kind
    unsigned getPetId() const { return petId(); }
    QString getPetClassName() const { return clsName; }
    bool isEquipped() const;
    Clip getStaticFullBody() const;
    Clip getPetIcon() const;
    Clip getSkillIcon(int skill) const;

    unsigned xp() const;
    bool updateXP(int amount); // whether the level went up
    bool trainUpdateXP(int amount);
    bool decRemainTimer();

    Value skillData() const;
    void setupAvailableSkills();
    void setupDamage();
    int getDamage() const;
    void resetSkillCooldown();

    const QString swfName, clsName;
    unsigned id = 0;
    Value training;
    int maturity = 0, requiredMaturity = 0, requiredLevel = 0, petEP = 0;
    QString requirement;
};

} // namespace legacy
