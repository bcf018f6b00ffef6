/*
 * Plays out one hit on one fighter: words over heads, animations, and the changes to HP and other
 * pools. processDamage is the way in; it drops a target that is spared or has dodged, shows what
 * comes beside the blow, and calls strike only if the entry carries damage. The steps share the
 * attacker, the defender and the current action. Local and network battles differ: in a local one
 * the rules have already taken the first hit's damage, while in a network one it is taken here.
 */
#include "legacy/client/battle/DamagePlayback.h"

#include "legacy/client/battle/EffectDisplay.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/rules/EffectRules.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/PositionType.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/utils/Texts.h"

namespace legacy {

void DamagePlayback::processDamage(const Value& entry)
{
    const FighterPtr target = battle.getCharacterById(entry["characterId"].toInt());
    if (!target)
        return;
    const Value action = this->action(), damage = entry[Key::dmg];
    // This comes before the dodge test, so a fighter who is waiting to stand up shows nothing at
    // all for the later hits, not even a dodge.
    if (isRising(action, target))
        return;
    if (hasDodged(action, target))
        return dodge(target);
    showShield(damage);
    showEffect(action, target);
    showGear(action, target);
    const Fields changes{Key::defenderRestoreHp, Key::defenderRestoreCp, Key::defenderDamageCp, Key::defenderDamageHp,
                         "defenderDamageSp"};
    // The entry's changes go to the target, the action's own go to the defender, who may be
    // another fighter. Both must precede strike, because takeDamage expects HP that already
    // includes what was restored.
    showPoolChanges(target, entry, changes, Timeline::HEAL);
    showPoolChanges(defender, action, changes);
    showSelfHit(action);
    showDummy(action, target);
    // An action may work by its effects alone; an entry without damage then gets no number and no
    // hit animation.
    if (!damage.isNone())
        strike(action, target, entry);
}

// Whoever fell by an earlier hit, and will stand up again, is spared the others.
bool DamagePlayback::isRising(const Value& action, const FighterPtr& target) const
{
    // The first hit is never spared, since hitNum must be above 1. The fighters who will rise are
    // looked up by their id written as text.
    return battle.isLocal() && action[Key::hitNum].toInt() > 1 &&
           action[Key::resurrectionObj].has(QString::number(target->getCharacterId()));
}

void DamagePlayback::dodge(const FighterPtr& target)
{
    the<PlaybackServices>().playAction(battle.actingPart(target), "dodge");
    showWord(target, text(293) + '!');
}

// The defender's, whomever the blow has struck.
void DamagePlayback::showShield(const Value& damage)
{
    // The shield is named only if it is strictly larger than the blow: a shield of 100 is shown
    // against a damage of 99, but not of 100. The magnitude is taken in 64 bits, as the smallest
    // int has no positive counterpart.
    const int shield = defender->damageShield;
    if (!damage.isNone() && shield > 0 && shield > std::abs(qint64(damage.toInt())))
        showWord(defender, text(2001, 2) + QString("(HP:%1)").arg(shield));
}

// ---- Gear

void DamagePlayback::showGear(Value action, const FighterPtr& target)
{
    constexpr std::pair<const char*, int> backItems[] = {{BattleData::EFFECT_ATTACKER_FREEZE, 820},
                                                         {BattleData::EFFECT_ATTACKER_STUN, 331},
                                                         {BattleData::EFFECT_DEFENDER_STUN, 331}};
    // The back item is the target's, but its words appear over the attacker, who suffers from it.
    for (const Value& effect : the<GameTables>().BACK_ITEM_DATA[target->getBackItem()]["effect"])
        for (const auto& [type, word] : backItems)
            if (effect["type"] == type && action[Key::backitem_activated].toBool()) {
                showWord(attacker, text(word));
                // Clearing the mark ends the matching for the rest of the loops, so one activation
                // gives one word even if the item has several fitting effects.
                action.set(Key::backitem_activated, false);
            }

    if (!battle.isNetwork() || action[Key::action] != BattleData::WEAPON_ATTACK)
        return;
    // Here the gear is the attacker's own. Every matching effect row of the weapon shortens the
    // cooldowns once more, by its own amount.
    for (const Value& effect : the<GameTables>().WEAPON_DATA[attacker->getWeapon()]["effect"])
        if (effect["type"] == reducesAllCooldowns) {
            showWord(attacker, text(598));
            attacker->reduceSkillCooldown(effect["amount"].toInt(), BattleData::REDUCETYPE_ALL);
        }
}

void DamagePlayback::showSelfHit(const Value& action)
{
    if (action[Key::selfhit].isNone())
        return;
    // The loss is a positive number and gets its minus sign here. With 40, a skill that heals a
    // member shows "-40" and the HP title; other skills put 40 into their sentence in place of
    // [valamt].
    const int loss = action[Key::selfhit].toInt();
    const Value skill = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()];
    showWord(attacker, skill["effect"]["type"] == BattleData::EFFECT_HEAL_MEMBER
                           ? '-' + QString::number(loss) + title(TitleData::HP)
                           : replaceFirst(text(333), "[valamt]", QString::number(loss)));
    // In a local battle only the word is shown and the pool stays as it is. The loss is widened
    // before it is negated, so that no int can overflow.
    if (battle.isNetwork())
        changePool(attacker, "hp", -qint64(loss));
}

