#pragma once

#include "legacy/Copy.h"
#include "platform/time/Scope.h"

#include <optional>

namespace legacy {

struct StillOptions {
    std::optional<double> width, height; // the clip's, unless said; they are scaled as well
    QColor background = Qt::transparent;
};

// The old client's routines for clips and records. What they can't do they tell the debug output.
struct GF {
    static void removeParent(const Clip& clip) { clip.removeFromParent(); }
    static void moveToFront(const Clip& clip, const Copy& copy = {});
    static void changeColor(const Clip& clip, QColor color, const Copy& copy = {}); // one flat colour

    // A still picture of the clip in a clip of its own.
    static Clip cloneAsBitmap(const Clip& clip, double scale, QPointF offset, const StillOptions& options = {});
    // A fresh element of the same art and look, at 0, 0.
    static Clip duplicateDisplayObject(const Clip& clip, bool addToParent = false, const Copy& copy = {});

    static QString getClassName(const Clip& clip) { return clip.className(); }
    static Clip getAsset(const movie::Movie* loaded, const QString& className, const Copy& copy = {});

    // `done` comes when it has run so often; a count of 0 has no end.
    static Running startTimer(Scope& scope, int delay, int count, Scope::Action done);
    static void stopTimer(const Running& timer) { timer.stop(); }

    static QString printObject(const Value& object, int level = 0, QString text = {});
    static QString objectToString(const Value& object); // "a::1, b::2"; null for a record without keys
    static Value objectToArray(const Value& object);    // its values
};

} // namespace legacy
