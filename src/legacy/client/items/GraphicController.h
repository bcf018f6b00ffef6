#pragma once

#include "legacy/client/Context.h"
#include "platform/display/Clip.h"

namespace legacy {

class G_Character;

// Dresses figures.
class GraphicController : Member {
public:
    explicit GraphicController(Context& context);
    ~GraphicController();

    void setupFace(const Clip& figure, const QString& faceId, int skinColor);
    void setSkinColor(const Clip& figure, int skinColor);
    void setupBodySet(const Clip& figure, const QString& setId, int gender, int skinColor);
    void setupWeapon(const Clip& figure, const QString& id);
    void setupBackItem(const Clip& figure, const QString& id);
    void unSetupBackItem(const Clip& figure);

private:
    const std::unique_ptr<G_Character> gCharacter;
};

} // namespace legacy
