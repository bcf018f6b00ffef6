/*
 * Turns the state of a duel into the records that clients are sent. deedOf joins the stats and the
 * overlays into the event of one deed, while cooldownsOf and recordOf describe a fighter's skills
 * and the whole fighter. deedOf takes the texts out of the duel, so a second call for the same
 * deed would lack them.
 */
#include "server/services/pvp/judge/Sight.h"

#include "Combat/rules/effects/Words.h"
#include "server/services/pvp/judge/ActionBar.h"

namespace server::judge {

using namespace combat;

Value statsOf(CharacterModel& fighter)
{
    const HealthManager& pools = fighter.health_manager;
    // Agility goes out as 0 at the least, the same floor that Race::setAgility keeps.
    return Value::record({{"hp", pools.current_hp},
                          {"maxHp", pools.getMaxHP()},
                          {"cp", pools.current_cp},
                          {"maxCp", pools.max_cp},
                          {"sp", pools.current_sp},
                          {"maxSp", pools.max_sp},
                          {"agility", std::max(0, cut(fighter.getAgility()))}});
}

Value cooldownsOf(CharacterModel& fighter)
{
    const ActionsManager& actions = fighter.actions_manager;
    Value cooldowns = Value::record();
    for (const auto& skill : barOf(fighter)) {
        const int left = actions.shownCooldown(*skill);
        // A skill with 2 turns left goes out as 2, dimmed or not; only one with 0 left that is
        // dimmed for another reason becomes -1.
        cooldowns.set(skill->id, Value::record({{"cd", left == 0 && actions.isDimmed(*skill) ? -1 : left},
                                                {"cost", costOf(fighter, *skill)}}));
    }
    return cooldowns;
}

Value overlaysOf(const std::vector<Duel::Text>& texts)
{
    Value overlays = Value::list();
    for (const Duel::Text& text : texts) {
        const Words words = wordsOf(text.text);
        Value overlay = Value::record({{"id", text.over}, {"txt", words.text}});
        // For healing the text is itself the number: "120" gives an amount of 120.
        if (words.isHealing)
            overlay.set("icon", "h").set("amount", words.text.toDouble());
        // A colour from the words goes first. Otherwise isBuff decides, where false still means a
        // colour, the debuff's; only a text with neither goes without.
        if (words.color || text.isBuff)
            overlay.set("color", words.color.value_or(text.isBuff == true ? buffGreen : debuffRed));
        overlays.push(overlay);
    }
    return overlays;
}

Value deedOf(Duel& duel, int otherId)
{
    const Duel::Deed& deed = duel.deed();
    Value payload = Value::record({{"id", deed.by}});
    // Leaves before any texts are taken, so they stay in the duel for a later call.
    if (deed.kind == u"dodge")
        return payload;

    // An attack takes the texts over both fighters. A charge or a scroll takes only those over its
    // doer, and the others stay until they are asked for.
    const bool isAttack = deed.kind == u"weapon" || deed.kind == u"skill";
    const Value own = statsOf(duel.fighter(deed.by)), other = statsOf(duel.other(deed.by));
    payload.set("stat", own)
        .set("stats",
             {Value::record({{"id", deed.by}, {"stat", own}}), Value::record({{"id", otherId}, {"stat", other}})})
        .set("overlays", overlaysOf(duel.takeTexts(isAttack ? std::nullopt : std::optional(deed.by))));
    // A dodge also lists the other one as a target, with dodged true. Targets are empty only if
    // the deed caused no reaction at all.
    if (isAttack)
        payload.set("action", deed.kind)
            .set("targets", deed.reaction.isEmpty() ? Value::list() : Value::list({otherId}))
            .set("dodged", deed.reaction == u"dodge");
    if (deed.kind == u"skill")
        payload.set("skillId", deed.skillId).set("copySkill", !deed.isOnBar);
    if (!deed.skillName.isEmpty())
        payload.set("skillName", deed.skillName);
    return payload;
}

Value recordOf(CharacterModel& fighter, int scrolls)
{
    const CharacterManager& character = fighter.character_manager;
    const Value data = character.character["character_data"], sets = character.character["character_sets"];
    const Value points = character.character["character_points"];
    const ActionsManager& actions = fighter.actions_manager;

    Value record = Value::record({{"id", character.getID()},
                                  {"name", character.getName()},
                                  {"level", character.getLevel()},
                                  {"rank", character.getRank()},
                                  {"xp", data["character_xp"]},
                                  {"special_class", data["character_class"]},
                                  {"senjutsu", data["character_senjutsu"]},
                                  {"scrolls", scrolls},
                                  {"stat", statsOf(fighter)}});
    for (int slot = 1; slot <= 3; ++slot)
        record.set(QString("element_%1").arg(slot), character.getElementType(slot))
            .set(QString("talent_%1").arg(slot), character.getTalentType(slot));

    // Passive and active sage skills go into one list as "id:level", so level 3 ends in ":3". The
    // passive ones carry their level with them, while that of the others is looked up.
    QStringList sageSkills;
    for (const auto& [id, level] : actions.character_senjutsu_passive_skills_mc)
        sageSkills << QString("%1:%2").arg(id).arg(level);
    for (const auto& skill : actions.character_senjutsu_skills_mc)
        sageSkills << QString("%1:%2").arg(skill->id).arg(character.getSenjutsuLevel(skill->id));

    Value point = Value::record();
    // The keys of the source are spelled "atrrib_", as in "atrrib_wind", and must be read that
    // way; the client gets the bare name.
    for (const QString name : {"wind", "fire", "lightning", "water", "earth", "free"})
        point.set(name, points["atrrib_" + name].toInt());
    record.set("point", point);

    // Without animations of its own, a fighter gets an empty record.
    Value set = Value::record({{"animations", sets["anims"].orElse(Value::record())},
                               {"skills", sets["skills"]},
                               {"talents", character.character["character_inventory"]["char_talent_skills"]},
                               {"senjutsus", sageSkills}});
    for (const char* worn : {"weapon", "back_item", "clothing", "hairstyle", "face", "hair_color", "skin_color"})
        set.set(worn, sets[worn]);
    return record.set("set", set);
}

} // namespace server::judge