Value DamagePlayback::cloneOf(const Value& action, const FighterPtr& target)
{
    return action[Key::clones][QString::number(target->getCharacterId())];
}

void DamagePlayback::showDummy(const Value& action, const FighterPtr& target)
{
    constexpr std::pair<const char*, const char*> dummies[] = {{BattleData::TYPE_DUMMY, BattleData::DUMMY},
                                                               {BattleData::TYPE_DUMMY_BURN, BattleData::DUMMY_BURN},
                                                               {BattleData::TYPE_DUMMY_STUN, BattleData::DUMMY_STUN}};
    // The two kinds of battle describe a clone differently: a network action holds the type
    // itself, a local one a record with the type under effectName.
    const Value clone = cloneOf(action, target), kind = battle.isNetwork() ? clone : clone["effectName"];
    for (const auto& [type, animation] : dummies)
        if (kind == type) {
            showWord(target, text(2030) + "(-1)");
            the<PlaybackServices>().playAction(target, animation);
        }
}

void DamagePlayback::useUpClone(const Value& clone, const FighterPtr& target)
{
    // The clone names the buff that counts the dummies. With 2 remaining, a blow leaves 1 and the
    // buff stays; with 1 remaining, it reaches 0 and the buff goes. If the buff has already gone,
    // there is nothing to count.
    const QString key = clone["buffName"].toString();
    Value dummies = target->getBattleBuff()[key];
    if (dummies.isNone())
        return;
    const int left = dummies["remainClones"].toInt() - 1;
    dummies.set("remainClones", left);
    if (left <= 0)
        target->removeBuff(key);
}

// ---- The blow itself

void DamagePlayback::strike(Value action, const FighterPtr& target, const Value& entry)
{
    // The order matters: HP is changed first, then countKill reads it to see whether the target
    // fell, and the frame is redrawn last to show the result.
    const int damage = entry[Key::dmg].toInt();
    answerByEffects(action, target);
    showReactions(action, target);
    target->showOverheadNumber(action[Key::critical].toBool() ? Timeline::CRITICAL : Timeline::NORMAL,
                               QString::number(std::abs(qint64(damage))));
    // A clone bears the blow in the target's place, so takeDamage is left out. Only a local battle
    // counts the clones down here.
    if (const Value clone = cloneOf(action, target); clone.isNone())
        takeDamage(target, damage, entry[Key::defenderRestoreHp].toInt());
    else if (battle.isLocal())
        useUpClone(clone, target);
    if (battle.isLocal())
        strikeAgain(action, target, damage);
    rebound(action, target);
    countKill(target, entry);
    takeRevenge(action, target);
    if (action[Key::titan].toBool())
        aimTitan(action, target);
    target->updateBattleFrame();
}

void DamagePlayback::answerByEffects(const Value& action, const FighterPtr& target)
{
    // The word is shown in both kinds of battle, but the cooldown of the target's wind skills is
    // shortened here only in a network one, by the amount stored in the buff.
    if (target->isBattleBuffActive(BattleData::SKILL_285)) {
        showWord(target, text(1355));
        if (battle.isNetwork())
            target->reduceSkillCooldown(target->getBattleBuff()[BattleData::SKILL_285]["amount"].toInt(),
                                        BattleData::REDUCETYPE_SKILL, SkillData::TYPE_WIND);
    }
    const Value effect = action[Key::effect];
    // The random stun gets its word only if the target really carries the stun and did not resist
    // it.
    if (target->isBattleDebuffActive(BattleData::EFFECT_STUN) && effect["type"] == BattleData::EFFECT_STUN_RANDOM &&
        !checkResisted(effect["resisted"], target))
        showWord(target, text(281));
}

// What talents did to either of them in return. It is told once.
void DamagePlayback::showReactions(Value action, const FighterPtr& target)
{
    for (const char* list : {Key::EFFECT_REACTIVE_DEBUFF_DEFENDER, Key::EFFECT_REACTIVE_DEBUFF_ATTACKER}) {
        const Value reactions = action[list];
        if (reactions.isNone())
            continue;
        // A reaction is shown only if it names the target or the attacker; those of third fighters
        // are passed over. The list is emptied afterwards, whether or not one of them matched.
        for (const Value& reaction : reactions)
            if (const int id = reaction["charId"].toInt();
                id == target->getCharacterId() || id == attacker->getCharacterId())
                the<EffectDisplay>().showBloodlineEffect(reaction["Effect"], reaction["BLSkillID"].toString(), action,
                                                         target);
        action.set(list, nullptr);
    }
}

