// Slow work on another thread, with its result on the game's.
#pragma once

#include <functional>
#include <memory>
#include <optional>

namespace background {

// Letting go of it calls the work off: `done` won't run.
using Job = std::shared_ptr<void>;

[[nodiscard]] Job runThen(std::function<void()> work, std::function<void()> done);

// `work` must own all that it touches. `done` gets its result as an event of its own, never inside this call; until it
// has returned, the job is an errand of the clock.
template <class Work, class Done>
[[nodiscard]] Job run(Work work, Done done)
{
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    return runThen([result, work = std::move(work)] { *result = work(); },
                   [result, done = std::move(done)] { done(std::move(**result)); });
}

} // namespace background
