// Slow work on another thread, with its result on the game's.
#pragma once

#include <functional>
#include <memory>
#include <optional>

namespace background {

// Letting go of it calls the work off: `done` won't run.
using Job = std::shared_ptr<void>;

enum class Hands { Many, Apart };
[[nodiscard]] Job runThen(Hands hands, std::function<void()> work, std::function<void()> done);

// `work` must own all that it touches. `done` gets its result as an event of its own, never inside this call; until it
// has returned, the job is an errand of the clock.
template <class Work, class Done>
[[nodiscard]] Job run(Work work, Done done, Hands hands = Hands::Many)
{
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    return runThen(
        hands, [result, work = std::move(work)] { *result = work(); },
        [result, done = std::move(done)] { done(std::move(**result)); });
}

// The same for what may be stuck for minutes. One such work comes after the other, on a thread that the rest doesn't
// need, and that the end of the game doesn't wait for.
template <class Work, class Done>
[[nodiscard]] Job runApart(Work work, Done done)
{
    return run(std::move(work), std::move(done), Hands::Apart);
}

} // namespace background
