/*
 * Masks what the dictionary's patterns match in a text, and tests texts for blocked words and for
 * the kinds of characters in them.
 */
#include "legacy/client/utils/TextFilter.h"

#include <algorithm>

namespace legacy {

QString TextFilter::filter(QString text) const
{
    // Each round searches the changed text from its start. A match of four characters becomes four
    // marks, so the text keeps its length.
    for (const QRegularExpression& pattern : dictionaryList)
        for (auto found = pattern.match(text); found.hasMatch(); found = pattern.match(text))
            text.replace(found.capturedStart(), found.capturedLength(), QString(found.capturedLength(), '?'));
    return text;
}

bool TextFilter::isBlockWords(const QString& text) const
{
    return std::ranges::any_of(blockList, [&](const QString& word) { return text.contains(word); });
}

bool TextFilter::regexCheck(const QRegularExpression& pattern, const QString& text)
{
    return pattern.match(text).hasMatch();
}

bool TextFilter::isEng(const QString& text)
{
    // Both ends are anchored, so one other character fails the whole text; an empty text fails,
    // too.
    static const QRegularExpression plain("\\A[A-Za-z0-9 _-]+\\z");
    return regexCheck(plain, text);
}

bool TextFilter::isChi(const QString& text)
{
    static const QRegularExpression ideographs("\\A[\\x{4e00}-\\x{9fa5}]+\\z");
    return regexCheck(ideographs, text);
}

bool TextFilter::isNotException(const QString& text)
{
    // The four ranges are the ASCII punctuation around the digits and letters, without the space.
    // One such character is enough for false, and an empty text gives true.
    static const QRegularExpression punctuation("[!-/:-@\\[-`{-~]");
    return !regexCheck(punctuation, text);
}

} // namespace legacy
