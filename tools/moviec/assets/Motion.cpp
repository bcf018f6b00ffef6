/*
 * Turns keyed poses into one stance a frame. `perform` lets Timing map each frame of the clip to
 * one of the pose, and `at` blends the two keys around that through `Stance::towards`. Keys must
 * be in rising order of frame, and there must be at least one.
 */
#include "moviec/assets/Motion.h"

#include "moviec/assets/Timing.h"

#include <numbers>

namespace moviec {

Stance Stance::read(const Value& parts)
{
    Stance stance;
    // A list is angle, x and y; a plain number is an angle without an offset.
    for (const auto& [name, turn] : parts.fields())
        stance.joints[name] = turn.isList() ? Joint{turn[0].toNumber(), {turn[1].toNumber(), turn[2].toNumber()}}
                                            : Joint{turn.toNumber(), {}};
    return stance;
}

void Stance::add(const Stance& other, double weight)
{
    for (auto added = other.joints.cbegin(); added != other.joints.cend(); ++added) {
        Joint& joint = joints[added.key()];
        joint.angle += added->angle * weight;
        joint.offset += added->offset * weight;
    }
}

Stance Stance::towards(const Stance& other, double share) const
{
    // What is hidden or shown can't be blended, so it changes only at the end of the way. Joints
    // that one side lacks count as 0 there.
    const Stance& begun = share < 1 ? *this : other;
    Stance between{{}, begun.hidden, begun.shown};
    between.add(*this, 1 - share);
    between.add(other, share);
    return between;
}

Motion::Motion(const Value& pose) : frames(pose["frames"].toInt()), hits(numbersOf(pose["hit"]))
{
    for (const Value& key : pose["keys"]) {
        keys.push_back({key["frame"].toInt(), key["ease"].toString(), Stance::read(key["parts"])});
        keys.back().stance.hidden = key["hide"].toStringList();
        keys.back().stance.shown = key["show"].toStringList();
    }
}

Stance Motion::at(double frame) const
{
    // Before the first key and after the last, the stance stands still. The ease is that of the
    // key ahead.
    const auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.frame > frame; });
    if (next == keys.begin())
        return next->stance;
    const Key& last = *std::prev(next);
    if (next == keys.end())
        return last.stance;
    return last.stance.towards(next->stance, easedAs(next->ease, (frame - last.frame) / (next->frame - last.frame)));
}

Stances Motion::perform(int length, const std::vector<int>& strikes) const
{
    constexpr int windUp = 3; // the frames of its own that it goes back to strike again
    Timing timing(1, 1);
    timing.pin(length, frames);
    for (size_t i = 0; i < strikes.size() && !hits.empty(); ++i) {
        // With a hit on 10 and strikes on 12 and 20, frame 16 goes back to 7, and frame 20 shows
        // 10 again.
        if (i >= hits.size())
            timing.pin((strikes[i - 1] + strikes[i] + 1) / 2, hits.back() - windUp);
        timing.pin(strikes[i], hits[std::min(i, hits.size() - 1)]);
    }
    Stances stances;
    for (int frame = 1; frame <= length; ++frame)
        stances.push_back(at(timing.at(frame)));
    return stances;
}

void swell(Stances& stances, const Stance& most)
{
    // Of five stances, the middle one gets all of `most`; fewer than three stay as they are.
    for (size_t i = 1; i + 1 < stances.size(); ++i)
        stances[i].add(most, std::sin(std::numbers::pi * double(i) / double(stances.size() - 1)));
}

std::vector<int> numbersOf(const Value& list, int added)
{
    std::vector<int> numbers;
    for (const Value& number : list)
        numbers.push_back(number.toInt() + added);
    return numbers;
}

} // namespace moviec
