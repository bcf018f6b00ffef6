// Brings the content folder up to date.
#pragma once

#include "moviec/Job.h"

namespace moviec {

struct BuildReport {
    QStringList ran;    // the jobs' names
    QStringList errors; // each once; a job that fails doesn't stop the others
};

// Runs the jobs whose sources, recipe or `compiler` have changed or whose outputs are gone, and removes the outputs
// that no job makes any more.
BuildReport build(const Folders& folders, const std::vector<Job>& jobs, const QByteArray& compiler);

} // namespace moviec
