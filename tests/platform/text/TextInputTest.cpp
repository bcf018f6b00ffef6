/*
 * Plays keyboard, pointer, wheel and input method against text fields on a stage and checks the
 * text, the clipboard, the events and the drawn pixels. A test adds fields through the fixture,
 * sends keys to whichever has the focus and compares. The clock is one for the whole program and
 * is reset before each test, while the clipboard keeps its content, so tests that rely on it fill
 * it first.
 */
#include "../draw/Scenery.h"
#include "platform/text/TextField.h"
#include "platform/time/Clock.h"
#include "platform/time/Scope.h"
#include "support/Printers.h"

#include <QClipboard>
#include <QGuiApplication>

namespace {

struct TextInputTest : testing::Test {
    TextInputTest() { Clock::instance().reset(); }

    Clip add(movie::Text text, QRectF box = {0, 0, 200, 40})
    {
        text.box = box;
        return stage.root.add(Clip::textField(text));
    }
    // In a loop the earlier inputs stay on the stage, and the focus decides that the keys reach
    // the newest.
    Clip focusedInput(movie::Text text = {})
    {
        text.input = true;
        const Clip input = add(text);
        input.focus();
        return input;
    }
    void type(const QString& text)
    {
        // Goes by code points, so an emoji arrives as one key press with both its surrogates.
        for (const char32_t letter : text.toUcs4())
            stage.keyPressed(Qt::Key_unknown, QString::fromUcs4(&letter, 1));
    }
    void press(QKeyCombination keys) { stage.keyPressed(keys.key(), {}, keys.keyboardModifiers()); }
    // With equal points this is a click.
    void drag(QPointF from, QPointF to)
    {
        stage.pointerPressed(from);
        stage.pointerMoved(to);
        stage.pointerReleased(to);
    }
    // The picture is larger than the default box of 200 by 40, so ink that escapes the box would
    // show.
    QImage drawn() const { return drawClip(stage.root, {260, 160}); }

    Stage stage;
    // Declared after the stage and so destroyed before it, while the clips that it listens to
    // still exist.
    Scope scope;
    QClipboard& clipboard = *QGuiApplication::clipboard();
};

} // namespace

TEST_F(TextInputTest, KeysMoveSelectAndErase)
{
    using namespace Qt;
    // The typed bar reveals the caret, which starts at the end of the text, and replaces a
    // selection. In the third case Backspace takes the e together with its accent, and Left then
    // passes the whole emoji.
    const struct {
        QString before;
        std::vector<QKeyCombination> keys;
        QString after; // with a bar typed at the end
    } cases[] = {
        {"abc", {Key_Left, Key_Backspace}, "a|c"},
        {"abc", {Key_Home, Key_Backspace, Key_Delete}, "|bc"},
        {"a😀e\u0301", {Key_Backspace, Key_Left}, "a|😀"},
        {"one two", {CTRL | SHIFT | Key_Left}, "one |"},
        {"one two", {CTRL | Key_A, Key_Left}, "|one two"},
        {"one two", {CTRL | Key_Backspace, Key_Home, Key_End}, "one |"},
        {"abc", {SHIFT | Key_Left, CTRL | Key_X, Key_Home, CTRL | Key_V}, "c|ab"},
        {"ab\ncd", {Key_Up, Key_Home, Key_Down}, "ab\n|cd"},
        {"ab\ncd", {CTRL | Key_Home, Key_End, Key_Return}, "ab\n|\ncd"},
    };
    for (const auto& [before, keys, after] : cases) {
        const Clip input = focusedInput({.text = before, .multiline = true});
        for (const QKeyCombination key : keys)
            press(key);
        type("|");
        EXPECT_EQ(input.text(), after);
    }
}

TEST_F(TextInputTest, TypingAndPastingKeepToTheAllowedCharactersAndTheLimit)
{
    // An empty set allows every character but the control characters, and a limit of 0 means none.
    // Refused characters don't use up the limit: 1a2b34 gives 123. The emoji needs two units where
    // only one is left, so it is dropped whole instead of split.
    const struct {
        QString allowed;
        int limit;
        QString given, kept;
    } cases[] = {
        {"A-Za-z0-9_", 0, "Ka ge-7_!", "Kage7_"},
        {"^0-9", 0, "a1b2", "ab"},
        {"a-z^m", 0, "lmnO", "ln"},
        {"0-9\\-\\^", 0, "-1^a", "-1^"},
        {"0-9", 3, "1a2b34", "123"},
        {"", 2, "a😀", "a"},
        {"", 0, "a\n\tb", "ab"},
    };
    for (const auto& [allowed, limit, given, kept] : cases) {
        const Clip input = focusedInput({.maxChars = limit});
        input.allowCharacters(allowed);
        type(given);
        EXPECT_EQ(input.text(), kept);
        // Pasting brings the same characters in one piece and must end with the same text as
        // typing them singly.
        clipboard.setText(given);
        press(Qt::CTRL | Qt::Key_A);
        press(Qt::CTRL | Qt::Key_V);
        EXPECT_EQ(input.text(), kept);
    }
}

TEST_F(TextInputTest, APasswordIsNeitherShownNorCopied)
{
    // The letters i and W differ greatly in width, so equal pictures show that the mask gives away
    // no more than the number of characters.
    const Clip input = focusedInput({.text = "iiii", .password = true});
    const QImage masked = drawn();
    input.setText("WWWW");
    EXPECT_TRUE(drawn() == masked);

    clipboard.setText("untouched");
    for (const Qt::Key key : {Qt::Key_A, Qt::Key_C, Qt::Key_X})
        press(Qt::CTRL | key);
    EXPECT_EQ(clipboard.text(), "untouched");
    EXPECT_EQ(input.text(), "WWWW");
}

