#include "moviec/Ledger.h"

#include <QDataStream>
#include <QDir>
#include <QSaveFile>

namespace moviec {

static QDataStream& operator<<(QDataStream& stream, const LedgerEntry& entry)
{
    return stream << entry.recipe << entry.sources << entry.outputs;
}

static QDataStream& operator>>(QDataStream& stream, LedgerEntry& entry)
{
    return stream >> entry.recipe >> entry.sources >> entry.outputs;
}

Ledger readLedger(const QString& content)
{
    QFile file(content + "/.ledger");
    Ledger ledger;
    if (file.open(QIODevice::ReadOnly)) {
        QDataStream stream(&file);
        stream >> ledger;
    }
    return ledger;
}

void writeLedger(const QString& content, const Ledger& ledger)
{
    QDir().mkpath(content);
    QSaveFile file(content + "/.ledger");
    if (!file.open(QIODevice::WriteOnly))
        return; // the next run compiles everything again
    QDataStream stream(&file);
    stream << ledger;
    file.commit();
}

} // namespace moviec
