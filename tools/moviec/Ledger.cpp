/*
 * Keeps the ledger as a binary Qt data stream in one file. The stream holds no field names, so
 * both operators must handle the fields in the same order. A file that can't be opened gives an
 * empty ledger, with which build() runs every job.
 */
#include "moviec/Ledger.h"

#include "platform/io/Files.h"

#include <QDataStream>
#include <QFile>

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
    QByteArray entries;
    QDataStream stream(&entries, QIODevice::WriteOnly);
    stream << ledger;
    files::write(content + "/.ledger", entries); // or else the next run compiles again
}

} // namespace moviec
