#pragma once

#include "legacy/client/graphic/G_Character.h"

namespace legacy {

// Dresses figures: each a clip that has slots for a face, the limbs, a weapon and a back item.
class GraphicController {
public:
    explicit GraphicController(Context& context) : gCharacter(context) {}

    void setupFace(const Clip& figure, const QString& faceId, int skinColor)
    {
        gCharacter.setupFace(figure, faceId, skinColor);
    }
    void setSkinColor(const Clip& figure, int skinColor)
    {
        gCharacter.setFaceColor(figure, skinColor);
        gCharacter.setBodySetColor(figure, skinColor);
    }
    void setupBodySet(const Clip& figure, const QString& setId, int gender, int skinColor)
    {
        gCharacter.setupBodySet(figure, setId, gender, skinColor);
    }
    void setupWeapon(const Clip& figure, const QString& id) { gCharacter.setupWeapon(figure, id); }
    void setupBackItem(const Clip& figure, const QString& id) { gCharacter.setupBackItem(figure, id); }
    void unSetupBackItem(const Clip& figure) { gCharacter.unSetupBackitem(figure); }

private:
    G_Character gCharacter;
};

} // namespace legacy
