// `moviec --show`: pictures of a screen, so that a person sees a change in a second.
#pragma once

#include "moviec/Job.h"

namespace moviec::screens {

// Writes a PNG for each label of each clip in a file below art/, and answers their paths. Throws Error.
QStringList show(Workbench& bench, const QString& file, const QString& folder);

} // namespace moviec::screens
