#pragma once

#include "legacy/MissionBase.h"
#include "legacy/client/LoadedMovie.h"

#include <stdexcept>

namespace legacy {

// A mission's movie, whose root carries the script.
class MissionClip : public LoadedMovie, public MissionBase {
public:
    explicit MissionClip(const movie::MoviePtr& movie = {}) : LoadedMovie(movie), MissionBase(movie) {}
    using LoadedMovie::clip;
    using LoadedMovie::getAsset;

    QString id, type; // `MissionData::TYPE_NORMAL` …; null if it has none
    Value enemies;    // whom an engage mission meets
    Value curStage;   // of an exam
    int Counter = 0, MapIndex = 0;

    // What the script has for that step when the event comes (none at the start): a list of events, or nothing.
    virtual Value getData(unsigned /*step*/, const QString& /*event*/) { return {}; }
    // A function of its own that the script names. It throws what goes wrong in it.
    virtual void call(const QString& function, const Clip& /*cinematic*/ = {})
    {
        throw std::runtime_error("There is no function " + function.toStdString());
    }
};
using MissionClipPtr = std::shared_ptr<MissionClip>;

// The screen of the document clip's "map_mission" frame, on which the player walks about.
struct MapMissionScreen : MovieObject {
    using MovieObject::MovieObject;
    virtual void reshow() {}
    virtual void removeAllChild() {}
    virtual void restoreMainChar() {}
};

} // namespace legacy
