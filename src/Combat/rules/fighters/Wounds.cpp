// The loss of life, death, and the talents that undo it.
#include "Combat/rules/actions/Items.h"
#include "Combat/rules/fighters/Amounts.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {

namespace {

bool holdsReviveTalent(const Fighter& fighter, Key talent)
{
    return fighter.talent(talent).has("effects");
}

constexpr Key unyieldingSaintTalent = u"skill_1050", eyeOfMirrorTalent = u"skill_1023";

} // namespace

// A percentage goes by the maximum if the record says MAX, else by the life left: 10 percent of
// 2000 is 200, but with 500 left it is 50. For a world boss, REF_HP stands in for both.
int HealthManager::hpTakenBy(const Effect& debuff) const
{
    const int amount = debuff.whole(debuff.has("new_amount_percent") ? "amount_hp" : "amount");
    if (!debuff.isPercent())
        return amount;
    const WorldBoss* boss = worldBoss();
    const int ownBase = debuff.text("reduce_type") == u"MAX" ? max_hp : current_hp;
    return percentOf(boss ? cut(boss->REF_HP) : ownBase, amount);
}

void HealthManager::reduceHpFromDebuff(const Effect& effect, const Cause& cause)
{
    // The cause matters beyond its words, since reduceHealth spares a world boss from an
    // InstantKill.
    const bool isKill = effect.text("prev_effect") == u"kill_instant_under";
    reduceHealth(hpTakenBy(effect), isKill ? Cause("Instant Kill HP -", Cause::InstantKill) : cause);
}

// The sign of the amount doesn't matter: -50 costs as much as 50. Only a hit is altered by the
// reducing effects, stored by fast_forward, taken by the shield or answered by reactToHealthLost;
// other losses go straight to life.
void HealthManager::reduceHealth(int amount, const Cause& cause)
{
    Fight& fight = owner.fight;
    const bool isHit = cause.kind == Cause::Hit;
    amount = magnitudeOf(amount);

    if (const WorldBoss* boss = worldBoss(); boss && !isHit) {
        if (cause.kind == Cause::InstantKill)
            return;
        // One loss other than a hit takes at most REF_HP from a world boss.
        amount = std::min(amount, cut(boss->REF_HP));
    }
    if (isHit)
        amount = std::max(checkReduceHealthEffects(owner, amount), 0);
    // A stored hit ends here: it takes no life, wears down no shield and isn't added to
    // temp_damage_taken.
    if (isHit && owner.hadEffect(u"fast_forward")) {
        calculateKnowledgeOfTime(owner, amount);
        owner.createDisplay(labelled("Stored damage: ", owner.knowledge_of_time.stored_damage));
        return;
    }

    // Added before the checks below, so it includes damage that unyielding, an escort or the
    // shield then keeps from life.
    temp_damage_taken = raisedUpTo(INT_MAX, temp_damage_taken, amount);
    if (isHit)
        fight.hit_damage = amount;
    // isGuarded comes last because it shows a message, which must not appear when the loss is void
    // anyway. A zero that isn't from a self skill goes on and is displayed.
    if (owner.hadEffect(u"unyielding") || (amount == 0 && fight.vars.IS_SELF_SKILL) || isGuarded())
        return;
    noticeCapturable();
    if (isHit && shieldHolds(amount))
        return;

    setCurrentHP(loweredToZero(current_hp, amount));
    if (amount > 0)
        fight.struck.push_back(&owner);
    // This and the reaction follow the new life total, but come before die clears the effects.
    checkEdoTensei(owner);
    if (isHit)
        reactToHealthLost(owner, amount);

    if (isOnEnemyTeam())
        countDamageDone(amount, isHit);
    owner.createDisplay(labelled(isHit && fight.vars.IS_CRITICAL ? "Critical -" : cause.words, amount, " HP"));
    updateHealthBar();

    // Asked only after the reactions, so that what they did to current_hp counts.
    if (isDead())
        die();
    checkJouninStage5();
}

// Two bosses can't be hurt while one of their escorts lives, and the player is told so.
bool HealthManager::isGuarded()
{
    static const QHash<QString, const char*> hints{{"ene_356", "Seems you have to slay the monsters first..."},
                                                   {"ene_2074", "You must kill male & female Kappa first."}};
    Fight& fight = owner.fight;
    const char* hint = fight.setup.twist == Twist::GuardedBoss ? hints.value(owner.player_identification) : nullptr;

    // The boss itself doesn't count, nor does a fighter in slot 0.
    const auto isEscort = [&](const Fighter* other) {
        return other != &owner && other->place.slot > 0 && !other->isDead();
    };
    if (!hint || std::ranges::none_of(fight.enemy_team_players, isEscort))
        return false;
    fight.scene.showMessage(hint);
    return true;
}

