#include <QGuiApplication>
#include <benchmark/benchmark.h>

#include <cstdio>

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
            for (const auto& [unit, counter] : run.counters)
                std::printf("%s %.4g %s\n", name, counter.value, unit.c_str());
            std::fflush(stdout);
        }
    }
};

} // namespace

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("SDL_AUDIODRIVER", "dummy");
    QGuiApplication application(argc, argv);
    OneLineEach reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.failed;
}