TEST_F(TextInputTest, OnlyThePlayersChangesAreAnnouncedAndEnterMayRemoveTheInput)
{
    QStringList heard;
    focusedInput({.maxChars = 2}).setText("a");
    // The listeners sit on the root and learn from the event's target which input it was. The c
    // exceeds the limit and Left changes nothing, so neither is announced. The handler for Enter
    // removes the input while its key press is still being handled.
    scope.on(stage.root, Event::Change, [&](Event& event) { heard << event.target.text(); });
    scope.on(stage.root, Event::Enter, [&](Event&) { stage.root.removeChildren(); });
    type("bc");
    press(Qt::Key_Left);
    press(Qt::Key_Return);
    EXPECT_EQ(heard, QStringList{"ab"});
    EXPECT_EQ(stage.root.childCount(), 0);
}

TEST_F(TextInputTest, TabGoesRoundTheInputsWithinReach)
{
    // Three fields must be passed over: this one, which the block then covers, a hidden one, and
    // one that can only be selected. That leaves a ring of two.
    add({.input = true}, {0, 300, 200, 40});
    addBlock(stage.root, {0, 290, 300, 100}, Qt::black);
    const Clip first = focusedInput();
    add({.input = true}, {0, 50, 200, 40}).hide();
    add({.selectable = true}, {0, 100, 200, 40});
    const Clip second = add({.text = "old", .input = true}, {0, 150, 200, 40});
    press(Qt::Key_Tab);
    // Arriving by Tab selects the old text, so typing replaces it.
    type("new");
    EXPECT_EQ(second.text(), "new");
    press(Qt::Key_Tab);
    EXPECT_TRUE(stage.focus() == first);
    press(Qt::Key_Backtab);
    EXPECT_TRUE(stage.focus() == second);
}

TEST_F(TextInputTest, AComposedCharacterShowsAtOnceAndCountsWhenItIsFinished)
{
    const Clip input = focusedInput({.text = "a"});
    const int width = inkOf(drawn()).width();
    // The second argument is only shown, the first becomes part of the text. In the last call -2
    // and 2 pick two characters, starting two before the caret, so all of aô gives way to the
    // word.
    TextField::of(input)->compose("", "<o");
    EXPECT_EQ(input.text(), "a");
    EXPECT_GT(inkOf(drawn()).width(), width + 20);
    TextField::of(input)->compose("ô", "");
    EXPECT_EQ(input.text(), "aô");
    TextField::of(input)->compose("word", "", -2, 2);
    EXPECT_EQ(input.text(), "word");
}

TEST_F(TextInputTest, ALongLineScrollsWithItsCaret)
{
    const Clip input = focusedInput();
    type("a name that is far too long for its box");
    // A click at the right end of the scrolled line must find the end of the text, not the letter
    // that would stand there unscrolled.
    drag({199, 20}, {199, 20});
    type("!");
    EXPECT_TRUE(input.text().endsWith("box!"));
    EXPECT_LT(inkOf(drawn()).right(), 200);
    press(Qt::Key_Home);
    EXPECT_EQ(TextField::of(input)->caretRect().left(), 0);
}

TEST_F(TextInputTest, TheHintShowsWhileEmptyAndTheCaretBlinks)
{
    const Clip input = focusedInput({.hint = "Your name"});
    EXPECT_GT(inkOf(drawn()).width(), 100);
    EXPECT_EQ(input.text(), "");
    // A space ends the hint without leaving ink, so the 2 pixels are the caret alone.
    type(" ");
    EXPECT_EQ(inkOf(drawn()).width(), 2);
    Clock::instance().advance(600);
    EXPECT_TRUE(inkOf(drawn()).isEmpty());
}

TEST_F(TextInputTest, ASelectableTextIsCopiedButNotChanged)
{
    const Clip code = add({.text = "<b>AB</b>CD", .html = true, .selectable = true});
    // The drag ends far outside the box and still selects up to the last letter.
    drag({1, 20}, {600, 25});
    press(Qt::CTRL | Qt::Key_X);
    type("x");
    EXPECT_EQ(clipboard.text(), "ABCD");
    EXPECT_EQ(code.text(), "ABCD");
}

TEST_F(TextInputTest, ALongTextScrollsByWheelDragAndCodeAndItsLinksGoAlong)
{
    // These are ten lines, more than the box of 100 pixels shows.
    const QString html = "<a href='top'>top</a>" + QString("<br>line").repeated(8) + "<br><a href='end'>end</a>";
    const Clip log = add({.text = html, .html = true, .multiline = true}, {0, 0, 200, 100});
    const QImage atTop = drawn();
    log.scrollTextToEnd();
    const QImage atEnd = drawn();
    ASSERT_FALSE(atEnd == atTop);

    QStringList links;
    scope.on(log, Event::Link, [&](Event& event) { links << event.text; });
    // The first point is where the link to the top stood before scrolling, the second lies in the
    // last line but right of its link, and only the third hits one.
    for (const QPointF point : {QPointF(15, 15), {150, 85}, {15, 85}})
        drag(point, point);
    EXPECT_EQ(links, QStringList{"end"});
    scope.clear();

    // Wheel and drag may go further than the text does; the equal pictures show that it halts at
    // its ends.
    stage.wheelTurned({150, 50}, 9);
    EXPECT_TRUE(drawn() == atTop);
    drag({150, 90}, {150, -400});
    EXPECT_TRUE(drawn() == atEnd);
}
