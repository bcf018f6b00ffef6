// On which frames things happen in a skill's or a creature's clip, worked out from the art's poses and effects.
#pragma once

#include "worldpack/Source.h"

namespace worldpack {

// One pose with one effect. Frame indexes count from 0, from the start of the whole clip.
struct Move {
    Value art;   // pose, effect, first, last, poseStart, effectStart
    Value anims; // hit, and fullscreen for an effect that fills the stage
    bool isClose;
};

class Timing {
public:
    explicit Timing(const QString& artFolder);

    // The entry's "effect" and "hits", acted from frame index `first` by a creature or, without one, by a person.
    Move move(const Entry& entry, int first, const QString& creature = {}) const;

    // A skill's move, with the entry's "splash" and "clones" before it, and with what it "throws".
    Move skillMove(const Entry& entry) const;

    // The length of a pose without an effect.
    int frames(const QString& pose, const QString& creature) const;

    // The label of the character clip at which the entry's weapon strikes.
    QString weaponLabel(const Entry& entry) const;

private:
    Value poseOf(const QString& name, const QString& creature) const;

    Value effects;
    Value poses;
    QHash<QString, QString> builds; // of each creature
};

} // namespace worldpack
