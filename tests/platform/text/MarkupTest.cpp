/*
 * Checks what parseMarkup makes of HTML, well-formed or not. The first test compares only the
 * plain text, the second looks up the style at single characters through the spans, starting from
 * a given base format.
 */
#include "platform/text/Markup.h"

#include "support/Printers.h"

#include <gtest/gtest.h>

TEST(Markup, LeavesTheTextThatAPlayerReads)
{
    // Entities are decoded once, so &amp;amp; leaves &amp;. Zero, a surrogate and a number beyond
    // Unicode stay as written, as does a tag that never closes. Unknown tags vanish but their
    // content stays.
    const std::pair<QString, QString> cases[] = {
        {"a<br>b<BR/>c\nd", "a\nb\nc\nd"},
        {"<p>one</p><p align='center'>two</p>", "one\ntwo"},
        {"one<p>two</p>three", "one\ntwo\nthree"},
        {"&lt;b&gt; &amp;amp; &#65;&#x1F600;", "<b> &amp; A😀"},
        {"R&D &bogus; &#0; &#xD800; &#9999999;", "R&D &bogus; &#0; &#xD800; &#9999999;"},
        {"3 < 4 <3 > 2", "3 < 4 <3 > 2"},
        {"<img src='file:///etc/passwd'><script>x</script>", "x"},
        {"</b></font>a<font color='", "a<font color='"},
        {"<font = ' \" size=>a</><", "a<"},
        {QString("<b>").repeated(10'000) + "deep", "deep"},
    };
    for (const auto& [html, text] : cases)
        EXPECT_EQ(parseMarkup(html, {}).text, text);
}

TEST(Markup, StylesNestAndEndWithTheirTags)
{
    const movie::TextFormat base{.weight = 400, .size = 20};
    // Each digit stands at the position it names. The first closing font tag also ends the b and i
    // still open inside it, so 3 is back to the base; +4 makes 24 of 20, the invalid colour is
    // ignored, and 99999 is held to 200.
    const StyledText styled = parseMarkup(
        u"<font color=\"#ff0000\" SIZE=30>0<b>1<i>2</font>3<a href='event:x&amp;y'><u>4</u></a><font size='+4' "
        u"color=no>5<font size='99999'>6",
        base);
    const auto at = [&](int position) { return styled.spans[styled.spanAt(position)].style; };
    ASSERT_EQ(styled.text, "0123456");
    EXPECT_EQ(at(0).format, (movie::TextFormat{.weight = 400, .size = 30, .color = Qt::red}));
    EXPECT_EQ(at(2).format, (movie::TextFormat{.weight = 700, .italic = true, .size = 30, .color = Qt::red}));
    EXPECT_EQ(at(3), TextStyle{base});
    EXPECT_EQ(at(4), (TextStyle{base, true, "event:x&y"}));
    EXPECT_EQ(at(5).format, (movie::TextFormat{.weight = 400, .size = 24}));
    EXPECT_EQ(at(6).format.size, 200);
}