void DamagePlayback::takeDamage(const FighterPtr& target, int damage, int restored)
{
    // The hit animation plays in both kinds of battle; the HP changes below are for network
    // battles alone.
    the<PlaybackServices>().playHit(battle.actingPart(target));
    if (!battle.isNetwork())
        return;
    const int left = int(target->hp()); // with what was restored
    const bool isDeadly = restored > 0 && std::abs(qint64(damage)) > left;
    // A blow larger than the HP left kills, and the restored HP is what remains. With 130 left, of
    // which 50 were restored, a blow of 150 becomes a change of 50 - 130 = -80, which leaves 50
    // instead of nothing.
    target->updateHP(isDeadly ? restored - left : damage);
}

// The rules have taken the first hit's damage; an animation that strikes more often takes it again, as often as its
// skill says.
void DamagePlayback::strikeAgain(const Value& action, const FighterPtr& target, int damage)
{
    constexpr int unlimited = 99;
    const Value hits = the<GameTables>().SKILL_DATA[action[Key::skillId].toString()]["skill_hit_num"];
    const bool isLimited = action[Key::action] == BattleData::ACTION_SKILL && hits.toInt() > 0;
    const int hit = action[Key::hitNum].toInt();
    // Hit 1 is left out because its damage is already taken. If a skill has a skill_hit_num of 3,
    // hits 2 and 3 take the damage again and hit 4 does not; without such a number the bound is
    // 99.
    if (hit <= 1 || hit > (isLimited ? hits.toInt() : unlimited))
        return;
    target->updateHP(damage);
    the<EffectRules>().letRise(target, action); // as the rules do after the first
}

void DamagePlayback::rebound(const Value& action, const FighterPtr& target)
{
    const Value rebound = action[Key::rebound];
    // In a local battle the rebound is only a yes or no here: the word is shown and the frame
    // redrawn, without touching HP.
    if (battle.isLocal() && rebound.toBool()) {
        showWord(attacker, text(751));
        attacker->updateBattleFrame();
    }
    // In a network battle it is a list of rows by charId. Taking only the target's row keeps an
    // action with several targets from charging the attacker with all rows at each of them.
    if (battle.isNetwork())
        for (const Value& row : rebound)
            if (row["charId"].toInt() == target->getCharacterId()) {
                showWord(attacker, text(751));
                attacker->updateHP(row["damage"].toInt());
                attacker->updateBattleFrame();
            }
}

// An enemy falls once, however often it is struck.
void DamagePlayback::countKill(const FighterPtr& target, Value entry) const
{
    // Counted are enemies whom the player himself brought to zero HP. One marked dead had fallen
    // before this blow, and a new character's kills are left out.
    if (target->hp() > 0 || target->isDead || target->side == attacker->side || !isPlayer(attacker) ||
        the<Party>().isNewChar || entry["isCounted"].toBool())
        return;
    entry.set("isCounted", true);
    the<Achievement>().updateBattleStat(AchievementData::ENEMY_KILLED, 1);
}

// The target had sworn it.
void DamagePlayback::takeRevenge(const Value& action, const FighterPtr& target)
{
    constexpr std::pair<const char*, int> words[] = {{BattleData::EFFECT_STUN, 331},
                                                     {BattleData::EFFECT_SLEEP, 280},
                                                     {BattleData::EFFECT_BUNDLE, 325},
                                                     {BattleData::EFFECT_MERIDIANS_SEAL, 527}};
    const Value revenge = action[Key::reactiveEffect];
    if (revenge.isNone())
        return;
    if (checkResisted(revenge["resisted"], attacker)) {
        sayResisted(attacker);
    } else {
        for (const auto& [type, word] : words)
            if (revenge["type"] == type)
                showWord(attacker, text(word));
        // The debuff is set even if its type has no word in the table above.
        if (battle.isNetwork())
            attacker->setBattleDebuff(revenge);
    }
    // The buff is used up by the attempt, so it goes even if the attacker resisted.
    if (battle.isNetwork())
        target->removeBuff(BattleData::EFFECT_REACTIVE_DEBUFF);
}

// It strikes from where the attacker stands: on the left from some way off, on the right from beside the target.
void DamagePlayback::aimTitan(Value action, const FighterPtr& target)
{
    constexpr double scale = Data::BATTLE_CHAR_SCALE;
    const Clip& place = target->charMc;
    // The distance is signed: negative puts the point to the left of the target, positive to the
    // right. Equal positions count as the right side. At a scale of 0.5, a hit area 60 wide would
    // give 60 * 0.5 * 3 = 90.
    const double away = attacker->charMc.x() < place.x() ? -PositionType::RANGE_2_OFFSET * scale
                                                         : target->getHitArea().width() * scale * 3;
    action.set(Key::TitanattackPoint, Value::record({{"x", place.x() + away}, {"y", place.y()}}));
    // The action is handed over only after the point has been set, so that the attacker gets both
    // together.
    attacker->setBattleAction(action);
}

} // namespace legacy
