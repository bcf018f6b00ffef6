/*
 * Plays the guessing game of one barrier at a time. init draws a hidden word and clears the board,
 * selectRune fills the slots from the left, and a full row opens the seal button. checkResult then
 * writes the try and its score into the history and either ends the game through a callback or has
 * resetSelectedPattern clear the row after a second. The length of generatedPattern governs how
 * many runes are shown and when a row is full, and isOver stops further input until the next init.
 */
#include "features/exam/jounin/Mission_134_NM.h"

#include "Storage/NumberUtil.h"
#include "platform/display/QuickTaps.h"

#include <set>

namespace {

constexpr int colours = 6, longestWord = 5, mostTries = 10, timeToRead = 1000;

int frameOfColour(int colour)
{
    return colour + 1; // the first is blank
}

std::vector<int> drawWord(int length)
{
    std::vector<int> rest, word;
    for (int colour = 1; colour <= colours; ++colour)
        rest.push_back(colour);
    // Removing what is drawn keeps the runes different, which compare relies on. It also limits a
    // word to six; level 4 asks for five.
    while (int(word.size()) < length) {
        const auto drawn = rest.begin() + int(NumberUtil::getRandom() * double(rest.size()));
        word.push_back(*drawn);
        rest.erase(drawn);
    }
    return word;
}

} // namespace

Mission_134_NM::Mission_134_NM(Screen& screen, const Clip& panel, Outcome given)
    : ScreenPart(screen), panelMC(panel), sealMc(panel["sealMc"]), sealBtnMc(sealMc["sealBtnMc"]),
      outcome(std::move(given))
{
    panelMC.hide();
    for (int colour = 1; colour <= colours; ++colour) {
        onClick(panelMC.numbered("runeBtn_", colour), [this, colour] { selectRune(colour); });
        takeQuickTaps(panelMC.numbered("runeBtn_", colour));
    }
    onClick(panelMC["clearBtn"], [this] { resetSelectedPattern(); });
    onClick(sealBtnMc, [this] { checkResult(); });
}

void Mission_134_NM::init(int level)
{
    // Comes first because showRow and resetSelectedPattern below read the word's length. isOver
    // has to be cleared before the reset too, or that would return at once and leave the old
    // picks.
    generatedPattern = drawWord(level + 1);
    tries = 0;
    isOver = false;
    sealMc.gotoAndStop(level);
    showRow(sealMc, {});
    for (int number = 1; number <= mostTries; ++number) {
        const Clip row = panelMC.numbered("history_", number);
        showRow(row, {});
        row["greenNotice.txt"].setText("0");
        row["yellowNotice.txt"].setText("0");
    }
    for (int place = 0; place < longestWord; ++place) {
        slot(place).setVisible(place <= level);
        // Moves the start to the left as the word grows: level 1 puts two slots at 210 and 320,
        // and level 4 puts five from 120 to 560.
        slot(place).setX(240 + 110 * place - 30 * level);
    }
    resetSelectedPattern();
    panelMC.show();
}

// ---- A try.

void Mission_134_NM::selectRune(int colour)
{
    // The same rune may be picked more than once; only a full row or a finished game refuses it.
    if (isOver || isFull())
        return;
    const Clip next = slot(int(selectedPattern.size()));
    next.gotoAndStop(frameOfColour(colour));
    next["txt"].setText("");
    scope.tween(2, 1.5, 180, Ease::CubicOut, [next](double scale) { next.setScale(scale); });
    selectedPattern.push_back(colour);
    updateCurPos();
    if (!isFull())
        return;
    sealBtnMc["btnMc"].gotoAndStop("ready");
    sealBtnMc.setPointerEnabled(true);
}

// Also takes back whatever was picked while the last try was still to be seen.
void Mission_134_NM::resetSelectedPattern()
{
    // A reset set off by an earlier try may still be waiting when a quick next try ends the game,
    // and this keeps it from wiping the final row.
    if (isOver)
        return;
    selectedPattern.clear();
    sealBtnMc.gotoAndStop("normal");
    sealBtnMc["btnMc"].gotoAndStop("idle");
    sealBtnMc.setPointerEnabled(false);
    for (int place = 0; place < int(generatedPattern.size()); ++place) {
        slot(place).gotoAndStop(1);
        slot(place)["txt"].setText(place + 1);
    }
    updateCurPos();
}

// Marks the slot that is filled next.
void Mission_134_NM::updateCurPos()
{
    for (int place = 0; place < int(generatedPattern.size()); ++place)
        slot(place)["highlightMc"].gotoAndStop(place == int(selectedPattern.size()) ? "show" : "idle");
}

// With nothing in the row, its places are blank.
void Mission_134_NM::showRow(const Clip& holder, const std::vector<int>& row) const
{
    for (int place = 0; place < longestWord; ++place) {
        const Clip rune = holder.find(QString("rune_%1").arg(place + 1)); // a lock has no more than it needs
        rune.setVisible(place < int(generatedPattern.size()));
        rune.gotoAndStop(place < int(row.size()) ? frameOfColour(row[size_t(place)]) : 1);
    }
}

void Mission_134_NM::checkResult()
{
    // Raising tries first makes the first try land in history_1 and the tenth in history_10.
    const Clip row = panelMC.numbered("history_", ++tries);
    // The seal button works only with a full row, so both lists have the same length here, as
    // compare needs.
    const Score score = compare(selectedPattern, generatedPattern);
    showRow(row, selectedPattern);
    row["greenNotice.txt"].setText(score.green);
    row["yellowNotice.txt"].setText(score.yellow);
    sealBtnMc.setPointerEnabled(false);

    const bool isSolved = selectedPattern == generatedPattern;
    // A right word on the tenth try still counts as solved, because the branches below ask
    // isSolved before they report a failure.
    isOver = isSolved || tries == mostTries;
    sealBtnMc.gotoAndStop(isSolved ? "unlock" : "fail");
    if (!isOver) {
        scope.after(timeToRead, [this] { resetSelectedPattern(); });
    } else if (isSolved) {
        showRow(sealMc, generatedPattern);
        // The panel stays for a second so that the opened word can be read, but solved is called
        // without waiting for it.
        scope.after(timeToRead, [this] { panelMC.hide(); });
        outcome.solved();
    } else {
        outcome.failed();
    }
}

// A colour that is tried twice counts once, and not at all elsewhere if it also stands in its place.
Mission_134_NM::Score Mission_134_NM::compare(const std::vector<int>& tried, const std::vector<int>& word)
{
    // With the word 1, 2, 3 and the try 1, 1, 2, rune 1 is green at the first place, its second
    // copy is ignored, and 2 is yellow, which gives one of each.
    std::set<int> inPlace, elsewhere;
    for (size_t place = 0; place < word.size(); ++place)
        if (tried[place] == word[place])
            inPlace.insert(tried[place]);
    for (const int colour : tried)
        if (std::ranges::count(word, colour) > 0 && !inPlace.contains(colour))
            elsewhere.insert(colour);
    return {int(inPlace.size()), int(elsewhere.size())};
}
