#include "legacy/client/battle/Mission135.h"

#include "legacy/client/missions/Mission.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

constexpr int elements = 5;

std::shared_ptr<ElementalMission> Mission135::mission() const
{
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
    const int period = int(rules->NoofTurnChange) - missing * int(rules->NoofTurnChangeBG_Modifier);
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
    const int current = background.currentLabel().section("bg_", 1, 1).toInt();
    const int drawn = NumberUtil::randomInt(1, elements);
    return drawn == current ? drawn % elements + 1 : drawn;
}

// One of them gets the background's element, the others any that neither the background nor the one before them has.
void Mission135::Mission135_SetElementalMan(int background, const std::vector<FighterPtr>& enemies)
{
    const int living = int(enemies.size());
    if (living == 0)
        return;
    const int kin = NumberUtil::randomInt(0, living - 1);
    int previous = 0;
    for (int place = 0; place < living; ++place) {
        int element = background;
        if (place != kin) {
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
    static constexpr const char* attributes[elements] = {Key::FIRE, Key::WIND, Key::LIGHTNING, Key::EARTH, Key::WATER};
    // By the enemy's element: its attributes, as "N"ormal, "S"econd, mi"n"imum and "X", the maximum; the same on a
    // background of its own; and the background that weakens it.
    static constexpr struct {
        const char *usual, *atHome;
        int weakenedBy;
    } rows[elements] = {
        {"NnSSn", "XSNSS", 5}, {"nNnnS", "SXSSN", 1}, {"nSNnn", "SNXNN", 4},
        {"SnnNn", "NSSXS", 2}, {"nnnSN", "SSSNX", 3},
    };
    const auto rules = mission();
    const bool isKnown = element >= 1 && element <= elements;
    const bool isAtHome = isKnown && element == background;
    const bool isWeak = isKnown && !isAtHome && rows[element - 1].weakenedBy == background;

    const QString points = !isKnown   ? "NNNNN"
                           : isWeak   ? "nnnnn"
                           : isAtHome ? rows[element - 1].atHome
                                      : rows[element - 1].usual;
    for (int place = 0; place < elements; ++place)
        enemy->updateData(attributes[place], points[place] == 'X'   ? rules->MaxAttribute
                                             : points[place] == 'N' ? rules->NormalAttribute
                                             : points[place] == 'S' ? rules->SecondAttribute
                                                                    : rules->MinAttribute);
    enemy->setElemental(isKnown ? background : 1);
    enemy->setElemental_Mode(isKnown ? element : 1);

    const ElementalMission::Damage damage = isAtHome ? rules->Super : isWeak ? rules->Weaken : rules->Normal;
    const ElementalMission::Damage factor = living == 1   ? rules->Enemy_1
                                            : living == 2 ? rules->Enemy_2
                                                          : ElementalMission::Damage{1, 1};
    enemy->setDealDamageModifier(unsigned(roundHalfUp(damage.deal * factor.deal)));
    enemy->setSufferDamageModifier(unsigned(roundHalfUp(damage.suffer * factor.suffer)));
}

} // namespace legacy
