// Writes a whole file: each definition before its first use, then the exported names and the root's timeline.
#include "platform/data/Bytes.h"
#include "platform/movie/Swf.h"
#include "platform/movie/swf/Pictures.h"
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Shapes.h"
#include "platform/movie/swf/Sounds.h"
#include "platform/movie/swf/Texts.h"
#include "platform/movie/swf/Timelines.h"

#include <QDebug>

namespace swf {
namespace {

constexpr int formatVersion = 10;
constexpr quint32 namesAreClasses = 0x08;

// Serves for one movie, as the ids and maps belong to what is already in out. What a definition
// uses is appended before it, because the ids are asked for before the user's own tag is written.
class MovieWriter {
public:
    QByteArray write(const movie::Movie& movie, Mark mark)
    {
        const movie::SpritePtr root = movie.root ? movie.root : std::make_shared<movie::Sprite>();
        writeRect(out, {{}, movie.size});
        // Fixed point with 8 bits of fraction: 24 frames a second become 6144.
        out.u16(rounded(movie.frameRate * 256, 1, largestWord));
        out.u16(std::max(root->frames, 1));
        Output attributes;
        attributes.u32(namesAreClasses);
        out.tag(Tag::FileAttributes, attributes);
        if (mark == Mark::With) {
            Output signature;
            signature.bytes(noteSignature);
            out.tag(Tag::Mark, signature);
        }

        // Both calls append definitions to out on the way, so they have to be done before the
        // root's timeline begins.
        const std::vector<int> ids = idsOfTracks(*root);
        const Output exports = defineExports(movie);
        writeTimeline(out, *root, ids, exports);
        return out.content();
    }

private:
    int newId()
    {
        // largestWord itself is never given out as an id.
        if (lastId == largestWord - 1)
            throw Refusal{"it has too many definitions"};
        return ++lastId;
    }

    // The id that `key` has in `known`. If it has none yet, `define` writes the thing under a new one.
    int once(auto& known, const auto& key, auto define)
    {
        const auto [entry, isNew] = known.try_emplace(key, 0);
        if (isNew) {
            // The id is stored before define runs. define may add to the same map, and entry
            // outlasts that only because a std::map keeps its iterators valid.
            entry->second = newId();
            define(entry->second);
        }
        return entry->second;
    }

    int idOf(const movie::Definition& definition)
    {
        // The key is the pointer, so tracks that share a definition share its id.
        return once(definitions, definition,
                    [&](int id) { std::visit([&](const auto& pointer) { define(id, *pointer); }, definition); });
    }

    int idOfFill(const QImage& image)
    {
        return once(fillPictures, image.cacheKey(), [&](int id) { writePicture(out, id, {image}); });
    }

    int idOfFont(const Font& font)
    {
        // Size and color aren't in the key, so texts that differ only in these share a font.
        return once(fonts, std::tuple(font.name, font.bold, font.italic), [&](int id) { writeFont(out, id, font); });
    }

    std::vector<int> idsOfTracks(const movie::Sprite& sprite)
    {
        std::vector<int> ids;
        for (const movie::Track& track : sprite.tracks)
            ids.push_back(idOf(track.definition));
        return ids;
    }

    void define(int id, const movie::Shape& shape)
    {
        writeShape(out, id, shape, [this](const QImage& image) { return idOfFill(image); });
    }

    void define(int id, const movie::Picture& picture)
    {
        writePicture(out, id, picture);
        // A shape that is filled with this image later uses the picture's id. If a fill was
        // written first, its entry stays.
        fillPictures.try_emplace(picture.image.cacheKey(), id);
    }

    // The font's id is an argument, so the font is in out before the text begins.
    void define(int id, const movie::Text& text) { writeTextField(out, id, text, idOfFont(fontOf(text.format))); }

    void define(int id, const movie::Sprite& sprite)
    {
        // The body is kept apart, because the children's definitions are appended to out
        // meanwhile; the clip's own tag follows them.
        Output body;
        body.u16(id);
        body.u16(std::max(sprite.frames, 1));
        writeTimeline(body, sprite, idsOfTracks(sprite));
        out.tag(Tag::DefineSprite, body);
    }

    // Answers the tag that names them.
    Output defineExports(const movie::Movie& movie)
    {
        Output names;
        names.u16(int(movie.classes.size() + movie.sounds.size()));
        for (const auto& [name, definition] : movie.classes) {
            // The root's timeline is the file's own, so its class gets rootId instead of a new
            // definition.
            names.u16(definition == movie::Definition(movie.root) ? rootId : idOf(definition));
            names.string(name);
        }
        for (const auto& [name, mp3] : movie.sounds) {
            const int id = newId();
            writeSound(out, id, mp3);
            names.u16(id);
            names.string(name);
        }
        Output tag;
        tag.tag(Tag::SymbolClass, names);
        return tag;
    }

    Output out;
    // The last id given out; ids start at 1.
    int lastId = 0;
    std::map<movie::Definition, int> definitions;
    std::map<qint64, int> fillPictures;
    std::map<std::tuple<QString, bool, bool>, int> fonts;
};

} // namespace

QByteArray write(const movie::Movie& movie, Mark mark)
{
    try {
        const QByteArray content = MovieWriter().write(movie, mark);
        Output file;
        file.bytes("CWS");
        file.u8(formatVersion);
        // The length counts the 8 bytes of the header and the content before it is deflated: 92
        // bytes of content give 100. Only what follows these 8 bytes is compressed.
        file.u32(quint32(8 + content.size()));
        file.bytes(bytes::deflate(content));
        return file.content();
    } catch (const Refusal& refusal) {
        qCritical().noquote() << "A movie can't be written:" << refusal.reason;
        return {};
    }
}

} // namespace swf
