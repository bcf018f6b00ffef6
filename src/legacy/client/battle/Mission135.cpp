/*
 * Moves the mission's background to another element on certain rounds and fits the living enemies
 * to it. The special action checks mission and round, draws the next background and passes the
 * living on; each of them is then given an element, and from that its attributes and damage
 * modifiers. The strengths come from the mission's clip. No field holds the current element: it is
 * read back from the label at which the background stands.
 */
#include "legacy/client/battle/Mission135.h"

#include "legacy/client/missions/Mission.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

constexpr int elements = 5;

std::shared_ptr<ElementalMission> Mission135::mission() const
{
    // Callers never get null. With the default clip the period below is 0, so the background then
    // changes in round 0 only.
    const auto clip = std::dynamic_pointer_cast<ElementalMission>(the<Mission>().curMission);
    return clip ? clip : std::make_shared<ElementalMission>();
}

void Mission135::Mission135_SpecialAction()
{
    if (the<Mission>().curMissionID != "msn135" || !battle.battleMc)
        return;
    std::vector<FighterPtr> living;
    std::ranges::copy_if(battle.enemyArr, std::back_inserter(living),
                         [](const FighterPtr& enemy) { return !enemy->isDead; });
    constexpr int all = 3;
    const auto rules = mission();
    const int missing = std::abs(all - int(living.size()));
    // With NoofTurnChange 5, a modifier of 1 and two enemies living, one is missing and the period
    // is 4: rounds 4, 8 and 12 bring a change. The casts to int let the result go below zero,
    // where unsigned numbers would wrap to a huge period.
    const int period = int(rules->NoofTurnChange) - missing * int(rules->NoofTurnChangeBG_Modifier);
    // Round 0 passes whatever the period is. The test for a period of zero or less must stand
    // before the remainder, which would otherwise divide by zero.
    if (battle.round != 0 && (period <= 0 || battle.round % unsigned(period) != 0))
        return;

    const Clip background = battle.battleMc->clip["bgHolder.bg"];
    const int next = nextBackground(background);
    background.gotoAndPlay("bg_" + QString::number(next));
    Mission135_SetElementalMan(next, living);
}

// Never the one that is there.
int Mission135::nextBackground(const Clip& background) const
{
    // "bg_3" gives 3. A label without a number gives 0, which no draw equals, so any element may
    // follow.
    const int current = background.currentLabel().section("bg_", 1, 1).toInt();
    const int drawn = NumberUtil::randomInt(1, elements);
    // A draw of the current element moves on by one, and 5 goes round to 1. The following element
    // is therefore twice as likely as the others: from 3, both a 3 and a 4 lead to 4.
    return drawn == current ? drawn % elements + 1 : drawn;
}

// One of them gets the background's element, the others any that neither the background nor the one before them has.
void Mission135::Mission135_SetElementalMan(int background, const std::vector<FighterPtr>& enemies)
{
    const int living = int(enemies.size());
    // Without this, the draw below would be asked for a number from 0 to -1.
    if (living == 0)
        return;
    const int kin = NumberUtil::randomInt(0, living - 1);
    // Equal to no element, so the first enemy is bound only by the background.
    int previous = 0;
    for (int place = 0; place < living; ++place) {
        int element = background;
        if (place != kin) {
            // `element` starts as the background, so at least one draw is made. At most two of the
            // five values are barred, so one can always be found. The enemy that shares the
            // background's element leaves `previous` alone, and its two neighbours still differ
            // from each other.
            while (element == background || element == previous)
                element = NumberUtil::randomInt(1, elements);
            previous = element;
        }
        Mission135_SetElementalMan_attribute(background, enemies[size_t(place)], element, living);
    }
}

void Mission135::Mission135_SetElementalMan_attribute(int background, const FighterPtr& enemy, int element, int living)
{
    using Key = DBCharacterData;
    // The order is that of the elements 1 to 5, and the columns of the table below follow it.
    static constexpr const char* attributes[elements] = {Key::FIRE, Key::WIND, Key::LIGHTNING, Key::EARTH, Key::WATER};
    // By the enemy's element: how strong it is in each, on most backgrounds and on its own, and which one weakens it.
    enum Strength { Min, Second, Normal, Max };
    // Element 1 has row 0. On background 1 it gets Max fire, Normal lightning and Second in the
    // rest; on background 5, which weakens it, the row's strengths are passed over and all five
    // are Min.
    static constexpr struct {
        Strength usual[elements], atHome[elements];
        int weakenedBy;
    } rows[elements] = {
        {{Normal, Min, Second, Second, Min}, {Max, Second, Normal, Second, Second}, 5},
        {{Min, Normal, Min, Min, Second}, {Second, Max, Second, Second, Normal}, 1},
        {{Min, Second, Normal, Min, Min}, {Second, Normal, Max, Normal, Normal}, 4},
        {{Second, Min, Min, Normal, Min}, {Normal, Second, Second, Max, Second}, 2},
        {{Min, Min, Min, Second, Normal}, {Second, Second, Second, Normal, Max}, 3},
    };
    const auto rules = mission();
    // Indexed by Strength, so the order must match that enum.
    const unsigned points[] = {rules->MinAttribute, rules->SecondAttribute, rules->NormalAttribute,
                               rules->MaxAttribute};
    // An element outside 1 to 5 has no row: all attributes become Normal, both elemental settings
    // 1, and the damage modifiers the normal ones.
    const auto* row = element >= 1 && element <= elements ? &rows[element - 1] : nullptr;
    const bool isAtHome = row && element == background;
    const bool isWeak = row && row->weakenedBy == background;
    for (int place = 0; place < elements; ++place)
        enemy->updateData(attributes[place], points[!row       ? Normal
                                                    : isWeak   ? Min
                                                    : isAtHome ? row->atHome[place]
                                                               : row->usual[place]]);
    // The first takes the background's element, the second the enemy's own.
    enemy->setElemental(row ? background : 1);
    enemy->setElemental_Mode(row ? element : 1);

    struct Damage {
        double deal, suffer;
    };
    const Damage damage = isAtHome ? Damage{rules->SuperDealDamageModifier, rules->SuperSufferDamageModifier}
                          : isWeak ? Damage{rules->WeakenDealDamageModifier, rules->WeakenSufferDamageModifier}
                                   : Damage{rules->NormalDealDamageModifier, rules->NormalSufferDamageModifier};
    // Three or more living enemies leave the modifiers as they are.
    const Damage factor = living == 1   ? Damage{rules->EnemyDealDamageModifier_1, rules->EnemySufferDamageModifier_1}
                          : living == 2 ? Damage{rules->EnemyDealDamageModifier_2, rules->EnemySufferDamageModifier_2}
                                        : Damage{1, 1};
    // The product is rounded only at the end: 150 percent with a factor of 1.25 is 187.5 and
    // becomes 188.
    enemy->setDealDamageModifier(unsigned(roundHalfUp(damage.deal * factor.deal)));
    enemy->setSufferDamageModifier(unsigned(roundHalfUp(damage.suffer * factor.suffer)));
}

} // namespace legacy
