#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/graphic/SkinPiece.h"

namespace legacy {

// A face. Each figure has one of its own; only the movie is shared.
class A_Face : public SkinPiece {
public:
    static std::shared_ptr<A_Face> make(Context& context, const QString& faceId, int skinColor = asDrawn);
    static QString getSwfPath(const QString& faceId);

    const QString faceId;

    void setColor(int color) override; // also before the graphic has come

private:
    A_Face(const QString& faceId, int skinColor) : faceId(faceId), skinColor(skinColor) {}

    int skinColor;
};

} // namespace legacy
