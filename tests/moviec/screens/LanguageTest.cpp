/*
 * Compiles small XML screens and checks what the language makes of them: its error messages,
 * formulas, layout, labels, keys, merged art and stretched pieces. The snippets go through the
 * fixture's compile(), mostly by way of sprite() or clip(). Tests that look at tracks, rules or
 * paths read the compiled sprite, and those that look at positions, texts or names ask a Clip made
 * from it. Extra files such as an SVG or a shared XML have to be put() before the snippet that
 * refers to them is compiled.
 */
#include "ScreenTest.h"
#include "build/Theme.h"

using namespace moviec;
using Language = ScreenTest;

namespace {

std::vector<movie::Path> artOf(const movie::Track& track)
{
    // Throws std::bad_variant_access if the track holds a clip or a text instead of drawn art. The
    // paths are returned by value, so they outlive a sprite that was only a temporary.
    return std::get<movie::ShapePtr>(track.definition)->paths;
}

} // namespace

TEST_F(Language, MistakesAreToldWithFileAndLine)
{
    const std::vector<std::pair<QString, QString>> cases{
        {"<button txet='Go'\n/>", "<button> has no attribute 'txet'"},
        {"<rect size='9' fill='ink' colour='red'/>", "<rect> has no attribute 'colour'"},
        {"<buton/>", "there is no component <buton>"},
        {"<row><close name='a'/></row><group><close name='a'/></group>", "the name 'a' is given twice"},
        {"<text width='60'>Much too long a line</text>", "too wide"},
        {"<text width='200' height='40' wrap='yes'>Much too long a line for two</text>", "too long"},
        {"<button width='150' text='Much too long a line'/>", "too wide for its box of 118 x 79 (in <button>, kit/"},
        {"<text name='txt'/>", "needs 'width'"},
        {"<field/>", "<field> needs 'input'"},
        {"<close><close/></close>", "no place for children"},
        {"<close on='exit'/>", "no label 'exit'"},
        {"<close on='2-3'/>", "not within the clip's 1 frames"},
        {"<close x='left'/>", "needs a number"},
        {"<close x='{wide}'/>", "nothing is called 'wide'"},
        {"<close x='{1 / 0}'/>", "needs a number"},
        {"<close from='1'/>", "two whole numbers"},
        {"<dim color='mauve'/>", "'mauve' is no colour"},
        {"<color id='sky' value='blue'/>", "'blue' is no colour"},
        {"<picture src='icon-none'/>", "the kit has no 'icon-none'"},
        {"<picture src='icon-star' recolor='plum:jade'/>", "nothing in this picture is painted in 'plum'"},
        {"<picture src='none.svg'/>", "there is no file"},
        {"<piece src='close' width='200'/>", "doesn't stretch"},
        {"<define tag='loop'><loop/></define><loop/>", "contains itself"},
        {"<clip name='a' like='b'/><clip name='b' like='a'/>", "like itself"},
        {"<row></column>", "mismatch"},
    };
    for (const auto& [xml, message] : cases) {
        EXPECT_THAT([&] { sprite("\n<!-- -->\n" + xml); },
                    testing::ThrowsMessage<Error>(testing::AllOf(testing::StartsWith("art/screens/Test.xml:3: "),
                                                                 testing::HasSubstr(message.toStdString()))))
            << xml.toStdString();
    }
}

TEST_F(Language, FormulasAreWorkedOut)
{
    // The first two cases fix that operators of equal rank group from the left: 12 / 4 / 2 is 1.5,
    // where grouping from the right would give 6. A doubled percent sign outside braces stands for
    // one. pick() counts from 0, so mod(7, 3) = 1 chooses 'b', and a true condition is written as
    // "yes".
    const std::vector<std::pair<QString, QString>> cases{
        {"{10 - 2 - 3 * (1 + 1)}", "2"},
        {"{12 / 4 / 2}", "1.5"},
        {"DAY0{% + 1}, 5%%, {index}", "DAY08, 5%, 0"},
        {"{% > 7 ? 'late' : % >= 7 ? 'now' : 'early'}", "now"},
        {"{'' or 'second'} {not '' and % == 7}", "second yes"},
        {"{pick(mod(%, 3), 'a', 'b', 'c')}{max(-1, floor(2.9))}", "b2"},
    };
    // Running from 7 to 7 makes a single element for which % is 7 and index is 0. The formula
    // stands in double quotes, so its own strings must use single ones.
    for (const auto& [formula, result] : cases)
        EXPECT_EQ(clip("<text name='t' width='900' from='7' to='7' text=\"" + formula + "\"/>")["t"].text(), result);
}

