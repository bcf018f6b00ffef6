/*
 * Turns the records of an action into words over the fighters and, in a network battle, into
 * changes of their pools, buffs and cooldowns. Effects go through tables: a row whose type and
 * condition fit has its words shown, then its deeds run on the stroke, which carries both fighters
 * and the effect. Pool amounts all end in changePool, which doesn't ask what kind of battle it is,
 * so its callers have to.
 */
#include "legacy/client/battle/PlaybackPart.h"

#include "legacy/client/base/EffectWords.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/utils/Texts.h"
#include "platform/data/Numbers.h"

namespace legacy {

bool PlaybackPart::isHit(const Value& action, const FighterPtr& fighter) const
{
    const Value dodge = action[Key::dodge];
    // A network action keeps a flag for each character id, a local one a single flag for the
    // defender. Only an explicit false is a hit: with {"7": false}, fighter 7 was hit, and a
    // fighter without an entry was not.
    return isFalse(battle.isNetwork() ? dodge[QString::number(fighter->getCharacterId())] : dodge);
}

// ---- Effects

void PlaybackPart::play(std::span<const PlayedEffect> table, const Stroke& stroke)
{
    const QString type = stroke.effect["type"].toString();
    // The search doesn't stop at the first match. A type may have several rows, such as one for
    // local and one for network battles, and each that fits is played in table order.
    for (const PlayedEffect& row : table) {
        if (type != row.effect ||
            (row.condition == PlayedEffect::IfActivated && !stroke.effect["activated"].toBool()) ||
            (row.condition == PlayedEffect::IfLocal && !battle.isLocal()) ||
            (row.condition == PlayedEffect::IfNetwork && !battle.isNetwork()))
            continue;
        say(row.words, stroke);
        // `deed` runs before `another`, and either may be null.
        for (const PlayedEffect::Deed deed : {row.deed, row.another})
            if (deed && battle.isNetwork())
                deed(stroke);
    }
}

void PlaybackPart::say(const char* words, const Stroke& stroke) const
{
    for (const QString& word : QString(words).split('|', Qt::SkipEmptyParts)) {
        const bool overSource = word.startsWith('@');
        // The flag serves as a number too: mid(1) cuts off the "@", mid(0) keeps the whole word.
        showWord(overSource ? stroke.source : stroke.target,
                 EffectWords::write(*the<Outside>().language, word.mid(overSource), stroke.effect));
    }
}

namespace deeds {

// None of these deeds checks the kind of battle; play calls them in network battles only. Call
// them elsewhere and a local battle would take the change twice.
void debuff(const Stroke& stroke)
{
    stroke.target->setBattleDebuff(stroke.effect);
}
void buff(const Stroke& stroke)
{
    stroke.target->setBattleBuff(stroke.effect);
}
void buffSource(const Stroke& stroke)
{
    stroke.source->setBattleBuff(stroke.effect);
}
void clearBuffs(const Stroke& stroke)
{
    stroke.target->clearBuff();
}
void clearDebuffs(const Stroke& stroke)
{
    stroke.target->clearAllDebuff();
}
void clearSourceDebuffs(const Stroke& stroke)
{
    stroke.source->clearAllDebuff();
}
void loseHp(const Stroke& stroke)
{
    // The effect holds the loss as a positive number, so 30 is passed on as -30. It is negated as
    // a double and only then brought into 32 bits.
    stroke.target->updateHP(wrapToInt32(-stroke.effect["damageHp"].toNumber()));
}
void loseCp(const Stroke& stroke)
{
    stroke.target->updateCP(wrapToInt32(-stroke.effect["damageCp"].toNumber()));
}
void giveHp(const Stroke& stroke)
{
    // Paired with loseHp in one row, this makes a drain: the source gains what the target is
    // charged.
    stroke.source->updateHP(stroke.effect["damageHp"].toInt());
}
void giveCp(const Stroke& stroke)
{
    stroke.source->updateCP(stroke.effect["damageCp"].toInt());
}
void slowSkills(const Stroke& stroke)
{
    stroke.target->addAllSkillCooldown(stroke.effect["duration"].toInt());
}

void slowElement(const Stroke& stroke)
{
    constexpr std::pair<const char*, const char*> elements[] = {{BattleData::SKILL_236, SkillData::TYPE_WIND},
                                                                {BattleData::SKILL_253, SkillData::TYPE_WATER},
                                                                {BattleData::SKILL_270, SkillData::TYPE_FIRE},
                                                                {BattleData::SKILL_287, SkillData::TYPE_LIGHTNING},
                                                                {BattleData::SKILL_304, SkillData::TYPE_EARTH}};
    // The cooldown added is always 4 and isn't read from the effect. A type that isn't in the
    // table slows nothing.
    for (const auto& [skill, element] : elements)
        if (stroke.effect["type"] == skill)
            stroke.target->addSkillCooldown(4, element);
}

} // namespace deeds

// ---- Pools

void PlaybackPart::changePool(const FighterPtr& fighter, const QString& pool, qint64 amount)
{
    // A negative amount takes from the pool. A name that is none of the three changes nothing.
    const int change = wrapToInt32(double(amount));
    if (pool == TitleData::HP)
        fighter->updateHP(change);
    else if (pool == TitleData::CP)
        fighter->updateCP(change);
    else if (pool == TitleData::SP)
        fighter->updateSP(change);
}

void PlaybackPart::restore(const FighterPtr& fighter, const QString& pool, int amount, const QString& kind)
{
    if (battle.isNetwork())
        changePool(fighter, pool, amount);
    // The text may bring a plus of its own, which is taken out because the number below already
    // has one.
    const QString unit = replaceFirst(text(pool == TitleData::HP ? 483 : 350), "+", "");
    fighter->showOverheadNumber(kind, QString("+%1 ").arg(amount) + unit);
}

bool PlaybackPart::showPoolChange(const FighterPtr& fighter, const QString& field, int amount, const QString& kind)
{
    // The name decides which sign counts: "defenderRestoreHp" needs more than 0,
    // "attackerDamageCp" less than 0. Zero is never shown.
    const bool restores = field.contains("restore", Qt::CaseInsensitive);
    if (restores ? amount <= 0 : amount >= 0)
        return false;
    // The pool is the last two letters, so "bl_attackerDamageCp" gives "cp". A field that ends
    // otherwise would be shown but change no pool.
    const QString pool = field.right(2).toLower();
    // A loss already carries its minus; only a gain needs a sign put before it.
    fighter->showOverheadNumber(kind, (restores ? "+" : "") + QString::number(amount) + title(pool));
    if (battle.isNetwork())
        changePool(fighter, pool, amount);
    return true;
}

void PlaybackPart::showPoolChanges(const FighterPtr& fighter, const Value& record, Fields fields,
                                   const QString& healing)
{
    // The healing style is kept for fields that end in "RestoreHp", with just these capitals; the
    // rest rise as plain words.
    for (const QString field : fields)
        showPoolChange(fighter, field, record[field].toInt(),
                       field.endsWith("RestoreHp") ? healing : QString(Timeline::WORD));
}

// ---- Cooldowns

QString PlaybackPart::cooldownWord(double change, qint64 shown) const
{
    // `change` only chooses the sign; the number shown is `shown`, which brings its own minus.
    return title(TitleData::COOLDOWN) + (change < 0 ? " " : " + ") + " : " + QString::number(shown);
}

void PlaybackPart::addSkillCoolDown(const Value& effect, const Value& action)
{
    for (const Value& row : action["coolDownUpdate"]) {
        const FighterPtr fighter = battle.getCharacterById(row["charId"].toInt());
        // Each fighter is judged alone, so one who dodged or resisted keeps its cooldowns while
        // the others' change.
        if (!fighter || !isHit(action, fighter) || checkResisted(effect["resisted"], fighter))
            continue;
        const QString skill = "skill" + row["skillId"].toString();
        const qint64 change = row["amount"].toInt();
        // A cooldown can't fall below zero: 2 with a change of -3 becomes 0.
        fighter->battleSkillCooldown.set(skill, std::max<qint64>(0, fighter->getBattleSkillCooldown(skill) + change));
        showWord(fighter, cooldownWord(row["amount"].toNumber(), change - 1));
    }
}

} // namespace legacy
