#pragma once

#include "Combat/rules/Show.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "platform/time/Scope.h"

#include <map>

class Battle;
class BattleMovies;
class FighterFigure;
class FloatingTexts;
class StatusInfo;

// The fighters as the player sees them: their movies, plates and bars, the main panel, and the texts over their heads.
// It is made before the Fight and goes before it, while the scene's clips still stand.
class Figures : public combat::Field {
public:
    explicit Figures(Battle& battle);
    ~Figures() override;

    // All fighters have entered, pets included. Loads their movies and those of the characters' skills side by side,
    // and puts the figures into their slot holders. `done` hears whether every fighter has one; a skill may be missing.
    void loadMovies(std::function<void(bool complete)> done);
    // When the action bars have been filled, too. Gives each plate its place, and lays down who has come dead.
    void lineUp();

    // What has arrived.
    combat::ActionsManager::Art artOf(const QString& skillId) const;
    Clip iconOf(const QString& skillId) const; // a fresh one, standing still; empty if there is none
    // For the agility bar: a fresh one, as the art has it: about 100 across, around its origin.
    Clip getHead(combat::Fighter& fighter);

    bool hasFallen(const Clip& holder) const; // whoever stood there

    void toggleHpText();         // flips SHOW_HP_TEXT, says so, and redraws the bars
    void showPlates(bool shown); // the names, badges and bars of all who are there

    void enter(combat::Fighter& fighter) override;
    void poolsFilled(combat::Fighter& fighter) override;
    void poolsChanged(combat::Fighter& fighter) override;
    void showText(combat::Place place, const QString& text) override;
    void showEffectName(combat::Place place, const QString& name, bool isBuff) override;
    void playAnimation(combat::Fighter& fighter, const QString& name) override;
    void playModeChange(combat::EnemyModel& enemy) override;
    void bringToFront(combat::Fighter& fighter) override;
    void playAttack(combat::Creature& creature, const Value& attack, int targetSlot) override;
    void playWeaponAttack(combat::CharacterModel& character, const QString& label, int targetSlot) override;
    void playCharge(combat::CharacterModel& character) override;
    void playTheSkillAnimation(combat::CharacterModel& caster, const std::shared_ptr<combat::Skill>& skill) override;
    void loadFollowUp(const QString& skillId, std::function<void(bool)> loaded) override;
    void playRevive(combat::Fighter& fighter, const QString& skillId, combat::Next done) override;

private:
    bool placeFigure(combat::Fighter& fighter);
    FighterFigure* figureOf(const combat::Fighter& fighter) const; // null until its movie is there
    template <class Kind>
    Kind& actor(const combat::Fighter& fighter) const;
    Clip holderOf(const combat::Fighter& fighter) const;

    Battle& battle;
    std::vector<combat::Fighter*> fighters;
    std::unique_ptr<BattleMovies> movies;
    std::map<const combat::Fighter*, std::unique_ptr<FighterFigure>> figures;
    std::unique_ptr<FloatingTexts> texts;
    std::unique_ptr<StatusInfo> statusInfo;
    Scope scope;
};
