// A character's figure is drawn on its action base, and once more on each skill's clip. All of them are dressed alike.
#include "legacy/client/graphic/A_Face.h"
#include "legacy/client/items/Asset.h"
#include "legacy/client/items/GraphicController.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/utils/Assets.h"
#include "legacy/utils/GF.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace portraits {

// The layer is emptied before the graphic is checked, so a missing graphic leaves it bare instead
// of showing the old one. If either is missing, that is logged and the caller carries on.
void fill(const Clip& figure, const char* layerName, const Clip& graphic)
{
    const Clip layer = figure.find(layerName);
    layer.removeChildren();
    if (layer && graphic)
        layer.add(graphic);
    else
        Out::error("Character", QString("%1 has nothing for %2").arg(figure.className(), layerName));
}

} // namespace portraits

// The action base comes first if there is one; the clips of the five skill lists follow on
// request. The shared pointers keep the figures alive while a caller works through the result.
std::vector<std::shared_ptr<Moves>> Character::figures(bool all) const
{
    std::vector<std::shared_ptr<Moves>> found;
    if (actionBase)
        found.push_back(actionBase);
    if (all)
        for (const auto* clips : {&skillSwfArr, &bloodlineSwfArr, &senjutsuSwfArr, &secretSwfArr, &classSkillSwfArr})
            found.insert(found.end(), clips->begin(), clips->end());
    return found;
}

// A hairstyle may still be loading when this returns. The last call colours the hair that is there
// now, and showHair colours the loaded one when it arrives.
void Character::customizeCharacter()
{
    for (const auto& figure : figures())
        the<GraphicController>().setupFace(figure->clip, getFace(), getSkinColor());
    changeBodySet(getBodySet());
    changeHair(getHair());
    changeWeapon(getWeapon());
    changeBackItem(getBackItem());
    changeHairColor(getHairColor());
}

void Character::changeBodySet(const QString& id, bool all)
{
    for (const auto& figure : figures(all))
        the<GraphicController>().setupBodySet(figure->clip, id, getGender(), getSkinColor());
}

void Character::changeWeapon(const QString& id, bool all)
{
    for (const auto& figure : figures(all))
        the<GraphicController>().setupWeapon(figure->clip, id);
}

void Character::changeBackItem(const QString& id, bool all)
{
    for (const auto& figure : figures(all))
        showBackItem(figure->clip, id);
}

// An empty id means that nothing is worn, so whatever is on the back is taken off.
void Character::showBackItem(const Clip& figure, const QString& id) const
{
    if (id.isEmpty())
        the<GraphicController>().unSetupBackItem(figure);
    else
        the<GraphicController>().setupBackItem(figure, id);
}

// Recolours the figures but doesn't store the colour, so a later changeBodySet applies
// getSkinColor() again.
void Character::changeSkinColor(int color)
{
    for (const auto& figure : figures())
        the<GraphicController>().setSkinColor(figure->clip, color);
}

// ---- Hair

void Character::changeHairColor(const Value& colors)
{
    for (const auto& figure : figures())
        figure->changeHairColor(colors, isGirl());
}

// A registered hairstyle shows at once. Any other is loaded first; the figures keep their present
// hair until then, and also if loading fails.
void Character::changeHair(const QString& id, const Value& colors)
{
    if (the<ItemRegistry>().hasItem(id))
        return showHair(id, colors);
    const QString path = "swf/items/" + id + ".swf";
    // Holding alive keeps the character in existence until loading ends, since the callback uses
    // this.
    the<Movies>().loadSwf({path}, [=, this, alive = self()](const LoadedMovies& loaded) {
        const LoadedMoviePtr movie = loaded.value(path);
        if (!movie)
            return Out::error(getName(), "changeHair :: " + path + " can't be loaded");
        const auto hair = std::make_shared<Item>(id);
        hair->setSwf(movie);
        // Registered before it is shown, because showHair looks the item up by id. The next change
        // to this style then needs no loading.
        the<ItemRegistry>().setItem(hair);
        showHair(id, colors);
    });
}

