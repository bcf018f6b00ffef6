#pragma once

#include "platform/time/Scope.h"

#include <map>

// What happens at the frames of a clip that a record names. A frame has one cue, and a later one replaces the earlier;
// but the end of a section has a place of its own, after the cue, since a battle waits for it.
class FrameScript {
public:
    explicit FrameScript(Clip clip = {}) : clip(std::move(clip)) {}

    // Indexes count from 0. One that is none, or that the clip doesn't have, is passed over.
    void at(const Value& index, Scope::Action cue);
    void atEnd(int index, Scope::Action end);
    void atEndOf(const QString& label, Scope::Action end);

private:
    struct Frame {
        Scope::Action cue, end;
    };
    void set(int index, Scope::Action Frame::*part, Scope::Action action);

    const Clip clip;
    std::map<int, Frame> frames;
    Scope scope;
};
