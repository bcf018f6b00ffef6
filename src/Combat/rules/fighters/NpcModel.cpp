#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat {

namespace {

// Effects draw among this many cooldowns, however few attacks there are.
constexpr int npcCooldowns = 7;
constexpr int npcDraws = 200;

} // namespace

NpcModel::NpcModel(Fight& fight, Place place, const QString& id)
    : Creature(fight, Kind::Npc, place, id, fight.tables.NpcInfo.getCopy(id))
{
    curr_skill_cooldowns.resize(std::max(npcCooldowns, attacks().size()));
}

// Any attack that is ready; else -1. Should the dice never find one, it is the first.
int NpcModel::chooseAttack()
{
    const int count = attacks().size();
    int first = 0;
    while (first < count && !isReady(first))
        ++first;
    if (first == count)
        return -1;

    for (int draws = 0; draws < npcDraws; ++draws)
        if (const int index = fight.dice.indexIn(count); isReady(index))
            return index;
    return first;
}

// Its damage grows with the level of whom it strikes, not with its own.
void NpcModel::getAttack()
{
    countCooldownsDown();
    const int index = chooseAttack();
    if (index < 0)
        return fight.startRun();

    const Value attack = takeAttack(index);
    chooseDefender();
    const bool isSelfTargeted = attack["dmg"].toNumber() == 0;
    if (!fight.defender_model || (!isSelfTargeted && targetIsSleeping()))
        return fight.startRun();
    strike(attack, levelFactor(fight.defender_model->getLevel()), isSelfTargeted);
}

} // namespace combat
