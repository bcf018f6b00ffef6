#include "bench/Figure.h"
#include "moviec/Build.h"
#include "support/Checkout.h"

#include <QTemporaryDir>

using namespace moviec;

FIGURE_ONCE("art-all", kSecond)
{
    const QTemporaryDir empty;
    const Folders packed{inCheckout("art"), inContent("")};
    for (auto _ : state) {
        std::vector<Job> jobs = assetJobs(packed);
        if (!build({packed.art, empty.path()}, jobs, {}).errors.isEmpty())
            state.SkipWithError("the art has mistakes");
    }
}
