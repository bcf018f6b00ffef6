#pragma once

#include "legacy/client/Context.h"
#include "platform/display/Clip.h"

namespace legacy {

struct GI_Character {
    virtual ~GI_Character() = default;
    virtual void setupFace(const Clip& figure, const QString& faceId, int skinColor) = 0;
};

// Dresses a figure: a clip with a slot for its face, for each limb, for a weapon and for what is on its back. Each slot
// holds one graphic. A slot that is missing is kept in the log, and never ends the caller.
class G_Character : public GI_Character, public Member {
public:
    explicit G_Character(Context& context) : Member(context) {}

    void setupFace(const Clip& figure, const QString& faceId, int skinColor) override; // the same face is only painted
    void setFaceColor(const Clip& figure, int skinColor);
    void setupBodySet(const Clip& figure, const QString& setId, int gender, int skinColor);
    void setBodySetColor(const Clip& figure, int skinColor);
    void setupWeapon(const Clip& figure, const QString& weaponId);
    void setupBackItem(const Clip& figure, const QString& backItemId);
    void unSetupBackitem(const Clip& figure);
};

} // namespace legacy
