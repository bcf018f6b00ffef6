// What a file has defined so far, by id. A tag can name only what was complete before it, so nothing contains itself.
#pragma once

#include "platform/movie/Movie.h"
#include "platform/movie/swf/Input.h"

#include <unordered_map>

namespace swf {

class Morph;

// A definition, with what one element of it amounts to.
struct Entry {
    movie::Definition definition;
    double reach = 1;
    qint64 elements = 1;
    int nesting = 0;
    std::shared_ptr<Morph> morph = {}; // if it morphs; the definition is its start
};

struct Font {
    QString name;
    bool bold = false, italic = false;
    double unitsPerEm = 1024;
    std::vector<Input> glyphs = {}; // read only when a text uses them
    Input codes = {};               // of the letters, and what follows those
    bool hasWideCodes = true, hasLayout = false;
    movie::TypefacePtr typeface = {}; // once a text field has used it
};

class Dictionary {
public:
    // Of two definitions with one id, the first holds.
    void define(int id, Entry entry);
    void define(int id, const movie::ShapePtr& shape);
    void define(int id, const movie::PicturePtr& picture);
    void define(int id, const movie::TextPtr& text);
    void define(int id, const std::shared_ptr<Morph>& morph);

    const Entry* find(int id) const;
    QImage picture(int id) const; // null if it is none

    Budget budget;
    // The file bears our mark: thin strokes fade, gradients mix colours multiplied by their alpha, and shapes at rest
    // stand on whole pixels.
    bool isOwnArt = false;
    std::unordered_map<int, Font> fonts;

private:
    std::unordered_map<int, Entry> entries;
};

} // namespace swf
