/*
 * Turns lists of words into regular expressions for the text filter. The patterns are built anew
 * at each call, so a caller that filters often does well to keep them.
 */
#include "legacy/client/data/LanguageData.h"

#include <QStringList>

namespace legacy {

QList<QRegularExpression> LanguageData::foulLanguage()
{
    // As they stand, and with anything but a line break in the place of "…".
    static const QStringList chinese =
        QString("屌 肏 屄 閪 屎 賤 王八蛋 他媽的 滾開啦 大笨豬 混蛋 你媽的B 笨…蛋 白…痴 蠢…豬 廢…物 滾…蛋 去…死…吧")
            .split(' ');
    // Also with blanks or dots between their letters, in capitals, and within longer words.
    static const QStringList latin =
        QString(
            "arsehole asshole asswipe b00b5 bastard bellend bitch blockhead bollocks bugger bullshit buttface cretin "
            "crackhead crappy damnit dickhead dimwit dipshit douchebag dumbass fartface fuck halfwit idiot imbecile "
            "jackass jerkoff knobhead lamebrain lowlife minger moron motherfuck nitwit numbskull numpty pillock "
            "pinhead pissoff plonker retard scumbag shit sleazebag slut smartass tosser twat wanker wazzock whore "
            "cabrón coño huevón capullo estupido gilipollas joder mierda pajero pelotudo pendejo puta tarado")
            .split(' ');
    // Kept apart because they also occur within harmless words such as "parse" and "class".
    static const QStringList latinWholeWords{"arse", "ass"};

    QList<QRegularExpression> patterns;
    // Lazy, so that a match ends at the nearest fitting character and covers as little text as it
    // can.
    for (QString word : chinese)
        patterns << QRegularExpression(word.replace("…", ".*?"));
    // Splitting at nothing gives the single letters: "ass" becomes `a[\s.|_-]*s[\s.|_-]*s`. They
    // go into the pattern unescaped, so a listed word must not hold characters that have a meaning
    // there.
    const auto spread = [](const QString& word) { return word.split("", Qt::SkipEmptyParts).join("[\\s.|_-]*"); };
    const auto anyCase = QRegularExpression::CaseInsensitiveOption;
    for (const QString& word : latin)
        patterns << QRegularExpression(spread(word), anyCase);
    for (const QString& word : latinWholeWords)
        patterns << QRegularExpression("\\b" + spread(word) + "\\b", anyCase);
    return patterns;
}

} // namespace legacy