// The unnamed pager's children land directly in the screen, while the one named "second" keeps its
// own to itself. A dotted name makes the levels it mentions, and names that begin alike share
// them, which is why "price" is listed just once.
TEST_F(Language, OnlyWhatHasANameAddsALevel)
{
    const Clip screen = clip(R"(
        <window close="btnClose" x="100" y="50" width="1000"><pager/><pager name="second"/></window>
        <text name="price.txt" width="90" x="30"/><holder name="price.icon.holder" x="130"/>)");

    EXPECT_EQ(namesIn(screen), QStringList({"btn_prev", "txt_page", "btn_next", "second", "btnClose", "price"}));
    EXPECT_EQ(namesIn(screen["second"]), QStringList({"btn_prev", "txt_page", "btn_next"}));
    // The unnamed window adds no level either, so its offset of 100, 50 is already contained in
    // the button's position: 904 + 100 and 24 + 50.
    EXPECT_EQ(screen["btnClose"].position(), QPointF(1004, 74));
    EXPECT_EQ(screen["price.txt"].toStage({}), QPointF(30, 0));
    EXPECT_EQ(screen["price.icon.holder"].toStage({}), QPointF(130, 0));
}

TEST_F(Language, SeriesAreSetSideBySide)
{
    // The column's "each" repeats the column itself and not its contents. Both columns therefore
    // start at the top, and b1 lies at y 30 as the second of its own column, not at 90 as the
    // fourth of one.
    const Clip screen = clip(R"(
        <grid x="10" y="20" columns="3" gap="5 8" align="center"><clip name="s%" box="100 50" from="1" to="4"/></grid>
        <row x="500" anchor="top-right" gap="10" align="end">
          <clip name="tall" box="40 90"/> <clip name="nudged" box="20 10" x="3"/> <clip name="big" box="20 10" scale="2"/>
        </row>
        <column each="a b" as="side"><clip name="{side}%" box="9 30" from="0" to="1"/></column>)");

    // A full grid row is 3 * 100 + 2 * 5 = 310 wide, so the lone s4 is indented by (310 - 100) / 2
    // = 105 to x 115, at y 20 + 50 + 8 = 78. The row is 40 + 10 + 20 + 10 + 40 = 120 wide, with
    // "big" counted at its scaled size, and its right edge at 500 puts "tall" at 380. The x of
    // "nudged" shifts it from 430 to 433 without moving "big".
    const std::vector<std::pair<QString, QPointF>> places{
        {"s1", {10, 20}},      {"s3", {220, 20}},  {"s4", {115, 78}}, {"tall", {380, 0}},
        {"nudged", {433, 80}}, {"big", {460, 70}}, {"b1", {0, 30}},
    };
    for (const auto& [name, place] : places)
        EXPECT_EQ(screen[name].position(), place) << name.toStdString();
}

TEST_F(Language, LabelsEndByTheirRulesAndBoundTheirChildren)
{
    // A label reaches up to the frame before the next one: open 1-3, idle 4-6, hit 7-8, exit 9-12.
    // The name "a" may be given to two elements here because they share no frame.
    const movie::SpritePtr timeline = sprite(R"(
        <label frame="1" name="open" end="play"/> <label frame="4" name="idle" end="loop"/>
        <label frame="7" name="hit" end="idle"/> <label frame="9" name="exit"/>
        <clip name="a" on="open hit"/> <clip name="a" on="10-"/> <group on="not open"><clip name="b" on="1-5"/></group>)",
                                             "frames='12' stops='2'");

    using Rule = movie::EndRule;
    // "loop" sends frame 6 back to its own label's start at 4, and "idle" sends frame 8 there too.
    // "play" leaves no rule on frame 3. The default rules are the stop asked for on frame 2 and
    // the one at the end of "exit", which names no end.
    EXPECT_EQ(timeline->rules,
              (std::map<int, Rule>{{2, {}}, {6, {Rule::GoToAndPlay, 4}}, {8, {Rule::GoToAndPlay, 4}}, {12, {}}}));
    QStringList ranges;
    for (const movie::Track& track : timeline->tracks)
        ranges << QString("%1 %2-%3").arg(track.name).arg(track.first).arg(track.last);
    // An element on two separate labels becomes two tracks. The open range 10- is closed by the
    // last frame, and b's 1-5 is cut down to 4-5 by its group, which is absent during "open".
    EXPECT_EQ(ranges, QStringList({"a 1-3", "a 7-8", "a 10-12", "b 4-5"}));
}

