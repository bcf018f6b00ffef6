/*
 * Runs texts through the masking of foul words, the tests for kinds of characters and the list of
 * blocked words, and checks SHA-1 digests at both character widths. Masking and blocking depend on
 * lists that must be set on the filter first; the character tests are static and need none.
 */
#include "legacy/client/utils/TextFilter.h"
#include "legacy/client/data/LanguageData.h"
#include "legacy/client/utils/Sha1Encrypt.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace {

using legacy::TextFilter;

TEST(LegacyTextFilter, MasksBadWordsHoweverTheyAreSpelled)
{
    TextFilter filter;
    filter.dictionaryList = legacy::LanguageData::foulLanguage();
    // A mask is as long as what it hides, separators included: "n-i_t.w|i t" gives eleven marks. A
    // match between two characters ends at the nearest second one, so the last 蛋 stays, and it
    // doesn't cross a line break.
    const std::pair<QString, QString> cases[] = {
        {"", ""},
        {"A kind word.", "A kind word."},
        {"You NITwit, you nitwit.", "You ??????, you ??????."},
        {"n-i_t.w|i t", "???????????"},
        {"nitwittery", "??????tery"},
        {"A pass, an ass, a.s.s", "A pass, an ???, ?????"}, // only as a whole word
        {"Qué CABRÓN", "Qué ??????"},
        {"他是笨大大蛋蛋", "他是????蛋"}, // with anything between the two
        {"笨\n蛋", "笨\n蛋"},
        {"你媽的B 你媽的b", "???? 你媽的b"},
    };
    for (const auto& [text, masked] : cases)
        EXPECT_EQ(filter.filter(text), masked);
}

TEST(LegacyTextFilter, TellsWhatATextIsMadeOf)
{
    // The three answers are independent: "Ren_2 -x" is English and still has exceptions. An empty
    // text is neither English nor Chinese. A line break at the end must count, though a pattern's
    // "$" may overlook it.
    const struct {
        QString text;
        bool isEng, isChi, isNotException;
    } cases[] = {
        {"", false, false, true},       {"Ren_2 -x", true, false, false},    {"Ren 2", true, false, true},
        {"Ren\t", false, false, true},  {"Ren\n", false, false, true},       {"Rén", false, false, true},
        {"忍者", false, true, true},    {"忍者。", false, false, true},      {"忍 者", false, false, true},
        {"忍者\n", false, false, true}, {QChar(0x9fa6), false, false, true}, {"忍~", false, false, false},
        {"[", false, false, false},
    };
    for (const auto& [text, isEng, isChi, isNotException] : cases) {
        SCOPED_TRACE(text.toStdString());
        EXPECT_EQ(TextFilter::isEng(text), isEng);
        EXPECT_EQ(TextFilter::isChi(text), isChi);
        EXPECT_EQ(TextFilter::isNotException(text), isNotException);
    }
}

TEST(LegacyTextFilter, BlocksWordsWithinOthersButOnlyAsTheyAreWritten)
{
    TextFilter filter;
    EXPECT_FALSE(filter.isBlockWords("anything"));
    // Capitals matter here, unlike in the masking of "NITwit".
    filter.blockList = {"gold", "seller"};
    EXPECT_TRUE(filter.isBlockWords("bestsellers"));
    EXPECT_FALSE(filter.isBlockWords("Best Seller"));
}

TEST(LegacySha1, ReadsOneOrTwoBytesOfACharacter)
{
    legacy::Sha1Encrypt sha1;
    EXPECT_EQ(sha1.encrypt("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    // At the default width only the low byte is read: 0x4e2d becomes 0x2d, which is "-".
    EXPECT_EQ(sha1.encrypt(QChar(0x4e2d)), sha1.encrypt("-"));
    // The length is given because the text begins with a null. It spells out "abc" as two bytes a
    // character, high byte first.
    const QString spaced = sha1.encrypt(QString::fromLatin1("\0a\0b\0c", 6));
    sha1.width = legacy::Sha1Encrypt::Width::SixteenBit;
    EXPECT_EQ(sha1.encrypt("abc"), spaced);
}

} // namespace
