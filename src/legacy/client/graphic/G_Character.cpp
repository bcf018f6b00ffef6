/*
 * Puts faces, limbs, weapons and back items into the named slots of a figure. The graphics come
 * from Asset, and fill() swaps them in and reports whether the slot exists. The figure itself
 * holds all the state: what it wears is read back from its slots through SkinPiece.
 */
#include "legacy/client/graphic/G_Character.h"

#include "legacy/client/graphic/A_BodySet.h"
#include "legacy/client/graphic/A_Face.h"
#include "legacy/client/items/Asset.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {

// Each name is both a slot of the figure and the part asked of Asset, so the two must agree.
constexpr const char* bodyParts[] = {"upper_body",      "lower_body",      "left_upper_arm", "left_lower_arm",
                                     "left_hand",       "left_upper_leg",  "left_lower_leg", "left_shoe",
                                     "right_upper_arm", "right_lower_arm", "right_hand",     "right_upper_leg",
                                     "right_lower_leg", "right_shoe"};
constexpr const char* faceSlot = "head.face";

void tell(const QStringList& words)
{
    Out::error("G_Character", words.join(" :: "));
}

// False if the figure has no such slot.
bool fill(const Clip& figure, const char* name, const Clip& graphic)
{
    const Clip slot = figure.find(name);
    // Emptying comes first, or the new graphic would lie over the old one.
    slot.removeChildren();
    slot.add(graphic);
    return bool(slot);
}

} // namespace

void G_Character::setupFace(const Clip& figure, const QString& faceId, int skinColor)
{
    const Clip slot = figure.find(faceSlot);
    const auto worn = SkinPiece::in<A_Face>(slot);
    if (worn && worn->faceId == faceId)
        return worn->setColor(skinColor);
    // An empty slot is normal and isn't logged. A slot with something other than an A_Face in it
    // is logged and still gets the new face, while a missing slot is logged here and again below.
    if (!slot || (slot.childCount() > 0 && !worn))
        tell({"setupFace :: 1", figure.path(), faceId, "there is no face to compare it with"});
    if (!slot)
        return tell({"setupFace :: 2", figure.path(), faceId, "no face slot"});
    fill(figure, faceSlot, the<Asset>().getFace(faceId, skinColor)->clip);
}

void G_Character::setFaceColor(const Clip& figure, int skinColor)
{
    if (const auto face = SkinPiece::in<A_Face>(figure.find(faceSlot)))
        face->setColor(skinColor);
    else
        tell({"setFaceColor", figure.path(), QString::number(skinColor), "no face"});
}

void G_Character::setupBodySet(const Clip& figure, const QString& setId, int gender, int skinColor)
{
    const auto dress = [&](const char* part) {
        if (fill(figure, part, the<Asset>().getBodyPart(setId, gender, part, skinColor)->clip))
            return true;
        tell({"setupBodySet", figure.path(), setId, QString::number(skinColor), QString("no ") + part});
        return false;
    };
    // all_of stops at the first slot that is missing. Without "left_hand", the fifth name, the
    // four before it are dressed, the nine after it keep what they had, and a girl's skirt is not
    // tried.
    if (std::ranges::all_of(bodyParts, dress) && gender == 1)
        dress("skirt");
}

void G_Character::setBodySetColor(const Clip& figure, int skinColor)
{
    for (const char* part : bodyParts) {
        // A slot that is missing or holds no SkinPiece is passed over without a word in the log.
        if (const auto worn = SkinPiece::in(figure.find(part)))
            worn->setColor(skinColor);
    }
}

void G_Character::setupWeapon(const Clip& figure, const QString& weaponId)
{
    if (!fill(figure, "weapon", the<Asset>().getWeaponGraphic(weaponId)))
        tell({"setupWeapon", figure.path(), weaponId, "no weapon slot"});
}

void G_Character::setupBackItem(const Clip& figure, const QString& backItemId)
{
    if (!fill(figure, "back", the<Asset>().getBackItemGraphic(backItemId)))
        tell({"setupBackItem", figure.path(), backItemId, "no back slot"});
}

void G_Character::unSetupBackitem(const Clip& figure)
{
    // fill() clears the slot before it adds, so a null Clip serves to take the old item off.
    if (!fill(figure, "back", {}))
        tell({"unSetupBackitem", figure.path(), "no back slot"});
}

} // namespace legacy
