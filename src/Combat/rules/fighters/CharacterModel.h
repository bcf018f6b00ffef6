#pragma once

#include "Combat/rules/actions/ActionsManager.h"
#include "Combat/rules/fighters/CharacterManager.h"
#include "Combat/rules/fighters/Fighter.h"

namespace combat {

// A player's character, on either side.
class CharacterModel : public Fighter {
public:
    CharacterModel(Fight& fight, Place place, const QString& id, const Value& record);

    CharacterManager character_manager;
    ActionsManager actions_manager{*this};
    Value character_info;
    PetModel* pet_model = nullptr;

    std::optional<int> ultimate_string;              // life that it regains after the attack in progress
    std::optional<QStringList> skills_with_cooldown; // the equipped skills that were ready when last counted

    void reloadInfo(); // once its skills are there, which raise its maxima

    // The weapon's blow and the charge: each begins here, and the Field calls what follows it.
    void attackWithWeapon();
    void handleHitFrame();
    void weaponAttackFinished();
    void chargePlayer();
    void chargeAnimationFinished();

    int checkIgnoreBlockDamage();

    CharacterModel* asCharacter() override { return this; }
    Value talent(Key id) const override;
    Value senjutsu(Key id) const override;
    void playAnimation(const QString& name) override;
    void fillHealth() override;
    int getLevel() const override;
    double getAgility() override;
    int getAccuracy() override;
    int getDodgeRate() override;
    int getCriticalChance() override;
    int getCombustionChance() override;
    int getPurify() override;
    int getPurifyChance() override;
    int checkBlockDamage() override;
    bool checkConvertDamage() override;
    void getAttack() override;
    void handleChaos() override { actions_manager.handleChaos(); }
    void handleTease() override { actions_manager.handleTease(); }
    void viceRapidCooldown(int turns, const QString& text) override { actions_manager.viceRapidCooldown(turns, text); }
    void randomOblivion(int turns, const QString& text) override { actions_manager.randomOblivion(turns, text); }
};

} // namespace combat
