// The pools and their gains. What is paid from them is in Costs.cpp, the loss of life in Wounds.cpp.
#include "Combat/rules/fighters/Amounts.h"
#include "Combat/rules/fighters/CharacterModel.h"

namespace combat {

// Pets on the enemy's side don't count.
bool HealthManager::isOnEnemyTeam() const
{
    return owner.place.team == Team::Enemy && !owner.place.isPet;
}

// Null unless the battle has a world boss and the owner stands on its side. The pointer leads into
// the Fight's setup, so the caller must not delete it.
const WorldBoss* HealthManager::worldBoss() const
{
    const std::optional<WorldBoss>& boss = owner.fight.setup.worldBoss;
    return boss && isOnEnemyTeam() ? &*boss : nullptr;
}

void HealthManager::fillHealth(int hp, int cp, int sp)
{
    // Kind is asked as well, since worldBoss() also answers for a fighter on that side that isn't
    // an enemy.
    if (const WorldBoss* boss = worldBoss(); boss && owner.isEnemy())
        hp = cut(boss->LOCAL_HP);
    max_hp = original_max_hp = hp;
    max_cp = original_max_cp = cp;
    max_sp = std::max(sp, 0);
    setCurrentHP(hp);
    setCurrentCP(cp);

    // The exam's boss comes back with the life at which the first battle broke off.
    if (owner.fight.setup.twist == Twist::JouninStage5Again && isOnEnemyTeam() &&
        owner.player_identification == u"ene_101")
        setCurrentHP(floorOf(max_hp * 0.4));
    // After the pools are filled, because a carried status replaces the full values and a missing
    // one leaves them.
    if (owner.place.team == Team::Player && !owner.place.isPet)
        takeCarriedStatus();
    // Last, so that the Field finds the final values.
    owner.fight.field.poolsFilled(owner);
}

// In a chain of battles each slot goes on as the last one left it.
void HealthManager::takeCarriedStatus()
{
    const Value status = owner.fight.setup.remainingStatus[owner.place.slot];
    if (!status.isRecord())
        return;

    setCurrentHP(status["remaining_hp"].toInt());
    setCurrentCP(status["remaining_cp"].toInt());
    current_sp = status["remaining_sp"].toInt();
    owner.fight.vars.revived(owner.place) = status["remaining_eom"].toBool();
    if (CharacterModel* character = owner.asCharacter()) {
        // The character's own record is kept in step with the pools just set.
        character->character_info.set("character_hp", current_hp)
            .set("character_cp", current_cp)
            .set("character_sp", current_sp);
        // A revive spent in an earlier battle of the chain stays spent.
        character->unyielding_mode = status["remaining_unyielding"].toBool();
    }
    playDeadAnimation();
}

int HealthManager::getMaxHP() const
{
    // Against a world boss the smaller value counts: a max_hp of 5000 with a REF_HP of 2000 gives
    // 2000. max_hp itself is unchanged.
    const WorldBoss* boss = worldBoss();
    return boss ? std::min(max_hp, cut(boss->REF_HP)) : max_hp;
}

void HealthManager::setCurrentHP(int value)
{
    // These two are held at 1 whatever value comes in, even 0. Writing current_hp directly would
    // get past this.
    const bool neverDies = isAmong(owner.player_identification, {u"ene_9001", u"ene_2086"});
    current_hp = neverDies ? 1 : value;
}

void HealthManager::capHealthAndCP()
{
    if (current_hp > max_hp)
        setCurrentHP(max_hp);
    current_cp = std::min(current_cp, max_cp);
}

void HealthManager::updateHealthBar()
{
    owner.fight.field.poolsChanged(owner);
}

// A pet's gains of life and chakra are shown over its master.
void HealthManager::addHealth(int amount, const Cause& cause)
{
    const bool isRevival = cause.kind == Cause::Revival;
    // A revival skips both tests, as it has to reach the dead. For other gains reverseHeal is
    // asked first, and if it takes the healing over, nothing is added here.
    if ((!isRevival && reverseHeal(owner, amount)) || (isDead() && !isRevival))
        return;
    // This stops a revival too.
    if (owner.effects_manager.isUnder(Effects::Trait::NoHealing))
        return;

    amount = magnitudeOf(amount);
    // Whole division: 25 becomes 12.
    if (cause.kind == Cause::Absorption)
        amount /= 2;
    // The gain stops at max_hp, but the text below shows it in full: 950 of 1000 plus 100 ends at
    // 1000 and shows 100.
    setCurrentHP(raisedUpTo(max_hp, current_hp, amount));
    owner.fight.field.showText(owner.place.master(), labelled(cause.words, amount, " HP"));
    updateHealthBar();
}

void HealthManager::addCP(int amount, const QString& label)
{
    if (owner.effects_manager.isUnder(Effects::Trait::NoCPGain))
        return;

    amount = magnitudeOf(amount);
    current_cp = raisedUpTo(max_cp, current_cp, amount);
    owner.fight.field.showText(owner.place.master(), labelled(label, amount, " CP"));
    updateHealthBar();
}

// The common way in for gains of sage energy, so the bar to gains during "sage_mode" holds for
// each of the methods below.
void HealthManager::gainSP(int amount)
{
    if (owner.hadEffect(u"sage_mode"))
        return;
    current_sp = raisedUpTo(max_sp, current_sp, amount);
    updateHealthBar();
}

void HealthManager::addSP(int amount, const QString& label)
{
    // Without a label nothing is shown, and a negative amount counts as 0.
    if (label.isEmpty())
        return gainSP(std::max(amount, 0));
    const int gain = magnitudeOf(amount);
    // gainSP would refuse the gain without a word, so the text has to be held back here as well.
    if (!owner.hadEffect(u"sage_mode"))
        owner.createDisplay(labelled(label, gain));
    gainSP(gain);
}

void HealthManager::addSPOfTurn()
{
    // A tenth of the maximum: 200 gives 20.
    gainSP(roundOf(max_sp * 0.1));
}

void HealthManager::addSPOfHit(int damage)
{
    // Damage of 50 gives 15; negative damage gives nothing.
    gainSP(roundOf(std::max(damage, 0) * 0.3));
}

// Percent on the percent that a charge gives.
int HealthManager::chargeBonus()
{
    // The sum is made whole after each source, so fractions of several sources don't add up.
    int bonus = cut(getIncreaseChargeCPByTalent(owner));
    bonus = cut(bonus + getIncreaseChargeCPByEquippedSet(owner));
    bonus = cut(bonus + getIncreaseChargeCPByEffect(owner));
    return cut(bonus - getDecreaseChargeCPByEffect(owner));
}

void HealthManager::chargePlayer()
{
    constexpr int usual = 25;
    if (reverseCharge(owner, usual))
        return;
    // The bonus is a share of the usual 25, not points on top: a bonus of 20 gives 30 percent,
    // which is 300 chakra out of a maximum of 1000.
    const int percent = cut(usual + double(usual) * chargeBonus() / 100);
    addCP(roundOf(double(max_cp) * percent / 100), "Charge + ");
    // This follows even where addCP was barred from adding chakra.
    checkRecoverHPAfterCharge(owner);
}

void HealthManager::chargeWithWeapon()
{
    // A fixed 5 percent, 50 out of 1000, without the bonuses or the reversal of a full charge.
    addCP(roundOf(double(max_cp) * 5 / 100), "+ ");
}

} // namespace combat
