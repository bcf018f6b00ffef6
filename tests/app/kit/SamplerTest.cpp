#include "app/kit/sampler/Sampler.h"

#include "app/kit/Badges.h"
#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

class Kit : public GameTest {
protected:
    template <class Kind>
    std::shared_ptr<Kind> show()
    {
        enterVillage();
        const auto shown = showScreen<Kind>(main().loader, main());
        settle();
        return shown;
    }
    bool overlayShows() { return main().loader.parent()["loaderMC"].childCount() > 0; }
    // Tells one piece from another by its outline.
    QRectF pieceIn(const QString& holder)
    {
        const Clip found = at("char_mc").childAt(0)[holder];
        return found.boundsIn(found);
    }
};

TEST_F(Kit, TheMoneyRowFollowsAPurchaseMadeElsewhere)
{
    show<SamplerStall>();
    const qint64 before = text("txt_token").toLongLong();
    answer("Stall.buy", Value::record({{"status", 1}}));
    Call{.request = {"Stall.buy"}, .isChange = true, .apply = paying({"token", 7})}.send(main());
    settle();
    EXPECT_EQ(text("txt_token").toLongLong(), before - 7);
    EXPECT_EQ(text("txt_gold"), Character.character_gold);
}

TEST_F(Kit, TheStepperStaysWithinItsBoundsAndShowsTheTotal)
{
    show<SamplerStall>();
    const std::tuple<const char*, int, int> steps[]{
        {"btn_less", 1, 1},    {"btn_more_10", 1, 11},   {"btn_more", 1, 12}, {"btn_less_10", 1, 2},
        {"btn_less_10", 1, 1}, {"btn_more_10", 10, 100}, {"btn_more", 1, 100}};
    for (const auto& [button, times, amount] : steps) {
        for (int time = 0; time < times; ++time)
            click(button);
        EXPECT_EQ(text("txt_amount").toInt(), amount);
        EXPECT_EQ(text("txt_total").toInt(), 30 * amount);
    }
    EXPECT_EQ(at("currencyIcon").currentLabel(), "token");
}

TEST_F(Kit, WhatIsTriedOnComesOffAgainAlsoFromABareFigure)
{
    for (const bool isStickman : {false, true}) {
        enterVillage();
        Character.is_stickman = isStickman;
        const auto stall = show<SamplerStall>();
        const QString weapon = Character.character_weapon;
        const QRectF own = pieceIn("weapon");
        EXPECT_EQ(own.isEmpty(), isStickman);

        click("item_7");
        EXPECT_NE(pieceIn("weapon"), own);
        click("btn_clear");
        EXPECT_EQ(pieceIn("weapon"), own);
        EXPECT_EQ(Character.character_weapon, weapon);
        stall->destroy();
    }
}

TEST_F(Kit, ASkillPlaysAndPlaysAgain)
{
    show<SamplerShelf>();
    EXPECT_FALSE(shown("reward_1.btn_preview"));
    click("reward_2.btn_preview");
    const Clip skill = at("preview.skillMc").childAt(0);
    wait(10'000);
    EXPECT_EQ(skill.currentFrame(), skill.totalFrames());
    click("preview.replayBtn");
    EXPECT_EQ(skill.currentFrame(), 2);
    EXPECT_TRUE(skill.isPlaying());
    click("preview.exitBtn");
    EXPECT_FALSE(shown("preview") || skill.isOnStage());
}

TEST_F(Kit, APreviewThatDoesNotComeLeavesNoOverlay)
{
    server.refuse("/assets/skills/*", "", 404);
    const auto shelf = show<SamplerShelf>();
    click("reward_2.btn_preview");
    EXPECT_THAT(told(), ElementsAre("The preview couldn't be loaded. Please try again."));
    EXPECT_FALSE(overlayShows() || shown("preview"));

    server.restoreAll();
    server.silent("/assets/skills/*");
    click("reward_2.btn_preview");
    EXPECT_TRUE(overlayShows());
    shelf->destroy();
    EXPECT_FALSE(overlayShows());
}

TEST_F(Kit, AFighterHasAButtonForEachAttackAndComesBackToRest)
{
    show<SamplerStall>();
    click("tab4");
    click("item_0");
    const Clip pet = at("petPreview.enemyMc").childAt(0);
    EXPECT_EQ(text("petPreview.attack_02.txt"), "Skill 2");
    EXPECT_FALSE(shown("petPreview.attack_07"));
    for (const QString label : {"attack_02", "dead"}) {
        click("petPreview." + label);
        EXPECT_EQ(pet.currentLabel(), label);
        wait(8000);
        EXPECT_EQ(pet.currentLabel(), "standby");
    }
}

TEST_F(Kit, ARewardHasInkOnlyBehindWhatItSays)
{
    show<SamplerShelf>();
    const std::tuple<const char*, const char*, const char*> slots[]{
        {"reward_0", "x120", ""}, {"reward_1", "", "Owned"}, {"reward_4", "", ""}};
    for (const auto& [name, amount, owned] : slots) {
        const Clip slot = at(name);
        EXPECT_EQ(slot["amtTxt"].text(), amount);
        EXPECT_EQ(slot["ownedTxt"].text(), owned);
        for (const QString words : {"amtTxt", "ownedTxt"}) {
            EXPECT_EQ(slot[words + "Tag"].width() > 0, !slot[words].text().isEmpty());
            EXPECT_GE(slot[words + "Tag"].width(), slot[words].textSize().width() - 4);
        }
    }
}

TEST_F(Kit, AClassBeyondTheFiveCoversTheBadgeWithItsIconUntilTheNext)
{
    show<SamplerShelf>();
    const Clip badge = at("class_0");
    badge.add(Clip::container("changeClassBtn"));
    badge.add(Clip::textField({})).setName("txt");
    const auto visible = [&] {
        QStringList names;
        for (const Clip& child : badge.children())
            if (child.isVisible())
                names << child.name();
        return names;
    };
    showClass(badge, {});
    const QRectF art = badge.childAt(0).boundsIn(badge);

    showClass(badge, "skill_02");
    showClass(badge, "skill_01");
    settle();
    EXPECT_THAT(visible(), ElementsAre("changeClassBtn", "txt", "__scClassIcon"));
    const QRectF icon = badge["__scClassIcon"].boundsIn(badge);
    EXPECT_NEAR(icon.width(), 0.8 * std::min(art.width(), art.height()), 1);
    EXPECT_LT((icon.center() - art.center()).manhattanLength(), 1);

    for (const Value& id : {Value("skill_4003"), Value(), Value("null")}) {
        showClass(badge, id);
        EXPECT_EQ(badge.currentLabel(), id == "skill_4003" ? "skill_4003" : "classNull");
        EXPECT_EQ(visible().size(), badge.childCount());
        EXPECT_FALSE(badge.find("__scClassIcon"));
    }
}

TEST_F(Kit, AClassIsNamedByTheFirstThatIsKnown)
{
    startUp();
    EXPECT_EQ(SpecialClass::className("Medical Class", "skill_4000"), "Medical Class");
    EXPECT_EQ(SpecialClass::className("", "skill_4000"), "Healer");
    EXPECT_EQ(SpecialClass::className({}, "skill_99999"), "null");
    EXPECT_EQ(SpecialClass::className({}, {}), "Special Class");
}

TEST_F(Kit, ABackdropStandsWhileTheHubIsCovered)
{
    const auto stall = show<SamplerStall>();
    EXPECT_NE(picture().pixelColor(10, 10), QColor(Qt::black));
    stall->destroy();
    EXPECT_FALSE(client().stage.root.find("backdrop").isShown());
}

} // namespace
