/*
 * Declares the read-only view of a character's record on which the battle's fuller manager is
 * built. The record cannot be replaced after construction, so the lists and points parsed from it
 * stay in step with it. A derived class may override the id and the attributes.
 */
#pragma once

#include "Combat/rules/effects/Effect.h"

#include <array>

namespace combat {

// A character's record as a server sends it, for every kind of battle. It knows no stats.
class CharacterManagerBase {
public:
    struct Learned {
        QString id;
        int level = 0;
    };

    explicit CharacterManagerBase(Value record);
    virtual ~CharacterManagerBase() = default;

    // Has to stay declared above the private members, because they are initialised from it.
    const Value character;

    virtual int getID() const;
    QString getName() const;
    int getLevel() const;
    int getRank() const;
    int getElementType(int slot) const;    // 1 to 3
    QString getTalentType(int slot) const; // 1 to 3
    Value characterClanData() const;

    QString getFace() const;
    QString getHair() const;
    QString getWeapon() const;
    QString getAccessory() const;
    QString getBackItem() const;
    QString getHairColor() const;
    QString getSkinColor() const;
    Value getAnimations() const;

    // "wind", "fire", "lightning", "earth" or "water"
    virtual int getAttributes(Key element) const;
    // These shortcuts go through the virtual `getAttributes`, so in a derived class they include
    // whatever its override adds.
    int getWindAttributes() const { return getAttributes(u"wind"); }
    int getFireAttributes() const { return getAttributes(u"fire"); }
    int getLightningAttributes() const { return getAttributes(u"lightning"); }
    int getEarthAttributes() const { return getAttributes(u"earth"); }
    int getWaterAttributes() const { return getAttributes(u"water"); }

    QStringList getEquippedSkills() const;
    bool getSpecificSkill(Key id) const;
    QStringList getEquippedSenjutsuSkills() const;
    // The order is that of the record. CharacterManager keeps its level records in the same order
    // and finds them by index.
    const std::vector<Learned>& getTalentsSkills() const { return talents; }
    const std::vector<Learned>& getSenjutsuSkills() const { return sageSkills; }
    bool hasTalentSkill(Key id) const;
    int getTalentLevel(Key id) const;
    int getSenjutsuLevel(Key id) const;

protected:
    static int indexOf(Key id, const std::vector<Learned>& learned); // of its last entry; -1 if there is none

private:
    std::vector<Learned> talents, sageSkills;
    std::array<int, 5> points{};
};

} // namespace combat
