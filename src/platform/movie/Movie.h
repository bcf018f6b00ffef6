// A movie as it rests: definitions, from which any number of elements can be made. The SWF reader and the art compiler
// build them; once shared, they never change. All lengths are in pixels, and frames count from 1.
#pragma once

#include "platform/movie/Look.h"

#include <QBrush>
#include <QImage>
#include <QPainterPath>
#include <QTransform>

#include <map>
#include <memory>
#include <optional>

namespace movie {

// A number that nothing else in this run has had: caches are keyed by it, not by addresses.
quint64 nextSerial();

struct Stroke {
    QColor color;
    double width = 1;
    Qt::PenJoinStyle join = Qt::RoundJoin;
    Qt::PenCapStyle cap = Qt::RoundCap;
    QBrush fill = {};    // if set, it takes the colour's place
    bool scales = true;  // false: it stays as wide however its shape is scaled
    double thinnest = 0; // pixels of the screen, however small its shape is shown
};

struct Path {
    QPainterPath outline; // with its fill rule
    QBrush fill;          // none, a colour, a linear or radial gradient, or a picture; with the brush's transform
    std::optional<Stroke> stroke;
};

struct Shape {
    explicit Shape(std::vector<Path> paths);

    std::vector<Path> paths;  // back to front
    QRectF bounds;            // strokes included
    bool keepsWidths = false; // some stroke doesn't follow its scale
    bool exact = false;       // at rest it stands between pixels; others are laid on whole ones, which keeps them crisp
    quint64 serial = nextSerial();
};

struct Picture {
    QImage image;    // ARGB32_Premultiplied
    QByteArray jpeg; // if set, the picture is stored with loss, as these bytes
    quint64 serial = nextSerial();
};

struct TextFormat {
    QString font = "Lato";
    int weight = 600; // 400 is regular, 700 bold, 900 black
    bool italic = false;
    double size = 28;
    QColor color = QColor(0x1d, 0x1a, 0x22);
    Qt::AlignmentFlag align = Qt::AlignLeft;
    double leading = 0; // added between lines

    bool operator==(const TextFormat&) const = default;
};

// A typeface that a movie brings along. All lengths are in parts of the font size.
struct Typeface {
    struct Letter {
        char16_t code = 0;
        QPainterPath outline; // around its place on the baseline
        double advance = 0;
    };

    QString name;
    bool bold = false, italic = false;
    double ascent = 0, descent = 0, leading = 0;
    std::vector<Letter> letters; // by code
    quint64 serial = nextSerial();
};
using TypefacePtr = std::shared_ptr<const Typeface>;

struct Text {
    QRectF box;
    TextFormat format;
    QString text;
    bool html = false;
    bool multiline = false;
    bool wrap = false;
    bool autoSize = false;
    bool selectable = false;
    bool input = false;
    bool password = false;
    int maxChars = 0;                        // 0: any number
    bool middle = false;                     // the lines stand in the middle of the box's height, not at its top
    bool shrinks = false;                    // a text that doesn't fit is set smaller until it does
    QString hint;                            // shown faintly while an input is empty
    double margin = 0;                       // between the box and the lines
    bool framed = false;                     // black on white
    std::vector<TypefacePtr> typefaces = {}; // they come before those of the device

    bool operator==(const Text&) const = default;
};

struct Sprite;
using ShapePtr = std::shared_ptr<const Shape>;
using PicturePtr = std::shared_ptr<const Picture>;
using TextPtr = std::shared_ptr<const Text>;
using SpritePtr = std::shared_ptr<const Sprite>;
using Definition = std::variant<ShapePtr, PicturePtr, TextPtr, SpritePtr>;

// How a child stands from a frame on, until the next key.
struct Key {
    int frame = 1;
    QTransform matrix;
    ColorTransform color;
    Filters filters;
    Blend blend = Blend::Normal;
    bool visible = true;
    QRgb ground = 0;     // fills its bounds behind it
    ShapePtr shape = {}; // of one that morphs: its drawing from here on
};

// One child of a sprite for one range of frames: the same element for as long as the range lasts.
struct Track {
    Definition definition;
    QString name;
    int first = 1, last = 1;
    std::vector<Key> keys; // by frame; the first one at `first`
    int masks = 0;         // above 0: it isn't drawn, but is the mask of that many tracks that follow it
};

struct Label {
    QString name;
    int frame = 1;
};

// The art's own action of a frame: the end rule of a label's range.
struct EndRule {
    enum Kind { Stop, GoToAndPlay, GoToAndStop };
    Kind kind = Stop;
    int target = 1;

    bool operator==(const EndRule&) const = default;
};

// Without a rule, play goes on from the last frame to the first.
struct Sprite {
    int frames = 1;
    std::vector<Track> tracks; // back to front
    std::vector<Label> labels; // by frame; a frame may have several
    std::map<int, EndRule> rules;
    QString className; // the name under which its movie exports it, if it does
};

struct Movie {
    QSizeF size{1920, 1080};
    double frameRate = 40;
    SpritePtr root;
    std::map<QString, Definition> classes; // what it exports
    std::map<QString, QByteArray> sounds;  // exported, as MP3
};
using MoviePtr = std::shared_ptr<const Movie>;

} // namespace movie
