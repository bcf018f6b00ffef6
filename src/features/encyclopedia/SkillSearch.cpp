/*
 * Keeps the skill ids that answer to every word of a query, in the order given. Each skill is
 * first boiled down to one lower-case text and two flags, against which the words are then tested.
 */
#include "features/encyclopedia/SkillSearch.h"

#include "Storage/SkillLibrary.h"

namespace {

struct SearchedSkill {
    QString text; // in small letters
    bool hasBuff = false, hasDebuff = false;

    bool answersTo(const QString& word) const
    {
        if (word == "buff" || word == "buffs")
            return hasBuff;
        if (word == "debuff" || word == "debuffs")
            return hasDebuff;
        return text.contains(word);
    }
};

// Only a skill without effects is taken at its word.
SearchedSkill searchedSkillOf(const QString& id)
{
    const Value skill = SkillLibrary.getSkillInfo(id), effects = SkillBuffs.getSkillBuff(id)["skill_effect"];
    const QString description = skill["skill_description"].toString().toLower();
    SearchedSkill searched{skill["skill_name"].toString().toLower() + ' ' + description};
    if (effects.isEmpty()) {
        searched.hasDebuff = description.contains("debuff") || description.contains("negative");
        // "debuff" contains "buff", so it is cut out first: "applies a debuff" leaves no buff,
        // while "a buff and a debuff" sets both flags.
        searched.hasBuff = description.contains("positive") || QString(description).remove("debuff").contains("buff");
    }
    for (const Value& effect : effects) {
        const QString type = effect["type"].toString().toLower();
        searched.hasBuff |= type == "buff";
        // A debuff that falls on anyone but the enemy leaves the flag alone, though its name still
        // joins the text.
        searched.hasDebuff |= type == "debuff" && effect["target"].toString() == "enemy";
        searched.text +=
            (' ' + effect["effect"].toString().replace('_', ' ') + ' ' + effect["effect_name"].toString()).toLower();
    }
    return searched;
}

} // namespace

QStringList skillsMatching(const QStringList& ids, const QString& query)
{
    // An empty query splits into one empty word, which every text contains, so all ids come back.
    const QStringList words = query.toLower().simplified().split(' ');
    QStringList hits;
    for (const QString& id : ids)
        if (std::ranges::all_of(words, std::bind_front(&SearchedSkill::answersTo, searchedSkillOf(id))))
            hits << id;
    return hits;
}
