// The rules, the game data and servers name pure colours. They glare on a scene, and can't be read on ink.
#pragma once

#include <QColor>

QColor inOurInks(QColor color);
QString inOurInks(QString html);
