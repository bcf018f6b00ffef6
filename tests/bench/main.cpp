/*
 * Runs the figures that the command line's filter selects and prints each result on a line of its
 * own. The lone ones come first, each in a forked process, and the others then run together in
 * this one. That order matters: the parent creates its QGuiApplication only for the last run, so
 * no child inherits one, nor anything that other figures have loaded. The exit status is a success
 * only if every run was.
 */
#include "bench/Figure.h"

#include <QGuiApplication>

#include <cstdio>
#include <regex>

#include <sys/wait.h>

namespace {

class OneLineEach : public benchmark::BenchmarkReporter {
public:
    bool failed = false;

    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (const Run& run : runs) {
            const char* name = run.run_name.function_name.c_str();
            failed |= run.error_occurred;
            if (run.error_occurred)
                std::printf("%s failed: %s\n", name, run.error_message.c_str());
            else if (run.counters.empty())
                std::printf("%s %.4g %s\n", name, run.GetAdjustedRealTime(), GetTimeUnitString(run.time_unit));
            // A counter's name is its unit. A figure that has counters prints those in place of
            // its time.
            for (const auto& [unit, counter] : run.counters)
                std::printf("%s %.4g %s\n", name, counter.value, unit.c_str());
            std::fflush(stdout);
        }
    }
};

// True if all went well. A filter that finds nothing didn't.
bool measure(int argc, char** argv, const std::string& filter, bool mayFindNothing = false)
{
    QGuiApplication application(argc, argv);
    OneLineEach reporter;
    const size_t found = benchmark::RunSpecifiedBenchmarks(&reporter, filter);
    return !reporter.failed && (found > 0 || mayFindNothing);
}

bool measureAlone(int argc, char** argv, const LoneFigure& figure)
{
    const pid_t child = fork();
    if (child == 0) {
        // Registered in the child alone, so the parent's own run doesn't find it.
        benchmark::RegisterBenchmark(figure.name, figure.measure)->Iterations(1);
        std::exit(measure(argc, argv, figure.name) ? EXIT_SUCCESS : EXIT_FAILURE);
    }
    int status = EXIT_FAILURE;
    // The raw status is zero only after a normal exit with 0, so a child that crashed counts as
    // failed.
    return waitpid(child, &status, 0) == child && status == EXIT_SUCCESS;
}

} // namespace

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("SDL_AUDIODRIVER", "dummy");
    const std::string filter = benchmark::GetBenchmarkFilter();
    bool passed = true, hasFoundSome = false;
    for (const LoneFigure& figure : LoneFigure::all)
        if (std::regex_search(figure.name, std::regex(filter))) {
            passed &= measureAlone(argc, argv, figure);
            hasFoundSome = true;
        }
    // A filter that matches lone figures alone leaves nothing to run here, which is no failure
    // then.
    passed &= measure(argc, argv, filter, hasFoundSome);
    return passed ? EXIT_SUCCESS : EXIT_FAILURE;
}
