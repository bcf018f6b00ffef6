#include "app/kit/Frames.h"

bool gotoLabel(const Clip& clip, const QString& label, const Value& fallback)
{
    if (clip.hasLabel(label))
        return clip.gotoAndStop(label);
    if (fallback.isNumber())
        clip.gotoAndStop(fallback.toInt());
    else if (clip.hasLabel(fallback.toString()))
        clip.gotoAndStop(fallback.toString());
    return false;
}

QString frameFor(const Clip& badge, const QString& label)
{
    return !badge || label.isNull() || badge.hasLabel(label) ? label : "learnSenjutsu";
}
