/*
 * Plays a mission in one of two ways, on the screens with auto battle or by running the rules
 * without a stage. Both end in takeSpoils, which reads the result from the reward popup, so a
 * caller can't tell them apart by what they leave behind. The battle that is run by the rules has
 * to be reported as finished before that popup can appear.
 */
#include "Combat/Rehearsal.h"
#include "Combat/StartMission.h"
#include "Combat/finish/Finish.h"
#include "Storage/EnemyInfo.h"
#include "Storage/MissionLibrary.h"
#include "life/Hands.h"
#include "support/AutoReferee.h"

namespace life {
namespace {

const QString room = "panelMC.missionPanel.", list = room + "rollMC.missionListMc.";

} // namespace

bool Hands::fightMission(const QString& id)
{
    const Value mission = MissionLibrary.getMissionInfo(id);
    const QString grade = mission["msn_grade"].toString();
    // Grades of one letter are under the story tab, all others under the second menu.
    const bool isStory = grade.size() == 1;
    click("btn_MissionRoom");
    click(room + (isStory ? "story" : "other"));
    tap(room + (isStory ? "menu1" : "menu2") + ".btnGrade_" + grade, 400);

    // One whose runs are used up has left the list.
    const auto row = [&]() -> QString {
        for (const QString each : {"btnMission_0", "btnMission_1", "btnMission_2"})
            if (shown(list + each) && text(list + each + ".nameTxt") == mission["msn_name"].toString())
                return list + each;
        return {};
    };
    // Turns pages until the mission's name is among the three rows, or there is no next page.
    while (row().isEmpty() && canClick(list + "nextPageBtn"))
        click(list + "nextPageBtn");
    tap(row(), 200);
    click(room + "detailMc.btnAccept");
    rehearsal::waitForTurn(*this);
    lightAutoBattle();
    const bool won = takeSpoils();
    if (screen("MissionRoom"))
        tap(room + "btnExit", 100);
    return won;
}

bool Hands::settleMission(const QString& id)
{
    // Emptied first, so that what an earlier battle left behind is not taken for leave to start
    // this one.
    Character.battle = {};
    requestMission(main(), id, 0, [](const player::BattleKind& kind) { Character.battle = kind; });
    settle();
    if (Character.battle.finish.isEmpty()) {
        ADD_FAILURE() << "No leave for " << id.toStdString() << ": " << told().join(' ').toStdString();
        return false;
    }
    const QString mode = combat::BattleVars::MISSION_MATCH.toString();
    Value record;
    // The fighter is built from the server's record and not from the client's copy. The reply has
    // to be in before the referee is set up, hence the settle.
    main().service("CharacterService.getInfo", asPlayer(Character.char_id, mode),
                   [&](const Value& reply) { record = reply; });
    settle();

    combat::AutoReferee referee(setupOf({}), clientDice());
    referee.addCharacter(combat::Team::Player, Character.fighterId(), record);
    for (const QString& helper : Character.character_recruit_ids)
        referee.fight.addNpc(helper);
    for (const QString& enemy : MissionLibrary.getMissionInfo(id)["msn_enemy"].toStringList())
        referee.fight.addEnemy(combat::Team::Enemy, enemy, EnemyInfo.getCopy(enemy));
    referee.start();
    constexpr int patience = 20'000;
    // Stops when there is a winner, when no step can be taken, or after 20,000 steps. A battle
    // without a winner fails the test and is reported as lost.
    for (int steps = 0; steps < patience && !referee.won && referee.step();)
        ++steps;
    EXPECT_TRUE(referee.won) << id.toStdString() << " has no end.";
    finishBattle(main(), outcomeOf(referee.fight, referee.won.value_or(false)));
    settle();
    return takeSpoils();
}

void Hands::lightAutoBattle()
{
    // Clicked only while the label says that it is off, so auto battle that is already on stays
    // on.
    if (shown("autoBtn") && text("autoBtn.label") == "AUTO: OFF")
        click("autoBtn");
}

bool Hands::takeSpoils()
{
    waitUntil([&] { return !isFighting() && screen("Popups.MissionReward"); });
    wait(500);
    // Read before the popup is claimed, while it still shows whether there were spoils.
    const bool won = shown("spoils");
    acceptReward();
    tap("btn_claim", 100);
    return won;
}

} // namespace life
