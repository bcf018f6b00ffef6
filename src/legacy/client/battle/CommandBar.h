#pragma once

#include "legacy/client/battle/BattlePart.h"

#include <span>

namespace legacy {

// Where the player chooses what a fighter does, and to whom. A button's place is the number in its name; those of
// talents and sage skills have their skill's record as the property "skillData".
class CommandBar : BattlePart {
public:
    using BattlePart::BattlePart;

    void onPlayerCommand(); // it is the player's turn

    // ---- Its buttons. What is refused says so, and leaves the choice open.
    void onAttack();
    void onCharge();
    void onSkill(const Clip& button);
    void onDodge();
    void onClassSkill(const Clip& button);
    void onClassSkillMouseOver(const Clip& button);
    void onClassSkillMouseOut(const Clip& button);
    void onBloodline(const Clip& button) { useTalent("bloodline", placeOf(button), button); }
    void onSenjutsu(const Clip& button);
    void onRun();
    void checkRun(); // whether it succeeds
    void onPass();
    void useItem(const QString& itemId);
    void enableButtons(const Value& names);
    void enableActionBarAllButtons();

    // ---- What else changes with the turn
    void updateSPButton(); // the sage mode's
    void enableSPButton() { updateSPButton(); }
    void disableSPButton();
    bool enableSageMode() const;
    void refreshGearBtn();
    void refreshPartySelectCancelBtnPosition();
    void triggerSkill2002();
    void processSkipBattleTurn();

    // ---- The target
    void selectTarget(const FighterPtr& fighter); // a click on its frame
    void enableTargetSelection();
    void disableTargetSelection();
    void enablePartySelection();
    void disablePartySelection();

private:
    struct Obstacle {
        const char* effect;
        int text;
        bool isBuff = false;
    };

    static int placeOf(const Clip& button) { return button.name().section('_', 1, 1).toInt(); }
    std::shared_ptr<Character> actor() const;
    bool isChoosingAlly() const;
    bool isBarred(std::span<const Obstacle> obstacles) const;
    void command(const QString& action, const Value& data = {});
    void send();
    void useTalent(const QString& action, int place, const Clip& button);

    bool isHeld() const;
    void showSealingBar();
    void sealTarget();
    void finishSkillAnimation();

    void aimAt(const FighterPtr& target);
    void aimAgain();
    void cancelAlly();

    Scope scope;
};

} // namespace legacy
