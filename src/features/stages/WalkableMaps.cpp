#include "features/stages/WalkableMaps.h"

#include "app/kit/Frames.h"
#include "app/kit/PlayerArt.h"

WalkableMaps::WalkableMaps(Screen& screen, const Clip& panelMC)
    : ScreenPart(screen), panelMC(panelMC), player_mc(createPlayerMc(main))
{
}

void WalkableMaps::add(int number, Map map)
{
    maps[number] = std::move(map);
    scope.on(panelMC.numbered("Map_", number), Event::Click, [this](Event& tap) { onGotoPos(tap.stagePoint); });
}

WalkableMaps::Spot WalkableMaps::exitTo(int number, const QString& element, std::function<bool()> isOpen)
{
    const auto leave = [this, number, element] {
        leftBy[current] = element;
        initMap(number);
    };
    return {element, leave, std::move(isOpen)};
}

void WalkableMaps::initMap(int number)
{
    current = number;
    hideMaps();
    map_mc()["char_mc"].add(player_mc->clip);
    face(1);
    showMap();
    if (const Main::Action& entered = maps.at(number).entered)
        entered();
}

void WalkableMaps::hideMaps()
{
    stand();
    for (const auto& [number, map] : maps)
        panelMC.numbered("Map_", number).hide();
}

void WalkableMaps::showMap()
{
    map_mc().show();
    for (const Spot& spot : maps.at(current).spots)
        gotoLabel(map_mc()[spot.element], !spot.isOpen || spot.isOpen() ? "open" : "shut");
}

// A tap on a wall or the sky leads to the nearest place on the ground.
void WalkableMaps::onGotoPos(QPointF stagePoint)
{
    const QPointF tapped = map_mc().fromStage(stagePoint);
    const QRectF ground = map_mc()["ground"].boundsIn(map_mc());
    clickPoint = {std::clamp(tapped.x(), ground.left(), ground.right()),
                  std::clamp(tapped.y(), ground.top(), ground.bottom())};
    if (walk.isActive())
        return;
    player_mc->clip.gotoAndPlay("run");
    walk = scope.eachFrame([this] { onCharMove(); });
}

// The last step is a whole one, too.
void WalkableMaps::onCharMove()
{
    const Map& map = maps.at(current);
    const Clip holder = map_mc()["char_mc"];
    const QPointF way = clickPoint - holder.position();
    const double angle = std::atan2(way.y(), way.x());
    face(way.x());
    holder.moveTo(holder.x() + map.step * std::cos(angle), holder.y() + map.step * std::sin(angle));

    const auto spot = std::ranges::find_if(map.spots, std::bind_front(&WalkableMaps::isTouching, this));
    if (spot != map.spots.end()) {
        stand();
        spot->touched();
    } else if (std::abs(way.x()) < map.step && std::abs(way.y()) < map.step) {
        stand();
    }
}

// One step seldom clears the exit by which the map was left, so that one takes only those who are bound for it.
bool WalkableMaps::isTouching(const Spot& spot) const
{
    const Clip map = map_mc(), holder = map["char_mc"], element = map[spot.element];
    if (!holder.overlaps(element) || (spot.isOpen && !spot.isOpen()))
        return false;
    const auto exit = leftBy.find(current);
    return exit == leftBy.end() || exit->second != spot.element ||
           holder.boundsIn(map).translated(clickPoint - holder.position()).intersects(element.boundsIn(map));
}

// The figure is drawn facing left.
void WalkableMaps::face(double towardsX) const
{
    const Clip figure = player_mc->clip;
    figure.setScaleX(towardsX < 0 ? std::abs(figure.scaleX()) : -std::abs(figure.scaleX()));
}

void WalkableMaps::stand()
{
    walk.stop();
    player_mc->clip.gotoAndStop("stand");
}
