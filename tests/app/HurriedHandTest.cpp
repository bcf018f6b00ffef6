// Where a hurried second tap once paid again, pressed what lay beneath, or took back what was meant.
#include "features/exam/ExamManager.h"
#include "support/GameTest.h"

namespace {

// One row of the table below. The name also ends up in the test's own name, so it has to be unique
// and made of letters, digits and underscores, or GoogleTest turns the suite down.
struct Tapped {
    const char* name;
    const char* view;    // of the registry
    QStringList buttons; // from there on; the last is tapped in a hurry
    // A row that needs no preparation can leave this off, since the default does nothing.
    std::function<void(Playthrough&)> prepare = [](Playthrough&) {};
};

// GoogleTest finds this through the namespace of Tapped, so it has to stay beside the struct.
// Without it a failure would print the raw bytes of the row.
void PrintTo(const Tapped& tapped, std::ostream* out)
{
    *out << tapped.name;
}

void asFreeAccount(Playthrough& game)
{
    game.server.setAccount(Value::record({{"premium", false}}));
}

void withMaterials(Playthrough& game)
{
    game.server.grant({"wpn_01", "wpn_03", "material_18:9", "material_31:9"});
}

void onTheClock(Playthrough& game)
{
    game.answer("SpecialJouninExam.extraTime", Value::record({{"status", 1}}));
}

const Tapped taps[]{
    {"LessonOfAPet", "Panels.Pets", {"skill_4"}},
    {"LessonOfADefendersPet", "ArenaPreset-pets", {"skill_4"}},
    {"BadgeBox", "Popups.Rename", {"btn_getBadge"}},
    {"Seal", "ResetSkill-chosen", {"btn_getessence", "buyItemMC.btn_buy"}},
    {"PrizeOfADragon", "DragonGacha-one", {"panelMC.popUpGetReward.panelMC.btnOk"}},
    {"ForgeOnPageTwo", "Panels.Blacksmith", {"panel.nextPageBtn", "panel.item_0.forgeBtn"}, withMaterials},
    {"HuntersForge", "Panels.HuntingMarket", {"item_0.forgeBtn"}, withMaterials},
    {"PetRoom", "Panels.PetVilla", {"roomMC_3.btn_action", "unlockMC.btn_token"}, asFreeAccount},
    {"ClanGift", "ClanHall-gift", {"sendOnigiriMC.btn_send"}},
    {"HuntersBadge", "HuntingHouse-badges", {"panelMC.panelMC.popupBuyItemMc.panel.buyBtn"}},
    {"DragonsSushi", "DragonHunt-supplies", {"panelMC.popupBuyItemMc.buyBtn"}},
    {"Ramen", "SMissionMap-order", {"panelMC.getHeartPopup.panel.buyBtn"}},
    {"TenSeconds", "FrontLine", {"bgMC.payPanel.confirmBtn"}, onTheClock},
    {"AcademyMenu", "Panels.HUD", {"btn_Scroll_Academy"}},
    {"ShopMenu", "Panels.HUD", {"btn_Scroll_Shop"}},
    {"SkillOfAHigherLevel", "Panels.Academy-lesson", {"skillInfoMC.btn_learn"}},
    {"NextQuestion", "Exam.chunin-1-question", {"panelMC.nextBtn"}},
    {"ExamStart", "SpecialJouninExam", {"panelMC.panel.stageMc.stage1", "panelMC.panel.rightPanel.tabMc.btnClaim"}},
    {"PetLeftAtHome", "Panels.Pets", {"btn_unequip"}},
    {"WeaponInTheTrunk", "Panels.UI_Gear", {"item_1.btn_equip"}},
    {"SkillOfTheSet", "Panels.UI_Skillset", {"btn_close_slot0"}},
    {"SageBead", "SenjutsuProfile-common", {"panelMC.equipMC.btnClearSkill_0"}},
};

class HurriedHand : public GameTest, public testing::WithParamInterface<Tapped> {};

// Two taps on one spot 150 ms apart, where the second must change neither the picture nor what the
// server holds.
TEST_P(HurriedHand, DoesNothingMoreWithItsSecondTap)
{
    const auto [name, view, buttons, prepare] = GetParam();
    // The server has to be ready before the view opens, or the view would be built from the
    // untouched account.
    prepare(*this);
    client().registry.views().at(view)(*this);
    wait(1000);
    // Goes through everything but the last button, a second apart so that none of these taps
    // counts as hurried. ForgeOnPageTwo turns the page here and leaves forgeBtn for below; with a
    // single button the loop doesn't run.
    for (const QString& button : buttons.first(buttons.size() - 1)) {
        click(button);
        wait(1000);
    }
    // The point is kept rather than the button, because the first tap may put something else in
    // that place and the second has to land on it.
    const QPointF point = pointOn(at(buttons.last())).value();
    click(point);
    wait(150);
    const QImage stage = picture();
    // Taken after the first tap, so that its rightful price is already in these figures and a
    // difference can come from the second alone.
    const Value character = server.character(), account = server.account();
    click(point, 150);
    EXPECT_TRUE(picture() == stage);
    EXPECT_EQ(server.character(), character);
    EXPECT_EQ(server.account(), account);
}

// Names each test after its row, as in
// Everywhere/HurriedHand.DoesNothingMoreWithItsSecondTap/Seal.
INSTANTIATE_TEST_SUITE_P(Everywhere, HurriedHand, testing::ValuesIn(taps),
                         [](const auto& info) { return std::string(info.param.name); });

// The tap on the overlay counts as the first of a hurried pair: the next one, right after the
// overlay has gone, still opens nothing, and the third opens the menu.
TEST_F(GameTest, WhoTapsOnTheLoadingOverlayPressesNothingThatComesAfterIt)
{
    enterVillage();
    const QPointF academy = pointOn(at("btn_Scroll_Academy")).value();
    Main::Hold loading = main().holdLoading();
    click(academy);
    loading.reset();
    click(academy, 150);
    EXPECT_FALSE(screen("Popups.Scroll_Academy"));
    click(academy, 400);
    EXPECT_TRUE(screen("Popups.Scroll_Academy"));
}

// The other side of the rule: here quick taps are meant. chip_1 is tapped twice running and must
// count twice, which makes four steps.
TEST_F(GameTest, AnOrderForAutoBattleTakesStepsAsFastAsTheyAreTapped)
{
    client().registry.views().at("Combat.Controls-no-order")(*this);
    for (const char* chip : {"chip_0", "chip_1", "chip_1", "chip_2"})
        click(pointOn(at(QString("editor.available.") + chip)).value(), 150);
    EXPECT_EQ(at("editor.order").childCount(), 4);
}

TEST_F(GameTest, ATalkOfSeveralBoxesIsReadAsFastAsItIsTappedThrough)
{
    enterVillageAs("Crake");
    ExamManager::loadStage(main(), ExamManager::Exam::SpecialJounin, "stage2c1");
    settle();
    const QPointF page = pointOn(at("clickMc")).value();
    int boxes = 0;
    // Each round taps one box away, and the loop ends when clickMc has gone with the last. A
    // swallowed tap would cost an extra round and push the count above four.
    for (; shown("clickMc"); ++boxes) {
        wait(150);
        click(page, 150);
    }
    EXPECT_EQ(boxes, 4);
}

} // namespace
