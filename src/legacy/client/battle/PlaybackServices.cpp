/*
 * Offers the playback of actions a set of calls on fighters: starting their animations, healing by
 * the gear they wear, and finding the words for an effect. The animation calls hand action and
 * target point on unchanged, and differ in which fighters they accept. Both gear checks look up a
 * table row and leave the healing to one shared method. Nothing is kept here between calls, so
 * they need no order among themselves.
 */
#include "legacy/client/battle/PlaybackServices.h"

#include "legacy/client/base/EffectWords.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/State.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- Animations

void PlaybackServices::playAttack(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    fighter->playAttack(action, point);
}

// Only characters have skills with clips of their own; the others' movies perform all that they do.
void PlaybackServices::playSkill(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    if (const auto character = std::dynamic_pointer_cast<Character>(fighter))
        character->playSkill(action, point);
    else
        fighter->playBattleAction(action, point);
}

// Unlike playSkill this has no other way out: for a fighter who isn't a Character nothing is
// played at all.
void PlaybackServices::playClassSkill(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    if (const auto character = std::dynamic_pointer_cast<Character>(fighter))
        character->playClassSkill(action, point);
}

void PlaybackServices::playBattleAction(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    fighter->playBattleAction(action, point);
}

void PlaybackServices::playBloodline(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    fighter->playBloodline(action, point);
}

void PlaybackServices::playSenjutsu(const FighterPtr& fighter, const Value& action, const TargetPoint& point)
{
    fighter->playSenjutsu(action, point);
}

void PlaybackServices::playCharge(const FighterPtr& fighter)
{
    fighter->playCharge();
}

// A skipped turn has no movement of its own and borrows the one for dodging.
void PlaybackServices::playSkip(const FighterPtr& fighter)
{
    fighter->playAction("dodge");
}

void PlaybackServices::playAction(const FighterPtr& fighter, const QString& label)
{
    fighter->playAction(label);
}

void PlaybackServices::playHit(const FighterPtr& fighter)
{
    // A dead fighter no longer reacts to a hit, unless it has several parts: then it does, dead or
    // not.
    if (!fighter->isDead || fighter->isMultiPart())
        fighter->playHit();
}

void PlaybackServices::addSpecialEffect(const Clip& effect)
{
    the<BattleLaunch>().playBattleEffect(effect);
}

// ---- Gear

void PlaybackServices::checkWeaponPurifyRestore(const FighterPtr& fighter)
{
    // The weapon that the fighter has now is looked up at each call, so a change of gear counts
    // from the next call on.
    restoreByGear(fighter, the<GameTables>().WEAPON_DATA[fighter->getWeapon()]);
}

void PlaybackServices::checBackItemPurifyRestore(const FighterPtr& fighter)
{
    restoreByGear(fighter, the<GameTables>().BACK_ITEM_DATA[fighter->getBackItem()]);
}

// Gear heals by a share of the fighter's full HP, not of what it has left or has lost. Effects of
// other types are passed over.
void PlaybackServices::restoreByGear(const FighterPtr& fighter, const Value& gear) const
{
    int amount = 0;
    // Amounts aren't added up: with rows of 5 and 10 percent, only the 10 counts. For 250 maximum
    // HP, 5 percent is 12.5 and rounds up to 13.
    for (const Value& effect : gear["effect"]) // the last one counts
        if (effect["type"] == BattleData::EFFECT_PURIFY_RESTORE_HP)
            amount = int(roundHalfUp(fighter->maxHP() * effect["amount"].toNumber() / 100));
    // Catches gear without such an effect and also shares that round to nothing, such as 1 percent
    // of 40. No "0" rises over the fighter then.
    if (amount <= 0)
        return;
    // Applied in local and network battles alike, unlike the restores in PlaybackPart, which
    // change a pool only in a network battle. A caller mustn't apply the same amount again.
    fighter->updateHP(amount);
    fighter->showOverheadNumber(Timeline::HEAL, QString::number(amount));
}

// ---- Words

QString PlaybackServices::GetOverHeadString(const Value& effect) const
{
    using Battle = BattleData;
    // Numbers in braces name texts of the current language, and the rest is written as it stands.
    // Many types share one text, so the words don't tell which type it was. A new type needs a row
    // here before it has any words.
    static constexpr EffectWords words[] = {
        {Battle::EFFECT_DODGE_BONUS, "{306}"},
        {Battle::EFFECT_ALL_CP_DODGE_BONUS, "{306}"},
        {Battle::EFFECT_PET_DODGE_BONUS, "{306}"},
        {Battle::EFFECT_CRITICAL_CHANCE_BONUS, "{292}"},
        {Battle::EFFECT_REGENERATE_HP, "{490}"},
        {Battle::EFFECT_SOUL_CHAINS_BUNDLE, "{329}"},
        {Battle::EFFECT_STUN, "{281}"},
        {Battle::EFFECT_REDUCE_AGILITY, "{2001.0}"},
        {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE, "{2001.1}"},
        {SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA, "{2001.1} Extra"},
        {Battle::EFFECT_SLEEP, "{280}"},
        {Battle::EFFECT_INTERNAL_INJURY_FEAR_WEAKEN, "{305}"},
        {Battle::EFFECT_FEAR_WEAKEN, "{305}"},
        {Battle::EFFECT_PET_FEAR_WEAKEN, "{305}"},
        {Battle::EFFECT_BUNDLE, "{325}"},
        {Battle::SKILL_377, "{325}"},
        {Battle::EFFECT_RESTORE_CP, "{350}"},
        {Battle::EFFECT_COOLDOWN_REDUCTION, "{598}"},
        {Battle::EFFECT_PET_BURN, "{288} ({amount}%)"},
        {Battle::EFFECT_BLIND, "{287}"},
        {Battle::EFFECT_ALL_CP_BLIND, "{287}"},
        {Battle::EFFECT_DODGE_REDUCTION, "{308:rounded%}"},
        {Battle::EFFECT_HAMSTRING, "{688}"},
        {Battle::EFFECT_COLLIDING_WAVE, "{619}"},
        {Battle::EFFECT_POISON, "{321}"},
        {Battle::EFFECT_FIRE_ENERGY_EXCITATION, "{613}"},
        {Battle::EFFECT_EXCITATION_CP, "{613}"},
        {Battle::EFFECT_EXCITATION_CHARGE, "{613}"},
        {Battle::EFFECT_INTERNAL_INJURY, "{648}"},
        {Battle::EFFECT_DAMAGE_DELAY_INJURY, "{648}"},
    };
    const QString kind = effect["type"].toString();
    // The first row that fits is taken, so a second row for the same type would never be reached.
    // This differs from PlaybackPart::play, which goes through all of them.
    const auto word = std::ranges::find_if(words, [&](const EffectWords& one) { return kind == one.effect; });
    // A type without a row gives an empty string and no error. The effect goes along because some
    // rows take values from it: an amount of 10 makes the pet's burn end in "(10%)".
    return word == std::end(words) ? "" : EffectWords::write(*the<Outside>().language, word->words, effect);
}

} // namespace legacy
