// How an effect comes to be held: what refuses it, and how it is merged or stored.
#include "Combat/rules/effects/Custom.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/effects/Maxima.h"
#include "Combat/rules/fighters/Fighter.h"
#include "Combat/rules/flow/Titans.h"
#include "Combat/rules/reactions/Reactions.h"

namespace combat {
namespace {

using Effects::Trait;

// The text that says why the bearer doesn't get the buff; else null.
const char* buffRefusal(const Fighter& bearer, Key key)
{
    // Under negate only sensation gets through, and unyielding refuses even that.
    if (key != u"sensation" && bearer.hadEffect(u"negate"))
        return "Buff Negated";
    if (bearer.hadEffect(u"unyielding"))
        return "Buff Resisted";
    return nullptr;
}

// A mode can't be renewed while it lasts.
bool isModeRunning(const Fighter& bearer, const Effect& buff)
{
    const QString key = buff.key();
    // For this key titanBlocked alone decides, so holding one titan_mode doesn't by itself rule
    // out another.
    if (key == u"titan_mode")
        return titanBlocked(bearer, buff);
    return Effects::rowOf(key).has(Trait::CannotRenewed) && bearer.hadEffect(key);
}

// The text that says how the bearer withstands the debuff; else null.
const char* debuffResistance(Fighter& bearer, const Effect& debuff)
{
    // Leaves before any check, so nothing here withstands a time_stop. For other debuffs the rolls
    // come last, and a bearer whose resistance is already settled never makes them.
    if (debuff.is(u"time_stop"))
        return nullptr;
    if (bearer.debuff_resist)
        return "Crystal Resisted";
    if (bearer.effects_manager.hasDebuffResist() || bearer.hadEffect(u"bless"))
        return "Debuff Resisted";
    if (tfRollDebuffRebound(bearer, debuff))
        return "Debuff Reversed";
    if (tfRollDebuffResist(bearer, debuff))
        return "Debuff Resisted";
    return nullptr;
}

// Each such item has a chance of its own.
bool isInternalInjuryImmune(Fighter& wearer)
{
    return std::ranges::any_of(gearFx(wearer, u"immune_internal_injury"), [&](const Effect& record) {
        // An item without a chance is treated as having 100. The first item that succeeds ends the
        // search, so those after it don't roll.
        return wearer.fight.dice.random() * 100 < (record.has("chance") ? record.number("chance") : 100);
    });
}

// The text that says what makes the bearer immune; else "".
QString debuffImmunity(Fighter& bearer, Key key)
{
    const Effects::Row& row = Effects::rowOf(key);
    if (const QString blocked = gearDebuffBlocked(bearer, key); !blocked.isEmpty())
        return blocked;
    if (row.has(Trait::Burns) && isBurnImmune(bearer))
        return "Burn Immune";
    if (row.has(Trait::Bleeds) && bearer.hadEffect(u"bleeding_protection"))
        return "Bleeding Immune";
    if (row.has(Trait::Poisons) && getResistPoisonPrcByTalent(bearer) != 0)
        return "Poison Immune";
    // Vigor is asked first, so its bearer uses up no random numbers on items.
    if (row.has(Trait::Injures) && (bearer.hadEffect(u"vigor") || isInternalInjuryImmune(bearer)))
        return "Internal Injury Immune";
    return {};
}

void completeDebuffFromCatalogue(const Effect& debuff, Key key)
{
    const Effects::Row& row = Effects::rowOf(key);
    if (row.type != Effects::Type::Debuff)
        return;
    // replaceEffect looks for this field and then renews the debuff without the extra turn.
    if (row.has(Trait::TurnControl))
        debuff.set("add_in_array", true);
    debuff.set("effect_name", row.effect_name.toString());
}

Effect cosmicFlameInjury()
{
    return Effect::of({{"effect", "internal_injury"},
                       {"effect_name", "Internal Injury"},
                       {"duration", 3},
                       {"amount", 0},
                       {"calc_type", ""},
                       {"chance", 100}});
}

// A pet's parasite feeds its master.
void noteParasiteCaster(const Effect& parasite, const Fighter* caster)
{
    if (caster)
        parasite.set("from_team", caster->place.master().teamName()).set("from_number", caster->place.slot);
}

// Renews the held record of that key, even one that has run out. False if there is none.
bool replaceEffect(const EffectList& list, const Effect& incoming)
{
    const auto held = std::ranges::find(list, incoming.key(), &Effect::key);
    if (held == list.end())
        return false;
    // The mere presence of add_in_array is enough, whatever its value, while passive has to be
    // set. A renewal with a duration of 3 is held as 3 for these and as 4 for the others.
    const bool keepsDuration = incoming.has("add_in_array") || incoming.flag("passive");
    // Fields not listed here keep their held values, the name among them. The defaults clear a
    // chaos_duration or oil_increase that the incoming effect doesn't have.
    held->set("calc_type", incoming["calc_type"])
        .set("amount", incoming["amount"])
        .set("chaos_duration", incoming["chaos_duration"].orElse(0))
        .set("oil_increase", incoming["oil_increase"].orElse(false))
        .set("duration", incoming.number("duration") + (keepsDuration ? 0 : 1));
    return true;
}

// The countdown comes before its bearer acts, so an effect that counts actions is held for one turn more.
Effect cloneEffect(const Effect& effect)
{
    // The longer duration goes into a copy, so the incoming record keeps its own: 2 turns there
    // are held as 3.
    const Effect copy = effect.shallowCopy();
    if (Effects::getEffectDeductType(effect.key()) == Effects::Deduct::AfterAttack)
        copy.set("duration", effect.number("duration") + 1);
    return copy;
}

void changeBackground(Fighter& caster, const Effect& buff)
{
    BattleVars& vars = caster.fight.vars;
    vars.BATTLE_BACKGROUND = buff.text("background_id");
    vars.BACKGROUND_CHANGED_CASTER = caster.place;
    // The flag is raised in the same step as it is read. While it stays up, later changes update
    // the two fields above without loading again.
    if (!std::exchange(vars.BACKGROUND_CHANGED, true))
        caster.fight.scene.loadBackground();
}

// A key is never shown: an effect that the catalogue doesn't know goes by its record's name.
void showEffectAdded(Fighter& bearer, const Effect& effect)
{
    if (!bearer.effects_manager.areListedNext)
        bearer.createDisplay(Effects::getEffectName(effect.key()).value_or(effect.name()));
}

} // namespace

void EffectsManager::addBuff(Effect effect)
{
    // Comes first, so that every check below judges the buff that was picked and not the
    // placeholder.
    if (effect.is(u"random_buff"))
        effect = pickRandomBuff(bearer.fight.dice, effect);
    if (!effect || customBuff(bearer, effect))
        return;

    // Built before the refusals, and onBuffAdded runs before them too, so both also happen for a
    // buff that is then refused. The object lives until the function returns, by whichever way.
    const BuffHooks hooks(bearer, effect);
    onBuffAdded(bearer, effect);

    const QString key = effect.key();
    if (const char* refusal = buffRefusal(bearer, key))
        return bearer.createDisplay(refusal);
    if (isModeRunning(bearer, effect))
        return;
    const Effects::Row& row = Effects::rowOf(key);
    // An instant buff acts at once and is never stored.
    if (Effects::isInstant(key))
        return row.act(bearer, effect);
    if (row.type == Effects::Type::Buff)
        effect.set("effect_name", row.effect_name.toString());

    // A further titan_mode gets a record of its own beside the held one. Any other buff renews its
    // record and leaves here, so the background and the maxima are touched only when a record is
    // added.
    const bool isFurtherTitan = key == u"titan_mode" && hadEffect(key);
    if (!isFurtherTitan && replaceEffect(dataBuff, effect))
        return showEffectAdded(bearer, effect);

    dataBuff.push_back(cloneEffect(effect));
    if (row.has(Trait::OtherBackground))
        changeBackground(bearer, effect);
    // Only for a new record, since a renewal would otherwise raise the maxima a second time. The
    // health bar is updated afterwards to take in the new values.
    raiseMaxima(bearer, effect);
    showEffectAdded(bearer, effect);
    bearer.health_manager.updateHealthBar();
}

void EffectsManager::addDebuff(Effect effect)
{
    if (!effect)
        return;
    // Runs before any resistance or immunity, so it also sees debuffs that never take hold.
    onDebuff(bearer, effect);

    const QString key = effect.key();
    if (key == u"random_s16")
        return checkRandomS16(bearer, effect);
    if (customDebuff(bearer, effect))
        return;
    // Stands before the instant effects, so these can be resisted as well. They do leave before
    // debuffImmunity, which therefore guards only debuffs that would be stored.
    if (const char* resistance = debuffResistance(bearer, effect))
        return bearer.createDisplay(resistance);
    const Effects::Row& row = Effects::rowOf(key);
    if (Effects::isInstant(key) || row.has(Trait::OnlyAsDebuff))
        return row.act(bearer, effect);

    completeDebuffFromCatalogue(effect, key);
    // Asks for an earlier debuff, which is why it comes before this one is stored. The injury
    // takes the whole path on its own and can be resisted or renewed. It also comes before the
    // immunity check, so it can land even if the flame itself is then turned away.
    if (key == u"cosmic_flame" && !dataDebuff.empty())
        addDebuff(cosmicFlameInjury());
    if (const QString immunity = debuffImmunity(bearer, key); !immunity.isEmpty())
        return bearer.fight.showEffectInfo(bearer.place, immunity);
    if (key == u"parasite")
        noteParasiteCaster(effect, bearer.fight.attacker_model);
    // Placed after the immunity check, so a poison that was turned away doesn't get here.
    if (row.has(Trait::Poisons) || key == u"poison_attacker")
        getChanceToInflictChaosByTalent(bearer);

    // As with buffs, a renewal leaves the maxima alone; cutting them again would add to the loss.
    if (!replaceEffect(dataDebuff, effect)) {
        dataDebuff.push_back(cloneEffect(effect));
        cutMaxima(bearer, effect);
    }
    showEffectAdded(bearer, effect);
}

void EffectsManager::addEffect(Type type, const QString& key, const QString& name, int amount, const QString& calcType,
                               int duration)
{
    // Built as a full record and sent through addBuff or addDebuff, so that an effect made in code
    // meets the same refusals, merging and display as one from the data.
    const Effect effect = Effect::of({{"effect", key},
                                      {"effect_name", name},
                                      {"amount", amount},
                                      {"calc_type", calcType},
                                      {"duration", duration},
                                      {"chance", 100},
                                      {"type", type == Type::Buff ? "Buff" : "Debuff"}});
    if (type == Type::Buff)
        addBuff(effect);
    else
        addDebuff(effect);
}

} // namespace combat
