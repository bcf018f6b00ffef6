/*
 * Takes a fighter's buffs and debuffs through the start of a round: finished ones are removed, the
 * others show their words, and some buffs act. nextBattleRound() hands each buff to passBuff() and
 * then each debuff to passDebuff(). For a buff, speaksNow() decides whether its own words appear,
 * a roll may lead to takeChance(), and showBloodlineWord() adds the talent's words. Both sides use
 * kindOf() to get from a key to the effect's name.
 */
#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/RunningWords.h"
#include "legacy/client/data/ButtonData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

QStringList skillTypesIn(const Value& requirement, const LanguageLibrary& language)
{
    // Names are replaced in the whole text before it is split, so a title with a comma in it would
    // become two types. Only the first occurrence of each name is translated. An empty requirement
    // still gives one type, an empty one.
    QString types = requirement.toString();
    for (const auto& [type, title] : {std::pair{"fire", TitleData::FIRE}, std::pair{"wind", TitleData::WIND},
                                      std::pair{"lightning", TitleData::THUNDER}, std::pair{"water", TitleData::WATER},
                                      std::pair{"earth", TitleData::EARTH}})
        types = replaceFirst(types, type, language.titleTxt(title));
    types = replaceFirst(types, "taijutsu", language.btnTxt(ButtonData::TAIJUTSU));
    types = replaceFirst(types, "genjutsu", language.btnTxt(ButtonData::GENJUTSU));
    return types.split(',');
}

// Nothing is counted down here: an effect that has run out by now is cleared, and every other one speaks.
void CharacterBattle::nextBattleRound()
{
    if (the<BattleFlags>().senjutsuFeature)
        showCharacterSenjutsuBuffAndDebuff();
    // Goes by a list of keys and reads each entry afresh, because passing one effect can clear it
    // or others. Cleared entries may still have their key, with nothing in it.
    for (const QString& key : battleBuff.keys()) {
        if (const Value buff = battleBuff[key]; !buff.isNone())
            passBuff(key, buff);
    }
    for (const QString& key : battleDebuff.keys()) {
        if (const Value debuff = battleDebuff[key]; !debuff.isNone())
            passDebuff(key, debuff);
    }
}

void CharacterBattle::passBuff(const QString& key, const Value& buff)
{
    // The effect with synced cooldowns syncs once more as it ends, and again below in each round
    // in which it is active.
    if (!isActive(buff)) {
        removeBuff(key);
        if (key == BattleData::SKILL_285)
            syncCoolDown();
        return;
    }
    if (speaksNow(key, buff)) {
        showWords(runningBuffs, key, buff);
        // Sits inside the check on purpose: speaksNow() is true for this key only in a network
        // battle, so elsewhere the cooldowns aren't shortened either.
        if (key == BattleData::EFFECT_REWIND)
            reduceSkillCooldown(buff["amount"].toInt(), BattleData::REDUCETYPE_SKILL);
    }
    if (key == BattleData::SKILL_285)
        syncCoolDown();

    const QString kind = kindOf(key);
    const double chance = buff["chancetoeffect"].toNumber();
    // The test for more than 0 matters, since a roll of exactly 0 would otherwise pass with no
    // chance at all. An empty kind, from kindOf(), gets no roll.
    if (!kind.isEmpty() && chance > 0 && NumberUtil::getRandom() <= chance / 100)
        takeChance(kind, key.section('.', 1, 1), buff["amount"].toNumber());
    // Independent of the roll and of speaksNow(): these words come in every round in which the
    // buff is active.
    showBloodlineWord(kind, buff, true);
}

void CharacterBattle::passDebuff(const QString& key, const Value& debuff)
{
    if (!isActive(debuff)) {
        removeDebuff(key);
        return;
    }
    // This one debuff shows its words only while its amount is 1. Debuffs get no roll in this
    // method, whatever chance they carry.
    if (key != BattleData::EFFECT_SILVER_CHAIN_BUNDLE || debuff["amount"].toNumber() == 1)
        showWords(runningDebuffs, key, debuff);
    if (key == SenjutsuData::EFFECT_SS_MAX_CP_CHANGE_EXTRA)
        Out::debug("CB", key);
    if (key == BattleData::SKILL_285)
        syncCoolDown();
    showBloodlineWord(kindOf(key), debuff, false);
}

