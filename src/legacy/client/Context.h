#pragma once

#include <concepts>
#include <memory>
#include <vector>

namespace legacy {

// What the old client kept static, each a class of its own: one context holds them all, and a fresh one begins anew.
// Each is made when it is first asked for, so that classes may call each other in circles.
class Context {
public:
    Context() = default;
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;
    ~Context()
    {
        while (!made.empty())
            made.pop_back(); // the youngest first
    }

    template <class T>
    T& the()
    {
        const size_t place = placeOf<T>;
        if (places.size() <= place)
            places.resize(place + 1);
        if (!places[place]) {
            std::shared_ptr<T> one;
            if constexpr (std::constructible_from<T, Context&>)
                one = std::make_shared<T>(*this);
            else
                one = std::make_shared<T>();
            places[place] = one.get();
            made.push_back(std::move(one));
        }
        return *static_cast<T*>(places[place]);
    }

private:
    static inline size_t count = 0;
    template <class T>
    static inline const size_t placeOf = count++;

    std::vector<void*> places;
    std::vector<std::shared_ptr<void>> made;
};

// A class that reaches the others through `the<Other>()`.
class Member {
protected:
    explicit Member(Context& context) : context(context) {}

    template <class T>
    T& the() const
    {
        return context.the<T>();
    }

    Context& context;
};

} // namespace legacy
