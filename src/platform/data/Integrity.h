// The integrity value that goes with some requests, worked out the same way by the game and by its server.
#pragma once

#include "platform/data/Bytes.h"
#include "platform/data/Value.h"

// SHA-256 over the fields' texts joined by "|". Whole numbers join without ".0".
inline QString integrityValue(const Value& fields)
{
    return bytes::sha256(fields.toStringList().join(u'|').toUtf8());
}

// The starts of hunts and events join theirs with nothing between them.
inline QString digestOf(const Value& parts)
{
    return bytes::sha256(parts.toStringList().join(QString()).toUtf8());
}

// The crew service takes MD5 for an `integrityValue`.
inline QString crewDigest(const Value& fields)
{
    return bytes::md5(fields.toStringList().join(u'|').toUtf8());
}

// The digest of a battle's finish request, in every mode. The report is the text that is sent beside it.
inline QString battleDigest(const Value& characterId, const Value& battleCode, const Value& report)
{
    return integrityValue({characterId, battleCode, report});
}

// What the finish of a delivery run says of how far it has come.
inline qint64 engagementCheck(qint64 characterId, int level, int engagement)
{
    return (characterId + level) * (engagement + 1);
}
