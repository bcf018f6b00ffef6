#include "app/kit/TryOnFigure.h"

#include "Storage/Character.h"

namespace {

constexpr struct Wearable {
    const char* prefix;
    QString Outfit::*piece;
} wearables[]{
    {"wpn_", &Outfit::weapon}, {"back_", &Outfit::back_item}, {"set_", &Outfit::set}, {"hair_", &Outfit::hair}};

void putInto(Outfit& outfit, const QString& id)
{
    for (const Wearable& kind : wearables)
        if (id.startsWith(kind.prefix))
            outfit.*kind.piece = id.section(':', 0, 0);
}

} // namespace

TryOnFigure::TryOnFigure(Screen& screen, const Clip& holder, Outfit outfit)
    : ScreenPart(screen), holder(holder), worn(std::move(outfit))
{
    if (Character.is_stickman)
        worn = {.hair_colors = worn.hair_colors, .skin_colors = worn.skin_colors};
    beginBare();
    clearPreview();
}

void TryOnFigure::beginBare()
{
    doll.removeFromParent();
    doll = holder.add(main.create("CharFigure"));
    dresser.emplace().useLoader(queue);
}

void TryOnFigure::tryOn(const QString& id)
{
    Outfit change;
    putInto(change, id);
    putInto(shown, id);
    dresser->fillOutfit(doll, change);
}

void TryOnFigure::wear(const QString& id)
{
    putInto(worn, id);
    tryOn(id);
}

// A piece is taken off by putting on the one that it replaced, so where there was none it takes a fresh figure.
void TryOnFigure::clearPreview()
{
    queue.clear();
    const auto replacedNothing = [this](const Wearable& kind) {
        return (worn.*kind.piece).isEmpty() && !(shown.*kind.piece).isEmpty();
    };
    if (std::ranges::any_of(wearables, replacedNothing))
        beginBare();
    shown = worn;
    dresser->fillOutfit(doll, worn);
}

void TryOnFigure::setHairColors(const QString& colors)
{
    worn.hair_colors = colors;
    dresser->setHairColors(colors);
    if (colors.contains("null")) // only fresh hair has the colours in which it was drawn
        dresser->fillOutfit(doll, {.hair = shown.hair});
}

void TryOnFigure::setSkinColors(const QString& colors)
{
    worn.skin_colors = colors;
    dresser->fillOutfit(doll, {.set = shown.set, .face = shown.face, .skin_colors = colors});
}
