// Turns plain elements into clips.
#pragma once

#include "moviec/screens/Expand.h"
#include "moviec/screens/Pictures.h"

namespace moviec::screens {

// build() is the way in; the draw functions call each other down the tree and put their clips and
// texts into one shared assembly. The vocabulary is kept by reference and has to outlive the
// builder.
class Builder {
public:
    Builder(Workbench& bench, const Vocabulary& vocabulary, Purpose purpose)
        : vocabulary(vocabulary), purpose(purpose), pictures(bench, assembly)
    {
    }

    // An element at the top of a file.
    movie::SpritePtr build(const Node& clip);

private:
    Drawing draw(const Node& node, const Timeline& timeline);
    Drawing drawClip(Attributes& element);
    Drawing drawText(Attributes& element);
    Drawing drawContent(Attributes& element, const Timeline& timeline);
    Drawing drawChildren(Attributes& element, const Timeline& timeline);

    const Vocabulary& vocabulary;
    const Purpose purpose;
    // Must be declared before pictures, whose constructor is given a reference to it.
    Assembly assembly;
    Pictures pictures;
};

} // namespace moviec::screens
