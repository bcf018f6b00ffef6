// Mistakes of the code that uses clips. Each is logged as an error once, however often a frame repeats it.
#pragma once

#include <QString>

class Clip;

namespace display {

class Sprite;

void complain(const QString& message);
void forgetComplaints();

// The sprite behind a clip, for `purpose` ("play"). Null if the clip is empty or, with a complaint, of another kind.
Sprite* needSprite(const Clip& clip, const char* purpose);

} // namespace display
