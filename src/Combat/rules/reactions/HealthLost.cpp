// Within the loss of life from a plain hit: what takes the damage off first, and who pays or profits afterwards.
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/reactions/Reactions.h"
#include "Combat/rules/reactions/Steps.h"

namespace combat {
namespace {

constexpr Key LIFE_FROM_DAMAGE_TALENT = u"skill_1025";

// A hit on its way through a fighter's defences. Those with an answer say whether they have ended it.
class IncomingHit {
public:
    IncomingHit(Fighter& fighter, int damage) : damage(damage), fighter(fighter) {}

    // What is left of the hit. Each defence works on the remainder of the one before, and
    // checkReduceHealthEffects returns what none of them took.
    int damage;

    // The absorbed part comes back as life: of 200 damage at 30 percent, 60 heal the fighter and
    // 140 go on.
    bool isAbsorbedBy(Key buff, const char* label)
    {
        const Effect effect = fighter.getEffect(buff);
        if (!effect)
            return false;
        fighter.health_manager.addHealth(takeOff(percentOf(damage, effect.amount())), label);
        return damage <= 0;
    }

    // The loss is a share of the attacker's own maximum pools, so the size of the hit doesn't
    // matter, and the hit itself goes on unchanged.
    void spreadVenom()
    {
        const Effect venom = fighter.getEffect(u"venom_spread");
        if (!venom || !attacker)
            return;
        HealthManager& health = attacker->health_manager;
        health.reduceHealth(percentOf(health.getMaxHP(), venom.amount()), "HP - ");
        health.reduceCP(percentOf(health.max_cp, venom.amount()), "CP - ");
        health.reduceSP(percentOf(health.max_sp, venom.amount()), "SP - ");
    }

    // The attacker gets all that is left of the hit, not a share, and the fighter takes none.
    bool isTurnedBack()
    {
        if (!fighter.hadEffect(u"pet_serene_mind"))
            return false;
        hurtAttacker(damage, "Pet Serene Mind -");
        return true;
    }

    bool isBrokenThrough()
    {
        const Effect breakthrough = fighter.getEffect(u"breakthrough");
        if (!breakthrough)
            return false;
        // takeOff runs while the arguments are worked out, so the fighter is spared this part even
        // when there is no attacker to receive it.
        hurtAttacker(takeOff(percentOf(damage, breakthrough.amount())), "Breakthrough -");
        return damage <= 0;
    }

    // The attacker suffers as much as is left of the hit, but nothing is taken off it.
    void shareInRage()
    {
        if (fighter.hadEffect(u"rage"))
            hurtAttacker(damage, "Rage -");
    }

    // A shield pays for all of the hit or for none of it; after that, the next pays for nothing.
    void meetChakraShields()
    {
        // The amount is the damage one point of chakra pays for. A hit of 90 at 3 costs 30: with
        // 25 chakra the shield does nothing, with 30 it stops the whole hit.
        for (const Key buff : {Key(u"cp_shield"), Key(u"pet_cp_shield")})
            if (const Effect shield = fighter.getEffect(buff))
                payWithChakra(costAtRate(damage, shield.amount()));
        // This shield has a fixed rate of 2 damage for each point of chakra.
        if (fighter.hadEffect(u"cp_shield_and_increase_purify"))
            payWithChakra(costAtRate(damage, 2));
    }

    // The rate only says whether the shield holds: what it takes is half its part.
    bool isStoppedByWeapon()
    {
        // Limited to the weapon's slot, so the same key on a back item or accessory is left out.
        // Several records work in turn, each on what the last one left.
        for (const Effect& shield : gearFx(fighter, u"cp_shield_weapon", GearSlot::Weapon)) {
            if (fighter.hadEffect(u"unyielding") || fighter.health_manager.current_cp <= 0)
                continue;
            const int part = percentOf(damage, shield.amount());
            // Of 200 damage at 40 percent the part is 80. At a rate of 4 the fighter must have 20
            // chakra for the shield to hold; it then takes 80 off the hit and 40 from the chakra.
            if (chakra < costAtRate(part, shield.number("amount_cp")))
                continue;
            fighter.health_manager.reduceCP(takeOff(part) / 2, "Weapon CP Shield -");
            if (damage <= 0) {
                fighter.createDisplay("0");
                return true;
            }
        }
        return false;
    }

private:
    // Rounded down, so 91 damage at 3 costs 30. A rate of 0 gives a cost of 0 instead of a
    // division by zero.
    static int costAtRate(int points, double pointsPerCp)
    {
        return pointsPerCp == 0 ? 0 : floorOf(points / pointsPerCp);
    }

    // Hands the part back, so that a caller can lessen the hit and pass the same number on in one
    // expression.
    int takeOff(int part)
    {
        damage = cut(double(damage) - part);
        return part;
    }

    // A loss of life may come without an attacker; then nobody is hurt.
    void hurtAttacker(int amount, const char* label)
    {
        if (attacker)
            attacker->health_manager.reduceHealth(amount, label);
    }