TEST_F(Language, KeysMoveAnElementAndAllThatStandsInAnUnnamedOne)
{
    // The group has no name and so adds no level, which means its offset and keys have to be
    // worked into "inner" itself: 100 + 7 - 40 = 67 at the first key and 107 at the second.
    const Clip screen = clip(R"(
        <group x="100"><clip name="inner" x="7"/><key frame="2" dx="-40" alpha="0"/><key frame="6" ease="in"/></group>
        <clip name="panel" box="200 100" unfolds="1-4" folds="7-9"/>)",
                             "frames='9'");

    struct Moment {
        int frame;
        double x, alpha;
    };
    // Frame 4 is halfway between the keys, and easing in squares that to 0.25, hence x 67 + 40 *
    // 0.25 = 77, where an even pace would give 87. Before the first key and after the last one the
    // nearest key's values hold.
    for (const auto [frame, x, alpha] : {Moment{1, 67, 0}, {4, 77, 0.25}, {6, 107, 1}, {9, 107, 1}}) {
        screen.gotoAndStop(frame);
        EXPECT_DOUBLE_EQ(screen["inner"].x(), x);
        EXPECT_DOUBLE_EQ(screen["inner"].alpha(), alpha);
    }
    // The loop has left the clip on frame 9, where the panel is folded up. Its middle at 100, 50
    // still lies at x 100, so it folds about its centre and not its corner.
    EXPECT_EQ(screen["panel"].alpha(), 0);
    EXPECT_DOUBLE_EQ(screen["panel"].toStage({100, 50}).x(), 100);
    screen.gotoAndStop(5);
    EXPECT_TRUE(screen["panel"].matrix().isIdentity());
}

TEST_F(Language, VariantsHaveAFrameForEachChild)
{
    // "%" within the inner clip counts that clip's own series, so the outer number must be given
    // the name "count" to be reachable there.
    const Clip rewards = clip(R"(
        <variants name="rewards">
          <clip name="always" on="1-"/> <group label="none empty"/>
          <row from="1" to="3" as="count" label="of%"><clip name="icon%" from="0" to="{count - 1}"/></row>
        </variants>)")["rewards"];

    // The group takes one frame that answers to both its labels, and the row takes three, of1 to
    // of3. The clip with "on" gets no frame of its own but stands on those of the others.
    EXPECT_EQ(rewards.totalFrames(), 4);
    EXPECT_TRUE(rewards.gotoAndStop("of2"));
    EXPECT_EQ(namesIn(rewards), QStringList({"always", "icon0", "icon1"}));
    EXPECT_TRUE(rewards.gotoAndStop("empty"));
    EXPECT_EQ(namesIn(rewards), QStringList({"always"}));
}

TEST_F(Language, OneArtServesSeveralMoviesAndItsLikes)
{
    put("shared.xml", R"(<art>
        <define tag="note" like="button" kind="paper" text="Note"/>
        <clip class="Base"><group><note name="a"/><note name="b"/></group></clip></art>)");
    // A change with if="no" takes the copied element out, while the other one only replaces an
    // attribute. Two class names make two movies from the same clip.
    const auto movies = compile(R"(<art><use file="shared.xml"/>
        <clip class="One Two" like="Base"><change of="a" text="New"/><change of="b" if="no"/><note name="c"/></clip>
        <clip movie="swfpanels/Three"><clip class="Inner"/></clip>
        <note class="Four" movie="swfpanels/Three"/></art>)");

    // The map is ordered by key, so the order here is not that of the XML. Base, which comes by
    // way of the used file, gets no movie.
    ASSERT_THAT(movies, testing::ElementsAre(testing::Key("game/One"), testing::Key("game/Two"),
                                             testing::Key("swfpanels/Three")));
    const Clip two = Clip::of(movies.at("game/Two"), "Two");
    EXPECT_EQ(namesIn(two), QStringList({"a", "c"}));
    EXPECT_EQ(two["a.txt"].text(), "New");
    EXPECT_EQ(two["c.txt"].text(), "Note");
    const movie::Movie& shared = movies.at("swfpanels/Three");
    // With no class given, the root is called after the last part of its movie's path.
    EXPECT_EQ(shared.root->className, "Three");
    EXPECT_THAT(shared.classes,
                testing::ElementsAre(testing::Key("Four"), testing::Key("Inner"), testing::Key("Three")));
}

