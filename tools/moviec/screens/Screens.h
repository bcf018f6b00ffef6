// Compiles a screen's file; art/screens/README.md describes the language.
#pragma once

#include "moviec/screens/Expand.h"

namespace moviec::screens {

// The movies of a file below art/, by their paths below content/app and without ".swf". Throws Error.
std::map<QString, movie::Movie> compile(Workbench& bench, const QString& file, Purpose purpose = Purpose::Game);

} // namespace moviec::screens
