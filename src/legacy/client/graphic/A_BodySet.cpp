/*
 * Hands out the limbs of a set of clothes. getPart returns a part at once, and setSwf puts its
 * graphic in when the set's movie is there; if the movie can't be had, the part stays empty.
 */
#include "legacy/client/graphic/A_BodySet.h"

#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

void BodyPart::setSwf(const LoadedMovie& movie)
{
    graphic = movie.getAsset(name);
    if (!graphic) {
        Out::error("BodyPart", "BodyPart :: there is no " + name);
        return;
    }
    // Painting comes before adding, so the graphic enters the clip in its colour.
    setColor(skinColor);
    clip.add(graphic);
}

void BodyPart::setColor(int color)
{
    // The test is on the colour the part was made with, not on the new one.
    if (skinColor > 0)
        paintSkin(color);
}

A_BodySet::A_BodySet(Context& context, const QString& setId, int gender)
    : ItemMovie(
          context, "A_BodySet", setId,
          (gender == 0 ? context.the<GameTables>().BODY_SET_BOY : context.the<GameTables>().BODY_SET_GIRL)[setId]),
      setId(setId)
{
}

std::shared_ptr<BodyPart> A_BodySet::getPart(const QString& name, int skinColor)
{
    const auto part = std::make_shared<BodyPart>(name, skinColor);
    part->clip.setOwner(part);
    whenLoaded(displayList, [part](const LoadedMoviePtr& movie) {
        if (movie)
            part->setSwf(*movie);
    });
    return part;
}

} // namespace legacy