TEST_F(Language, NeighbouringArtMergesAndEqualClipsAreShared)
{
    const movie::SpritePtr screen = sprite(R"(
        <rect size="9" fill="ink"/><row x="20"><rect size="9" fill="red" from="1" to="2"/></row>
        <button name="a" text="Go"/><button name="b" text="Go" x="300"/><button name="c" text="Stay"/>
        <group><mask><rect size="9" fill="ink"/></mask><clip name="d"/><rect size="9" fill="ink"/></group>
        <rect size="9" fill="ink"/>)");

    // The first rectangle and the row's two become one track, whose last path lies at 20 + 9 = 29.
    // Then follow three buttons, the mask, "d" and the two last rectangles. Those two look alike
    // but must stay apart, since merging would put the outer one under the mask.
    const std::vector<movie::Track>& tracks = screen->tracks;
    ASSERT_EQ(tracks.size(), 8u);
    EXPECT_EQ(artOf(tracks[0]).back().outline.boundingRect(), QRectF(29, 0, 9, 9));
    // Equal definitions are compared by pointer: a and b share one object although they stand in
    // different places, and c has its own because its text differs.
    EXPECT_EQ(tracks[1].definition, tracks[2].definition);
    EXPECT_NE(tracks[1].definition, tracks[3].definition);
    // The mask covers the two tracks after it, "d" and the rectangle in its group.
    EXPECT_EQ(tracks[4].masks, 2);
}

TEST_F(Language, PiecesStretchByMovingPoints)
{
    put("box.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="40">
        <!-- box: 100 x 40; lines x 50, y 20 -->
        <g id="box">
          <path d="M0 0L45 0L55 0L100 40" stroke="#3f7f6b" stroke-width="4" fill="#24514a"/>
          <path d="M40 0L60 10" data-pin="c"/>
          <g transform="translate(80 0)"><path d="M-40 0L10 30"/></g>
          <text>Sample</text>
        </g></svg>)svg");
    const auto corners = [](const movie::Path& path) { return path.outline.toSubpathPolygons().first(); };

    const auto wide =
        artOf(sprite("<piece src='box.svg#box' width='200' height='50' recolor='jade:plum'/>")->tracks[0]);
    // The text of the drawing is dropped, which leaves the three paths.
    ASSERT_EQ(wide.size(), 3u);
    // The piece grows by 100 and 10, and points beyond the lines at x 50 and y 20 move by that
    // much: 55 becomes 155, and 100, 40 becomes 200, 50. The pinned path moves as a whole by half
    // the growth, from 40 to 90. The shifted group moves as a whole too, so its left point goes
    // from 40 to 140 although it lies before the line, and its 30 in height stays.
    EXPECT_EQ(corners(wide[0]), QPolygonF({{0, 0}, {45, 0}, {155, 0}, {200, 50}}));
    EXPECT_EQ(corners(wide[1]), QPolygonF({{90, 0}, {110, 10}}));
    EXPECT_EQ(corners(wide[2]), QPolygonF({{140, 0}, {190, 30}}));
    EXPECT_EQ(wide[0].stroke->width, 4);
    EXPECT_EQ(wide[0].stroke->color.name(), theme::plum);
    EXPECT_EQ(wide[0].fill.color().name(), theme::plumDark);

    const auto narrow = artOf(sprite("<piece src='box.svg#box' width='60'/>")->tracks[0]);
    // The piece shrinks by 40, which would take the point at 55 to 15, left of its neighbour at
    // 45. The two have to meet instead.
    EXPECT_EQ(narrow[0].outline.elementAt(1).x, narrow[0].outline.elementAt(2).x) << "points must not cross";
}

