/*
 * Finds the place in a sage skill tree that a key names and builds its record.
 * `getSenjutsuSkillDescriptions` checks the key and the range, and `recordOf` relies on that,
 * since it indexes the tree without a check of its own.
 */
#include "Storage/SenjutsuSkillDescriptions.h"

#include "Storage/tables/SageTrees.h"

namespace {

Value recordOf(const SageTree& tree, int place)
{
    const SageSkill& skill = tree.skills[place - 1];
    Value record = Value::record({{"id", skill.id},
                                  {"name", QString("Senjutsu: ") + skill.title},
                                  {"description", skill.description},
                                  {"order", place}});
    // Links are places counted from 1 like the keys, hence the subtraction; 0 means no link.
    const auto [first, second] = tree.links[place - 1];
    if (first > 0)
        record.set("link1", tree.skills[first - 1].id);
    if (second > 0)
        record.set("link2", tree.skills[second - 1].id);
    return record;
}

} // namespace

Value SageSkillTexts::getSenjutsuSkillDescriptions(const QString& key)
{
    const int place = key.section('_', -1).toInt();
    // The key is rebuilt from the number and compared whole, so "senjutsu_toad_skill_03" is
    // unknown although it reads as place 3.
    for (const SageTree& tree : sageTrees)
        if (key == QString("senjutsu_%1_skill_%2").arg(tree.type).arg(place) && place >= 1 &&
            place <= std::ssize(tree.skills))
            return recordOf(tree, place);
    return false;
}
