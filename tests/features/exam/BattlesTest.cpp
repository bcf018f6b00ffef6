// Who fights whom in an exam, whatever stage asks for it.
#include "Combat/rules/fighters/CharacterModel.h"
#include "features/exam/ExamBattles.h"
#include "features/stages/Wanderer.h"

namespace examBattlesTest {
namespace {

// Starts exam battles directly, without their stages, and reads the line-up from the running
// battle.
class ExamBattles : public Wanderer {
protected:
    // Keeps the order of the team, so a test that compares the text checks the places as well as
    // the names.
    static QString idsOf(combat::Team team)
    {
        QStringList ids;
        for (const combat::Fighter* fighter : BattleManager.getBattle()->fight().team(team))
            ids << fighter->player_identification;
        return ids.join(u' ');
    }
};

TEST_F(ExamBattles, EachHasItsOpponentsItsCompanyAndItsRules)
{
    using combat::Twist;
    // A row names a class or a twist where it differs from the usual: the candidate's own class,
    // and no twist.
    const struct {
        const char *name, *enemies, *company;
        QString classId = "skill_4004";
        Twist twist = Twist::None;
    } battles[]{
        {"stage2_2", "ene_36 ene_36 ene_36", "npc_3"},
        {"stage3_3", "ene_64", ""},
        {"stage5", "ene_45 ene_59", "npc_1 npc_2"},
        {"jounin_stage2_4", "char_6", ""},
        {"jounin_stage4", "ene_98 ene_98 ene_98", "npc_3", "skill_4004", Twist::JouninStage4},
        {"jounin_stage5_2", "ene_101 ene_99 ene_100", "npc_3", "skill_4004", Twist::JouninStage5Again},
        {"special_jounin_s1c2_1", "ene_145", "npc_3"},
        {"special_jounin_s2c2_3", "ene_183 ene_144 ene_145", "npc_3"},
        {"special_jounin_s5c2_1", "ene_182", "npc_3", "skill_4000"},
        {"special_jounin_s6c3_1", "ene_189", "npc_3", ""},
        {"diduv_tutor_s2c2_2", "ene_358 ene_345 ene_345", "npc_3"},
    };
    enterVillageAs("Bittern");
    for (const auto& battle : battles) {
        SCOPED_TRACE(battle.name);
        // Hired anew for every battle, because stage5 sends the recruits away. The rows without
        // company show that a hired recruit may still have to stay out.
        Character.character_recruit_ids = {"npc_3"};
        startExamBattle(main(), battle.name);
        settle();
        ASSERT_TRUE(BattleManager.getBattle());
        EXPECT_EQ(idsOf(combat::Team::Enemy), battle.enemies);
        // Without company the pattern leaves "char_6 " with a blank at its end, which trimming
        // removes.
        EXPECT_EQ(idsOf(combat::Team::Player), QString("char_6 %1").arg(battle.company).trimmed());
        EXPECT_EQ(BattleManager.getBattle()->fight().setup.twist, battle.twist);
        const auto* player = BattleManager.getBattle()->fight().at(combat::mainPlayer)->asCharacter();
        EXPECT_EQ(player->character_info["character_class"].toString(), battle.classId);

        endBattle();
        // A class lent for the battle, such as skill_4000, or the lack of one, must not outlast
        // it.
        EXPECT_EQ(Character.character_class, "skill_4004");
        // Where the exam brings its own companions, the hired ones are gone afterwards; elsewhere
        // they remain, even if they didn't fight.
        EXPECT_EQ(Character.character_recruit_ids.isEmpty(), QString(battle.name) == "stage5");
        wait(500);
    }
}

} // namespace
} // namespace examBattlesTest
