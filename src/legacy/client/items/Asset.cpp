/*
 * Keeps one handle for each weapon, back item and accessory, and for each clothing set and gender,
 * and takes displays, icons and body parts from it. A public getter reaches its handle through a
 * private one, which leaves finding or making it to `handleOf`. Nothing takes a handle out again,
 * so it lasts as long as the `Asset`. Faces and sounds have no storage here and go straight to
 * their own classes.
 */
#include "legacy/client/items/Asset.h"

#include "legacy/client/graphic/A_BodySet.h"
#include "legacy/client/graphic/A_Face.h"
#include "legacy/client/graphic/A_Items.h"
#include "legacy/client/graphic/A_Sound.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"

namespace legacy {

namespace {

constexpr int boy = 0, girl = 1;

// The one under that key, made when it is first asked for.
template <class Handle, class... Arguments>
Handle& handleOf(QHash<QString, std::shared_ptr<Handle>>& storage, const QString& key, Context& context,
                 const Arguments&... arguments)
{
    if (!storage.contains(key))
        storage.insert(key, std::make_shared<Handle>(context, arguments...));
    // The reference is to the handle, not to the pointer in the hash, so it stays good when later
    // insertions move the hash's entries.
    return *storage[key];
}

} // namespace

Asset::~Asset() = default;

std::shared_ptr<A_Face> Asset::getFace(const QString& faceId, int skinColor)
{
    return A_Face::make(context, faceId, skinColor);
}

std::shared_ptr<BodyPart> Asset::getBodyPart(const QString& setId, int gender, const QString& part, int skinColor)
{
    return getClothing(setId, gender).getPart(part, skinColor);
}

Clip Asset::getWeaponGraphic(const QString& id)
{
    return getWeaponStroage(id).getDisplay();
}

Clip Asset::getBackItemGraphic(const QString& id)
{
    return getBackItemStroage(id).getDisplay();
}

Clip Asset::getAccessoryGraphic(const QString& id)
{
    return getAccessoryStroage(id).getDisplay();
}

// The first set is everybody's; of the others, most are for one gender.
Clip Asset::getClothingIcon(const QString& setId)
{
    // A set that both tables have counts as a boy's here. For "set1" the main character's gender
    // overrules that; without a main character the table's answer stands.
    int gender = the<GameTables>().BODY_SET_BOY.has(setId) ? boy : girl;
    if (const auto character = the<Party>().getMainChar(); character && setId == "set1")
        gender = character->getGender();
    return getClothing(setId, gender).getIcon();
}

Clip Asset::getWeaponIcon(const QString& id)
{
    return getWeaponStroage(id).getIcon();
}

Clip Asset::getBackItemIcon(const QString& id)
{
    return getBackItemStroage(id).getIcon();
}

Clip Asset::getAccessoryIcon(const QString& id)
{
    return getAccessoryStroage(id).getIcon();
}

void Asset::loadSound(const QString& movie, const QString& soundClass,
                      const std::function<void(const std::shared_ptr<A_Sound>&)>& done)
{
    A_Sound::load(context, movie, soundClass, done);
}

A_BodySet& Asset::getClothing(const QString& setId, int gender)
{
    // The two genders of a set have a handle each: "set5_0" and "set5_1" don't share one.
    return handleOf(bodySetStorage, setId + '_' + QString::number(gender), context, setId, gender);
}

A_Weapon& Asset::getWeaponStroage(const QString& id)
{
    return handleOf(weaponStroage, id, context, id);
}

A_BackItem& Asset::getBackItemStroage(const QString& id)
{
    return handleOf(backitemStroage, id, context, id);
}

A_Accessory& Asset::getAccessoryStroage(const QString& id)
{
    return handleOf(accessoryStroage, id, context, id);
}

} // namespace legacy
