/*
 * Steps the enrolled sprites once a frame and forgets those that need no more steps. Sprites are
 * held weakly, and enrolment goes through a thread-local pointer to the living instance.
 */
#include "platform/display/Timelines.h"

#include "platform/display/Sprite.h"

namespace display {

namespace {
thread_local Timelines* living = nullptr;
}

Timelines::Timelines() : serial(movie::nextSerial() + 1)
{
    living = this;
}

Timelines::~Timelines()
{
    living = nullptr;
}

void Timelines::enrol(Sprite& sprite)
{
    if (!living || sprite.enrolledIn == living->serial || !sprite.needsSteps())
        return;
    // The serial marks the sprite as enrolled here, which keeps it from being listed twice.
    sprite.enrolledIn = living->serial;
    sprite.movedInRound = 0;
    living->enrolled.push_back(std::static_pointer_cast<Sprite>(sprite.shared_from_this()));
}

void Timelines::excuse(Sprite& sprite)
{
    if (living)
        sprite.movedInRound = living->round;
}

void Timelines::step()
{
    ++round;
    // Steps may enrol more sprites and so move the vector, hence indices. With 5 enrolled and 2
    // added, this loop takes 0 to 4, the next 5 and 6.
    const size_t veterans = enrolled.size();
    for (size_t index = 0; index < veterans; ++index) {
        const auto sprite = enrolled[index].lock();
        if (sprite && sprite->needsSteps() && sprite->movedInRound != round)
            sprite->step();
        if (sprite && !sprite->needsSteps()) {
            sprite->enrolledIn = 0;
            enrolled[index].reset();
        }
    }
    // Clips that this frame has brought forth begin in it, so that they keep time with their parents.
    for (size_t index = veterans, end = enrolled.size(); index < end; ++index) {
        if (const auto sprite = enrolled[index].lock(); sprite && !sprite->begun)
            sprite->step();
    }
    std::erase_if(enrolled, [](const auto& sprite) { return sprite.expired(); });
}

} // namespace display
