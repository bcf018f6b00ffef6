// One entry of a reward list or of a price: "gold_500", "wpn_2", "material_1:3".
// The game's reader (Storage/Reward.h) makes the best of whatever it is told; this one decides, so it refuses.
#pragma once

#include "platform/data/Value.h"

namespace server {

struct Reward {
    static constexpr qint64 most = qint64(1) << 53; // of a currency: what a saved number tells exactly

    QString id;    // of a currency: its field in the state, such as "gold"
    qint64 amount; // never below 0
    bool isCurrency;

    static Reward read(const QString& entry); // refuses an amount that makes no sense
    QString kind() const { return id.section(u'_', 0, 0); }
};

// The entries of a list, or of a text that joins them by ",".
QStringList entriesOf(const Value& rewards);

// The same with one entry for each thing: "gold_500", "gold_200" become "gold_700". What somebody has `had` is taken
// off.
QStringList addedUp(const QStringList& entries, const QStringList& had = {});

} // namespace server
