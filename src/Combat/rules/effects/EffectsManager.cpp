/*
 * Looks after the two lists of effects that one fighter holds: it searches them, takes effects
 * out, moves buffs between fighters and tells which skills are forbidden. Searches come in two
 * kinds: those through firstActive() pass over records that have run out, while those through
 * heldAs() count them but keep only keys to which the catalogue gives the type asked for. Records
 * are shared, so a change to one that was found reaches the list it is in. An effect can thus be
 * ended by setting its duration to 0 as well as by taking it off the list.
 */
#include "Combat/rules/effects/EffectsManager.h"

#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/Fighter.h"

namespace combat {
namespace {

// A record whose key the catalogue types otherwise, or doesn't know, is left out although the list
// holds it. Without a stat the type alone decides.
EffectList heldAs(Effects::Type type, const EffectList& effects, std::optional<Stat> stat = {})
{
    EffectList found;
    for (const Effect& effect : effects)
        if (const Effects::Row& row = Effects::rowOf(effect.key());
            row.type == type && (!stat || row.has(Effects::traitOf(*stat))))
            found.push_back(effect);
    return found;
}

// The pointer leads into one of the two lists and is good only until that list changes. When both
// hold a match, the buff wins.
const Effect* firstActive(const EffectsManager& held, const auto& isWanted)
{
    for (const EffectList* list : {&held.dataBuff, &held.dataDebuff})
        for (const Effect& effect : *list)
            if (isWanted(effect.key()) && effect.isActive())
                return &effect;
    return nullptr;
}

const Effect* firstActive(const EffectsManager& held, Effects::Trait trait)
{
    return firstActive(held, [=](Key key) { return Effects::rowOf(key).has(trait); });
}

// A mark for a buff outweighs is_debuff; only is_self gives way to it. So is_self alone files as a
// buff, is_self with is_debuff as a debuff, and a record without any of these marks as a debuff.
bool isFiledAsBuff(const Effect& effect)
{
    return effect.text("type") == u"Buff" || effect.flag("is_master_buff") || effect.flag("is_buff") ||
           (effect.flag("is_self") && !effect.flag("is_debuff"));
}

// The sum is cut to a whole number after each record and not once at the end, which can give
// another total when amounts have fractions.
int percentAfterPurify(Fighter& wearer, Key gearKey)
{
    int sum = 0;
    for (const Effect& record : gearFx(wearer, gearKey))
        sum = cut(sum + record.amount());
    return sum;
}

void checkRecoverCPAfterPurified(Fighter& wearer)
{
    HealthManager& health = wearer.health_manager;
    if (const int percent = percentAfterPurify(wearer, u"recover_cp_after_purify"); percent > 0)
        health.addCP(percentOf(health.max_cp, percent), "Recovered CP +");
}

// Up to `count` of the buffs that can be dispersed, at random.
EffectList drawBuffsFrom(Fighter& source, int count)
{
    // This is the source's own list, by reference, while the pool is a copy: the pool narrows the
    // draw, and the list loses what is drawn.
    EffectList& buffs = source.effects_manager.dataBuff;
    EffectList pool = buffs;
    std::erase_if(pool, [](const Effect& buff) { return Effects::doesEffectCannotDisperse(buff.key()); });

    EffectList drawn;
    // Nothing drawn is put back, so asking for three where two can be dispersed gives two. The
    // test for an empty pool also keeps indexIn() from having to pick from nothing.
    while (std::ssize(drawn) < count && !pool.empty()) {
        const auto picked = pool.begin() + source.fight.dice.indexIn(pool.size());
        // Kept before it is erased from the pool, since erasing makes `picked` invalid.
        drawn.push_back(*picked);
        pool.erase(picked);
        // Found by record and not by key, so another buff of the same key stays with the source.
        std::erase_if(buffs, [&](const Effect& buff) { return buff.isSameAs(drawn.back()); });
    }
    return drawn;
}

int stolenPoints(const EffectList& effects, Key key, Key element)
{
    double points = 0;
    for (const Effect& effect : effects)
        if (effect.is(key) && effect.isActive())
            points += effect["attr"][element.toString()].toInt();
    return cut(points);
}

} // namespace

// It tells of the present in spite of its name: the effect must be held now, with a duration above
// 0.
bool EffectsManager::hadEffect(Key key) const
{
    return firstActive(*this, [&](Key held) { return held == key; });
}

bool EffectsManager::hadAny(std::initializer_list<Key> keys) const
{
    return firstActive(*this, [&](Key held) { return isAmong(held, keys); });
}

// The result shares the held record, so set() on it changes what the fighter holds. If nothing
// matches, it is empty: it reads as 0 and ignores set(), which spares callers a test.
Effect EffectsManager::getEffect(Key key) const
{
    const Effect* found = firstActive(*this, [&](Key held) { return held == key; });
    return found ? *found : Effect();
}

bool EffectsManager::hasDebuffResist() const
{
    return isUnder(Effects::Trait::ResistsDebuffs);
}

bool EffectsManager::isUnder(Effects::Trait trait) const
{
    return firstActive(*this, trait);
}

EffectList EffectsManager::getActiveBuff(Stat stat) const
{
    return heldAs(Effects::Type::Buff, dataBuff, stat);
}

EffectList EffectsManager::getActiveDebuff(Stat stat) const
{
    return heldAs(Effects::Type::Debuff, dataDebuff, stat);
}

EffectList EffectsManager::getActiveBuff() const
{
    return heldAs(Effects::Type::Buff, dataBuff);
}

EffectList EffectsManager::getActiveDebuff() const
{
    return heldAs(Effects::Type::Debuff, dataDebuff);
}

EffectList EffectsManager::getActiveEffects() const
{
    EffectList all;
    all.reserve(dataBuff.size() + dataDebuff.size());
    all.insert(all.end(), dataBuff.begin(), dataBuff.end());
    all.insert(all.end(), dataDebuff.begin(), dataDebuff.end());
    return all;
}

void EffectsManager::wakePlayer()
{
    // The record stays in its list with no turns left, which is enough for searches for active
    // effects to pass over it. If the fighter isn't asleep, the effect found is empty and nothing
    // happens.
    getEffect(u"sleep").set("duration", 0);
    getEffect(u"pet_sleep").set("duration", 0);
}

// The recoveries come first, with the debuffs still held, and are tried even if there is nothing
// to remove. Buffs stay. The mode "sensation" also takes the debuffs marked CannotPurified.
void EffectsManager::purifyPlayer(const QString& label, Key mode)
{
    checkRecoverHPAfterPurified();
    checkRecoverCPAfterPurified(bearer);
    bearer.createDisplay(label);
    std::erase_if(dataDebuff, [&](const Effect& debuff) {
        return mode == u"sensation" || !Effects::doesEffectCannotPurified(debuff.key());
    });
}

void EffectsManager::checkRecoverHPAfterPurified()
{
    HealthManager& health = bearer.health_manager;
    if (const int percent = percentAfterPurify(bearer, u"recover_hp_after_purify"); percent > 0)
        health.addHealth(percentOf(health.getMaxHP(), percent), "Recovered HP +");
}

// Takes all records of the key from both lists, run out or not. The rest are filed anew by their
// own marks, whichever list they were in.
void EffectsManager::removeEffect(Key key)
{
    EffectList remaining = getActiveEffects();
    std::erase_if(remaining, [&](const Effect& effect) { return effect.is(key); });
    refile(remaining);
}

void EffectsManager::clearAllEffect()
{
    dataBuff.clear();
    dataDebuff.clear();
}

// The argument must not be dataBuff or dataDebuff itself, since both are emptied before it is
// read; getActiveEffects() gives a separate list.
void EffectsManager::refile(const EffectList& effects)
{
    clearAllEffect();
    for (const Effect& effect : effects)
        (isFiledAsBuff(effect) ? dataBuff : dataDebuff).push_back(effect);
}

// The count holds for each source: with a count of 2, two sources that have enough give 4 in all.
// Null, dead and dodging sources give nothing, and the bearer is passed over so that it doesn't
// take from itself.
int EffectsManager::absorbBuffs(const std::vector<Fighter*>& sources, int count)
{
    int total = 0;
    for (Fighter* source : sources) {
        if (!source || source == &bearer || source->isDead() || source->IS_DODGED)
            continue;
        const EffectList taken = drawBuffsFrom(*source, count);
        if (taken.empty())
            continue;
        // The same records change hands, with the turns that they have left.
        dataBuff.insert(dataBuff.end(), taken.begin(), taken.end());
        source->createDisplay("Buff Absorbed");
        total += int(taken.size());
    }
    if (total > 0)
        bearer.fight.showEffectInfo(bearer.place, "Absorb Buff");
    return total;
}

// Points taken from others are read from the buffs, points lost from the debuffs. With 10 gained
// and 4 lost in an element the answer is 6; it is negative if more was lost than gained.
int EffectsManager::stolenAttributeDelta(Key element) const
{
    const double gained = stolenPoints(dataBuff, u"stolen_attributes", element);
    return cut(gained - stolenPoints(dataDebuff, u"attributes_stolen", element));
}

QString EffectsManager::restrictionOn(int skillType) const
{
    using enum Effects::Trait;
    const bool isNinjutsu = skillType < Taijutsu, isTalent = skillType == TalentType || skillType == SageType;
    if (isNinjutsu && isUnder(Restricts))
        return "restricted";
    // The first pair that applies and finds an active effect gives the name, so a ban on this kind
    // of skill is named before a general one. An effect without a name in the catalogue falls back
    // on its record's.
    for (const auto& [applies, trait] :
         {std::pair(isTalent, NoTalents), {isNinjutsu, NoNinjutsu}, {true, NoSkills}, {true, Bars}})
        if (const Effect* effect = applies ? firstActive(*this, trait) : nullptr)
            return "under " + Effects::getEffectName(effect->key()).value_or(effect->name());
    return {};
}

bool EffectsManager::canPlayerUseSkill(const Value& skill, bool clicked)
{
    // A type that is a word, like a sage skill's "toad", is none of those that can be restricted.
    bool isNumber = false;
    const double type = skill["skill_type"].toString().toDouble(&isNumber);
    // INT_MAX isn't below Taijutsu, so a type that is a word escapes the bans on ninjutsu, but
    // NoSkills and Bars still stop it.
    QString restriction = restrictionOn(isNumber ? cut(type) : INT_MAX);
    // Asked last, so that any other restriction is the one named, and asked here because
    // restrictionOn() leaves unyielding out.
    if (restriction.isEmpty() && hadEffect(u"unyielding"))
        restriction = "under unyielding";
    if (!restriction.isEmpty() && clicked)
        bearer.fight.scene.showMessage(QString("Cannot use that while %1.").arg(restriction));
    return restriction.isEmpty();
}

void EffectsManager::resetHasAddedHpCpEffects()
{
    has_added_health_from_buff = has_added_cp_from_buff = false;
    has_added_health_from_debuff = has_added_cp_from_debuff = false;
}

} // namespace combat
