/*
 * Keeps one marker clip per fighter and moves the markers along the bar. `fill` builds them and
 * must come before any run; `startATB` tells the battle client to begin, `tweenATB` plays the
 * distances it is given, and the end of that run is reported back as "action". The markers' x
 * positions are the state that carries over from run to run, until one of the resets puts them
 * back to 0.
 */
#include "legacy/client/battle/AgilityBar.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/objects/Character.h"

namespace legacy {

// ---- Who runs on it.

void AgilityBar::fill()
{
    // The keys are plain pointers that own nothing, so the old entries must go before the fighters
    // are entered again.
    atbDisplayObj.clear();
    battle.battleMc->clip["atbBar.holder"].removeChildren();
    const Clip marker = addMarker(player(), "main_char");
    marker.setY(-marker.height());
    addMarkers(battle.enemyArr, "enemy_");
    addMarkers(battle.partyArr, "party_");
    addMarkers(battle.petArr, "pet_");
}

// An enemy that is made of several has one marker on the bar.
void AgilityBar::addMarkers(const std::vector<FighterPtr>& fighters, const QString& prefix)
{
    for (size_t place = 0; place < fighters.size(); ++place)
        addMarker(fighters[place], prefix + QString::number(place), place == 0 || !fighters[place]->isMultiPart());
}

// The marker is remembered even if it is not put on the bar, so parts of a composed enemy can
// still be looked up.
Clip AgilityBar::addMarker(const FighterPtr& fighter, const QString& name, bool isOnBar)
{
    const Clip marker = fighter->getStaticFullBody();
    marker.setName(name);
    marker.setScaleX(-Data::BATTLE_ATB_CHAR_SCALE);
    marker.setScaleY(Data::BATTLE_ATB_CHAR_SCALE);
    atbDisplayObj[fighter.get()] = marker;
    if (isOnBar && marker)
        battle.battleMc->clip["atbBar.holder"].add(marker);
    fighter->resetCharMc();
    return marker;
}

// ---- How they run.

void AgilityBar::startATB()
{
    tell("start_atb");
}

void AgilityBar::tweenATB(double seconds, const Value& moves)
{
    // Drops the previous run, so that two runs do not pull at the same markers.
    tweenGroup.clear();
    std::vector<Move> running;
    // Each run starts from where the marker stands now. From 150 to 450, it is at 300 when half is
    // done.
    const auto run = [&](const Clip& marker, double to) { running.push_back({marker, marker.x(), to}); };
    bool hasSharedMoved = false;
    const auto move = [&](const FighterPtr& fighter, double to) {
        if (fighter->isMultiPart()) {
            // The parts share a marker, so the first entry among them moves it and later ones are
            // ignored.
            if (!std::exchange(hasSharedMoved, true))
                run(sharedMarker(), to);
        } else if (fighter->isDead) {
            // The dead do not run; their marker jumps to the start at once.
            markerOf(fighter).setX(0);
        } else {
            run(markerOf(fighter), to);
        }
    };

    for (const Value& entry : moves) {
        const int id = entry["charId"].toInt();
        const double to = entry["moveTo"].toNumber();
        if (const auto self = player(); self && self->getCharacterId() == id) {
            move(self, to);
            continue;
        }
        for (const auto* side : {&battle.enemyArr, &battle.partyArr, &battle.petArr})
            if (const FighterPtr fighter = Battle::withId(*side, id))
                move(fighter, to);
    }
    // Runs even when no marker moves, so the client still gets its "action" after the given time.
    tweenGroup.tween(
        0, 1, int(seconds * 1000), Ease::Linear,
        [running](double done) {
            for (const auto& [marker, from, to] : running)
                marker.setX(from + (to - from) * done);
        },
        [this] { tweenATBFinish(); });
}

// The marker of an enemy that is made of several.
Clip AgilityBar::sharedMarker() const
{
    // The part whose id ends in 1, such as 41, stands for the whole; otherwise the first enemy
    // does. There must be at least one enemy.
    FighterPtr runner = battle.enemyArr.front();
    for (const FighterPtr& enemy : battle.enemyArr)
        if (enemy->getCharacterId() % 10 == 1)
            runner = enemy;
    return markerOf(runner);
}

void AgilityBar::tweenATBFinish()
{
    tell("action");
}

void AgilityBar::tell(const char* state) const
{
    if (const auto self = player())
        battle.tellClient(state, {{"charId", self->getData(DBCharacterData::ID)}});
}

void AgilityBar::resetATBPosition()
{
    // A marker at 600 goes back to 0, while one at 599 keeps its progress.
    for (const Clip& marker : std::as_const(atbDisplayObj))
        if (marker.x() >= end)
            marker.setX(0);
}

void AgilityBar::backToStart()
{
    for (const Clip& marker : std::as_const(atbDisplayObj))
        marker.setX(0);
}

} // namespace legacy
