/*
 * Builds clips from layers and keeps one copy of equal definitions. A clip is made in a fixed
 * order: layers with dotted names are gathered into inner clips, which the same method builds;
 * neighbouring art is merged; names are checked for clashes; and what is left becomes tracks.
 * Shapes, texts and sprites pass through a store that is keyed by a byte description of their
 * content, so an equal one is answered with the pointer made before. Anything that should tell two
 * definitions apart has to be part of that description.
 */
#include "moviec/screens/Assembly.h"

#include <QDataStream>

namespace moviec::screens {
namespace {

// For plain numbers without padding.
void writeRaw(QDataStream& out, const auto& value)
{
    // The bytes become part of a key, and padding could differ between equal values.
    out.writeRawData(reinterpret_cast<const char*>(&value), sizeof value);
}

void describe(QDataStream& out, const ColorMatrix& filter)
{
    writeRaw(out, filter.values);
}

void describe(QDataStream& out, const Glow& glow)
{
    out << glow.color << glow.blurX << glow.strength;
}

void describe(QDataStream& out, const DropShadow& shadow)
{
    out << shadow.color << shadow.blurX << shadow.distance;
}

void describe(QDataStream& out, const Blur& blur)
{
    out << blur.blurX << blur.blurY;
}

void describe(QDataStream& out, const movie::Shape& shape)
{
    // The first byte tells shapes, texts and sprites apart. Without it two kinds could share a
    // key, and Assembly::shared would ask the stored definition for the wrong type.
    out << quint8('p');
    for (const movie::Path& path : shape.paths) {
        out << path.outline << path.fill << path.stroke.has_value();
        if (path.stroke)
            out << path.stroke->color << path.stroke->width << int(path.stroke->join) << int(path.stroke->cap);
    }
}

void describe(QDataStream& out, const movie::Text& text)
{
    const movie::TextFormat& format = text.format;
    out << quint8('t') << text.box << text.text << text.hint << text.maxChars << text.html << text.multiline
        << text.wrap << text.autoSize << text.selectable << text.input << text.password << text.middle << text.shrinks
        << format.font << format.weight << format.italic << format.size << format.color << int(format.align)
        << format.leading;
}

void describe(QDataStream& out, const movie::Sprite& sprite)
{
    out << quint8('s') << sprite.frames << sprite.className << int(sprite.labels.size()) << int(sprite.rules.size());
    for (const movie::Label& label : sprite.labels)
        out << label.name << label.frame;
    for (const auto& [frame, rule] : sprite.rules)
        out << frame << int(rule.kind) << rule.target;
    for (const movie::Track& track : sprite.tracks) {
        // A child counts by its address, which finds equal clips because children made by this
        // assembly are already shared. The stored sprite keeps its children alive, so an address
        // in a key can't come to mean another definition.
        std::visit([&](const auto& definition) { writeRaw(out, definition.get()); }, track.definition);
        out << track.name << track.first << track.last << track.masks << int(track.keys.size());
        for (const movie::Key& key : track.keys) {
            out << key.frame << key.matrix << int(key.filters.size());
            writeRaw(out, key.color);
            // The index goes before the values, since two kinds of filter may hold the same
            // numbers.
            for (const Filter& filter : key.filters)
                std::visit([&](const auto& kind) { describe(out << int(filter.index()), kind); }, filter);
        }
    }
}

// A name may come twice as long as the frames don't meet: 1 to 5 and 6 to 10 pass, while 1 to 5
// and 5 to 10 fail at frame 5. Layers without a name aren't compared.
void refuseTwins(const std::vector<Layer>& layers, int frames)
{
    QHash<QString, Frames> taken;
    for (const Layer& layer : layers) {
        if (layer.name.isEmpty())
            continue;
        Frames& flags = taken[layer.name];
        flags.resize(frames);
        for (int frame = 1; frame <= frames; ++frame) {
            if (!layer.isOn(frame))
                continue;
            if (flags[frame - 1])
                layer.source->fail(QString("the name '%1' is given twice in one clip").arg(layer.name));
            flags[frame - 1] = true;
        }
    }
}

std::vector<Layer> withArtMerged(std::vector<Layer> layers)
{
    std::vector<Layer> merged;
    for (Layer& layer : layers) {
        Layer* last = merged.empty() ? nullptr : &merged.back();
        // Only direct neighbours are merged, as art moved past a layer between them would change
        // what covers what. Frames, poses and mask have to agree because the merged layer has just
        // one set of them.
        if (!layer.definition && last && !last->definition && last->frames == layer.frames &&
            last->poses == layer.poses && last->maskedBy == layer.maskedBy)
            std::ranges::move(layer.art, std::back_inserter(last->art));
        else if (layer.definition || !layer.art.empty())
            merged.push_back(std::move(layer));
    }
    return merged;
}

// One for each unbroken range of the layer's frames.
std::vector<movie::Track> tracksOf(const Layer& layer, int frames)
{
    std::vector<movie::Track> tracks;
    for (int frame = 1; frame <= frames; ++frame) {
        if (!layer.isOn(frame))
            continue;
        const bool begins = frame == 1 || !layer.isOn(frame - 1);
        if (begins)
            tracks.push_back({.definition = *layer.definition, .name = layer.name, .first = frame});
        tracks.back().last = frame;
        // A key is set where a range begins and where the pose changes: a layer that is on from 3
        // to 7 with a new pose at 6 gives one track with keys at 3 and 6. `begins` is tested
        // first, since frame 1 has no frame before it.
        if (const Pose& pose = layer.poses.at(frame); begins || pose != layer.poses.at(frame - 1))
            tracks.back().keys.push_back({frame, pose.matrix, pose.color, pose.filters});
    }
    return tracks;
}

} // namespace

template <class T>
std::shared_ptr<const T> Assembly::shared(T definition)
{
    QByteArray content;
    QDataStream out(&content, QIODevice::WriteOnly);
    describe(out, definition);
    if (!known.contains(content))
        known.insert(content, std::make_shared<const T>(std::move(definition)));
    return std::get<std::shared_ptr<const T>>(known[content]);
}

movie::TextPtr Assembly::text(const movie::Text& text)
{
    return shared(text);
}

movie::ShapePtr Assembly::shape(std::vector<movie::Path> art)
{
    return shared(movie::Shape(std::move(art)));
}

// "price.icon" and "price.txt" become children of one clip `price`. It stands where the first of them stood, and as
// far in front as the last.
std::vector<Layer> Assembly::withPathsAsClips(std::vector<Layer> layers)
{
    // Runs from the front layer to the back, so the first member met is the foremost of its group,
    // and the clip takes its place. Members are emptied rather than erased, which keeps the
    // indexes valid; the loop then passes over them as they have no name.
    for (int last = int(layers.size()) - 1; last >= 0; --last) {
        if (!layers[last].name.contains('.'))
            continue;
        const QString parent = layers[last].name.section('.', 0, 0);
        const Frames frames = layers[last].frames;
        std::vector<Layer*> members;
        // Layers of the same parent that have other frames stay out and form a clip of their own.
        for (Layer& layer : layers)
            if (layer.name.startsWith(parent + '.') && layer.frames == frames)
                members.push_back(&layer);

        // Copied before the members are emptied below. From the first member the clip takes its
        // poses, frames and mask.
        Layer outer = *members.front();
        std::vector<Layer> inner;
        for (Layer* member : members) {
            // Inner poses are relative to the first member: with that at (10, 0) and another at
            // (30, 5), the other gets (20, 5) and the first stands at the origin. Only the poses
            // of frame 1 are looked at.
            Pose pose = member->poses.at(1);
            pose.matrix *= outer.poses.at(1).matrix.inverted();
            // Only the first part of the name is cut off: "a.b.c" leaves "b.c", which the call of
            // clip below gathers into a further clip.
            inner.push_back({.source = member->source,
                             .definition = member->definition,
                             .name = member->name.section('.', 1),
                             .poses = member == members.front() ? Poses{} : Poses{{pose}}});
            *member = {};
        }
        outer.name = parent;
        outer.definition = clip(std::move(inner), {});
        layers[last] = std::move(outer);
    }
    return layers;
}

movie::SpritePtr Assembly::clip(std::vector<Layer> layers, const Timeline& timeline, const QString& className)
{
    // Grouping comes before merging, which clears away the emptied layers. The check for twins
    // comes last, so that it sees the names of the new clips too.
    layers = withArtMerged(withPathsAsClips(std::move(layers)));
    refuseTwins(layers, timeline.frames);

    movie::Sprite sprite{timeline.frames, {}, timeline.labels, timeline.rules, className};
    QHash<const Node*, size_t> masks;
    for (Layer& layer : layers) {
        if (!layer.definition)
            layer.definition = shape(std::move(layer.art));
        const std::vector<movie::Track> tracks = tracksOf(layer, timeline.frames);
        // `masks` holds a single track index for a mask, so its frames can't be split into several
        // tracks.
        if (layer.isMask && tracks.size() != 1)
            layer.source->fail("a mask lasts for one unbroken range of frames");
        if (layer.isMask)
            masks[layer.source] = sprite.tracks.size();
        // The mask's track counts the tracks that it covers: a masked layer with three ranges adds
        // 3. The mask has to stand before the layer in the list, as its index is looked up here.
        if (layer.maskedBy)
            sprite.tracks[masks[layer.maskedBy]].masks += int(tracks.size());
        sprite.tracks.insert(sprite.tracks.end(), tracks.begin(), tracks.end());
    }
    return shared(std::move(sprite));
}

} // namespace moviec::screens
