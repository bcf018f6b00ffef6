/*
 * Checks the banners that getPromotion() puts up, from a bare address or from a record with
 * picture, title, action and link. The action decides what a tap on the picture does, and the
 * tests read the result from the addresses browsed, the server's calls and whether a panel still
 * stands.
 */
#include "support/GameTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Promotion : public GameTest {
protected:
    Promotion() { enterVillage(); }

    QString pictureUrl() const { return Character.cdn + "banners/hunt.png"; }
    bool stands() { return bool(screen("Panels.GetPromotion")); }

    void show(const Value& banner)
    {
        main().getPromotion(banner);
        // Lets the picture arrive or fail before a test looks at it.
        settle();
    }
};

TEST_F(Promotion, ABareAddressIsPictureAndLink)
{
    show(pictureUrl());
    EXPECT_EQ(at("imageHolder").boundsIn(main().loader).size().toSize(), QSize(1670, 728));
    click("imageHolder");
    EXPECT_THAT(browsed, ElementsAre(QUrl(pictureUrl())));
    EXPECT_FALSE(stands());
}

TEST_F(Promotion, AnyOtherActionOpensTheMenu)
{
    show(Value::record({{"url", pictureUrl()}, {"action", "open:menu"}, {"menu", "PvP"}, {"link", pictureUrl()}}));
    click("imageHolder");
    EXPECT_EQ(server.calls("PvPService.checkAccess").size(), 1);
    // The record carries a link too, but with this action it must not be followed.
    EXPECT_THAT(browsed, IsEmpty());
    EXPECT_FALSE(stands());
}

TEST_F(Promotion, BannersLieOnEachOtherAndWithoutAnActionOnlyClose)
{
    show(Value::record({{"url", pictureUrl()}}));
    // A link without an action: tapping the picture neither browses nor closes.
    show(Value::record({{"url", pictureUrl()}, {"title", "Second"}, {"link", pictureUrl()}}));
    click("imageHolder");
    EXPECT_THAT(browsed, IsEmpty());
    EXPECT_EQ(text("titleTxt"), "Second");
    click("btn_close");
    // The first banner shows again from beneath, with the title used when none is given.
    EXPECT_EQ(text("titleTxt"), "Village News");
    click("bg");
    EXPECT_FALSE(stands());
}

TEST_F(Promotion, AMissingPictureLeavesNothingToTap)
{
    show(Value::record({{"title", "No picture"}}));
    EXPECT_FALSE(stands());

    // An address that leads nowhere still gives a panel, unlike a record without one, but its
    // picture takes no click.
    show(Character.cdn + "banners/lost.png");
    EXPECT_FALSE(canClick("imageHolder"));
    click("btn_close");
    EXPECT_FALSE(stands());
}
