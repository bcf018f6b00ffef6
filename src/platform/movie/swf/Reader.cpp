// Reads a whole file: its header, its definitions, and the names under which it exports them.
#include "platform/data/Bytes.h"
#include "platform/data/FileShelf.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"
#include "platform/movie/swf/Pictures.h"
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Scripts.h"
#include "platform/movie/swf/Shapes.h"
#include "platform/movie/swf/Sounds.h"
#include "platform/movie/swf/Texts.h"
#include "platform/movie/swf/Timelines.h"

namespace swf {
namespace {

// What follows the first eight bytes, unpacked. It may be a view of `file`.
QByteArray contentOf(const QByteArray& file)
{
    constexpr int headerLength = 8;
    if (!file.startsWith("FWS") && !file.startsWith("CWS") && !file.startsWith("ZWS"))
        throw Refusal{"it is no movie"};
    // Bytes 0 to 3 hold the signature and one more byte, and bytes 4 to 7 the length of the whole
    // file once unpacked, these eight included. A header that states 108 thus promises 100 bytes
    // of content.
    Input in(file);
    in.skip(4);
    // Widened to 64 bits before the subtraction, so a stated length below 8 turns negative instead
    // of wrapping to a huge number.
    const qint64 length = qint64(in.u32()) - headerLength;
    if (length > limit::unpackedBytes)
        throw Refusal{"it is too large"};

    // fromRawData copies nothing. For a file that isn't packed, the result still points into the
    // bytes of `file`, which must outlive it and stay unchanged.
    const QByteArrayView rest = in.rest();
    QByteArray content = QByteArray::fromRawData(rest.data(), rest.size());
    if (!file.startsWith('F')) {
        constexpr int packedLength = 4; // stands before what LZMA has packed
        const auto unpacked = file.startsWith('C') ? bytes::inflate(content, limit::unpackedBytes)
                                                   : bytes::unpackLzma(content.mid(packedLength), length);
        if (!unpacked)
            throw Refusal{"it can't be unpacked"};
        content = *unpacked;
    }
    // Only a shortage is refused. Content beyond the stated length stays in.
    if (content.size() < length)
        throw Refusal{"it is cut short"};
    return content;
}

// Reads one movie and is then spent, since read() moves the movie out. Definitions gather in the
// dictionary while the tags go by; exports are only noted, and are resolved at the end.
class MovieReader {
public:
    movie::MoviePtr read(Input in)
    {
        movie.size = readRect(in).size();
        // The rate is a fixed-point number with eight bits of fraction: 6144 / 256 gives 24 frames
        // a second. A zero leaves the default rate of the movie.
        if (const int rate = in.u16())
            movie.frameRate = rate / 256.0;
        in.skip(2); // frames are counted as they come
        const Entry root = readTimeline(in, dictionary, [this](TagInput& tag) { readDefinition(tag); });
        dictionary.define(rootKey, root);
        movie.root = std::get<movie::SpritePtr>(root.definition);
        // This waits until all tags are read, so an export may stand before the definition or the
        // script that it refers to.
        for (const auto& [id, name] : exports)
            publish(id, name);
        return std::make_shared<movie::Movie>(std::move(movie));
    }

private:
    static constexpr int rootKey = -1; // no tag can name it

    void readDefinition(TagInput& tag)
    {
        Budget& budget = dictionary.budget;
        // The id comes first, and must be read before the rest.
        const auto define = [&](auto readRest) {
            // This is a statement of its own because the arguments of one call may be evaluated in
            // any order.
            const int id = tag.body.u16();
            dictionary.define(id, readRest());
        };
        // One that is damaged or too large leaves a gap.
        const auto definePicture = [&](auto readRest) {
            // The id is read outside the try, so only a Refusal from the picture itself is
            // forgiven. Definitions that go through `define` let theirs pass to the caller.
            const int id = tag.body.u16();
            movie::PicturePtr picture;
            try {
                picture = readRest();
            } catch (const Refusal&) {
                return;
            }
            dictionary.define(id, picture);
        };
        switch (tag.code) {
        case Tag::DefineShape: return define([&] { return readShape(tag, 1, dictionary); });
        case Tag::DefineShape2: return define([&] { return readShape(tag, 2, dictionary); });
        case Tag::DefineShape3: return define([&] { return readShape(tag, 3, dictionary); });
        case Tag::DefineShape4: return define([&] { return readShape(tag, 4, dictionary); });
        case Tag::DefineMorph:
        case Tag::DefineMorph2: return define([&] { return readMorph(tag, dictionary); });
        case Tag::DefineBitsLossless:
        case Tag::DefineBitsLossless2: return definePicture([&] { return readLosslessPicture(tag, budget); });
        case Tag::DefineBits:
        case Tag::DefineBitsJpeg2:
        case Tag::DefineBitsJpeg3:
        case Tag::DefineBitsJpeg4: return definePicture([&] { return readJpegPicture(tag, jpegTables, budget); });
        case Tag::DefineEditText: return define([&] { return readTextField(tag, dictionary); });
        case Tag::DefineText:
        case Tag::DefineText2: return define([&] { return readStaticText(tag, dictionary); });
        case Tag::DefineButton:
        case Tag::DefineButton2: return define([&] { return readButton(tag, dictionary); });
        case Tag::DefineSprite: return define([&] { return readSprite(tag.body); });
        case Tag::DefineFont:
        case Tag::DefineFont2:
        case Tag::DefineFont3: return defineFont(tag);
        case Tag::DefineSound: return defineSound(tag);
        case Tag::DoAbc: return scripts.add(tag.body, dictionary.budget);
        case Tag::ExportAssets:
        case Tag::SymbolClass: return readExports(tag.body);
        // This affects only the shapes that come after it, because readShape copies the flag into
        // each shape as it is made.
        case Tag::Mark: dictionary.isOwnArt = tag.body.rest() == noteSignature; return;
        // A view into the content, not a copy, so the content must outlive this reader. Pictures
        // that come before this tag are read with empty tables.
        case Tag::JpegTables: jpegTables = tag.body.rest(); return;
        default: return;
        }
    }

