#pragma once

#include <concepts>
#include <cstdint>

namespace combat {

// A set of enumerators, as a table writes them: Dodge | Critical.
template <class Enum>
class Flags {
public:
    constexpr Flags() = default;
    constexpr Flags(Enum flag) : bits(bitOf(flag)) {}

    constexpr void add(Flags others) { bits |= others.bits; }
    constexpr bool has(std::same_as<Enum> auto... anyOf) const { return bits & (bitOf(anyOf) | ...); }

    friend constexpr Flags operator|(Flags one, Flags other)
    {
        one.add(other);
        return one;
    }

private:
    static constexpr uint64_t bitOf(Enum flag) { return uint64_t(1) << int(flag); }

    uint64_t bits = 0;
};

} // namespace combat
