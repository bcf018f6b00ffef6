/*
 * Walks one figure over numbered maps and reports what it touches. A tap goes to onGotoPos, which
 * sets `clickPoint` to the nearest allowed place and starts the walk; onCharMove then takes one
 * step a frame until a spot is touched or the point is reached. `current` decides which map
 * map_mc() answers, so the methods that work on holders and spots apply to the map entered last.
 * Maps have to be added before initMap enters them.
 */
#include "features/stages/WalkableMaps.h"

#include "Storage/Character.h"
#include "app/kit/Frames.h"
#include "app/kit/GF.h"
#include "app/kit/PlayerArt.h"

namespace {

// The nearest place where feet may go, so that a tap on a wall or the sky leads somewhere.
QPointF nearestOn(const Clip& ground, const Clip& map, QPointF tapped)
{
    // Ground without children is itself the only rectangle.
    std::vector<Clip> parts = ground.children();
    if (parts.empty())
        parts.push_back(ground);
    // A tap inside a part stays as it is, at distance 0, so that part wins. For a part from 0 to
    // 100 across, a tap at x 130 becomes 100.
    const auto within = [&](const Clip& part) {
        const QRectF bounds = part.boundsIn(map);
        return QPointF(std::clamp(tapped.x(), bounds.left(), bounds.right()),
                       std::clamp(tapped.y(), bounds.top(), bounds.bottom()));
    };
    const auto distance = [&](const Clip& part) { return QLineF(tapped, within(part)).length(); };
    return within(*std::ranges::min_element(parts, {}, distance));
}

// Figures are drawn facing left.
void turn(const Clip& figure, bool toTheRight)
{
    // The size is taken without its sign, so turning twice to the same side doesn't flip the
    // figure back.
    figure.setScaleX(toTheRight ? -std::abs(figure.scaleX()) : std::abs(figure.scaleX()));
}

} // namespace

WalkableMaps::WalkableMaps(Screen& screen, const Clip& panelMC)
    : ScreenPart(screen), panelMC(panelMC), player_mc(createPlayerMc(main))
{
}

void WalkableMaps::add(int number, Map map)
{
    // `touchedLast` keeps the addresses of spots in here, so a map mustn't be added again under
    // its number once it has been walked on.
    maps[number] = std::move(map);
    scope.on(panelMC.numbered("Map_", number), Event::Click, [this](Event& tap) { onGotoPos(tap.stagePoint); });
}

WalkableMaps::Spot WalkableMaps::exitTo(int number, const QString& element, std::function<bool()> isOpen)
{
    return {.element = element, .touched = [this, number] { initMap(number); }, .isOpen = std::move(isOpen)};
}

void WalkableMaps::getEnemy(const QString& id, const QString& holder)
{
    const Clip place = map_mc()[holder];
    if (id == Character.fighterId()) {
        // The double takes the place of whatever the holder had, so calling this again doesn't
        // pile up figures.
        GF::removeAllChild(place);
        place.add(createPlayerMc(main)->clip).gotoAndStop("stand");
        return;
    }
    icons.loadIconSWF("enemy", id, place, id);
    place.add(main.create("UnseenEnemy"));
}

// Its figure may be yet to arrive.
void WalkableMaps::removeEnemy(const QString& holder)
{
    GF::removeAllChild(map_mc()[holder]);
    map_mc()[holder].hide();
}

// The clip itself stays, with its timeline, its masks and a figure that may be yet to arrive.
Clip WalkableMaps::callOut(const QString& holder)
{
    const Clip person = map_mc()[holder];
    // The empty clip takes over the person's name, depth and matrix, so later calls with this
    // holder's name find it and not the person. The person loses the name for the same reason.
    const Clip vacant = map_mc().addAt(Clip::container(holder), map_mc().indexOf(person));
    vacant.setMatrix(person.matrix());
    vacant.hide();
    person.setName({});
    return person;
}

