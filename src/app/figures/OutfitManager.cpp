/*
 * Dresses a figure in items whose movies come through a load queue. fillOutfit notes the wanted
 * colours and asks for the items; request remembers the newest id for each kind, and when a movie
 * arrives the matching place method moves its pieces into the figure's named holders. Separate
 * heads go through fillHead, which uses char_head_loaded to take them one at a time. The player's
 * Character record supplies the gender, the animation setting and the colours where none are
 * wanted. destroy empties the holders and resets all this for another figure.
 */
#include "app/figures/OutfitManager.h"

#include "Storage/Character.h"
#include "Storage/Reward.h"
#include "platform/display/Element.h"

// Each name is used both for the holder in the figure and for the piece in a set's movie, so the
// two must agree.
const QStringList OutfitManager::char_bodyArray{
    "upper_body",     "lower_body",      "left_upper_arm",  "left_lower_arm",  "left_hand",
    "left_upper_leg", "left_lower_leg",  "left_shoe",       "right_upper_arm", "right_lower_arm",
    "right_hand",     "right_upper_leg", "right_lower_leg", "right_shoe"};

namespace {

// The cape shares the holder "back" with the back item; this name is how the code tells them
// apart.
const QString capeName = "__setBack";
constexpr int headRetryDelay = 200;

QString pathOf(const QString& id)
{
    return "items/" + withGender(id, Character.character_gender) + ".swf";
}

// A member that the movie lacks comes back as a clip that tests false, which the callers or
// replaceIn check.
Clip take(const Clip& movie, const QString& member)
{
    const Clip piece = movie.find(member);
    if (!Character.play_items_animation)
        piece.stopAll();
    return piece;
}

// Answers the piece; nothing happens unless there are both.
Clip replaceIn(const Clip& holder, const Clip& piece)
{
    // Checked before anything is removed, so a movie without the piece leaves the old one on.
    if (!holder || !piece)
        return {};
    holder.removeChildren();
    return holder.add(piece);
}

// A region may lie in several layers, which then have the same name.
void tint(const Clip& piece, const QString& region, const QString& colors, int component)
{
    bool isColor = false;
    // With "16711680|255", component 1 is 255, which is blue. Text that is no number, such as
    // "null", clears isColor and the piece keeps its own colours. A negative number is cut to its
    // lower 32 bits.
    const auto color = QRgb(colors.section('|', component, component).toLongLong(&isColor));
    for (const Clip& layer : piece.children())
        if (isColor && layer.name() == region)
            layer.tint(QColor::fromRgb(color));
}

void tintHair(const Clip& piece, const QString& colors)
{
    tint(piece, "hair_color_1", colors, 0);
    tint(piece, "hair_color_2", colors, 1);
}

void putOnFace(const Clip& head, const Clip& movie, const QString& colors)
{
    // The face takes the second of the two skin colours, the body parts in placeSet the first.
    tint(replaceIn(head.find("face"), take(movie, "face")), "skin_color", colors, 1);
}

void putOnHair(const Clip& head, const Clip& backHolder, const Clip& movie, const QString& colors)
{
    const Clip hair = replaceIn(head.find("hair"), take(movie, "hair"));
    // Leaves before the face or the back hair is touched, so a head without new hair stays as it
    // was.
    if (!hair) {
        qCritical("hair model error");
        return;
    }
    tintHair(hair, colors);
    // Runs for each new hair, so a style without "hide_face" brings back the face that an earlier
    // one had hidden.
    for (const Clip& child : head.children())
        if (child.name() == "face" || child.element()->kind == Element::Kind::Shape)
            child.setVisible(!movie.find("hide_face"));
    // Emptied here because replaceIn would keep the last style's back hair if the new movie has
    // none.
    backHolder.removeChildren();
    tintHair(replaceIn(backHolder, take(movie, "back_hair")), colors);
}

} // namespace

