// What each job read and wrote when it last ran. It is kept in the content folder, so that both go together.
#pragma once

#include <QMap>
#include <QStringList>

namespace moviec {

struct LedgerEntry {
    QByteArray recipe;              // a digest; empty if the job failed
    QMap<QString, QString> sources; // a file or "folder//pattern" below art/, and its stamp
    QStringList outputs;            // below the content folder
};
using Ledger = QMap<QString, LedgerEntry>; // by the job's name

Ledger readLedger(const QString& content); // empty if there is none, or a damaged one
void writeLedger(const QString& content, const Ledger& ledger);

} // namespace moviec
