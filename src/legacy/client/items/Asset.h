#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"

namespace legacy {

class A_BodySet;
class A_Face;
class A_Sound;
class BodyPart;
struct A_Accessory;
struct A_BackItem;
struct A_Weapon;

// The graphics that figures wear. There is one handle for each piece of gear, which loads its movie once and fills
// whatever it handed out before that.
class Asset : Member {
public:
    static constexpr int untinted = -1; // a skin colour: so is 0

    explicit Asset(Context& context) : Member(context) {}
    ~Asset();

    std::shared_ptr<A_Face> getFace(const QString& faceId, int skinColor = untinted);
    std::shared_ptr<BodyPart> getBodyPart(const QString& setId, int gender, const QString& part,
                                          int skinColor = untinted);
    Clip getWeaponGraphic(const QString& id);
    Clip getBackItemGraphic(const QString& id);
    Clip getAccessoryGraphic(const QString& id);

    Clip getClothingIcon(const QString& setId);
    Clip getWeaponIcon(const QString& id);
    Clip getBackItemIcon(const QString& id);
    Clip getAccessoryIcon(const QString& id);

    void loadSound(const QString& movie, const QString& soundClass,
                   const std::function<void(const std::shared_ptr<A_Sound>&)>& done);

private:
    A_BodySet& getClothing(const QString& setId, int gender);
    A_Weapon& getWeaponStroage(const QString& id);
    A_BackItem& getBackItemStroage(const QString& id);
    A_Accessory& getAccessoryStroage(const QString& id);

    QHash<QString, std::shared_ptr<A_BodySet>> bodySetStorage; // "set1_0": of a boy
    QHash<QString, std::shared_ptr<A_Weapon>> weaponStroage;
    QHash<QString, std::shared_ptr<A_BackItem>> backitemStroage;
    QHash<QString, std::shared_ptr<A_Accessory>> accessoryStroage;
};

} // namespace legacy
