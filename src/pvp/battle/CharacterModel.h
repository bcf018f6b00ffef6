#pragma once

#include "app/figures/OutfitManager.h"
#include "multiplayer/battle/BattleAnimationEvent.h"
#include "multiplayer/battle/CharacterModelBase.h"
#include "multiplayer/battle/Glide.h"

#include <list>

namespace pvp {

class Battle;
class CharacterManager;

// A fighter's figure in its holder, with the plate over it; and for the player's own fighter the main panel.
class CharacterModel final : public CharacterModelBase {
public:
    CharacterModel(Battle& battle, const CharacterManager& manager, combat::Team team);
    ~CharacterModel() override;

    BattleAnimationEvent::Listener onAnimation; // hears of the hits and the ends of what it acts

    // A pose or a label. False, and nothing changes, if it has no such thing.
    bool act(const QString& name);
    bool attackWithWeapon(); // steps up to the other side, and strikes as its weapon does
    void rest();             // where it stands; or lies, if it has fallen

    void refreshStats();
    Clip makeHead(); // facing right, about 100 across

    // A skill's clip takes the figure's place until the next call, which may have none.
    void showSkill(const Clip& skill);

private:
    void handleHitFrame() override { tell(BattleAnimationEvent::HIT); }
    void weaponAttackFinished() override { finish(BattleAnimationEvent::WEAPON_FINISHED); }
    void dodgeAnimationFinished() override { finish(BattleAnimationEvent::DODGE_FINISHED); }
    void chargeAnimationFinished() override { finish(BattleAnimationEvent::CHARGE_FINISHED); }
    void itemAnimationFinished() override { finish(BattleAnimationEvent::ITEM_FINISHED); }
    void hitAnimationFinished() override { rest(); }
    void finish(QStringView type);
    void tell(QStringView type);

    void loadOutfits();
    void setupBottomBarInfo();
    void setupTopLeftInfo();

    Battle& battle;
    const CharacterManager& manager;
    const Clip holder, charMc, skillMc;
    const bool isPlayers; // the own panel is its
    std::list<OutfitManager> outfits;
    bool isActing = false, hasFallen = false;
    Glide steps;
    Scope scope;
};

} // namespace pvp
