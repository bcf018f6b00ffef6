// The tags that make up a timeline, and buttons, which are read as timelines.
#pragma once

#include "platform/movie/swf/Dictionary.h"
#include "platform/movie/swf/Output.h"

#include <functional>

namespace swf {

// Reads up to the end tag. Tags that aren't part of a timeline go to `other`.
Entry readTimeline(Input& in, Dictionary& dictionary, const std::function<void(TagInput&)>& other = {});

// A clip that rests on one of the labels "normal", "over" and "down".
Entry readButton(TagInput& tag, Dictionary& dictionary);

// `ids` has the id of each track's definition. `firstFrame` is tags that go into frame 1.
void writeTimeline(Output& out, const movie::Sprite& sprite, const std::vector<int>& ids,
                   const Output& firstFrame = {});

} // namespace swf
