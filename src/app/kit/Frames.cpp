#include "app/kit/Frames.h"

bool gotoFrame(const Clip& clip, const Value& frame)
{
    if (clip.hasLabel(frame.toString()))
        return clip.gotoAndStop(frame.toString());
    const bool isNumber = frame.toInt() > 0;
    if (isNumber)
        clip.gotoAndStop(frame.toInt());
    return isNumber;
}

bool gotoLabel(const Clip& clip, const QString& label, const Value& fallback)
{
    if (clip.hasLabel(label))
        return clip.gotoAndStop(label);
    gotoFrame(clip, fallback);
    return false;
}

QString frameFor(const Clip& badge, const QString& label)
{
    return !badge || label.isNull() || badge.hasLabel(label) ? label : "learnSenjutsu";
}
