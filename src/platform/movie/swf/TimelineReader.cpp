/*
 * Turns the tags of a timeline, or the parts of a button, into an Entry by driving a
 * SpriteBuilder. Each placement tag is decoded into a Placement and handed on in file order, with
 * showFrame between the frames. A button takes the same road: its parts are replayed as three
 * frames, one for each state. Rules and button parts are charged to the dictionary's budget as
 * they are read.
 */
#include "platform/movie/swf/Records.h"
#include "platform/movie/swf/Scripts.h"
#include "platform/movie/swf/SpriteBuilder.h"
#include "platform/movie/swf/Timelines.h"

namespace swf {
namespace {

Placement readOldPlacement(Input& in)
{
    Placement placement;
    placement.id = in.u16();
    placement.depth = in.u16();
    placement.matrix = readMatrix(in);
    // This tag has no flags, so leftover bytes are the only sign that a color follows.
    if (!in.atEnd())
        placement.color = readColorTransform(in, Alpha::Without);
    return placement;
}

Blend readBlend(Input& in)
{
    const int code = in.u8(); // 0 and 1 are both the normal one
    // Codes in the file are one above the enum, so 2 gives Blend(1). A code beyond HardLight + 1
    // becomes Normal, so that no value outside the enum is made.
    return code > 1 && code <= int(Blend::HardLight) + 1 ? Blend(code - 1) : Blend::Normal;
}

// The actions that follow mean nothing here.
Placement readPlacement(Input& in, int flags)
{
    using namespace place;
    Placement placement{in.u16(), bool(flags & Move)};
    // The string is only read to get past it. A picture placed by its id has both HasImage and
    // HasCharacter, and brings no string.
    if (flags & HasClassName || (flags & HasImage && !(flags & (HasCharacter | Move))))
        in.string();
    if (flags & HasCharacter)
        placement.id = in.u16();
    if (flags & HasMatrix)
        placement.matrix = readMatrix(in);
    if (flags & HasColor)
        placement.color = readColorTransform(in);
    if (flags & HasRatio)
        placement.ratio = in.u16();
    if (flags & HasName)
        placement.name = in.string();
    if (flags & HasClipDepth)
        placement.clipDepth = in.u16();
    if (flags & HasFilters)
        placement.filters = readFilters(in);
    if (flags & HasBlend)
        placement.blend = readBlend(in);
    if (flags & HasCaching && !in.atEnd())
        in.skip(1);
    if (flags & HasVisible)
        placement.visible = in.u8() != 0;
    if (flags & HasGround)
        placement.ground = readColor(in).rgba();
    return placement;
}

void readNote(Input& note, SpriteBuilder& builder, Budget& budget)
{
    builder.setClassName(note.string());
    while (!note.atEnd()) {
        const int frame = note.u16(), kind = note.u8(), target = note.u16();
        budget.keys.spend();
        // An unknown kind is dropped only after its target was read, so the next rule still starts
        // at the right byte.
        if (kind <= movie::EndRule::GoToAndStop)
            builder.setRule(frame, {movie::EndRule::Kind(kind), target});
    }
}

enum ButtonFlag { InUp = 0x01, InOver = 0x02, InDown = 0x04, InHitArea = 0x08, Filtered = 0x10, Blended = 0x20 };
constexpr int inAllStates = InUp | InOver | InDown;

struct ButtonPart {
    int states = 0;
    Placement placement;
};

// A part that is only the hit area is there in every state, and can't be seen.
ButtonPart readButtonPart(Input& in, int flags, bool hasLooks)
{
    ButtonPart part{flags & inAllStates};
    part.placement.id = in.u16();
    part.placement.depth = in.u16();
    part.placement.matrix = readMatrix(in);
    if (hasLooks)
        part.placement.color = readColorTransform(in);
    if (hasLooks && flags & Filtered)
        part.placement.filters = readFilters(in);
    if (hasLooks && flags & Blended)
        part.placement.blend = readBlend(in);
    // Flags of 0x08 alone leave states at 0, which then becomes 0x07; flags of 0x09 keep 0x01 and
    // the part's own color.
    if (part.states == 0 && flags & InHitArea) {
        part.states = inAllStates;
        part.placement.color = ColorTransform{{1, 1, 1, 0}};
    }
    return part;
}

// Parts of different states may share a depth, so each gets one of its own.
std::vector<ButtonPart> readButtonParts(TagInput& tag, Budget& budget)
{
    const bool hasLooks = tag.code == Tag::DefineButton2;
    tag.body.skip(hasLooks ? 3 : 0); // whether it is a menu, and where its actions are
    std::vector<ButtonPart> parts;
    // A flags byte of 0 ends the list.
    while (const int flags = tag.body.u8()) {
        budget.keys.spend();
        parts.push_back(readButtonPart(tag.body, flags, hasLooks));
    }
    // Parts at depths 5, 2 and 5 get 2, 1 and 3: the stacking stays, and the stable sort keeps the
    // file's order among equals.
    std::ranges::stable_sort(parts, {}, [](const ButtonPart& part) { return part.placement.depth; });
    int depth = 0;
    for (ButtonPart& part : parts)
        part.placement.depth = ++depth;
    return parts;
}

} // namespace

Entry readTimeline(Input& in, Dictionary& dictionary, const std::function<void(TagInput&)>& other)
{
    SpriteBuilder builder(dictionary);
    for (;;) {
        TagInput tag = readTag(in);
        switch (tag.code) {
        case Tag::ShowFrame: builder.showFrame(); break;
        case Tag::FrameLabel: builder.label(tag.body.string()); break;
        case Tag::DoAction:
            if (const auto stopped = stopIn(tag.body))
                builder.setStopped(*stopped);
            break;
        case Tag::PlaceObject: builder.place(readOldPlacement(tag.body)); break;
        // The flags are an argument, so they are taken off the body before readPlacement reads the
        // depth.
        case Tag::PlaceObject2: builder.place(readPlacement(tag.body, tag.body.u8())); break;
        case Tag::PlaceObject4: // has data behind it that means nothing here
        case Tag::PlaceObject3: builder.place(readPlacement(tag.body, tag.body.u16())); break;
        // The older tag has an id ahead of the depth; past that, both are alike.
        case Tag::RemoveObject: tag.body.skip(2); [[fallthrough]];
        case Tag::RemoveObject2: builder.remove(tag.body.u16()); break;
        case Tag::End:
            // writeTimeline puts its note right before the end tag, so it is looked for here.
            if (!tag.note.atEnd())
                readNote(tag.note, builder, dictionary.budget);
            return builder.finish();
        default:
            if (other)
                other(tag);
        }
    }
}

Entry readButton(TagInput& tag, Dictionary& dictionary)
{
    const std::vector<ButtonPart> parts = readButtonParts(tag, dictionary.budget);
    SpriteBuilder builder(dictionary);
    int frame = 0;
    for (const char* label : {"normal", "over", "down"}) {
        // A part is only placed where its state begins. With states 0x06 it is removed in frame 1,
        // placed in frame 2 and left alone in frame 3. In frame 1 stateBefore is 0, so each part
        // that has the first state gets placed.
        const int state = InUp << frame++, stateBefore = state >> 1;
        for (const auto& [states, placement] : parts) {
            if (!(states & state))
                builder.remove(placement.depth);
            else if (!(states & stateBefore))
                builder.place(placement);
        }
        builder.label(label);
        builder.setRule(frame, {movie::EndRule::Stop});
        builder.showFrame();
    }
    return builder.finish();
}

} // namespace swf
