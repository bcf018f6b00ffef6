/*
 * Logs each distinct message once per thread: a thread-local set remembers what was said until it
 * is cleared. The check for a sprite builds on this, so a wrong call repeated on each frame leaves
 * one line.
 */
#include "platform/display/Complaints.h"

#include "platform/display/Sprite.h"

#include <QDebug>
#include <QSet>

namespace display {

namespace {
thread_local QSet<QString> logged;
}

void complain(const QString& message)
{
    if (logged.contains(message))
        return;
    logged.insert(message);
    qCritical().noquote() << message;
}

void forgetComplaints()
{
    logged.clear();
}

Sprite* needSprite(const Clip& clip, const char* purpose)
{
    Sprite* sprite = Sprite::of(clip.element());
    if (clip && !sprite)
        complain(QString("%1 is no clip, so it can't %2").arg(clip.path(), purpose));
    return sprite;
}

} // namespace display
