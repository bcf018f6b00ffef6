/*
 * Plays a battle through with nobody watching, by being the field, the controls and the scene of
 * its own Fight. Whatever the rules ask to wait for goes into a queue, and `step` runs one entry
 * at a time, so the rules are not called back from within their own request. Once the queue is
 * empty, a character that was offered its turn gets its choice. Add the fighters, call `start`,
 * then `step` until it returns false.
 */
#include "Combat/rules/Referee.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/SkillHits.h"

namespace combat {
namespace {

void chooseAtRandom(CharacterModel& character)
{
    ActionsManager& actions = character.actions_manager;
    // Greyed out, a character can only try the class skill of SENSOR_CLASS; with another class, or
    // if that is refused, it passes.
    if (!actions.isGreyedOut())
        character.getAttack();
    else if (actions.class_skill_id != SENSOR_CLASS || !actions.onUseClassSkill(Trigger::Plain))
        actions.onDodgeTurn(Trigger::Plain);
}

} // namespace

Referee::Referee(Setup setup, const Tables& tables, Dice& dice)
    : fight(std::move(setup), tables, dice, *this, *this, *this), choose(chooseAtRandom)
{
}

CharacterModel& Referee::addCharacter(Team team, const QString& id, const Value& record)
{
    CharacterModel& character = fight.addCharacter(team, id, record);
    if (record["pet_data"].has("pet_id"))
        fight.addPet(character);
    character.actions_manager.init([](const QString&) { return ActionsManager::Art::Animated; });
    return character;
}

void Referee::start()
{
    fight.agility_bar_manager.setupHeadsAndAgility();
    fight.startRun();
}

bool Referee::step()
{
    if (!waiting.empty()) {
        // Taken off the queue before it runs, because running it may add more.
        const Next next = std::move(waiting.front());
        waiting.pop_front();
        next();
        return true;
    }
    if (!offered || !choose || !fight.vars.MATCH_RUNNING)
        return false;
    // The offer is withdrawn before the choice is made, so one offer is answered once.
    choose(*std::exchange(offered, nullptr));
    return true;
}

void Referee::playAttack(Creature& creature, const Value& attack, int)
{
    waiting.push_back([&creature, hits = attack["anims"]["hit"].size()] {
        for (int hit = 0; hit < hits; ++hit)
            creature.attackHit();
        creature.attackFinish();
    });
}

void Referee::playWeaponAttack(CharacterModel& character, const QString&, int)
{
    waiting.push_back([&character] {
        character.handleHitFrame();
        character.weaponAttackFinished();
    });
}

void Referee::playCharge(CharacterModel& character)
{
    waiting.push_back([&character] { character.chargeAnimationFinished(); });
}

void Referee::playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<Skill>& skill)
{
    waiting.push_back([&caster, skill] {
        skill->handleCooldown();
        for (int hits = skill->skill_info["anims"]["hit"].size(); hits > 0; --hits)
            skillHit(caster, *skill);
        skillFinished(caster, *skill);
    });
}

void Referee::loadFollowUp(const QString&, std::function<void(bool)> loaded)
{
    // There is nothing to load here, so the follow-up can be played at once.
    waiting.push_back([loaded = std::move(loaded)] { loaded(true); });
}

void Referee::playRevive(Fighter&, const QString&, Next done)
{
    waiting.push_back(std::move(done));
}

void Referee::offerTurn(CharacterModel& character, bool)
{
    offered = &character;
}

void Referee::after(int, Next next)
{
    waiting.push_back(std::move(next));
}

void Referee::moveHeads()
{
    // The turn has passed, so an offer not yet answered lapses.
    offered = nullptr;
    waiting.push_back([this] { fight.agility_bar_manager.onAmbush(); });
}

} // namespace combat
