/*
 * Makes a face whose clip can be placed at once, while AssetLoader brings the graphic. The colour
 * is kept in the face, so that it can be set before or after loading.
 */
#include "legacy/client/graphic/A_Face.h"

#include "legacy/client/link/AssetLoader.h"
#include "legacy/utils/Out.h"

namespace legacy {

std::shared_ptr<A_Face> A_Face::make(Context& context, const QString& faceId, int skinColor)
{
    const std::shared_ptr<A_Face> face(new A_Face(faceId, skinColor));
    face->clip.setOwner(face);
    context.the<AssetLoader>().load(getSwfPath(faceId), face->clip, "face", [face](const AssetLoader::Request& loaded) {
        if (!loaded.swf)
            Out::error("A_Face", loaded.path + " can't be loaded");
        face->graphic = loaded.displayObj;
        // Reads the colour as it is now, which a setColor during loading may have changed.
        face->setColor(face->skinColor);
    });
    return face;
}

QString A_Face::getSwfPath(const QString& faceId)
{
    return "swf/items/" + faceId + ".swf";
}

void A_Face::setColor(int color)
{
    skinColor = color;
    // Zero or less is remembered but paints nothing.
    if (color > 0)
        paintSkin(color);
}

} // namespace legacy
