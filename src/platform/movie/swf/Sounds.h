// The tag that defines a sound. Only MP3 is read and written.
#pragma once

#include "platform/movie/swf/Input.h"
#include "platform/movie/swf/Output.h"

namespace swf {

QByteArray readSound(TagInput& tag); // empty for any other encoding
void writeSound(Output& file, int id, const QByteArray& mp3);

} // namespace swf