Outfit Outfit::ofCharacter()
{
    // The values go in by position, here and in ofSets, so both must follow the order of Outfit's
    // fields.
    return {Character.character_weapon,    Character.character_back_item, Character.character_set,
            Character.character_hair,      Character.character_face,      Character.character_color_hair,
            Character.character_color_skin};
}

// A record without colours must not borrow the player's.
Outfit Outfit::ofSets(const Value& sets)
{
    // "null|null" isn't empty, so it replaces the wanted colours in fillOutfit, yet neither half
    // is a number and nothing gets tinted. An empty string would make hairColors and skinColors
    // fall back on the player's.
    const auto colors = [&](const char* key) { return sets[key].toBool() ? sets[key].toString() : "null|null"; };
    return {sets["weapon"].toString(),    sets["back_item"].toString(), sets["clothing"].toString(),
            sets["hairstyle"].toString(), sets["face"].toString(),      colors("hair_color"),
            colors("skin_color")};
}

OutfitManager& OutfitManager::useLoader(LoadQueue& queue)
{
    // Keeps a pointer to the queue, which must therefore outlive its use here.
    loader = &queue;
    return *this;
}

void OutfitManager::fillOutfit(const Clip& figure, const Outfit& outfit)
{
    char_mc = figure;
    // Colours are set before the items are asked for, because the place methods read them when a
    // movie arrives. An empty value keeps the colours wanted so far.
    if (!outfit.hair_colors.isEmpty())
        wanted.hair_colors = outfit.hair_colors;
    if (!outfit.skin_colors.isEmpty())
        wanted.skin_colors = outfit.skin_colors;
    loadItem(outfit.weapon, outfit.back_item, outfit.set, outfit.hair, outfit.face);
    // While the hair of the first portrait is still loading, the call for the second one puts
    // itself off.
    for (const char* portrait : {"splash.splash_0.head", "splash.splash_1.head"}) // some skills show their caster's
        if (const Clip head = figure.find(portrait))
            fillHead(head, outfit.hair, outfit.face, hairColors(), skinColors());
}

void OutfitManager::loadItem(const QString& weapon, const QString& back, const QString& set, const QString& hair,
                             const QString& face)
{
    request(weapon, wanted.weapon, &OutfitManager::placeWeapon);
    request(back, wanted.back_item, &OutfitManager::placeBackItem);
    request(set, wanted.set, &OutfitManager::placeSet);
    request(hair, wanted.hair, &OutfitManager::placeHair);
    request(face, wanted.face, &OutfitManager::placeFace);
}

// Movies arrive in any order: one that was overtaken by a later wish is not worn.
void OutfitManager::request(const QString& id, QString& newest, Placing place)
{
    // No id means no wish: the figure keeps what it wears, and a movie still on its way is worn
    // when it comes.
    if (id.isEmpty())
        return;
    newest = id;
    // newest refers to a field of wanted and is read on arrival. If wpn_01 is asked for and then
    // wpn_02, a late wpn_01 finds wpn_02 there and is dropped.
    queue().add({pathOf(id)}, scope.guard([this, id, &newest, place](const Loaded& loaded) {
        if (loaded.ok() && newest == id)
            (this->*place)(loaded.content);
    }));
}

void OutfitManager::placeWeapon(const Clip& movie)
{
    replaceIn(char_mc.find("weapon"), take(movie, "weapon"));
}

void OutfitManager::placeBackItem(const Clip& movie)
{
    const Clip back = char_mc.find("back"), item = take(movie, "back_item");
    if (!back || !item)
        return;
    // replaceIn would empty the whole holder and take the cape with it, so the old item is removed
    // by itself.
    clearBackItem(back);
    back.add(item);
    // The new item was added on top, so the cape has to be lifted over it again.
    raiseSetBack(char_mc);
}

void OutfitManager::placeSet(const Clip& movie)
{
    for (const QString& part : char_bodyArray)
        tint(replaceIn(char_mc.find(part), take(movie, part)), "skin_color", skinColors(), 0);
    // Unlike the body parts, a skirt must go even if the new set has none, and replaceIn alone
    // would leave it.
    char_mc.find("skirt").removeChildren();
    replaceIn(char_mc.find("skirt"), take(movie, "skirt"));
    applySetBack(char_mc, movie);
}

