/*
 * Turns each UTF-16 unit of a text into one byte, or two with the high one first, and hashes them
 * with SHA-1.
 */
#include "legacy/client/utils/Sha1Encrypt.h"

#include <QCryptographicHash>

namespace legacy {

QString Sha1Encrypt::encrypt(const QString& text) const
{
    QByteArray bytes;
    for (const QChar unit : text) {
        if (width == Width::SixteenBit)
            bytes += char(unit.row());
        bytes += char(unit.cell());
    }
    return QCryptographicHash::hash(bytes, QCryptographicHash::Sha1).toHex();
}

} // namespace legacy
