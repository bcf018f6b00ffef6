/*
 * Watches a playing clip frame by frame until it holds a child meant for a whole side, then puts
 * copies of that pattern's two parts on the side's other living fighters. The first pattern found
 * ends the watch, so one set of copies is made, and the destructor takes them off again.
 */
#include "Combat/field/SpreadEffect.h"

#include "Combat/Battle.h"
#include "Combat/rules/fighters/Fighter.h"

SpreadEffect::SpreadEffect(Battle& battle, const Clip& acted, combat::Place actor, std::function<int()> aimedSlot)
    : battle(battle)
{
    watching.eachFrame([=, this] {
        const combat::Team foes = combat::otherThan(actor.team);
        if (const Clip pattern = acted.find("onFoes"))
            spread(pattern, foes, {foes, aimedSlot()});
        else if (const Clip pattern = acted.find("onFriends"))
            spread(pattern, actor.team, actor);
    });
}

SpreadEffect::~SpreadEffect()
{
    for (const Clip& copy : copies)
        copy.removeFromParent();
}

void SpreadEffect::spread(const Clip& pattern, combat::Team side, combat::Place drawnOn)
{
    watching.clear();
    // The difference of two mapped points drops the offset and leaves the scale: (300, 200) and
    // (302, 202) give 2 by 2.
    const QPointF scale = pattern.toStage({1, 1}) - pattern.toStage({});
    for (const combat::Fighter* fighter : battle.fight().team(side)) {
        if (fighter->place == drawnOn || fighter->isDead())
            continue;
        const Clip holder = battle.getObjectHolder(fighter->place);
        const int figure = holder.indexOf(holder["charMc"]);
        // The front part goes in first, while the figure still has the index that was read.
        for (const auto& [part, depth] : {std::pair("front", figure + 1), {"behind", figure}}) {
            const Clip copy = copies.emplace_back(holder.addAt(pattern[part].another(), depth));
            copy.setName(part);
            copy.setMatrix(QTransform::fromScale(scale.x(), scale.y()));
            copy.setPointerEnabled(false);
            copy.gotoAndPlay(pattern[part].currentFrame());
        }
    }
}