void OutfitManager::placeHair(const Clip& movie)
{
    putOnHair(char_mc.find("head"), char_mc.find("back_hair"), movie, hairColors());
}

void OutfitManager::placeFace(const Clip& movie)
{
    putOnFace(char_mc.find("head"), movie, skinColors());
}

QString OutfitManager::hairColors() const
{
    // Asked for when a movie arrives, so a colour chosen during the load still counts.
    return wanted.hair_colors.isEmpty() ? Character.character_color_hair : wanted.hair_colors;
}

QString OutfitManager::skinColors() const
{
    return wanted.skin_colors.isEmpty() ? Character.character_color_skin : wanted.skin_colors;
}

void OutfitManager::setHairColors(const QString& colors)
{
    // Stored for hair that is yet to arrive; the loop then recolours the front and back hair
    // already worn.
    wanted.hair_colors = colors;
    for (const char* holder : {"head.hair", "back_hair"})
        for (const Clip& piece : char_mc.find(holder).children())
            tintHair(piece, colors);
}

void OutfitManager::fillHead(const Clip& head, const QString& hair, const QString& face, const QString& hairColors,
                             const QString& skinColors)
{
    // A queue that was emptied never answers, so an idle one ends the wait as well.
    if (!char_head_loaded && !queue().isIdle()) {
        // Tries again every 200 milliseconds with copies of the arguments, since the caller's
        // references may be gone by then.
        scope.after(headRetryDelay, [=, this] { fillHead(head, hair, face, hairColors, skinColors); });
        return;
    }
    char_head_loaded = false;
    char_head_mc = head;
    queue().add({pathOf(face)},
                scope.guard([=](const Loaded& loaded) { putOnFace(head, loaded.content, skinColors); }));
    queue().add({pathOf(hair)}, scope.guard([=, this](const Loaded& loaded) {
        // Set before the check for success, so that a failed hair movie doesn't hold up the next
        // head.
        char_head_loaded = true;
        if (loaded.ok())
            putOnHair(head, head.find("back_hair"), loaded.content, hairColors);
    }));
}

void OutfitManager::clearChilds()
{
    for (const QString& holder :
         char_bodyArray + QStringList{"weapon", "skirt", "back", "back_hair", "head.hair", "head.face"})
        char_mc.find(holder).removeChildren();
    // With removeCharMc the figure loses its holders too, not just what is in them.
    if (removeCharMc)
        char_mc.removeChildren();
    for (const Clip& holder : char_head_mc.children())
        if (holder.childCount() > 0)
            holder.removeChildren();
    char_head_mc.removeChildren();
}

void OutfitManager::destroy()
{
    // Comes first, as it needs char_mc and char_head_mc, which are reset below.
    clearChilds();
    scope.clear();
    char_mc = char_head_mc = {};
    wanted = {};
    // The callback that would have set this went with the scope, so without this line the next
    // head could wait while the queue is busy.
    char_head_loaded = true;
}

void OutfitManager::applySetBack(const Clip& figure, const Clip& setMovie)
{
    const Clip back = figure.find("back");
    // The old cape goes first, even if the new set brings none.
    clearSetBack(back);
    if (const Clip cape = take(setMovie, "set_back"); back && cape)
        back.add(Clip::container(capeName)).add(cape);
}

void OutfitManager::raiseSetBack(const Clip& figure)
{
    if (const Clip cape = figure.find("back").find(capeName))
        cape.parent().add(cape);
}

void OutfitManager::clearSetBack(const Clip& back)
{
    back.find(capeName).removeFromParent();
}

void OutfitManager::clearBackItem(const Clip& back)
{
    for (const Clip& child : back.children())
        if (child.name() != capeName)
            child.removeFromParent();
}
