/*
 * Turns placements and removals into tracks, each with the frames and keys of one child. Commands
 * count for the current frame, which showFrame moves on, so they have to come in the file's order.
 * `children` also keeps those that have been removed, while `present` leads from a depth to the
 * one that is there now. finish comes last and only once: it cuts off what lies past the last
 * shown frame, works out the masks and moves the sprite into the entry that it answers.
 */
#include "platform/movie/swf/SpriteBuilder.h"

#include "platform/movie/swf/Morph.h"

namespace swf {
namespace {

// The furthest that a square of this reach around the origin gets along either axis. A reach of
// 100, doubled in size and moved by 10, gives 210.
double reachThrough(const QTransform& matrix, double reach)
{
    return std::max(reach * (std::abs(matrix.m11()) + std::abs(matrix.m21())) + std::abs(matrix.dx()),
                    reach * (std::abs(matrix.m12()) + std::abs(matrix.m22())) + std::abs(matrix.dy()));
}

} // namespace

SpriteBuilder::Child* SpriteBuilder::childAt(int depth)
{
    const auto found = present.find(depth);
    return found == present.end() ? nullptr : &children[found->second];
}

void SpriteBuilder::place(const Placement& placement)
{
    Child* child = placement.changes ? childAt(placement.depth) : nullptr;
    if (placement.id && !(child && child->entry == dictionary.find(*placement.id)))
        child = enter(placement);
    if (child)
        change(*child, placement);
}

// A child that replaces another takes over its place, look and name. What the reader has skipped leaves a gap.
SpriteBuilder::Child* SpriteBuilder::enter(const Placement& placement)
{
    Child child{placement.depth, 0, dictionary.find(*placement.id)};
    movie::Key key;
    if (const Child* former = placement.changes ? childAt(placement.depth) : nullptr) {
        key = former->track.keys.back();
        child.clipDepth = former->clipDepth;
        child.track.name = former->track.name;
    }
    remove(placement.depth);
    if (!child.entry)
        return nullptr;

    key.frame = frame;
    // The former child's shape is not for this one; if the new entry morphs, change makes one as
    // long as the key has none.
    key.shape.reset();
    child.track.definition = child.entry->definition;
    child.track.first = frame;
    child.track.last = largestWord;
    child.track.keys.push_back(std::move(key));
    presentElements += child.entry->elements;
    whole.nesting = std::max(whole.nesting, child.entry->nesting + 1);
    // An index, since pointers into `children` do not outlast its growth.
    present[placement.depth] = children.size();
    return &children.emplace_back(std::move(child));
}

void SpriteBuilder::change(Child& child, const Placement& placement)
{
    std::vector<movie::Key>& keys = child.track.keys;
    // There is one key a frame at most: a second change in the same frame edits it, and the first
    // in a later frame starts from a copy of the last.
    if (keys.back().frame != frame)
        keys.emplace_back(movie::Key(keys.back())).frame = frame;
    movie::Key& key = keys.back();
    key.matrix = placement.matrix.value_or(key.matrix);
    key.color = placement.color.value_or(key.color);
    if (placement.filters)
        key.filters = *placement.filters;
    if (placement.name)
        child.track.name = *placement.name;
    child.clipDepth = placement.clipDepth.value_or(child.clipDepth);
    key.blend = placement.blend.value_or(key.blend);
    key.visible = placement.visible.value_or(key.visible);
    key.ground = placement.ground.value_or(key.ground);
    if (const auto& morph = child.entry->morph; morph && (placement.ratio || !key.shape)) {
        dictionary.budget.edges.spend(qint64(morph->size()));
        key.shape = morph->at(placement.ratio.value_or(0));
    }

    dictionary.budget.keys.spend(1 + qint64(key.filters.size()));
    whole.reach = std::max(whole.reach, reachThrough(key.matrix, child.entry->reach));
}

void SpriteBuilder::remove(int depth)
{
    if (Child* child = childAt(depth)) {
        // A child placed in frame 5 and removed there ends at 4, before its only key.
        // collectTracks then takes the key away and drops the child.
        child->track.last = frame - 1;
        presentElements -= child->entry->elements;
        present.erase(depth);
    }
}

void SpriteBuilder::label(const QString& name)
{
    dictionary.budget.keys.spend();
    sprite.labels.push_back({name, frame});
}

void SpriteBuilder::setStopped(bool stopped)
{
    if (stopped)
        sprite.rules[frame] = {movie::EndRule::Stop};
    else
        sprite.rules.erase(frame);
}

void SpriteBuilder::showFrame()
{
    if (frame > largestWord)
        throw Refusal{"a clip has too many frames"};
    whole.elements = std::max(whole.elements, 1 + presentElements);
    ++frame;
}

// A child that is in no frame is dropped, and so is a mask of nothing, which would otherwise be drawn.
void SpriteBuilder::collectTracks()
{
    for (Child& child : children) {
        child.track.last = std::min(child.track.last, sprite.frames);
        if (child.track.keys.back().frame > child.track.last)
            child.track.keys.pop_back();
    }
    std::erase_if(children, [](const Child& child) { return child.track.keys.empty(); });
    if (!std::ranges::is_sorted(children, {}, &Child::depth))
        std::ranges::stable_sort(children, {}, &Child::depth);

    std::vector<int> depths; // of the tracks, which are taken from the front
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (child->clipDepth > 0) {
            // From the back, `depths` rises, so this counts the tracks above the mask up to its
            // clip depth. For a mask at 2 that clips up to 5, with others at 3, 5 and 8, it stops
            // at 8 and gives 2.
            const auto beyond = std::upper_bound(depths.rbegin(), depths.rend(), child->clipDepth);
            child->track.masks = int(beyond - depths.rbegin());
            if (child->track.masks == 0)
                continue;
        }
        depths.push_back(child->depth);
        sprite.tracks.push_back(std::move(child->track));
    }
    std::ranges::reverse(sprite.tracks);
}

Entry SpriteBuilder::finish()
{
    // A sprite has at least one frame, which the clamp of the rules' targets below relies on.
    if (frame == 1)
        showFrame();
    sprite.frames = frame - 1;
    collectTracks();
    dictionary.budget.cells.spend(sprite.frames * qint64(sprite.tracks.size() + 1));

    const auto isOutside = [&](int number) { return number < 1 || number > sprite.frames; };
    std::erase_if(sprite.labels, [&](const movie::Label& label) { return isOutside(label.frame); });
    std::erase_if(sprite.rules, [&](const auto& rule) { return isOutside(rule.first); });
    for (auto& [number, rule] : sprite.rules)
        rule.target = std::clamp(rule.target, 1, sprite.frames);
    whole.definition = std::make_shared<movie::Sprite>(std::move(sprite));
    return whole;
}

} // namespace swf
