// <picture src="figure:…">: a creature, or a person in clothes, standing still in a pose.
#pragma once

#include "moviec/screens/Layer.h"

namespace moviec::screens {

// `ids` is one creature, or what a person wears. The ground between its feet is at 0,0.
Drawing stillFigure(Workbench& bench, const QStringList& ids, Attributes& element);

} // namespace moviec::screens
