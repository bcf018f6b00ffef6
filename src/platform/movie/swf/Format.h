// The numbers of the SWF file format that reader and writer share.
#pragma once

#include <QByteArrayView>

namespace swf {

constexpr double twipsPerPixel = 20;
constexpr int largestWord = 0xffff; // of ids, depths and counts
constexpr int rootId = 0;

enum class Tag {
    End = 0,
    ShowFrame = 1,
    DefineShape = 2,
    PlaceObject = 4,
    RemoveObject = 5,
    DefineBits = 6,
    DefineButton = 7,
    JpegTables = 8,
    DefineFont = 10,
    DefineText = 11,
    DoAction = 12,
    DefineSound = 14,
    DefineBitsLossless = 20,
    DefineBitsJpeg2 = 21,
    DefineShape2 = 22,
    PlaceObject2 = 26,
    RemoveObject2 = 28,
    DefineShape3 = 32,
    DefineText2 = 33,
    DefineButton2 = 34,
    DefineBitsJpeg3 = 35,
    DefineBitsLossless2 = 36,
    DefineEditText = 37,
    DefineSprite = 39,
    FrameLabel = 43,
    DefineMorph = 46,
    DefineFont2 = 48,
    ExportAssets = 56,
    FileAttributes = 69,
    PlaceObject3 = 70,
    DefineFont3 = 75,
    SymbolClass = 76,
    DoAbc = 82,
    DefineShape4 = 83,
    DefineMorph2 = 84,
    DefineBitsJpeg4 = 90,
    PlaceObject4 = 94,

    // Our own, which other readers skip: what the format has no field for, about the tag that follows it.
    // After the signature it holds
    // - before a shape: a byte for each of its layers, 1 if it is filled by the winding rule;
    // - before a text: the font's weight, a byte each for `middle` and `shrinks`, the hint;
    // - before the end of a timeline: the class name, then frame, kind (a byte) and target of each end rule.
    Note = 1013,
    Mark = 1014, // ours too: the signature alone, right after the attributes
};
constexpr QByteArrayView noteSignature = "Quill1";
constexpr int longTagLength = 0x3f; // says that the true length follows

namespace fill {
enum Kind { Solid = 0x00, Linear = 0x10, Radial = 0x12, Focal = 0x13, TiledPicture = 0x40, LastPicture = 0x43 };
constexpr double gradientRadius = 16384 / twipsPerPixel;
} // namespace fill

namespace shape {
constexpr int windingRule = 0x04;
enum Change { Move = 0x01, LeftFill = 0x02, RightFill = 0x04, Line = 0x08, NewStyles = 0x10 };
enum Join { RoundJoin, BevelJoin, MiterJoin };
constexpr double svgMiterLimit = 4, plainMiterLimit = 2; // tell Qt's two pointed joins apart
} // namespace shape

namespace place {
enum Flag {
    Move = 0x01,
    HasCharacter = 0x02,
    HasMatrix = 0x04,
    HasColor = 0x08,
    HasRatio = 0x10,
    HasName = 0x20,
    HasClipDepth = 0x40,
    // PlaceObject3 only:
    HasFilters = 0x0100,
    HasClassName = 0x0800,
    HasBlend = 0x0200,
    HasCaching = 0x0400,
    HasImage = 0x1000,
    HasVisible = 0x2000,
    HasGround = 0x4000,
};
} // namespace place

} // namespace swf
