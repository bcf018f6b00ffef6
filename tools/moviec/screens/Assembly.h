// Puts layers together into clips: neighbouring art becomes one shape, and equal definitions become one.
#pragma once

#include "moviec/screens/Layer.h"

namespace moviec::screens {

class Assembly {
public:
    movie::SpritePtr clip(std::vector<Layer> layers, const Timeline& timeline, const QString& className = {});
    movie::TextPtr text(const movie::Text& text);

private:
    std::vector<Layer> withPathsAsClips(std::vector<Layer> layers);
    movie::ShapePtr shape(std::vector<movie::Path> art);
    template <class T>
    std::shared_ptr<const T> shared(T definition);

    QHash<QByteArray, movie::Definition> known; // by content
};

} // namespace moviec::screens
