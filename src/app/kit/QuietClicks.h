// Some screens make no sound when they are clicked.
#pragma once

#include "platform/display/Clip.h"

// For every button within the clip, whoever wires it.
inline void quietClicksWithin(const Clip& clip)
{
    clip.setProperty("quietClicks", true);
}

inline bool clicksQuietly(const Clip& button)
{
    return button && (button.property("quietClicks").toBool() || clicksQuietly(button.parent()));
}
