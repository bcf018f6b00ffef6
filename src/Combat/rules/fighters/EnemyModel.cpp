/*
 * Plays an enemy's turn and adjusts its stats. A turn first counts the cooldowns down and lets
 * runEnemyTurn act; if that doesn't use the turn, attacks are drawn until one is ready and its
 * target may be struck, or the retries run out. The draw goes through several rules, of which a
 * later one replaces the index of an earlier one. What the rules remember, the attacks used in
 * this cycle and the follow-up that a combo wants, lasts from turn to turn and changes with each
 * draw, even one that doesn't lead to a blow.
 */
#include "Combat/rules/ai/EnemyTurn.h"
#include "Combat/rules/fighters/Creature.h"

namespace combat {

namespace {

constexpr int enemyRetries = 15;

// The jounin exam's changing boss has three attacks for each of these.
constexpr Key changingBoss = u"ene_98";
constexpr Key stage_element_list[] = {u"wind", u"fire", u"thunder", u"earth", u"water"};

// An element that isn't in the list, such as an empty mode, gets place 0, the same as the first.
int placeOfElement(Key element)
{
    const auto found = std::ranges::find(stage_element_list, element);
    return found == std::end(stage_element_list) ? 0 : int(found - stage_element_list);
}

} // namespace

// The base is built first, so attacks() can already be read here. Both lists keep the attacks'
// indices, and every attack starts ready and unused.
EnemyModel::EnemyModel(Fight& fight, Place place, const QString& id, const Value& record)
    : Creature(fight, Kind::Enemy, place, id, record), used_skill_order(attacks().size())
{
    curr_skill_cooldowns.resize(attacks().size());
}

bool EnemyModel::setModes(const QString& stageElement, const QString& ownElement)
{
    // The modes and cooldowns change even for a dead enemy; only the Field's part is left out.
    stage_mode = stageElement;
    mode = ownElement;
    std::ranges::fill(curr_skill_cooldowns, 0);
    if (isDead())
        return false;
    fight.field.playModeChange(*this);
    return true;
}

// ---- Stats.

// The changing boss is stronger on the stage of its own element.
int EnemyModel::stageBonus(Key element, int bonus) const
{
    // The bonus needs both modes to match: a boss of fire on a stage of wind gets nothing.
    return player_identification == changingBoss && mode == element && stage_mode == element ? bonus : 0;
}

double EnemyModel::getAgility()
{
    // Effects can't push agility below a quarter of the record's value: with 80 in the record it
    // stays at 20 or more.
    return std::max(withEffects("enemy_agility", Stat::Agility), roundOf(Creature::getAgility() * 25 / 100));
}

int EnemyModel::getDodgeRate()
{
    return cut(double(Creature::getDodgeRate()) + stageBonus(u"wind", 40));
}

int EnemyModel::getCriticalChance()
{
    return cut(double(Creature::getCriticalChance()) + stageBonus(u"thunder", 40));
}

int EnemyModel::getCombustionChance()
{
    return cut(double(Creature::getCombustionChance()) + stageBonus(u"fire", 50));
}

int EnemyModel::getReactiveForce()
{
    return withEffects("enemy_reactive", Stat::Reactive);
}

// ---- Its turn.

void EnemyModel::getAttack()
{
    // The rules below read the first attack and draw from the list, so an enemy without attacks
    // has to pass its turn here.
    if (curr_skill_cooldowns.empty())
        return fight.startRun();
    // Before the planned turn, so that it too sees the cooldowns of this turn.
    countCooldownsDown();
    if (runEnemyTurn(*this))
        return;

    // Attacks that are cooling down and targets that sleep use up the same retries.
    for (int retries = 0; retries <= enemyRetries; ++retries) {
        int index = chooseAttack();
        if (!isReady(index)) {
            if (retries < enemyRetries)
                continue;
            // On the last pass the first attack is taken even if it is still cooling down.
            index = 0;
        }
        const Value attack = takeAttack(index);
        chooseDefender();
        // An attack on itself goes ahead even if the chosen target sleeps.
        if (attack["is_self_skill"].toBool() || !targetIsSleeping())
            return applyAttack(attack);
        // takeAttack has already started the cooldown, so it is taken back for an attack that
        // wasn't made.
        curr_skill_cooldowns[index] = 0;
    }
    // Reached only if the last pass, too, met a sleeping target.
    fight.startRun();
}

void EnemyModel::applyAttack(const Value& attack)
{
    strike(attack, levelFactor(getLevel()), attack["is_self_skill"].toBool());
}

// Each rule overrides those before it.
int EnemyModel::chooseAttack()
{
    int index = findSkillByOrder();
    if (index < 0)
        index = fight.dice.indexIn(curr_skill_cooldowns.size());
    // A follow-up that isn't ready yet stays in next_skill for a later draw; one that is used is
    // cleared, so that it comes once.
    if (info["combo_skill"].toBool() && isReady(next_skill))
        index = std::exchange(next_skill, -1);
    // This looks at the attack chosen so far. A priority set may still replace the index below,
    // but the follow-up noted here remains.
    if (const Value followUp = attacks()[index]["next_skill"]; !followUp.isMissing())
        next_skill = followUp.orElse(-1).toInt();
    if (!info["priority"].isNone())
        index = getSkillByPrioritySet();
    if (player_identification == changingBoss)
        index = 3 * fight.dice.randomInt(0, placeOfElement(mode));
    return index;
}

// The first ready attack, by `order`, that hasn't had its turn in this cycle; else -1.
int EnemyModel::findSkillByOrder()
{
    const Value all = attacks();
    // The first attack decides for the whole record whether there is an order.
    if (all[0]["order"].isMissing())
        return -1;

    const int count = int(used_skill_order.size());
    // Once each attack has been picked, a new cycle starts.
    if (std::count(used_skill_order.begin(), used_skill_order.end(), true) == count)
        used_skill_order.assign(count, false);
    // Orders from 0 to count - 1 are matched, and equal ones go by index. With orders 1, 0, 1 the
    // picks are the indices 1, 0 and 2, if they are ready.
    for (int order = 0; order < count; ++order)
        for (int index = 0; index < count; ++index)
            if (!used_skill_order[index] && all[index]["order"].toInt() == order && isReady(index)) {
                // Marked when picked, not when struck, so an attack dropped over a sleeping target
                // has still had its turn.
                used_skill_order[index] = true;
                return index;
            }
    return -1;
}

// Any ready attack of the first set that has one; else the first attack. The sets count attacks from 1.
int EnemyModel::getSkillByPrioritySet()
{
    const Value sets = info["priority"];
    for (int set = 1; set <= sets.size(); ++set) {
        const Value numbers = sets[set];
        // A copy, from which each number drawn is removed. None is tried twice, and the loop ends
        // once the set is used up.
        std::vector<Value> left(numbers.begin(), numbers.end());
        while (!left.empty()) {
            const auto drawn = left.begin() + fight.dice.indexIn(left.size());
            // The number 3 means index 2. A number without an attack behind it fails isReady and
            // is passed over.
            if (const int index = cut(drawn->toNumber() - 1); isReady(index))
                return index;
            left.erase(drawn);
        }
    }
    // This one may be cooling down; getAttack checks it again.
    return 0;
}

} // namespace combat
