/*
 * Moves, tints, copies and creates clips, starts counted timers, and turns records into texts or
 * lists. The routines keep no state between calls and don't call one another, except that
 * `printObject` calls itself for nested values. Where a `Copy` is passed, its flags choose where a
 * clip is placed or whether the debug output is told.
 */
#include "legacy/utils/GF.h"

#include "legacy/utils/Out.h"
#include "platform/draw/Renderer.h"

#include <QPainter>

namespace legacy {

void GF::moveToFront(const Clip& clip, const Copy& copy)
{
    constexpr int fixedPlace = 13;
    if (copy.raisesToTop)
        clip.parent().add(clip);
    else
        clip.parent().addAt(clip, fixedPlace);
}

void GF::changeColor(const Clip& clip, QColor color, const Copy& copy)
{
    clip.tint(color);
    // The mask drops the alpha byte, so opaque red is told as 16711680.
    if (!clip && copy.tellsOfFailures)
        Out::trace("Error :: GF :: changeColor :: _color >> " + QString::number(color.rgb() & 0xffffff));
}

Clip GF::cloneAsBitmap(const Clip& clip, double scale, QPointF offset, const StillOptions& options)
{
    // The size is in the clip's own units and is scaled below: 100 by 50 at scale 2 gives a
    // picture of 200 by 100. The offset is added after scaling, so it counts in pixels of the
    // picture.
    const QSizeF size(options.width.value_or(clip.width()), options.height.value_or(clip.height()));
    QImage picture = drawClip(clip, (size * scale).toSize(), QTransform(scale, 0, 0, scale, offset.x(), offset.y()));
    if (options.background.alpha() > 0 && !picture.isNull()) {
        QPainter painter(&picture);
        // Paints beneath what is already there, so the background shows only where the clip is
        // transparent.
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        painter.fillRect(picture.rect(), options.background);
    }
    const Clip holder = Clip::container();
    holder.add(Clip::picture(picture));
    return holder;
}

Clip GF::duplicateDisplayObject(const Clip& clip, bool addToParent, const Copy& copy)
{
    const Clip twin = clip.another();
    twin.setMatrix(clip.matrix());
    twin.setColorTransform(clip.colorTransform());
    twin.setFilters(clip.filters());
    if (addToParent)
        clip.parent().add(twin);
    // This has to follow `setMatrix`, which brings the original's position along.
    twin.moveTo(0, 0);
    if (copy.tellsOfFailures)
        Out::trace(QString("GF :: %1 :: %2").arg(twin.width()).arg(twin.height()));
    return twin;
}

Clip GF::getAsset(const movie::Movie* loaded, const QString& className, const Copy& copy)
{
    const Clip asset = loaded ? Clip::of(*loaded, className) : Clip();
    if (!asset && copy.tellsOfFailures)
        Out::trace("ERROR :: getAsset :: " + className + " ::" + (loaded ? "no such class" : "no movie"));
    return asset;
}

Running GF::startTimer(Scope& scope, int delay, int count, Scope::Action done)
{
    // Each run does nothing; only the count and `done` matter.
    return scope.every(
        delay, [] {}, count, std::move(done));
}

// Gives each key a line, "[a] => 1", and puts what a nested value holds in braces below it, one
// tab deeper. `text` is what the answer begins with; nested calls start without it.
QString GF::printObject(const Value& object, int level, QString text)
{
    if (object.isNone())
        return "null";
    const QString indent(level, '\t');
    for (const QString& key : object.keys()) {
        const Value value = object[key];
        text += indent + '[' + key + "] => " + value.toString();
        // Braces appear only if the nested call gave some text.
        if (const QString within = printObject(value, level + 1); !within.isEmpty())
            text += " {\n" + within + indent + '}';
        text += '\n';
    }
    return text;
}

QString GF::objectToString(const Value& object)
{
    if (object.isNone())
        return "null";
    QStringList pairs;
    for (const QString& key : object.keys())
        pairs << key + "::" + object[key].toString();
    // A null `QString` here, unlike the word "null" that an absent object gives above.
    return pairs.isEmpty() ? QString() : pairs.join(", ");
}

// The values stand in the order of `keys()`. An absent object gives null, not an empty list.
Value GF::objectToArray(const Value& object)
{
    if (object.isNone())
        return nullptr;
    Value values = Value::list();
    for (const QString& key : object.keys())
        values.push(object[key]);
    return values;
}

} // namespace legacy
