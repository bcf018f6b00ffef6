#pragma once

#include <QStringList>

// The skills that answer to every word, in their name, their description or their effects. "buff" and "debuff" ask what
// a skill does, not what it says.
QStringList skillsMatching(const QStringList& ids, const QString& query);