void Character::showHair(const QString& id, const Value& colors)
{
    const ItemPtr hair = the<ItemRegistry>().getItem(id);
    for (const auto& figure : figures())
        figure->setupHair(hair, isGirl());
    // Colouring comes last so that it reaches the new hair. Without given colours the character's
    // own are used.
    changeHairColor(colors.isNone() ? getHairColor() : colors);
}

// ---- Copies

void Character::cloneCustomization(Moves& figure)
{
    // Dresses a figure that the caller passes in, without weapon or back item. Unlike changeHair
    // it loads nothing: the hair is whatever the registry holds now.
    GraphicController& graphics = the<GraphicController>();
    graphics.setupFace(figure.clip, getFace(), getSkinColor());
    figure.setupHair(the<ItemRegistry>().getItem(getHair()), isGirl());
    graphics.setupBodySet(figure.clip, getBodySet(), getGender(), getSkinColor());
    figure.changeHairColor(getHairColor(), isGirl());
}

void Character::cloneHead(const Clip& head)
{
    // Emptied for everybody, since only girls get it filled again below. Otherwise other
    // characters would keep what the clip came with.
    head.find("back_hair").removeChildren();
    portraits::fill(head, "face", the<Asset>().getFace(getFace(), getSkinColor())->clip);
    portraits::fill(head, "hair", tintedHair("hair"));
    if (isGirl())
        portraits::fill(head, "back_hair", tintedHair("back_hair"));
}

void Character::cloneStaticFullBody(const Clip& fullBody)
{
    GraphicController& graphics = the<GraphicController>();
    graphics.setupFace(fullBody, getFace(), getSkinColor());
    // The dot leads into a child: this is the hair layer inside the head.
    portraits::fill(fullBody, "head.hair", tintedHair("hair"));
    if (isGirl()) { // it hangs behind the body, not behind the head
        // Where the body has its own layer for back hair, the head's is emptied so that the hair
        // isn't drawn twice.
        if (fullBody.find("back_hair"))
            fullBody.find("head.back_hair").removeChildren();
        portraits::fill(fullBody, "back_hair", tintedHair("back_hair"));
    }
    graphics.setupBodySet(fullBody, getBodySet(), getGender(), getSkinColor());
    graphics.setupWeapon(fullBody, getWeapon());
    showBackItem(fullBody, getBackItem());
}

// A fresh one. It is empty if the hairstyle has none: short hair has nothing behind the head.
Clip Character::tintedHair(const char* symbol)
{
    // If the registry lacks the style, a bare Item with the same id takes its place, so that the
    // asset can still be asked for.
    const ItemPtr style = the<ItemRegistry>().getItem(getHair());
    const Clip hair = (style ? *style : Item(getHair())).getAsset(symbol);
    const Value colors = getHairColor();
    // Layers count from 1 and colours from 0: hair_color_2 takes colors[1]. fromRgb ignores alpha,
    // so a plain RGB number still gives an opaque colour. A missing graphic skips the loop.
    for (int layer = 1; hair && layer <= 2; ++layer)
        GF::changeColor(hair.find(QString("hair_color_%1").arg(layer)),
                        QColor::fromRgb(QRgb(colors[layer - 1].toInt())));
    return hair;
}

Clip Character::getHead()
{
    const Clip head = getClip(the<Shell>().actionBase, "Head");
    cloneHead(head);
    return head;
}

Clip Character::getStaticFullBody()
{
    // The body comes from the shell's action base and not from this character's own, so the figure
    // in play isn't the one being dressed here.
    const Clip fullBody = getClip(the<Shell>().actionBase, "StaticFullBody");
    cloneStaticFullBody(fullBody);
    return fullBody;
}

} // namespace legacy
