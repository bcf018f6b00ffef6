#pragma once

#include "legacy/client/graphic/ItemMovie.h"
#include "legacy/client/graphic/SkinPiece.h"

namespace legacy {

// One limb in its clothes.
class BodyPart : public SkinPiece {
public:
    // `skinColor` is the one in which the graphic will come. Without one, the part is never painted.
    explicit BodyPart(const QString& name, int skinColor = asDrawn) : name(name), skinColor(skinColor) {}

    void setSwf(const LoadedMovie& movie);
    void setColor(int color) override; // nothing, before the graphic has come

private:
    const QString name;
    const int skinColor;
};

// A set of clothes, for boys (0) or for girls. There is one for each id and gender.
class A_BodySet : public ItemMovie {
public:
    A_BodySet(Context& context, const QString& setId, int gender);

    const QString setId;

    std::shared_ptr<BodyPart> getPart(const QString& name, int skinColor = SkinPiece::asDrawn);
    Clip getIcon() { return getItem(displayIconList, loadingMc(), "icon"); }
};

} // namespace legacy