void HealthManager::noticeCapturable()
{
    Fight& fight = owner.fight;
    const std::optional<Capture>& capture = fight.setup.capture;
    // dh_notice keeps the message to one showing per fighter.
    if (capture && capture->DH_MODE == 2 && isOnEnemyTeam() && !dh_notice && checkSealEnemy(fight)) {
        fight.scene.getNotice("The dragon is now capturable");
        dh_notice = true;
    }
}

// A shield that breaks leaves the rest of the amount.
bool HealthManager::shieldHolds(int& amount)
{
    if (amount_shield <= 0)
        return false;
    // A shield of 100 takes a hit of 30 whole and keeps 70. A hit of 130 breaks it and leaves 30.
    // A hit of exactly 100 also breaks it, and goes on with an amount of 0.
    const int absorbed = std::min(amount, amount_shield);
    amount -= absorbed;
    amount_shield -= absorbed;
    if (amount_shield > 0)
        owner.createDisplay(labelled("Shield: ", amount_shield));
    return amount_shield > 0;
}

void HealthManager::countDamageDone(int amount, bool isHit)
{
    Fight& fight = owner.fight;
    fight.total_damage_done += amount;
    ++fight.wbAllHits;
    if (worldBoss()) {
        ++fight.wbHits;
        // wbEffect sums only what was lost to causes other than hits, while wbHits counts both
        // kinds.
        if (!isHit)
            fight.wbEffect += amount;
    }
    fight.scene.enemyLostHealth();
    fight.agility_bar_manager.endWithLastTurn();
}

void HealthManager::die()
{
    owner.effects_manager.clearAllEffect();
    amount_shield = temp_skill_cp_cost = temp_damage_taken = 0;
    if (isOnEnemyTeam())
        owner.fight.agility_bar_manager.checkForBattleStatus();

    // The fate of one that may rise again is settled between the turns.
    if (play_dead_animation || mayRevive())
        return;
    if (owner.isCharacter())
        fellPet();
    play_dead_animation = true;
    owner.fight.PLAY_DEAD_ANIMATION.push_back(&owner);
}

// The first battle against the exam's last boss breaks off before it is decided.
void HealthManager::checkJouninStage5()
{
    Fight& fight = owner.fight;
    if (fight.setup.twist == Twist::JouninStage5 && owner.player_identification == u"ene_101" &&
        current_hp <= percentOf(max_hp, 40)) {
        fight.setup.twist = Twist::None;
        fight.vars.MATCH_RUNNING = false;
        fight.scene.continueStage5Jounin();
    }
}

void HealthManager::fellPet()
{
    // The pet's life is set directly, so neither die nor the display of a loss runs for it.
    if (Fighter* pet = owner.fight.at(owner.place.pet()))
        pet->health_manager.setCurrentHP(0);
}

void HealthManager::playDeadAnimation()
{
    if (!isDead() || played_dead_animation)
        return;
    owner.playAnimation("dead");
    fellPet();
    played_dead_animation = true;
}

bool HealthManager::mayRevive() const
{
    return owner.isCharacter() && (owner.revives.revivePending || holdsReviveTalent(owner, unyieldingSaintTalent) ||
                                   holdsReviveTalent(owner, eyeOfMirrorTalent));
}

// A revive talent works once. The second time its holder is shown dying.
bool HealthManager::risesUnless(bool isSpent)
{
    if (isSpent) {
        playDeadAnimation();
        return false;
    }
    // One point of life makes isDead false again, and the cleared flags let a later death be
    // queued and shown.
    setCurrentHP(1);
    play_dead_animation = played_dead_animation = false;
    owner.fight.vars.OVERLOAD_MODE = false;
    return true;
}

bool HealthManager::checkActivateUnyielding()
{
    if (tryEdoRevive(owner))
        return true;
    // risesUnless changes state, so it must stay behind the tests for death and talent.
    if (!isDead() || !holdsReviveTalent(owner, unyieldingSaintTalent) || !risesUnless(owner.unyielding_mode))
        return false;
    activateUnyielding(owner);
    return true;
}

bool HealthManager::checkReviveEOM()
{
    if (tryEdoRevive(owner))
        return true;
    // Whether this talent is spent is kept in the battle's vars by place, not on the fighter as
    // with unyielding_mode.
    if (!isDead() || !holdsReviveTalent(owner, eyeOfMirrorTalent) ||
        !risesUnless(owner.fight.vars.revived(owner.place)))
        return false;
    revivePlayer(owner);
    return true;
}

} // namespace combat