void WalkableMaps::initMap(int number)
{
    // Set first, because map_mc() and showMap go by it. `entered` comes last, when the map is
    // visible and the figure stands on it, so it may start a battle or move on to another map.
    current = number;
    hideMaps();
    map_mc()["char_mc"].add(player_mc->clip);
    turn(player_mc->clip, true);
    showMap();
    if (const Main::Action& entered = maps.at(number).entered)
        entered();
}

void WalkableMaps::hideMaps()
{
    // A walk left running would go on moving the figure, and could touch a spot, while the maps
    // are hidden.
    stand();
    for (const auto& [number, map] : maps)
        panelMC.numbered("Map_", number).hide();
}

void WalkableMaps::showMap()
{
    map_mc().show();
    // The conditions are asked anew at each showing, so an exit that a battle has opened shows
    // "open" when the map comes back.
    for (const Spot& spot : maps.at(current).spots)
        if (!spot.element.isEmpty())
            gotoLabel(map_mc()[spot.element], !spot.isOpen || spot.isOpen() ? "open" : "shut");
}

void WalkableMaps::onGotoPos(QPointF stagePoint)
{
    clickPoint = nearestOn(map_mc()["ground"], map_mc(), map_mc().fromStage(stagePoint));
    // A tap during a walk only changes the target, which onCharMove reads anew each frame; a
    // second walk would double the speed.
    if (walk.isActive())
        return;
    player_mc->clip.gotoAndPlay("run");
    walk = scope.eachFrame([this] { onCharMove(); });
}

// What was touched last on a map takes only those who are bound for it: nobody is thrown back through the exit by which
// they have just returned.
void WalkableMaps::onCharMove()
{
    const Map& map = maps.at(current);
    const Clip holder = map_mc()["char_mc"];
    const QPointF from = holder.position(), way = clickPoint - from;
    const double angle = std::atan2(way.y(), way.x());
    turn(player_mc->clip, way.x() >= 0);
    // A step has the same length in every direction: from (0, 0) towards (30, 40) a step of 10
    // leads to (6, 8).
    const QPointF to = from + map.gait.step * QPointF(std::cos(angle), std::sin(angle));
    holder.moveTo(to.x(), to.y());

    const auto isReached = [&](const Spot& spot) {
        // A closed spot without `barred` is passed over, so the search can still find another one
        // behind it.
        const bool answers = !spot.isOpen || spot.isOpen() || spot.barred;
        return answers && isTouching(spot, to) && (touchedLast[current] != &spot || isTouching(spot, clickPoint));
    };
    if (const auto spot = std::ranges::find_if(map.spots, isReached); spot != map.spots.end()) {
        // Noted before the action runs, since an exit's action changes `current` and the note
        // would land on the wrong map.
        touchedLast[current] = &*spot;
        stand();
        const Main::Action& act = !spot->isOpen || spot->isOpen() ? spot->touched : spot->barred;
        act();
        return;
    }
    // Measured from before the step, along the longer axis. With step and reach at 10, a point 25
    // to the right ends the walk on the third step, at 30, or exactly at 25 if the gait snaps. A
    // reach of less than half a step could have the figure stride to and fro over the point.
    const double left = std::max(std::abs(way.x()), std::abs(way.y()));
    if (map.gait.snaps ? left > map.gait.reach : left >= map.gait.reach)
        return;
    if (map.gait.snaps)
        holder.moveTo(clickPoint.x(), clickPoint.y());
    stand();
}

// Whether a figure at that place would touch it.
bool WalkableMaps::isTouching(const Spot& spot, QPointF feet) const
{
    if (!spot.region.isNull())
        return spot.region.contains(feet);
    const Clip map = map_mc(), holder = map["char_mc"], element = map[spot.element];
    // The figure's bounds are shifted to where its feet would be, so the same test serves for the
    // step just taken and for the tapped point that lies ahead.
    return element.isVisible() &&
           holder.boundsIn(map).translated(feet - holder.position()).intersects(element.boundsIn(map));
}

// Called when no walk is running, too, as when the first map is entered.
void WalkableMaps::stand()
{
    walk.stop();
    player_mc->clip.gotoAndStop("stand");
}
