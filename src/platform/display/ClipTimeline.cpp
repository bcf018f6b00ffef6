// Clip: the timeline.
#include "platform/display/Complaints.h"
#include "platform/display/Sprite.h"

using namespace display;
using movie::EndRule;

namespace {

const std::vector<movie::Label>& labelsOf(const Clip& clip)
{
    // A lasting empty list, so that a reference can be returned for clips that are no sprites.
    static const std::vector<movie::Label> none;
    const Sprite* sprite = Sprite::of(clip.element());
    return sprite ? sprite->art->labels : none;
}

// The frames of a label that must exist.
std::optional<Clip::FrameRange> needLabel(const Clip& clip, const QString& label)
{
    // A start above 0 is the sign that the label was found.
    if (const Clip::FrameRange range = clip.labelFrames(label); range.start > 0)
        return range;
    // An empty clip gets no complaint here: a failed lookup by operator[] has already logged one.
    if (clip)
        complain(QString("Missing label: \"%1\" of %2").arg(label, clip.path()));
    return std::nullopt;
}

void jump(const Clip& clip, int frame, bool play)
{
    if (Sprite* sprite = needSprite(clip, "change frames"))
        sprite->jump(frame, play);
}

bool jump(const Clip& clip, const QString& label, bool play)
{
    const auto range = needLabel(clip, label);
    // The start is an int, so this calls the overload above, not itself.
    if (range)
        jump(clip, range->start, play);
    return range.has_value();
}

void setEndRule(const Clip& clip, const QString& label, EndRule rule)
{
    // Sprite::of() needs no check for null, since labelsOf() gives labels only for a sprite. The
    // rule goes on the last frame of the label's range.
    if (const auto range = needLabel(clip, label))
        Sprite::of(clip.element())->setAction(range->end, {.rule = rule});
}

void setAllPlaying(Element* top, bool play)
{
    if (!top)
        return;
    visitTree(*top, [play](Element& element) {
        if (Sprite* sprite = Sprite::of(&element))
            sprite->setPlaying(play);
    });
}

} // namespace

int Clip::currentFrame() const
{
    const Sprite* sprite = Sprite::of(element());
    return sprite ? sprite->currentFrame() : 0;
}

int Clip::totalFrames() const
{
    const Sprite* sprite = Sprite::of(element());
    return sprite ? sprite->art->frames : 0;
}

QString Clip::currentLabel() const
{
    const auto& all = labelsOf(*this);
    // Relies on labels sorted by frame: it finds the first label beyond the current frame, and the
    // one before it is current. With labels on frames 1 and 10, frame 9 still belongs to the first
    // and frame 10 to the second. Ahead of the first label the result is empty.
    const auto next = std::ranges::upper_bound(all, currentFrame(), {}, &movie::Label::frame);
    return next == all.begin() ? QString() : std::prev(next)->name;
}

std::vector<movie::Label> Clip::labels() const
{
    return labelsOf(*this);
}

bool Clip::hasLabel(const QString& label) const
{
    return labelFrames(label).start > 0;
}

Clip::FrameRange Clip::labelFrames(const QString& label) const
{
    const auto& all = labelsOf(*this);
    // If a name occurs twice, the first one counts.
    const auto found = std::ranges::find(all, label, &movie::Label::name);
    if (found == all.end())
        return {};
    // A range ends just before the next label on a later frame, or on the last frame. In a clip of
    // 24 frames with labels on 1 and 10, the ranges are 1 to 9 and 10 to 24. Labels that share a
    // frame share a range.
    const auto next = std::ranges::upper_bound(all, found->frame, {}, &movie::Label::frame);
    return {found->frame, next == all.end() ? totalFrames() : next->frame - 1};
}

bool Clip::isPlaying() const
{
    const Sprite* sprite = Sprite::of(element());
    return sprite && sprite->isPlaying();
}

void Clip::play() const
{
    if (Sprite* sprite = needSprite(*this, "play"))
        sprite->setPlaying(true);
}

void Clip::stop() const
{
    if (Sprite* sprite = needSprite(*this, "stop"))
        sprite->setPlaying(false);
}

void Clip::gotoAndPlay(int frame) const
{
    jump(*this, frame, true);
}

void Clip::gotoAndStop(int frame) const
{
    jump(*this, frame, false);
}

bool Clip::gotoAndPlay(const QString& label) const
{
    return jump(*this, label, true);
}

bool Clip::gotoAndStop(const QString& label) const
{
    return jump(*this, label, false);
}

void Clip::nextFrame() const
{
    // On an empty clip currentFrame() is 0, and the jump finds no sprite and does nothing.
    gotoAndStop(currentFrame() + 1);
}

void Clip::playAll() const
{
    setAllPlaying(element(), true);
}

void Clip::stopAll() const
{
    setAllPlaying(element(), false);
}

// Clips that a step brings forth stay on their first frame, and those that it drops are left alone.
void Clip::stepAll() const
{
    // Holds the top for the whole run, even if a step leads to this Clip being changed or
    // destroyed.
    const auto top = node;
    if (!top)
        return;
    Elements within;
    // The elements are gathered, and kept alive, before the first step, because a step may change
    // the very lists of children that the visit walks through.
    visitTree(*top, [&](Element& element) { within.push_back(element.shared_from_this()); });
    for (const auto& element : within) {
        // An element that an earlier step took out of the tree is no longer within the top, and is
        // skipped.
        if (Sprite* sprite = Sprite::of(element.get()); sprite && top->contains(*sprite))
            sprite->stepByHand();
    }
}

void Clip::stopAtEndOf(const QString& label) const
{
    setEndRule(*this, label, {EndRule::Stop});
}

void Clip::loopAtEndOf(const QString& label) const
{
    // Going on to its own start makes the label repeat.
    goOnAtEndOf(label, label);
}

void Clip::goOnAtEndOf(const QString& label, const QString& nextLabel) const
{
    // The target is looked up first, so if it is missing no rule is set at all. With "a" on frames
    // 1 to 9 and "b" from 10, going on from "a" to "b" puts on frame 9 a rule that leads to frame
    // 10.
    if (const auto next = needLabel(*this, nextLabel))
        setEndRule(*this, label, {EndRule::GoToAndPlay, next->start});
}
