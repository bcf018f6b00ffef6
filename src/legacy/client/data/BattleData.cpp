/*
 * Words what a hit did and what fades over a fighter. For a hit, the client's language picks a
 * column and the effect's type picks a row of a constant table; the placeholders in that cell are
 * then filled from the hit's record and written to one or both display fields. The fade text takes
 * another path: it reads numbered entries from the language library that the context supplies. The
 * tables never change, so calls do not depend on each other.
 */
#include "legacy/client/data/BattleData.h"

#include "legacy/client/Context.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/data/AppData.h"

namespace legacy {
namespace hitwords {

// [turns] that are left, the effect's [amount], and the [damage] of all hits.
struct Line {
    // The key that is matched against the whole type of the effect.
    BattleData::Text effect;
    bool tellsDamage; // in the other field
    const char *en, *es, *zh;
};
// A linear search takes the first match, so a key must stand here once; a second row for it would
// never be reached.
constexpr Line lines[] = {
    {BattleData::EFFECT_STUN, true, "Stun([turns] turns)", "Aturdir([turns] turns)", "暈眩([turns] 回合)"},
    {BattleData::EFFECT_SLEEP, false, "Sleep([turns] turns)", "Drmir([turns] turns)", "睡眠([turns] 回合)"},
    {BattleData::EFFECT_DAMAGE_REDUCTION, false, "Damage(-[amount]%)([turns] turns)", "Daño(-[amount]%)([turns] turns)",
     "傷害(-[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_DAMAGE_BONUS, false, "Damage(+[amount]%)([turns] turns)", "Daño(+[amount]%)([turns] turns)",
     "傷害(+[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_AGILITY_BONUS, false, "Agility(+[amount]%)([turns] turns)",
     "Agilidad(+[amount]%)([turns] turns)", "敏捷(+[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_DODGE_BONUS, false, "Dodge(+[amount]%)([turns] turns)", "Evadido(+[amount]%)([turns] turns)",
     "閃避率(+[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_PET_DODGE_BONUS, false, "Dodge(+[amount]%)([turns] turns)",
     "Evadido(+[amount]%)([turns] turns)", "閃避率(+[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_CRITICAL_CHANCE_BONUS, false, "Critical([amount]%)([turns] turns)",
     "Critico([amount]%)([turns] turns)", "暴擊率(+[amount]%)([turns] 回合)"},
    {BattleData::EFFECT_REGENERATE_CHAKRA, false, "Regenerate CP([amount]%)([turns] turns)",
     "Regenera CP([amount]%)([turns] turns)", "回復CP([amount]%)([turns] 回合)"},
    {BattleData::EFFECT_REGENERATE_HP, false, "Regenerate HP([amount]%)([turns] turns)",
     "Regenera HP([amount]%)([turns] turns)", "回復HP([amount]%)([turns] 回合)"},
    {BattleData::EFFECT_COMBUSTION, false, "Combustion +[damage]% damage ([turns] turns)",
     "Combustion +[damage]% daño ([turns] turns)", "燃燒(+[damage]% 傷害 ([turns] 回合)"},
    {BattleData::EFFECT_PURIFY, false, "Purify (remove all negative effect)", "Purificar (elimina el efecto negativo)",
     "淨化(除去所有負面狀態)"},
    {BattleData::EFFECT_REACTIVE_FORCE, false, "Reactive Force (return [damage]% damage) ([turns] turns)",
     "Reactiva la fuerza (return [damage]% daño) ([turns] turns)", "傷害反彈(反彈 [damage]% 傷害) ([turns] 回合)"},
    {BattleData::EFFECT_BLEEDING, true, "Bleeding([turns] turns)", "Sangrando(25%)([turns] turns)",
     "出血([turns] 回合)"},
    {BattleData::EFFECT_BURN, true, "Burning(3%)([turns] turns)", "Burning(3%)([turns] turns)",
     "灼傷(3%)([turns] 回合)"},
    {BattleData::EFFECT_BLIND, true, "Blind(70%)([turns] turns)", "Incendiar(70%)([turns] turns)",
     "致盲(70%)([turns] 回合)"},
    {BattleData::EFFECT_BUNDLE, true, "Restriction([turns] turns)", "Restriccion([turns] turns)", "束縛([turns] 回合)"},
    {BattleData::EFFECT_DRAIN_CHAKRA, true, "Drain CP(15%)", "Reduce CP(15%)", "吸收CP(15%)"},
    {BattleData::EFFECT_DRAIN_HP, true, "Drain HP(15%)", "Reduce HP(15%)", "吸收HP(15%)"},
    {BattleData::EFFECT_MERIDIANS_SEAL, true, "Restrict skills & charge", "Restrict skills & charge",
     "封脈:無法使用忍術及蓄力"},
};
// Used when no row matches: the effect reads as a dash, but the damage is still told. It stays
// outside the table so that its null key is never compared.
constexpr Line anyOther{nullptr, true, "-", "-", "-"};

// The pointer to member selects the column of Line, so one piece of code serves each language.
struct Language {
    const char *code, *damage;
    const char* Line::*text;
};
// A new language needs a row here and a member in Line with its text in each row.
constexpr Language languages[] = {
    {AppData::EN, "Damage: ", &Line::en}, {AppData::ES, "Daño: ", &Line::es}, {AppData::ZH, "傷害: ", &Line::zh}};

QString allHits(const Value& hit)
{
    // The record's damage is that of one hit: 120 with 3 hits gives 360. It is widened to 64 bits
    // before multiplying so that the product cannot overflow an int.
    const int hits = hit["skill_hit_num"].toInt();
    return hits >= 2 ? QString::number(qint64(hit["damage"].toInt()) * hits) : hit["damage"].toString();
}

} // namespace hitwords

void BattleData::displaySpecialText(const Value& hit, const Clip& effectField, const Clip& damageField)
{
    using namespace hitwords;
    const auto* language =
        std::ranges::find_if(languages, [](const Language& one) { return AppData::lang == one.code; });
    // In a language without a row, both fields keep what they show.
    if (language == std::end(languages))
        return;
    const Value effect = hit["effect"];
    // As a QString, the type is compared with the constants by its characters, not by address.
    const QString type = effect["type"].toString(), damage = allHits(hit);
    // Only Chinese has words for this effect, and they go to the damage field alone; elsewhere it
    // falls through to the dash.
    if (language->code == AppData::ZH && type == EFFECT_TRANSFORM)
        return damageField.setText("轉換: " + damage);

    const auto* found = std::ranges::find_if(lines, [&](const Line& line) { return type == line.effect; });
    const Line& line = found == std::end(lines) ? anyOther : *found;
    // The current turn is not counted: a duration of 3 is told as 2 turns. Replacing a placeholder
    // that a text lacks does nothing, so all three run for every row.
    effectField.setText(QString(line.*language->text)
                            .replace("[turns]", QString::number(effect["duration"].toInt() - 1))
                            .replace("[amount]", effect["amount"].toString())
                            .replace("[damage]", damage));
    // For rows such as sleep the damage field is not touched and keeps its earlier text.
    if (line.tellsDamage)
        damageField.setText(language->damage + damage);
}

QString BattleData::getFadeText(Context& context, const QString& effect)
{
    // Other keys return here, before the context is used.
    if (effect != EFFECT_REACTIVE_DEBUFF)
        return "";
    // Outside must already have its language library here, as the pointer is followed without a
    // check.
    const LanguageLibrary& words = *context.the<Outside>().language;
    return words.txt(906).toString() + ' ' + words.txt(647).toString();
}

} // namespace legacy