TEST_F(Language, AColourOfTheThemeIsChangedInOnePlace)
{
    // This removes only the link. Without it, the changed palette would be written through the
    // link into the checkout's own kit.
    QFile::remove(art.filePath("kit"));
    for (const QFileInfo& file : QDir(inCheckout("art/kit")).entryInfoList(QDir::Files))
        files::write(art.filePath("kit/" + file.fileName()), *files::read(file.filePath()));
    QString palette = QString::fromUtf8(*files::read(art.filePath("kit/palette.xml")));
    // The dot doesn't match a line break, so the match stays within jade's line. The group puts
    // back what precedes the value, and the value becomes three shades.
    palette.replace(QRegularExpression(R"re((id="jade".* value=)"[^"]+")re"), R"(\1"#4f8f7b #010203 #aabbcc")");
    files::write(art.filePath("kit/palette.xml"), palette.toUtf8());
    put("leaf.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9">
        <rect width="9" height="9" fill="#3f7f6b" stroke="#86bd9f"/><rect width="9" height="9" fill="#2b5a4c"/></svg>)svg");

    // The local name hides the fixture's directory from here on. The five paths are the rectangle,
    // two of the plain leaf and two of the recoloured one.
    const auto art = artOf(sprite(R"(
        <rect size="9" fill="jade"/><picture src="leaf.svg"/><picture src="leaf.svg" recolor="jade:plum"/>)")
                               ->tracks[0]);
    ASSERT_EQ(art.size(), 5u);
    EXPECT_EQ(art[0].fill.color().name(), "#4f8f7b");
    EXPECT_EQ(art[1].fill.color().name(), "#4f8f7b");
    EXPECT_EQ(art[1].stroke->color.name(), "#aabbcc");
    // This shade is not among the palette's three. Jade went from 3f7f6b to 4f8f7b, which is 10
    // more in each hexadecimal channel, so 2b5a4c follows to 3b6a5c.
    EXPECT_EQ(art[2].fill.color().name(), "#3b6a5c") << "a further shade goes along";
    EXPECT_EQ(art[3].fill.color().name(), theme::plum);
}

TEST_F(Language, PicturesAreFittedAndTheirGroupsNamed)
{
    put("town.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100">
        <g transform="translate(100 0)"><g id="inn"><rect width="20" height="10"/></g></g>
        <g id="well"><rect width="5" height="5"/></g></svg>)svg");

    const Clip town = clip("<picture src='town.svg' size='100' parts='inn:btn_Inn' without='well'/>");
    EXPECT_EQ(town.childCount(), 1);
    // The drawing of 200 x 100 is halved to fit a square of 100 and centred in it, which leaves
    // (100 - 50) / 2 = 25 above. The inn at 100, 0 thus comes to 50, 25 at half its size.
    EXPECT_EQ(town["btn_Inn"].boundsIn(town), QRectF(50, 25, 10, 5));
    const Clip inn = clip("<picture src='town.svg#inn'/>");
    // A group taken by its id keeps its place in the drawing and isn't moved to the origin.
    EXPECT_EQ(inn.boundsIn(inn), QRectF(100, 0, 20, 10));
}

TEST_F(Language, SamplesStayOutOfTheGame)
{
    const QString xml = R"(<clip class="Test">
        <text name="txt" width="200" sample="1,400"/><holder sample="icon-star"/><clip name="lock" preview="no"/></clip>)";

    // Both purposes compile the same XML, and a sample must show up only in the preview. The clip
    // marked preview="no" is the reverse, there in the game and gone from the preview.
    const Clip game = Clip::of(compile(xml).at("game/Test"));
    EXPECT_EQ(game["txt"].text(), "");
    EXPECT_EQ(game["iconHolder"].childCount(), 0);
    EXPECT_TRUE(game.find("lock"));
    const Clip preview = Clip::of(compile(xml, screens::Purpose::Preview).at("game/Test"));
    EXPECT_EQ(preview["txt"].text(), "1,400");
    EXPECT_EQ(preview["iconHolder"].childCount(), 1);
    EXPECT_FALSE(preview.find("lock"));
}
