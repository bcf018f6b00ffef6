#pragma once

#include "legacy/client/base/CharacterBattle.h"

namespace legacy {

// A pet's own movie: beside its poses and attacks, what it can do and what it does next.
struct PetActionBase : ActionBase {
    using ActionBase::ActionBase;

    virtual Value skillData() const { return Value::list(); } // records with the class of their icon, `cls`
    virtual void setupAvailableSkills(const Value& /*skills*/) {}
    virtual void setupDamage(unsigned /*level*/) {}
    virtual int getDamage() const { return 0; }
    virtual Value getBattleAction(unsigned /*petId*/) { return Value::record({{"action", "pass"}}); }
    virtual void resetSkillCooldown() {}
};

// A pet that a character owns. Its movie brings it to life: without it, it has no figure, and can't fight.
class Pet : public CharacterBattle {
public:
    Pet(Context& context, const DBCharacter& record, const QString& swfName, const QString& clsName);

    void setLoadedSwf(const LoadedMoviePtr& movie);
    bool isLoaded() const { return actionBase != nullptr; }
    void setBattleAction(const Value& action = nullptr) override; // none: the pet decides

    unsigned petId() const; // the player's own number for it; `id` is its kind
    unsigned getPetId() const { return petId(); }
    QString getPetClassName() const { return clsName; }
    bool isEquipped() const; // by the player
    Clip getStaticFullBody() override;
    Clip getPetIcon() const;
    Clip getSkillIcon(int skill) const;

    unsigned xp() const;
    bool updateXP(int amount); // whether the level went up; only the player's active one gains any
    bool trainUpdateXP(int amount);
    bool decRemainTimer(); // whether its training goes on

    Value skillData() const { return moves->skillData(); }
    void setupAvailableSkills() { moves->setupAvailableSkills(getData(DBCharacterData::SKILLS)); }
    void setupDamage() { moves->setupDamage(getLevel()); }
    int getDamage() const { return moves->getDamage(); }
    void resetSkillCooldown() { moves->resetSkillCooldown(); }

    const QString swfName, clsName;
    unsigned id = 0;
    Value training;
    int maturity = 0, requiredMaturity = 0, requiredLevel = 0, petEP = 0;
    QString requirement;

private:
    bool gain(int amount);
    Clip getAsset(const QString& className) const;

    LoadedMoviePtr _loadedSwf;
    std::shared_ptr<PetActionBase> moves = std::make_shared<PetActionBase>();
};

} // namespace legacy
