#pragma once

#include <QStringList>

// The load queues that have a name. Logging out empties them.
inline const QStringList loadQueueNames{"combat", "assets", "skills", "specialclass", "talents", "panels", "etc"};
