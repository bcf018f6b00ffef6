// The project's figures. Each benchmark is one figure and prints one line, "name value unit".
#pragma once

#include <QFile>
#include <benchmark/benchmark.h>

#include <vector>

#include <malloc.h>
#include <unistd.h>

// FIGURE("still-screen", kMillisecond) { set up; for (auto _ : state) work; }
// Prints the wall time of one turn of the loop, unless the body calls `report`.
#define FIGURE(name, unit) FIGURE_NAMED(BENCHMARK_PRIVATE_CONCAT(figure, __COUNTER__, _), name, unit, MinTime(0.5))
#define FIGURE_NAMED(function, name, unit, option)                                                                     \
    static void function(benchmark::State&);                                                                           \
    BENCHMARK(function)->Name(name)->Unit(benchmark::unit)->UseRealTime()->option;                                     \
    static void function(benchmark::State& state)

// The same for work that is slow or can't be repeated: the loop turns once.
#define FIGURE_ONCE(name, unit)                                                                                        \
    FIGURE_NAMED(BENCHMARK_PRIVATE_CONCAT(figure, __COUNTER__, _), name, unit, Iterations(1))

// For one that speaks of the whole process: it has a process of its own, in which nothing has been measured before.
struct LoneFigure {
    const char* name;
    void (*measure)(benchmark::State&);

    inline static std::vector<LoneFigure> all;
    LoneFigure(const char* name, void (*measure)(benchmark::State&)) : name(name), measure(measure)
    {
        all.push_back(*this);
    }
};

#define LONE_FIGURE(name) LONE_FIGURE_NAMED(BENCHMARK_PRIVATE_CONCAT(figure, __COUNTER__, _), name)
#define LONE_FIGURE_NAMED(function, name)                                                                              \
    static void function(benchmark::State&);                                                                           \
    static const LoneFigure BENCHMARK_PRIVATE_CONCAT(lone, function, _)(name, function);                               \
    static void function(benchmark::State& state)

// For a figure that is not a time: megabytes, per cent, calls a second.
inline void report(benchmark::State& state, double value, const char* unit)
{
    state.counters[unit] = value;
}

inline double residentMegabytes()
{
    malloc_trim(0);
    QFile pages("/proc/self/statm");
    pages.open(QIODevice::ReadOnly);
    return pages.readLine().split(' ').value(1).toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
