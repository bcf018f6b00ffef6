#pragma once

#include <QList>
#include <QRegularExpression>

namespace legacy {

struct LanguageData {
    static QList<QRegularExpression> foulLanguage(); // what the text filter masks
};

} // namespace legacy
