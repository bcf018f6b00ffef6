// A figure of art/figures/: its parts, how they hang together, and its poses. As drawn, it faces right and has the
// ground between its feet at 0,0.
#pragma once

#include "moviec/assets/Motion.h"
#include "moviec/assets/Pictures.h"

namespace moviec {

// On the stage, a fighter is this much larger than its drawing.
constexpr double stageScale = 1.05;

// What a fighter's clip is drawn through, so that it faces left and has its size on the stage when the battle shows it
// at that scale.
QTransform fighterSpace(double shownAt);
constexpr double characterScale = 0.42; // of the character clip and of skill clips

// One of the palettes of poses.json; without a name, a creature keeps its own colours.
Colors paletteCalled(Workbench& bench, const QString& name);

// The ids of the drawings that a person wears; weapon and back item may be empty.
struct Clothes {
    QString set, hair, face, weapon, back;
    Colors colors;
};

class Figure {
public:
    // Named holders that the game dresses. Until it does, they show a stick figure.
    static Figure holders(Workbench& bench);
    static Figure person(Workbench& bench, const Clothes& clothes);
    static Figure wearing(Workbench& bench, const Members& pieces); // back to front within a holder
    static Figure creature(Workbench& bench, const QString& name, const Colors& colors);

    bool has(const QString& pose) const { return poses.has(pose) || ownPoses.has(pose); }
    Motion motion(const QString& pose) const; // throws if it has none of that name

    // Its shadow and its parts, each one element for all frames. The head has its name, for who mustn't cover it.
    std::vector<movie::Track> act(const Stances& stances, const QTransform& space) const;
    // Without a shadow; of the parts named, or of all.
    movie::SpritePtr picture(const Stance& stance, const QTransform& space = {}, const QStringList& only = {}) const;

private:
    Figure(Workbench& bench, const QString& build);

    bool isDrawn(const QString& part, const Stance& stance) const;
    QTransform place(const QString& part, const Stance& stance, QHash<QString, QTransform>& placed) const;
    movie::Track shadow(const Stances& stances, const QTransform& space) const;

    Value parents, poses, ownPoses;
    QStringList order; // back to front
    QHash<QString, QPointF> pivots;
    QHash<QString, movie::Definition> parts;
    double reach = 1; // short legs take short ways
    double size = 1;
    bool named = false;
};

// Of the same holders, about 100 across and around 0,0. Until the game dresses it, it shows that face.
movie::SpritePtr headAlone(const movie::SpritePtr& face = stack());

} // namespace moviec
