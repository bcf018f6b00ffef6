// A contact sheet: an even choice of the compiled assets in one picture, to see at a glance that they look right.
#pragma once

#include <QImage>

namespace moviec {

QImage contactSheet(const QString& content); // throws Error

} // namespace moviec
