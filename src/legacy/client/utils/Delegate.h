#pragma once

#include <functional>

namespace legacy {

struct Delegate {
    // A function that calls the target with its own arguments, and these after them.
    template <class Target, class... Trailing>
    static auto create(Target target, Trailing... trailing)
    {
        return [target = std::move(target), ... trailing = std::move(trailing)]<class... Own>(Own&&... own) {
            return std::invoke(target, std::forward<Own>(own)..., trailing...);
        };
    }
};

} // namespace legacy
