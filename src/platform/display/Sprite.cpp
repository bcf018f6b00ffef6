/*
 * A sprite enters a frame in a fixed order: its children are brought in line with the art's
 * tracks, those dropped are told that they have left the stage, and then the frame's action or
 * rule runs. That may jump and so enter another frame before the first entry has returned, which
 * is why entries are numbered and their nesting is limited. Each track has a slot in the cast with
 * the child made for it and the key last applied. Sprites come from make(), as the constructor
 * alone creates no children.
 */
#include "platform/display/Sprite.h"

#include "platform/display/Complaints.h"
#include "platform/display/Timelines.h"

#include <QScopedValueRollback>

#include <algorithm>

namespace display {

namespace {

// Frames entered from within the actions of others. Once the limit is hit, no action runs until all have returned.
constexpr int deepestNesting = 64;
// Shared by all sprites of the thread, so that clips which send each other from frame to frame are
// caught too.
thread_local int nesting = 0;
thread_local bool ranAway = false;

const movie::Key* keyAt(const movie::Track& track, int frame)
{
    // The keys must be sorted by frame. With keys at 1, 10 and 20, frame 12 finds 20 as the first
    // one after it and takes 10; a frame before the first key has none.
    const auto after = std::ranges::upper_bound(track.keys, frame, {}, &movie::Key::frame);
    return after == track.keys.begin() ? nullptr : &*std::prev(after);
}

} // namespace

Sprite::Sprite(movie::SpritePtr definition)
    : Element(Kind::Sprite), art(std::move(definition)), cast(art->tracks.size())
{
}

Sprite::~Sprite()
{
    dropChildren();
    for (const auto& [actionFrame, action] : actions)
        timing::stop(action.task);
}

std::shared_ptr<Sprite> Sprite::make(movie::SpritePtr art)
{
    auto sprite = std::make_shared<Sprite>(std::move(art));
    Timelines::enrol(*sprite);
    sprite->build();
    return sprite;
}

void Sprite::setPlaying(bool play)
{
    // Told to play or stop before its first step, a sprite moves on at that step instead of
    // entering its present frame.
    begun = true;
    playing = play;
    Timelines::enrol(*this);
}

void Sprite::jump(int target, bool play)
{
    // Actions and listeners may drop the last other reference to this sprite while it is still
    // entering.
    const auto self = shared_from_this();
    // With 10 frames, 0 becomes 1 and 15 becomes 10. A jump to the present frame changes only
    // whether it plays; the action doesn't run again.
    target = std::max(1, std::min(target, art->frames));
    setPlaying(play);
    if (target == frame)
        return;
    Timelines::excuse(*this);
    enter(target);
}

// A clip that stood keeps standing, though a rule on the way says to play on.
void Sprite::stepByHand()
{
    const auto self = shared_from_this();
    const bool stood = !playing;
    jump(frameAfter(), playing);
    if (stood)
        playing = false;
}

void Sprite::setAction(int actionFrame, Action action)
{
    timing::stop(std::exchange(actions[actionFrame], std::move(action)).task);
}

std::shared_ptr<Element> Sprite::childNamed(QStringView childName) const
{
    for (const auto& child : children) {
        if (child->name == childName)
            return child;
    }
    // A child that code has moved to another parent is no longer among the children, but its slot
    // still finds it by name.
    for (const Slot& slot : cast) {
        if (slot.element && slot.element->name == childName)
            return slot.element;
    }
    return nullptr;
}

void Sprite::step()
{
    // The first step enters the frame where the sprite already stands, so that its action runs
    // once before the clip moves on.
    enter(std::exchange(begun, true) ? frameAfter() : frame);
}

void Sprite::enter(int target)
{
    if (nesting == 0)
        ranAway = false;
    const QScopedValueRollback deeper(nesting, nesting + 1);
    // The 65th entry within one another complains, and only once. Deeper ones still set the frame
    // and build it.
    if (nesting > deepestNesting && !std::exchange(ranAway, true)) {
        complain(Clip(shared_from_this()).path() + " jumps from frame to frame without end");
        playing = false;
    }

    // If this is entry 7 and a listener below jumps, that jump becomes entry 8 and runs its own
    // action. Back here the numbers differ, so the action isn't run a second time.
    const unsigned entry = ++entries;
    if (std::exchange(frame, target) != target) {
        const Elements dropped = build();
        if (!dropped.empty() && !ranAway && isOnStage()) {
            for (const auto& child : dropped)
                announceStage(child, false);
        }
    }
    if (entry == entries && !ranAway) // a listener may have jumped on
        runAction();
}

// Brings the children in line with the frame, and answers those that it dropped. No code of the game runs meanwhile.
Elements Sprite::build()
{
    Elements dropped;
    bool castChanged = false;
    for (size_t index = 0; index < cast.size(); ++index) {
        const movie::Track& track = art->tracks[index];
        Slot& slot = cast[index];
        if (track.first <= frame && frame <= track.last) {
            if (!slot.element) {
                create(index);
                castChanged = true;
            }
            applyKey(slot, track);
        } else if (slot.element) {
            // The key goes with the child, so one made later for this track takes its key afresh.
            auto leaving = std::exchange(slot, {}).element;
            castChanged = true;
            // A child that code has moved elsewhere stays with its new parent; only the slot lets
            // go of it.
            if (leaving->parent == this) {
                leaving->detach();
                dropped.push_back(std::move(leaving));
            }
        }
    }
    // After the loop, when each slot holds what this frame needs.
    if (castChanged)
        linkMasks();
    return dropped;
}

void Sprite::create(size_t track)
{
    auto child = makeElement(art->tracks[track].definition);
    child->name = art->tracks[track].name;
    child->isMask = art->tracks[track].masks > 0;
    // Track 3 gets depth 6: the even depths follow the order of the tracks and the odd ones
    // between stay free.
    child->depth = 2 * int(track);
    // The children must stay sorted by depth for this search to work.
    const auto above = std::ranges::lower_bound(children, child->depth, {}, &Element::depth);
    cast[track].element = child;
    insert(std::move(child), size_t(above - children.begin()));
}

void Sprite::applyKey(Slot& slot, const movie::Track& track)
{
    const movie::Key* key = keyAt(track, frame);
    Element& child = *slot.element;
    // A key is applied once, when it is reached, and not at all to a child that has moved to
    // another parent.
    if (!key || key == slot.key || child.parent != this)
        return;
    const bool wasVisible = !slot.key || slot.key->visible;
    slot.key = key;
    // What code has set stays as it is, here and for the next three; the rest follows the key.
    if (!child.setByCode.matrix)
        child.matrix = key->matrix;
    if (!child.setByCode.color)
        child.color = key->color;
    if (!child.setByCode.filters)
        child.filters = key->filters;
    // Written only when the keys differ in it. A new child counts as visible before its first key,
    // so a hidden one hides it at once.
    if (!child.setByCode.visible && key->visible != wasVisible)
        child.visible = key->visible;
    child.blend = key->blend;
    child.ground = key->ground;
    if (key->shape)
        child.shape = key->shape;
    treeChanged = true;
}

void Sprite::linkMasks()
{
    for (size_t index = 0; index < cast.size(); ++index) {
        // In a cast of 5, track 1 with 2 masks ends at min(5, 4), so it masks tracks 2 and 3.
        const size_t end = std::min(cast.size(), index + 1 + size_t(std::max(art->tracks[index].masks, 0)));
        for (size_t masked = index + 1; masked < end; ++masked) {
            Element* child = cast[masked].element.get();
            if (child && child->parent == this && !child->heldMask)
                child->mask = cast[index].element;
        }
    }
}

void Sprite::runAction()
{
    // An action set by code replaces the art's rule for the same frame; the two never both run.
    if (const auto own = actions.find(frame); own != actions.end()) {
        if (own->second.rule)
            follow(*own->second.rule);
        else
            timing::run(own->second.task);
    } else if (const auto rule = art->rules.find(frame); rule != art->rules.end()) {
        follow(rule->second);
    }
}

// To loop a range of one frame is to stand on it.
void Sprite::follow(movie::EndRule rule)
{
    // A jump from here enters its target within the present entry, so rules that lead to each
    // other deepen the nesting until the limit ends them.
    if (rule.kind == movie::EndRule::Stop || rule.target == frame)
        playing = false;
    else
        jump(rule.target, rule.kind == movie::EndRule::GoToAndPlay);
}

} // namespace display
