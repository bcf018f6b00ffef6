#pragma once

#include "Combat/rules/Fight.h"

#include <deque>

namespace combat {

// Watches a battle that nobody sees. Every animation is over at once, with the hits that its record lists.
class Referee : public Field, public Controls, public Scene {
public:
    Referee(Setup setup, const Tables& tables, Dice& dice);

    Fight fight;
    std::optional<bool> won; // by the player's side, once the battle has ended

    // With its pet and all its skills.
    CharacterModel& addCharacter(Team team, const QString& id, const Value& record);

    void start();
    // Does the next thing that is waiting. False if nothing is: the battle has ended, or waits for a choice.
    bool step();

    // Chooses for a character that is offered its turn: at first as the computer would. Empty: the battle waits.
    std::function<void(CharacterModel&)> choose;

    void playAttack(Creature& creature, const Value& attack, int targetSlot) override;
    void playWeaponAttack(CharacterModel& character, const QString& label, int targetSlot) override;
    void playCharge(CharacterModel& character) override;
    void playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>& skill) override;
    void loadFollowUp(const QString& skillId, std::function<void(bool)> loaded) override;
    void playRevive(Fighter& fighter, const QString& skillId, Next done) override;
    void offerTurn(CharacterModel& character, bool isExceptional) override;
    void after(int milliseconds, Next next) override;
    void moveHeads() override;
    void endBattle(bool playerWon) override { won = playerWon; }

private:
    std::deque<Next> waiting;
    CharacterModel* offered = nullptr;
};

} // namespace combat
