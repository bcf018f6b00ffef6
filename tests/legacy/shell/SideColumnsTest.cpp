/*
 * Turns the button columns at both sides of the map and reads off which five buttons are to be
 * seen. The left buttons lie in the document and the right ones in the map menu's movie, both made
 * of plain plates. offer() decides how many buttons a column has and lays it out, the arrow
 * methods turn it, and seen() turns the clips' heights back into letters. A turn takes 500
 * milliseconds of the test's clock, so seen() is asked after it has ended.
 */
#include "legacy/client/shell/SideColumns.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/shell/VillageMap.h"
#include "platform/display/StageTest.h"

namespace {

using legacy::SideColumns;
using legacy::VillageMap;

// Buttons named "a", "b" … stand for those that are offered.
struct LegacySideColumns : StageTest {
    // Each movie gets all four arrows, whichever column it holds.
    static movie::SpritePtr buttons(const QStringList& names)
    {
        movie::Sprite art;
        for (const QString& name : names + QStringList{"leftIconUp", "leftIconDown", "rightIconUp", "rightIconDown"})
            art.tracks.push_back(sketch::track(name, sketch::plate()));
        return sketch::sprite(std::move(art));
    }

    LegacySideColumns()
    {
        context.the<legacy::Shell>().setMainMc(document);
        auto movie = std::make_shared<movie::Movie>();
        movie->root = buttons(VillageMap::ALL_RIGHT_BTN_ARR);
        context.the<legacy::Umbravel>().mapMenuMc = std::make_shared<legacy::LoadedMovie>(movie);
    }

    // The first so many of a column are offered.
    void offer(bool isLeft, int count)
    {
        column = isLeft ? village.leftButtons() : village.rightButtons();
        for (size_t index = 0; index < column.size(); ++index) {
            column[index].setVisible(int(index) < count);
            // The same edge for both columns, so that seen() can check that a turn brings the
            // buttons back to it.
            column[index].setX(500);
        }
        // Cut down after the loop, because the surplus buttons had to be hidden first. The count
        // must not exceed the buttons there are.
        column.resize(size_t(count));
        village.shiftPosMapSideBtn();
        isLeft ? columns.setIconPost() : columns.setRightIconPost();
    }

    // What is to be seen, from the top: each in its place at the column's edge.
    std::string seen() const
    {
        // Sorted by height, the letters come out from top to bottom. A button folded to width 0
        // counts as out of sight.
        std::map<double, char> byHeight;
        for (size_t index = 0; index < column.size(); ++index) {
            if (column[index].scaleX() > 0)
                byHeight[column[index].y()] = char('a' + index);
            EXPECT_EQ(column[index].x(), 500);
        }
        std::string names;
        double y = VillageMap::firstButton;
        for (const auto& [height, name] : byHeight) {
            // Heights must follow the pitch without a gap, so a hole in the column fails here even
            // if the letters are right.
            EXPECT_EQ(height, y) << name;
            y += VillageMap::buttonPitch;
            names += name;
        }
        return names;
    }

    legacy::Context context;
    VillageMap& village = context.the<VillageMap>();
    SideColumns& columns = context.the<SideColumns>();
    const Clip document = show(buttons(VillageMap::ALL_LEFT_BTN_ARR));
    std::vector<Clip> column;
};

TEST_F(LegacySideColumns, AColumnTurnsLikeARing)
{
    for (const bool isLeft : {true, false}) {
        for (const int count : {6, 7, 9}) {
            SCOPED_TRACE(testing::Message() << (isLeft ? "left " : "right ") << count);
            offer(isLeft, count);
            const std::string ring = std::string("abcdefghi").substr(0, size_t(count));
            // Doubling the ring spares the wrap-around: with six buttons and the sixth on top,
            // five letters from index 5 of "abcdefabcdef" are "fabcd".
            const std::string twice = ring + ring;
            EXPECT_EQ(seen(), "abcde");
            int first = 0;
            const auto press = [&](const auto& way, int step) {
                std::invoke(way, columns);
                clock.advance(500);
                // Adding the count keeps the remainder from going negative: down from 0 with six
                // buttons is (0 - 1 + 6) % 6 = 5.
                first = (first + step + count) % count;
                EXPECT_EQ(seen(), twice.substr(size_t(first), 5)) << step;
            };
            // More than two full rounds each way, so the passage from last to first is met several
            // times. With six buttons, 13 presses up end at 1, and 15 down from there at 4.
            for (int time = 0; time < 2 * count + 1; ++time)
                press(isLeft ? &SideColumns::leftIconUp : &SideColumns::rightIconUp, 1);
            for (int time = 0; time < 2 * count + 3; ++time)
                press(isLeft ? &SideColumns::leftIconDown : &SideColumns::rightIconDown, -1);
        }
    }
}

TEST_F(LegacySideColumns, APressDuringATurnIsIgnored)
{
    offer(true, 6);
    columns.leftIconUp();
    clock.advance(250);
    // Halfway through the turn, the top button is folded to about half its width.
    EXPECT_NEAR(column[0].scaleX(), 0.5, 0.1);
    columns.leftIconUp();
    clock.advance(250);
    // Moved by one, not two: the second press was dropped, not saved up. The press after it works,
    // since the turn is over.
    EXPECT_EQ(seen(), "bcdef");
    columns.leftIconDown();
    clock.advance(500);
    EXPECT_EQ(seen(), "abcde");
}

TEST_F(LegacySideColumns, FiveNeedNoArrows)
{
    offer(true, 5);
    EXPECT_FALSE(document["leftIconUp"].isVisible());
    // Laying out the left column leaves the other column's arrow alone.
    EXPECT_TRUE(document["rightIconUp"].isVisible());
    // Called directly, without its arrow, the method must still leave a column of five as it is.
    columns.leftIconUp();
    clock.advance(500);
    EXPECT_EQ(seen(), "abcde");
}

} // namespace
