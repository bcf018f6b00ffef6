#pragma once

#include <QRegularExpression>
#include <QStringList>

namespace legacy {

// Masks bad words, and tells what a text is made of.
class TextFilter {
public:
    QList<QRegularExpression> dictionaryList; // `LanguageData` has one
    QStringList blockList;

    QString filter(QString text) const;           // each bad word becomes as many "?"
    bool isBlockWords(const QString& text) const; // whether one of the block list stands in it
    static bool regexCheck(const QRegularExpression& pattern, const QString& text);
    static bool isEng(const QString& text);          // letters, digits, " ", "-" and "_"
    static bool isChi(const QString& text);          // ideographs
    static bool isNotException(const QString& text); // no ASCII punctuation
};

} // namespace legacy
