/*
 * Plays the package showcase as a player would, by taps and hovers, and reads back tooltips,
 * visible parts, fetched movies and opened web pages. The tests trim or remove the package data in
 * EventHubState after entering the village and before opening a screen, so the screen is built
 * from the changed lists. Two package screens read that same data and differ in what they make of
 * it.
 */
#include "app/kit/ToolTip.h"
#include "app/tasks/EventHubState.h"
#include "features/shops/Customer.h"

using testing::Contains;

namespace {

class ShopWindow : public Customer {
protected:
    QString explained(const QString& path)
    {
        // The tooltip belongs to main() and is shared, so its text has to be read straight after
        // the hover that filled it.
        hover(inside + path);
        return main().tooltip().clip["label_txt"].text();
    }

    // A tooltip begins with the name on a line of its own; section 0 is the text before the first
    // line break.
    QString nameOn(const QString& path) { return explained(path).section('\n', 0, 0); }
};

TEST_F(ShopWindow, TheSetNumberAndTheGenderOutlastAChangeOfPackage)
{
    enterVillage();
    // Buttons and lists count from 0, so this takes the third entry from the second package and
    // leaves it two sets, while the first keeps three.
    for (const char* list : {"hair", "set", "weapon"})
        EventHubState.event_data["packages"]["content"][1]["outfits"][list].removeAt(2);
    visit("ZizedivovIdePackage");
    EXPECT_TRUE(explained("item_0.iconMc").contains("items: \n\nPermanent Emblem\n2000 Tokens\nPolite Knock\n"));
    tap("btn_set_2");
    EXPECT_EQ(nameOn("mcWeapon"), "Prop Axe");
    EXPECT_EQ(nameOn("mcPet"), "One-Tailed Fox"); // the only one, for all three sets

    tap("genderChange");
    tap("item_1"); // which has two sets
    // Set 2 stays chosen although this package has only sets 0 and 1, so nothing of a set may show
    // and the fighter holds no weapon.
    EXPECT_FALSE(shows("btn_set_2") || shows("mcSet") || shows("mcSkill2"));
    EXPECT_EQ(part("char_mc").childAt(0)["weapon"].childCount(), 0);
    tap("btn_set_1");
    EXPECT_EQ(nameOn("mcSet"), "Night Singer's Cloak");
    // After the one tap on genderChange the movie ending in _1 is fetched and the one in _0 is
    // not, so the gender survived the change of package.
    EXPECT_FALSE(server.calls("/assets/items/set_8807_1.swf").empty());
    EXPECT_TRUE(server.calls("/assets/items/set_8807_0.swf").empty());

    tap("btn_buy");
    ASSERT_EQ(browsed.size(), 1);
    EXPECT_EQ(browsed[0].path(), "/go/topup");
}

TEST_F(ShopWindow, OnlyOneOfTheTwoPairsSetsWithHairAndShowsTheAttack)
{
    enterVillage();
    // Only the hair of the first package is cut to two. ZizedivovIdePackage still offers the third
    // set, while VerozidovaPackage, which pairs sets with hair, drops its button.
    EventHubState.event_data["packages"]["content"][0]["outfits"]["hair"].removeAt(2);
    for (const bool isArmed : {false, true}) {
        visit(isArmed ? "VerozidovaPackage" : "ZizedivovIdePackage");
        EXPECT_EQ(shows("btn_set_2"), !isArmed);
        EXPECT_EQ(shows("mcBasicAtk"), isArmed);
        tap("btn_close");
    }

    EventHubState.event_data.remove("packages");
    open("VerozidovaPackage");
    EXPECT_FALSE(screen("VerozidovaPackage"));
    EXPECT_THAT(told(), Contains("No packages are on show today."));
}

TEST_F(ShopWindow, EveryPackagePlaysAllItsPreviews)
{
    visit("VerozidovaPackage");
    for (int package = 0; package < 4; ++package) {
        tap("item_" + QString::number(package));
        // mcAnimation and mcBasicAtk share the box previewIdle, so each preview is closed before
        // the next is opened; otherwise a box left standing would pass for a new one.
        for (const auto& [button, box] : {std::pair{"mcSkill0", "previewSkill"},
                                          {"mcPet", "previewPet"},
                                          {"mcAnimation", "previewIdle"},
                                          {"mcBasicAtk", "previewIdle"}}) {
            tap(button);
            ASSERT_TRUE(shows(box)) << package << button;
            tap(box + QString(".exitBtn"));
        }
    }
    tap("mcAnimation");
    // Five seconds on, the pose must still be playing, not stopped on a last frame.
    wait(5000);
    const Clip fighter = part("previewIdle.char_mc").childAt(0);
    EXPECT_TRUE(fighter.isPlaying());
    EXPECT_EQ(fighter.currentLabel(), "standby_04");
}

TEST_F(ShopWindow, APosePreviewWearsWhatIsChosenNow)
{
    visit("VerozidovaPackage");
    // The preview is opened anew for each measurement and the width is taken before it closes, so
    // the number belongs to the weapon chosen at that moment.
    const auto weaponInPreview = [&] {
        tap("mcBasicAtk");
        const Clip weapon = part("previewIdle.char_mc").childAt(0)["weapon"].childAt(0);
        const double length = weapon.width();
        tap("previewIdle.exitBtn");
        return length;
    };
    const double fan = weaponInPreview();
    tap("item_1");
    const double lamp = weaponInPreview();
    // A width above 0 proves that there was a weapon to measure, without which the comparison
    // below would mean little.
    EXPECT_GT(fan, 0);
    EXPECT_GT(lamp, fan);
}

} // namespace
