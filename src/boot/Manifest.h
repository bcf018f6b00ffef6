// The server's update manifest: the launcher reads its content files, the update offer its application package.
#pragma once

#include <QRegularExpression>

inline const QString manifestPath = "/api/client/android";

inline bool isSha256(const QString& text)
{
    static const QRegularExpression form(R"(\A[0-9a-f]{64}\z)");
    return form.match(text).hasMatch();
}
