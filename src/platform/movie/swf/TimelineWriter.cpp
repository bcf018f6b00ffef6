// Each track has a depth of its own: its place in the sprite's list.
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Timelines.h"

namespace swf {
namespace {

using namespace place;

// Only what differs gets a flag, as a Move placement leaves the fields it doesn't carry as they
// were.
int changesBetween(const movie::Key& before, const movie::Key& key)
{
    return (key.matrix != before.matrix ? HasMatrix : 0) | (key.color != before.color ? HasColor : 0) |
           (key.filters != before.filters ? HasFilters : 0) | (key.blend != before.blend ? HasBlend : 0) |
           (key.visible != before.visible ? HasVisible : 0) | (key.ground != before.ground ? HasGround : 0);
}

// What a track needs once, when it appears. The matrix is written even if it is the plain one.
int entranceOf(const movie::Track& track)
{
    return HasCharacter | HasMatrix | (track.name.isEmpty() ? 0 : HasName) | (track.masks > 0 ? HasClipDepth : 0) |
           (std::holds_alternative<movie::PicturePtr>(track.definition) ? HasImage : 0);
}

struct TrackWriter {
    const movie::Track& track;
    int id, depth;

    void writePlacement(Output& frame, int flags, const movie::Key& key) const
    {
        const bool isExtended = flags > 0xff;
        Output body;
        isExtended ? body.u16(flags) : body.u8(flags);
        body.u16(depth);
        if (flags & HasCharacter)
            body.u16(id);
        if (flags & HasMatrix)
            writeMatrix(body, key.matrix);
        if (flags & HasColor)
            writeColorTransform(body, key.color);
        if (flags & HasName)
            body.string(track.name);
        // The last depth that is masked: depth 3 with 2 masks gives 5. Taking the minimum before
        // adding keeps the sum within largestWord.
        if (flags & HasClipDepth)
            body.u16(depth + std::min(track.masks, largestWord - depth));
        if (flags & HasFilters)
            writeFilters(body, key.filters);
        if (flags & HasBlend)
            body.u8(int(key.blend) + 1);
        if (flags & HasVisible)
            body.u8(key.visible);
        if (flags & HasGround)
            writeColor(body, QColor::fromRgba(key.ground));
        frame.tag(isExtended ? Tag::PlaceObject3 : Tag::PlaceObject2, body);
    }

    void write(std::vector<Output>& frames) const
    {
        // Frames count from 1. A track from 0 to 9 in a clip of 5 frames is cut to 1 to 5.
        const int first = std::max(track.first, 1), last = std::min(track.last, int(frames.size()));
        if (first > last)
            return;
        const movie::Key plain;
        const movie::Key* before = track.keys.empty() ? &plain : &track.keys.front();
        // The first key goes into the track's first frame, whatever its own frame says. It is
        // compared with a plain key because nothing is at this depth yet.
        writePlacement(frames[first - 1], entranceOf(track) | changesBetween(plain, *before), *before);
        // Keys must be in order of frame, since the first one after last ends the loop. One from
        // before the track's start is moved to it.
        for (size_t index = 1; index < track.keys.size() && track.keys[index].frame <= last; ++index) {
            const movie::Key& key = track.keys[index];
            writePlacement(frames[std::max(key.frame, first) - 1], Move | changesBetween(*before, key), key);
            before = &key;
        }
        // Index last is the frame after the track's end. A track that lasts as long as the clip
        // needs no removal.
        if (last < int(frames.size())) {
            Output body;
            body.u16(depth);
            frames[last].tag(Tag::RemoveObject2, body);
        }
    }
};

// readNote takes the same fields in the same order, so the two must change together.
Output noteOf(const movie::Sprite& sprite)
{
    Output note;
    note.string(sprite.className);
    for (const auto& [frame, rule] : sprite.rules) {
        note.u16(frame);
        note.u8(rule.kind);
        note.u16(rule.target);
    }
    return note;
}

} // namespace

void writeTimeline(Output& out, const movie::Sprite& sprite, const std::vector<int>& ids, const Output& firstFrame)
{
    // The frame count and the depths are both written as 16-bit words.
    if (sprite.frames > largestWord || sprite.tracks.size() > largestWord)
        throw Refusal{"a clip has too many frames or children"};
    std::vector<Output> frames(std::max(sprite.frames, 1));
    // Has to come before the labels and placements, which are appended behind it.
    frames.front() = firstFrame;
    for (const movie::Label& label : sprite.labels) {
        Output body;
        body.string(label.name);
        frames[std::clamp(label.frame, 1, int(frames.size())) - 1].tag(Tag::FrameLabel, body);
    }
    // ids must have an entry for each track, in the same order.
    for (size_t index = 0; index < sprite.tracks.size(); ++index)
        TrackWriter{sprite.tracks[index], ids[index], int(index) + 1}.write(frames);

    for (const Output& frame : frames) {
        out.bytes(frame.content());
        out.tag(Tag::ShowFrame);
    }
    if (!sprite.rules.empty() || !sprite.className.isEmpty())
        out.note(noteOf(sprite));
    out.tag(Tag::End);
}

} // namespace swf