    void payWithChakra(int cost)
    {
        if (chakra < cost)
            return;
        // This copy must fall along with the real pool, because the shields that follow test their
        // cost against it.
        chakra = cut(double(chakra) - cost);
        damage = 0;
        fighter.createDisplay("0");
        fighter.health_manager.reduceCP(cost, "CP Shield -");
    }

    // Must be declared before attacker and chakra: members are initialised in order of
    // declaration, and both of those read it.
    Fighter& fighter;
    Fighter* const attacker = fighter.fight.attacker_model;
    int chakra = fighter.health_manager.current_cp;
};

// ---- After the loss.

void checkDeductAttackerCP(Fighter& attacker, const Fighter& defender)
{
    // Every share is a percentage of the attacker's maximum chakra, whoever carries the effect.
    const auto share = [&](const Fighter& bearer, Key key, const char* field) -> double {
        return percentOf(attacker.health_manager.max_cp, bearer.getEffect(key).number(field));
    };
    // Two effects are the defender's and two the attacker's own. They are added up first, so 20
    // and 30 show as one loss of 50.
    const int loss =
        cut(share(defender, u"reduce_attacker_cp", "amount_cp") + share(defender, u"dec_cp_attacker", "amount") +
            share(attacker, u"conduction", "amount") + share(attacker, u"pet_conduction", "amount"));
    if (loss > 0)
        attacker.health_manager.reduceCP(loss, "Reduce CP -");
}

void checkInstantDeductAttackerHP(Fighter& attacker, const Fighter& defender)
{
    HealthManager& health = attacker.health_manager;
    if (const int loss = defender.getEffect(u"instant_reduce_hp_attacker").amountOf(health.getMaxHP()); loss > 0)
        health.reduceHealth(loss, "Reduce HP -");
}

void checkRecoverEnemyHPAfterDidDamage(Fighter& attacker, int damage)
{
    const Effect own = attacker.getEffect(u"bloodfeed");
    // A bloodfeed of the attacker's own replaces the pet's, while the cloak's share is added to
    // either. At 300 damage, with 10 percent own, 20 from the pet and 5 from the cloak, the heal
    // is 30 + 15 = 45.
    const Effect bloodfeed = own ? own : attacker.getEffect(u"pet_bloodfeed");
    const int heal = cut(double(percentOf(damage, bloodfeed.amount())) +
                         percentOf(damage, attacker.getEffect(u"kyubi_cloak").number("amount_bloodfeed")));
    if (heal > 0)
        attacker.health_manager.addHealth(heal, "BloodfeedMC ");
}

// The effect lies on the defender, but it is the attacker who is healed.
void checkRecoverHpIfUserIsUnderBloodlust(Fighter& attacker, const Fighter& defender, int damage)
{
    const Effect bloodlust = defender.getEffect(u"bloodlust");
    // The first hit after it was laid merely clears this mark and heals nothing; later hits heal.
    if (bloodlust.flag("next_turn"))
        bloodlust.set("next_turn", false);
    else if (const int heal = percentOf(damage, bloodlust.amount()); heal > 0)
        attacker.health_manager.addHealth(heal, "BloodlustMC ");
}

void checkReduceWindCD(const Fighter& fighter, Fighter& defender)
{
    CharacterModel* character = defender.asCharacter();
    const Effect buff = defender.getEffect(u"reduce_wind_cd");
    if (!character || !buff)
        return;
    character->actions_manager.reduceElementSkillsCD(buff.whole("amount"), Wind);
    fighter.fight.showEffectInfo(fighter.place, "Reduce Wind CD " + buff.text("amount"));
}

void checkRestoreCPAfterDealtDamage(Fighter& attacker, int damage)
{
    // The talents' percentages are summed and rounded to a whole percent before the share is
    // taken: 7.6 counts as 8, which gives 16 chakra for 200 damage.
    if (const int percent = roundOf(tfTalentSum(attacker, "restore_cp_prc")); percent > 0)
        attacker.health_manager.addCP(percentOf(damage, percent), "Restore CP +");
}

void checkRecoverHPAfterHealthDeduct(Fighter& attacker, int damage)
{
    if (!attacker.isCharacter())
        return;
    HealthManager& health = attacker.health_manager;
    // One roll serves both the talent and the gear, so their successes are tied together.
    const int roll = attacker.fight.dice.roll();

    const Value talent = attacker.talent(LIFE_FROM_DAMAGE_TALENT);
    // The talent's chance must be above the roll, while the gear's may equal it: at a roll of 30,
    // a chance of 30 is enough for the gear alone.
    if (talent["chance_to_recover"].toNumber() > roll)
        health.addHealth(percentOf(damage, talent["amount_recover_hp"].toNumber()), "Dmg Dealt HP +");

    const EffectList bloodfeeds = gearFx(attacker, u"bloodfeed_attack");
    if (!bloodfeeds.empty() && attacker.fight.vars.isWeaponAttack() && bloodfeeds.back().number("chance") >= roll)
        health.addHealth(percentOf(damage, bloodfeeds.back().amount()), "Bloodfeed +");

    // The passive share needs no roll and is added to whatever came before.
    if (const int stolen = damage > 0 ? passiveShareOf(attacker, u"lifesteal", damage) : 0; stolen > 0)
        health.addHealth(stolen, "Dmg Dealt HP +");
}

void checkRecoverHPAfterAttacked(Fighter& fighter)
{
    if (!fighter.isCharacter())
        return;
    HealthManager& health = fighter.health_manager;
    // Rolled once for all the records. At a roll of 40, a record with chance 20 is passed over and
    // the next with 50 heals; the first to succeed ends the search.
    const int roll = fighter.fight.dice.roll();
    for (const Effect& record : gearFx(fighter, u"recover_hp_when_attacked"))
        if (record.whole("chance") >= roll) {
            health.addHealth(record.isPercent() ? roundOf(health.getMaxHP() * record.amount() / 100)
                                                : record.whole("amount"),
                             "Recovered HP +");
            return;
        }
}

// The defender pays for its own effect, by its maximum pools and not by the damage. Without the
// effect both shares are 0 and nothing is shown.
void checkKekkaiReduceHpCp(Fighter& defender)
{
    HealthManager& health = defender.health_manager;
    const double percent = defender.getEffect(u"kekkai").amount();
    const int hp = percentOf(health.getMaxHP(), percent), cp = percentOf(health.max_cp, percent);
    if (hp > 0)
        health.reduceHealth(hp, "Kekkai HP -");
    if (cp > 0)
        health.reduceCP(cp, "Kekkai CP -");
}

} // namespace

// Takes the hit through the defences in a fixed order and returns what the fighter still has to
// lose. Of 200, an absorption of 25 percent leaves 150, a breakthrough of 20 percent sends 30 back
// and leaves 120, and rage returns 120 to the attacker before the shields are asked to pay for it.
int checkReduceHealthEffects(Fighter& fighter, int damage)
{
    const BattleVars& vars = fighter.fight.vars;
    // Such a hit passes every defence, those that strike back included.
    if (vars.CAN_NOT_DODGE)
        return damage;
    const bool canBeLessened = !vars.REDUCED_HP_AS_DAMAGE;

    IncomingHit hit(fighter, damage);
    // The armor sees just what the absorption left. If either ends the hit, the attacker is spared
    // venom and rage too.
    if (canBeLessened && (hit.isAbsorbedBy(u"damage_absorption", "DamageAbsorption ") ||
                          hit.isAbsorbedBy(u"liquidation_armor", "LiquidationArmor ")))
        return 0;
    hit.spreadVenom();
    // The full return works even on damage that can't be lessened; breakthrough doesn't.
    if (hit.isTurnedBack() || (canBeLessened && hit.isBrokenThrough()))
        return 0;
    hit.shareInRage();
    // Venom and rage have had their say by now; what follows would only take damage off.
    if (!canBeLessened)
        return hit.damage;
    hit.meetChakraShields();
    return hit.isStoppedByWeapon() ? 0 : hit.damage;
}

// Adds each loss to the store while the effect lasts. The sum is taken as a double, so that it
// can't overflow an int on the way.
void calculateKnowledgeOfTime(Fighter& fighter, int damage)
{
    if (!fighter.hadEffect(u"fast_forward"))
        return;
    fighter.knowledge_of_time.is_active = true;
    fighter.knowledge_of_time.stored_damage = cut(double(fighter.knowledge_of_time.stored_damage) + damage);
}

void resetKnowledgeOfTime(Fighter& fighter)
{
    // Waits until the effect is in its last turn or gone; before that the store goes on filling.
    if (!fighter.knowledge_of_time.is_active || fighter.getEffect(u"fast_forward").duration() > 1)
        return;
    // With debuff_resist the stored damage isn't dealt, yet the store is emptied all the same, so
    // it can't come due later.
    if (!fighter.hadEffect(u"debuff_resist"))
        fighter.health_manager.reduceHealth(fighter.knowledge_of_time.stored_damage, "Fast Forward: -");
    fighter.knowledge_of_time = {};
}

// Two measures of one hit are in use: the first group of reactions works from the damage before
// the shields, the later ones from the life really lost.
void reactToHealthLost(Fighter& fighter, int lost)
{
    Fight& fight = fighter.fight;
    Fighter* attacker = fight.attacker_model;
    // Without a named defender, the fighter who lost the life stands in.
    Fighter& defender = fight.defender_model ? *fight.defender_model : fighter;
    const int damage = fight.hit_damage; // before a shield took its share

    if (attacker) {
        checkDeductAttackerCP(*attacker, defender);
        checkInstantDeductAttackerHP(*attacker, defender);
        checkRecoverEnemyHPAfterDidDamage(*attacker, damage);
        checkRecoverHpIfUserIsUnderBloodlust(*attacker, defender, damage);
    }
    // Stands outside the tests for an attacker, as it concerns the defender alone.
    checkReduceWindCD(fighter, defender);
    if (attacker) {
        checkRestoreCPAfterDealtDamage(*attacker, lost);
        checkRecoverHPAfterHealthDeduct(*attacker, lost);
    }
    checkRecoverHPAfterAttacked(fighter);
    // Skills don't set off this cost, only blows of the weapon.
    if (fight.vars.isWeaponAttack())
        checkKekkaiReduceHpCp(defender);
}

} // namespace combat
