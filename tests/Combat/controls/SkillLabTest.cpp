/*
 * Tests of the lab in which a skill's attack position is tried out during a battle and saved. F8
 * opens and closes it, a typed id and Return load a skill, and the arrow keys move and play it.
 * Saving goes to the server, and the skill library changes only when the server accepts.
 */
#include "ControlsTest.h"
#include "Storage/SkillLibrary.h"

namespace {

using Lab = ControlsTest;

TEST_F(Lab, APositionIsTriedAndSaved)
{
    SkillLibrary.getSkillInfo("skill_02").set("attack_hit_position", "meele_2");
    begin({.mode = combat::BattleVars::TEST_MATCH});
    press(Qt::Key_F8);
    type("labIdInput", "skill_02");
    // The code is still meele_2 afterwards, so an arrow pressed while the field has the focus
    // doesn't move the skill.
    press(Qt::Key_Up); // the field's
    press(Qt::Key_Return);
    EXPECT_EQ(text("labCode"), "meele_2");
    EXPECT_FALSE(shown("charMc_0.charMc"));

    // Without the focus on the field, the arrow keys reach the lab.
    Stage::current().setFocus({});
    press(Qt::Key_Right);
    wait(200);
    const Clip skill = at("charMc_0.skillMc").childAt(0);
    EXPECT_EQ(skill.x(), 365);
    EXPECT_GT(skill.currentFrame(), 1);
    // Long enough for the clip to run out; it stays on its last frame.
    wait(5000);
    EXPECT_EQ(skill.currentFrame(), skill.totalFrames());

    // Return isn't pressed, so the save still concerns skill_02 and its position of 365.
    type("labIdInput", "skill_03"); // but not played
    click("btn_save");
    EXPECT_EQ(text("labStatus"), "Tersimpan: skill_02 = custom:365 (dipakai mulai battle berikutnya).");
    EXPECT_EQ(SkillLibrary.getSkillInfo("skill_02")["attack_hit_position"], "custom:365");
    EXPECT_EQ(server.shared("dev/skill-positions")["skill_02"], "custom:365");

    press(Qt::Key_F8);
    EXPECT_TRUE(shown("charMc_0.charMc"));
    main().removeAllChildsFromLoader();
    press(Qt::Key_F8);
    EXPECT_THAT(told(), testing::Contains("Skill Position Lab hanya bisa dibuka saat battle."));
}

TEST_F(Lab, AFailedSaveSaysWhyAndChangesNothing)
{
    begin({.mode = combat::BattleVars::TEST_MATCH});
    const Value position = SkillLibrary.getSkillInfo("skill_457")["attack_hit_position"];
    press(Qt::Key_F8);
    click("btn_previous");
    // The ampersand must reach the server as part of the id; read as a second parameter, it would
    // give a different request.
    type("labIdInput", "skill_0&pos=1");
    click("btn_save");
    EXPECT_EQ(text("labStatus"), "Gagal simpan: There is no such skill.");

    type("labIdInput", "skill_457");
    // Of a 300-character answer the status shows the first 120.
    server.answer("/dev/skill-position", QString(300, 'x'));
    click("btn_save");
    EXPECT_EQ(text("labStatus"), "Gagal simpan: " + QString(120, 'x'));
    server.breakConnection("/dev/skill-position");
    click("btn_save");
    // Just the beginning is compared, since the rest is the connection's own error text.
    EXPECT_TRUE(text("labStatus").startsWith("Gagal simpan (server): "));
    EXPECT_EQ(SkillLibrary.getSkillInfo("skill_457")["attack_hit_position"], position);
}

} // namespace
