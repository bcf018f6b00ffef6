/*
 * Estimates a movie's memory by walking its definitions from the root, then from the exported
 * classes, into one running total; sounds add just the size of their data. One Scale serves the
 * whole walk, because its three sets remember which definitions, images and typefaces were counted
 * before. Sprites lead on to the definitions of their tracks and the shapes of their keys.
 */
#include "platform/movie/Footprint.h"

#include <set>

namespace movie {
namespace {

class Scale {
public:
    void add(const Definition& definition)
    {
        // Definitions are the same if they hold the same pointer, not if their contents are equal.
        // The pointer must not be null, as the visitor follows it.
        if (definitions.insert(definition).second)
            std::visit([this](const auto& pointer) { add(*pointer); }, definition);
    }

    size_t bytes = 0;

private:
    void add(const Shape& shape)
    {
        constexpr size_t behindAPath = 256; // what Qt keeps for its outline and its brush
        for (const Path& path : shape.paths) {
            bytes += sizeof path + behindAPath + path.outline.elementCount() * sizeof(QPainterPath::Element);
            if (path.fill.style() == Qt::TexturePattern)
                add(path.fill.textureImage());
        }
    }

    void add(const QImage& image)
    {
        // Copies of an image that share their pixels have one cache key, so a picture that also
        // fills a path counts once.
        if (images.insert(image.cacheKey()).second)
            bytes += image.sizeInBytes();
    }

    void add(const Picture& picture)
    {
        add(picture.image);
        bytes += picture.jpeg.size();
    }

    void add(const Text& text)
    {
        bytes += sizeof text + text.text.size() * sizeof(QChar);
        for (const TypefacePtr& face : text.typefaces) {
            if (!typefaces.insert(face).second)
                continue;
            for (const Typeface::Letter& letter : face->letters)
                bytes += sizeof letter + letter.outline.elementCount() * sizeof(QPainterPath::Element);
        }
    }

    void add(const Sprite& sprite)
    {
        bytes += sizeof sprite;
        for (const Track& track : sprite.tracks) {
            // Capacity rather than size, as the room a vector holds in reserve is memory too.
            bytes += sizeof track + track.keys.capacity() * sizeof(Key);
            add(track.definition);
            for (const Key& key : track.keys)
                if (key.shape)
                    add(Definition(key.shape));
        }
    }

    std::set<Definition> definitions;
    std::set<qint64> images;
    std::set<TypefacePtr> typefaces;
};

} // namespace

qsizetype footprint(const Movie& movie)
{
    Scale scale;
    if (movie.root)
        scale.add(Definition(movie.root));
    for (const auto& [name, definition] : movie.classes)
        scale.add(definition);
    for (const auto& [name, mp3] : movie.sounds)
        scale.bytes += mp3.size();
    return qsizetype(scale.bytes);
}

} // namespace movie
