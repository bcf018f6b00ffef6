// The jobs that make the assets.
#include "moviec/Job.h"

namespace moviec {

std::vector<Job> assetJobs(const Folders&)
{
    return {{"sounds", {}, [](Workbench& bench) {
                 for (const QString& file : bench.list("sounds", "*.mp3"))
                     bench.write("app/sounds/" + file, bench.read("sounds/" + file));
             }}};
}

} // namespace moviec
