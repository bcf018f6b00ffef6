/*
 * Builds two tables from the game data: the skills themselves and the effects that each applies.
 * Both map the file's fields by a list of names and defaults. Only the effect records need a
 * second step, `complete`, which works on the list that `build` has put in place. The id lists are
 * found by filtering the built skills.
 */
#include "Storage/SkillLibrary.h"

#include "Storage/tables/EffectDefaults.h"

namespace {

// Each entry gives the record's name, the file's name and the default. The entries from `skill_na`
// on name no default. `attack_hit_position` is read twice, under two names, and only the first has
// a default.
const std::vector<TableField> skillFields = {
    {"skill_id", "id", "null"},
    {"skill_type", "type", "0"},
    {"skill_name", "name", "null"},
    {"skill_level", "level", 1},
    {"skill_description", "description", ""},
    {"skill_damage", "damage", 0},
    {"skill_cp_cost", "cp_cost", 0},
    {"skill_cooldown", "cooldown", 0},
    {"skill_target", "target", "Single"},
    {"skill_premium", "premium", false},
    {"skill_buyable", "buyable", false},
    {"skill_buyable_clan", "buyable_clan", false},
    {"skill_price_gold", "price_gold", 0},
    {"skill_price_tokens", "price_tokens", 0},
    {"skill_hit_chance", "hit_chance", 0},
    {"skill_category", "category", 0},
    {"anims", "anims", Value::record()},
    {"attack_hit_position", "attack_hit_position", ""},
    {"skill_na", "na"},
    {"item_price_pvp", "item_price_pvp"},
    {"skill_price_prestige", "price_prestige"},
    {"skill_attack_hit_position", "attack_hit_position"},
    {"multi_hit", "multi_hit"},
    {"category", "category"},
    {"art", "art"}, // only our own worlds say how a skill is drawn
};

// The empty list as default gives `complete` a list to work on when the file names no effects.
const std::vector<TableField> effectFields = {
    {"skill_id", "skill_id", nullptr},
    {"skill_effect", "skill_effect", Value::list()},
};

} // namespace

Value SkillTable::build(const Value& fileRecord) const
{
    return buildRecord(skillFields, fileRecord);
}

QStringList SkillTable::getEncyIds(const Value& type) const
{
    // The type is compared as text, so the number 9 and the text "9" find the same skills. A skill
    // marked `skill_na` is left out, though `getSkillIds` does not filter it.
    return idsWhere([wanted = type.toString()](const QString&, const Value& skill) {
        return skill["skill_type"].toString() == wanted && !skill["skill_na"].toBool();
    });
}

QStringList SkillTable::getSkillByCategory(const Value& category) const
{
    return idsWith("skill_category", category.toString());
}

Value SkillEffectTable::build(const Value& fileRecord) const
{
    return buildRecord(effectFields, fileRecord);
}

void SkillEffectTable::complete(Value& record) const
{
    completeEffects(record["skill_effect"]);
}
