/*
 * Times the compiling of the art folder into a temporary content folder, once from nothing and
 * once after a single screen has changed. Both figures go through compileInto, which gathers the
 * screen and asset jobs anew on each call and hands them to build.
 */
#include "bench/Figure.h"
#include "moviec/Build.h"
#include "support/Checkout.h"

#include <QTemporaryDir>

using namespace moviec;

namespace {

// Another recipe makes a job run again, as a changed file does.
BuildReport compileInto(const QTemporaryDir& content, const QString& changedJob = {})
{
    const Folders packed{inCheckout("art"), inContent("")};
    std::vector<Job> jobs = screenJobs(packed);
    std::ranges::move(assetJobs(packed), std::back_inserter(jobs));
    for (Job& job : jobs)
        if (job.name == changedJob)
            job.recipe += "changed";
    return build({packed.art, content.path()}, jobs, {});
}

} // namespace

FIGURE_ONCE("art-all", kSecond)
{
    const QTemporaryDir empty;
    for (auto _ : state)
        if (!compileInto(empty).errors.isEmpty())
            state.SkipWithError("the art has mistakes");
}

FIGURE_ONCE("art-one", kSecond)
{
    const QString screen = "screens/features/shops/Shop.xml";
    const QTemporaryDir content;
    // This full build isn't timed. It fills the folder, so that the timed one finds the other jobs
    // done and runs the changed screen alone.
    compileInto(content);
    for (auto _ : state)
        if (compileInto(content, screen).ran != QStringList{screen})
            state.SkipWithError("not just the changed screen was compiled");
}