// One buff works only in a network battle, and some only help a fighter in need.
bool CharacterBattle::speaksNow(const QString& key, const Value& buff) const
{
    if (key == BattleData::EFFECT_REWIND)
        return isNetworkBattle();
    if (key == SenjutsuData::EFFECT_SS_CRITICAL_DMG_BONUS || key == SenjutsuData::EFFECT_SS_CRITICAL_CHANCE_BONUS) {
        const double current = hp(), maximum = maxHP(), amount = buff["amount"].toNumber();
        Out::debug("senjutsu", QString("hp %1, max hp %2, amount %3").arg(current).arg(maximum).arg(amount));
        // The amount is a percentage of full HP, and the share must be below it: 300 of 1000 HP is
        // 30, which passes for an amount of 40 but not for 30.
        return current * 100 / maximum < amount;
    }
    if (key == SenjutsuData::EFFECT_SS_CRITICAL_N_DODGE_REDUCTION) {
        const Value mode = battleBuff[SenjutsuData::EFFECT_SS_SPIRIT_MODE];
        // The limit comes from another buff, the spirit mode, and without that one this effect
        // stays silent. Here the limit itself counts: 500 of 1000 HP passes for an amount of 50.
        return !mode.isNone() && double(hp()) / maxHP() <= mode["amount"].toNumber() * 0.01;
    }
    return true;
}

void CharacterBattle::takeChance(const QString& kind, const QString& skill, double amount)
{
    // The amount is a percentage of the maximum, not of what is left: 3 percent of 1250 is 37.5
    // and becomes 38.
    const auto share = [&](unsigned maximum) { return wrapToInt32(roundHalfUp(maximum * (amount / 100))); };
    if (kind == BloodlineData::EFFECT_UPDATE_HP) {
        const int change = share(maxHP());
        updateHP(change);
        showBloodlineHp(change, skill);
    } else if (kind == BloodlineData::EFFECT_UPDATE_CP) {
        const int change = share(maxCP());
        updateCP(change);
        showChange(change, text(295));
    } else if (kind == BloodlineData::EFFECT_MAX_CP_RECOVER) {
        updateCP(0); // which holds it below the new limit
    } else {
        return;
    }
    redraw();
}

void CharacterBattle::showBloodlineWord(const QString& kind, const Value& effect, bool isBuff)
{
    // A row can be meant for buffs, for debuffs or for both; only one meant for the other side is
    // passed over.
    const auto row = std::ranges::find_if(bloodlineWords, [&](const BloodlineWords& one) {
        return kind == one.effect && one.among != (isBuff ? BloodlineWords::Debuffs : BloodlineWords::Buffs);
    });
    // Durations above this mark belong to passive effects, which would otherwise announce
    // themselves in every round.
    if (row == std::end(bloodlineWords) || effect["duration"].toInt() > BloodlineData::PASSIVE_BUFF_IDENTIFIER)
        return;
    // An amount of exactly 0 takes the word for less.
    const QString said = text(effect["amount"].toNumber() > 0 ? row->more : row->less);
    if (said.isEmpty())
        return;
    const QString word = said + '(' + effect["duration"].toString() + ')';
    if (!row->isByType) {
        showWord(word);
        return;
    }
    // One word for each type: a requirement of "fire,wind" shows two, each with its translated
    // type in front.
    for (const QString& type : skillTypesIn(effect["requirement"], *the<Outside>().language))
        showWord(type + ' ' + word);
}

// An effect's name without the skill that gave it. In a network battle, those of one skill have none.
QString CharacterBattle::kindOf(const QString& key) const
{
    // The key is split so that only a whole part matches, not a longer id that begins the same
    // way. The empty name stops both the roll and the talent's words.
    return isNetworkBattle() && key.split('.').contains("skill1005") ? QString() : effectName(key);
}

} // namespace legacy