    Entry readSprite(Input& in)
    {
        in.skip(2); // frames are counted as they come
        return readTimeline(in, dictionary);
    }

    void defineFont(TagInput& tag)
    {
        const int id = tag.body.u16();
        // The first font keeps its id. The font is read even if the id is taken, since the
        // argument is evaluated before the lookup.
        dictionary.fonts.try_emplace(id, readFont(tag, dictionary.budget));
    }

    void defineSound(TagInput& tag)
    {
        const int id = tag.body.u16();
        // A sound for which readSound returns nothing gets no entry, so publish() finds none under
        // its id.
        if (const QByteArray mp3 = readSound(tag); !mp3.isEmpty())
            sounds.try_emplace(id, mp3);
    }

    void readExports(Input& in)
    {
        for (int left = in.u16(); left > 0; --left) {
            dictionary.budget.keys.spend();
            const int id = in.u16();
            exports.emplace_back(id, in.string());
        }
    }

    // Sounds and other definitions are looked up separately, so a name can be entered in both
    // maps. An id found in neither is passed over silently.
    void publish(int id, const QString& name)
    {
        if (const auto sound = sounds.find(id); sound != sounds.end())
            movie.sounds.try_emplace(name, sound->second);
        // Exports name the main timeline by rootId, but it is kept under rootKey, out of reach of
        // the ids in the file, which are unsigned.
        const Entry* entry = dictionary.find(id == rootId ? rootKey : id);
        if (!entry)
            return;
        // The first export to claim a name keeps it, so the order of `exports` matters.
        movie.classes.try_emplace(name, entry->definition);
        // The sprite was made by this reader, and nobody else has seen it yet.
        if (const auto* known = std::get_if<movie::SpritePtr>(&entry->definition)) {
            movie::Sprite& sprite = *std::const_pointer_cast<movie::Sprite>(*known);
            // A sprite exported under two names keeps the first as its class name, but gets the
            // stops of both.
            if (sprite.className.isEmpty())
                sprite.className = name;
            // A frame that already has a rule keeps it unchanged; otherwise a default one is
            // entered. With stops on frames 1 and 12, a sprite of 10 frames gets a rule for frame
            // 1 only.
            for (const int frame : scripts.stopsOf(name, dictionary.budget))
                if (frame <= sprite.frames)
                    sprite.rules.try_emplace(frame);
        }
    }

    movie::Movie movie;
    Dictionary dictionary;
    ClassScripts scripts;
    QByteArrayView jpegTables;
    std::unordered_map<int, QByteArray> sounds;
    std::vector<std::pair<int, QString>> exports;
};

// Both shelves are keyed by the bytes of a file, not by its name, so the same content under
// another path is found again.
FileShelf<movie::MoviePtr> movies;
FileShelf<movie::PicturePtr> pictures;

Failure failure(const QString& name, const Refusal& refusal)
{
    return {QString("%1 can't be read: %2").arg(name, refusal.reason)};
}

} // namespace

Result<movie::MoviePtr> read(const QByteArray& bytes, const QString& name)
{
    if (const movie::MoviePtr known = movies.find(bytes))
        return known;
    // The content is a local that outlives the reader, which holds views into it. Only success is
    // kept: a refused file is tried afresh at the next call.
    try {
        const QByteArray content = contentOf(bytes);
        const movie::MoviePtr movie = MovieReader().read(Input(content));
        movies.keep(bytes, movie);
        return movie;
    } catch (const Refusal& refusal) {
        return failure(name, refusal);
    }
}

Result<movie::MoviePtr> readFile(const QString& path)
{
    const auto bytes = files::read(path);
    return bytes ? read(*bytes, path) : Failure{bytes.error()};
}

bool bearsMark(const QString& path)
{
    const auto file = files::read(path);
    try {
        // A file that couldn't be read becomes empty bytes, which lack a signature. contentOf then
        // refuses them and the answer is false.
        const QByteArray content = contentOf(file ? *file : QByteArray());
        Input in(content);
        readRect(in);
        in.skip(4); // the rate and the count of frames
        // The first tag is passed over, as the mark counts only if it is the second. The remaining
        // tags aren't read.
        readTag(in);
        TagInput second = readTag(in);
        return second.code == Tag::Mark && second.body.rest() == noteSignature;
    } catch (const Refusal&) {
        return false;
    }
}

Result<movie::PicturePtr> readPicture(const QByteArray& bytes, const QString& name)
{
    if (const movie::PicturePtr known = pictures.find(bytes))
        return known;
    try {
        // A picture file gets a budget of its own, whereas the pictures within a movie share the
        // one in its dictionary.
        Budget budget;
        const movie::PicturePtr picture = decodePicture(bytes, budget);
        pictures.keep(bytes, picture);
        return picture;
    } catch (const Refusal& refusal) {
        return failure(name, refusal);
    }
}

} // namespace swf
