#pragma once

#include "platform/display/Clip.h"

// How a clip that listens for clicks follows the pointer. It does so only while it stands on one of its faces.
enum class Faces {
    Labelled, // "normal", "over" and "down", if it has them: the rule
    Numbered, // the same; without these labels frame 1 at rest and frame 2 under the pointer
    None,
};

inline void setFaces(const Clip& button, Faces faces)
{
    button.setProperty("faces", int(faces));
}

inline Faces facesOf(const Clip& button)
{
    return Faces(button.property("faces").toInt());
}
