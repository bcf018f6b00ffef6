// Showing a frame whose label comes from the data, so that the art may lack it.
#pragma once

#include "platform/display/Clip.h"

// Shows the frame of that label or number, which may also come as a text. Answers whether it names one.
bool gotoFrame(const Clip& clip, const Value& frame);

// Answers whether the clip has the label. If not, it shows the fallback, a label or a frame's number, if there is one.
bool gotoLabel(const Clip& clip, const QString& label, const Value& fallback = {});

inline void safeGoto(const Clip& clip, const QString& label, int fallback = 1)
{
    gotoLabel(clip, label, fallback);
}

// The label under which a sage badge shows that sage mode.
QString frameFor(const Clip& badge, const QString& label);
