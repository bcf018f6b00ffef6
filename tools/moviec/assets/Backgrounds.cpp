// The pictures behind battles, from art/places/.
#include "moviec/assets/Generators.h"

namespace moviec {

// The battle widens its background by 100 pixels, which brings it back to the width in which it was drawn.
Members backgroundMembers(Workbench& bench, const Value& record)
{
    constexpr double widening = 100;
    const movie::ShapePtr place = shapeOf(bench.svg("places/" + record["art"]["place"].toString() + ".svg").root);
    const double width = place->bounds.width();
    const movie::SpritePtr picture = stack({still(place, QTransform::fromScale((width - widening) / width, 1))});
    return {{"BattleBG", picture}, {"BattleBG1", picture}, {"BattleBG2", picture}};
}

} // namespace moviec
