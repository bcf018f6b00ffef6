// Each kind of battle, from the door that leads to it until the player is home again.
#include "Combat/Rehearsal.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Storage/NumberUtil.h"
#include "app/kit/BattleRewards.h"
#include "features/exam/ExamBattles.h"
#include "features/exam/ExamStage.h"
#include "features/exam/StageHands.h"
#include "features/stages/Ambush.h"
#include "platform/data/Integrity.h"
#include "platform/data/Json.h"

namespace kindsTest {
namespace {

// Plays the kinds of battle in the table through the doors a player uses, and compares a diary of
// each with the expected one. play launches a kind, writes down who takes part in each fight,
// strikes both sides and ends it as won or lost; then it adds the requests heard, an unusual
// message and the place reached. Kind holds the steps and expected texts, Group the kinds that
// share one game, and EachKind runs them in turn. goHome must follow each play, so that the next
// begins from the village.
class Kinds : public StageHands {
public:
    using StageHands::walkTo;

    // Passes over what shows only the first time.
    void press(const QStringList& buttons)
    {
        // A button marked with ? is pressed only if it can be clicked at that moment, and the mark
        // is cut off first; one without the mark has to be there. The pause follows in either
        // case.
        for (const QString& button : buttons) {
            if (!button.startsWith('?'))
                click(button);
            else if (canClick(button.mid(1)))
                click(button.mid(1));
            wait(700);
        }
    }

    // The named battle is begun directly only if the stage did not lead into a fight by itself,
    // which spares the test the walk to the enemy.
    void enterExam(ExamManager::Exam exam, const QString& stage, const QString& battle)
    {
        ExamManager::loadStage(main(), exam, stage);
        settle();
        listen(); // which leads to the first battle where nobody walks
        if (!main().combat)
            startExamBattle(main(), battle);
    }

protected:
    // All that a player and the server can tell of it, in the order in which it comes about.
    QString play(const std::function<void(Kinds&)>& launch, bool won)
    {
        gatherTeam();
        launch(*this);
        QStringList diary;
        // Counting begins after the launch, so what the door itself asked of the server stays out
        // of the diary.
        heard = int(server.heardSince(0).size());
        // The diary is empty before the first fight and holds at least its lineup afterwards, so
        // it tells waitForBattle whether one has been fought.
        while (waitForBattle(!diary.isEmpty())) {
            diary << reports() << lineup();
            // Has to come after lineup, which would otherwise report the wounds of this fight as
            // left over from the last one.
            strike();
            BattleManager.getBattle()->endBattle(won);
            wait(1250);
            if (currentStage<ExamStage>())
                listen();
        }
        wait(3000);
        diary << reports();
        if (screen("Popups.MissionReward") && text("battleStatus") != "Victory!")
            diary << text("battleStatus");
        while (screen("ConfrontingDeathDialogue"))
            click("panelMC.clickmask");
        press({"?okBtn", "?btn_claim"});
        return (diary << place()).join(" | ");
    }

    void goHome()
    {
        returnFromBattle(main());
        // A day goes by on the server, so that what a door grants once a day is there again for
        // the next play.
        server.setTime(server.time().addDays(1));
        wait(1000);
    }

private:
    QString friendId() { return "char_" + QString::number(characterId("Coot")); }

    // A win has sent them home.
    void gatherTeam()
    {
        Character.character_recruit_ids = QStringList{friendId()};
        // The recruits are set in the game and on the server, so that the two agree. The xp goes
        // back to 0, which keeps the wins of a group from adding up to a new level and changing
        // the expected texts.
        server.setCharacter(Value::record({{"recruits", Character.character_recruit_ids}, {"xp", 0}}),
                            Character.char_id.toInt());
    }

    bool waitForBattle(bool hasFought)
    {
        // Before the first fight there is no combat either, so its absence means the end only
        // after one has been fought. An Ambush stage without combat is the way between two fights,
        // not the end.
        const auto isOver = [=, this] {
            return screen("Popups.MissionReward") || screen("Popups.ClanBattleResults") || screen("GetNotice") ||
                   (hasFought && !main().combat && !currentStage<Ambush>());
        };
        rehearsal::waitUntil(*this, [&] {
            if (screen("ConfrontingDeathDialogue"))
                click("panelMC.clickmask");
            return isOver() || (isFighting() && BattleManager.getBattle()->fight().at(combat::mainPlayer));
        });
        wait(isOver() ? 0 : 800);
        return !isOver();
    }

    // Who comes along, what the player has left of the last battle, and against which level.
    QString lineup()
    {
        const combat::Fight& fight = BattleManager.getBattle()->fight();
        combat::Fighter& player = *fight.at(combat::mainPlayer);
        QStringList words;
        for (const combat::Fighter* fighter : fight.team(combat::Team::Player))
            if (fighter != &player)
                words << fighter->player_identification;
        // Checked while words holds nothing but the companions, as its size is the count the
        // screen must show: with one friend along, 1/2.
        EXPECT_EQ(text("rekrut"), QString("%1/2").arg(words.size()));
        words.replaceInStrings(friendId(), "friend");
        if (words.isEmpty())
            words << "alone";
        else if (fight.isMainPlayerOrControllable({combat::Team::Player, 1}))
            words << "commanded";
        // The player may fight with a class that is not their own: skill_4002 gives "as
        // skill_4002", and an empty one "as nobody".
        if (const QString lent = player.asCharacter()->character_info["character_class"].toString();
            lent != Character.character_class)
            words << "as " + (lent.isEmpty() ? "nobody" : lent);
        if (const int wounds = life().max_hp - life().current_hp)
            words << QString("hurt by %1").arg(wounds);
        // An enemy who is a character gets no level here, which is why the duel with a friend, the
        // arena and the clan battle read only "friend" or "alone".
        if (const combat::Fighter* enemy = fight.team(combat::Team::Enemy)[0]; !enemy->isCharacter())
            words << QString("against %1").arg(enemy->getLevel());
        return words.join(' ');
    }

    static void strike()
    {
        // The 100 shows whether wounds are carried along: the three fights of the GradeS chain
        // read unhurt, hurt by 100 and hurt by 200. The 77 below is the damage expected in the
        // reports. It is still 77 after that chain, and not 231, so the report counts the last
        // fight alone.
        life().current_hp -= 100;
        const combat::Fight& fight = BattleManager.getBattle()->fight();
        fight.team(combat::Team::Enemy).back()->health_manager.reduceHealth(77, "Poison -");
    }

    QStringList reports()
    {
        QStringList found;
        const QStringList lines = server.heardSince(std::exchange(heard, int(server.heardSince(0).size())));
        // finishStage is let in by name, because the exams send it without a digest.
        for (const QString& line : lines)
            if (const QString request = spelt(line); request.contains("DIGEST") || request.contains("finishStage"))
                found << request;
        return found;
    }

    // With words for what differs from run to run. A report is known by its digest.
    static QString spelt(const QString& line)
    {
        const Value arguments = *json::read(line.section(' ', 1).toUtf8());
        QStringList words;
        if (arguments.isRecord())
            for (const auto& [key, value] : arguments.fields())
                words << value.toString();
        else
            words = arguments.toStringList();
        const QStringList sent = words;
        // The places of code and report differ from service to service, so every pair of words is
        // tried, and the one whose digest is among the words gives all three away. The search
        // reads the untouched copy, since words already replaced would no longer match. A request
        // whose digest fits no pair stays unmarked; unless it is a finishStage, reports drops it,
        // and the diary then lacks an expected entry.
        for (const QString& code : sent)
            for (const QString& report : sent)
                if (const qsizetype digest = sent.indexOf(battleDigest(Character.char_id, code, report)); digest >= 0) {
                    words[digest] = "DIGEST";
                    words[sent.indexOf(code)] = "CODE";
                    words[sent.indexOf(report)] = "REPORT";
                }
        words.replaceInStrings(Character.sessionkey, "KEY");
        // Comes after the search, so that a matching digest already has its word. What is left of
        // 64 hex digits, or of 13 digits beginning with 1, differs between runs and turns into
        // dots.
        words.replaceInStrings(QRegularExpression("^([0-9a-f]{64}|1\\d{12})$"), "…");
        return line.section(' ', 0, 0) + ' ' + words.join(' ');
    }

    QString place()
    {
        if (currentStage<Screen>())
            return "the stage";
        for (const Clip& standing : screens())
            if (standing.parent() == main().loader)
                return standing.name() == "Panels.HUD" ? "the village" : standing.name();
        return "nowhere";
    }

    // How far the server's record has been read. play sets it after the launch, and reports moves
    // it on, so that no request enters the diary twice.
    int heard = 0; // requests
};

using Steps = std::function<void(Kinds&)>;

Steps at(const QString& screen, const QStringList& buttons)
{
    // Captured by copy, since the steps are stored in the table and run long after this function
    // has returned.
    return [=](Kinds& play) {
        play.open(screen);
        play.press(buttons);
    };
}

Steps mission(const QString& menu, const QString& grade)
{
    // menu1 is reached by the story button, any other menu by the one called other, and
    // btnMission_0 takes the first of the list. So "menu1" with "c" presses story, then
    // menu1.btnGrade_c.
    const QString room = "panelMC.missionPanel.";
    return at("MissionRoom", {room + (menu == "menu1" ? "story" : "other"), room + menu + ".btnGrade_" + grade,
                              room + "rollMC.missionListMc.btnMission_0", room + "detailMc.btnAccept"});
}

Steps gradeS(int stage, const QString& enemy = {})
{
    return [=](Kinds& play) {
        const QString order = "panelMC.popupTreasure.panel.goBattleBtn";
        // The buttons count from 0, so stage 1 is panelMC.btnMission0. at only makes the steps;
        // the call behind it runs them.
        at("SMissionMap", {QString("panelMC.btnMission%1").arg(stage - 1), order})(play);
        if (!enemy.isEmpty())
            play.walkTo(enemy);
    };
}

Steps season(const QString& name, const QStringList& buttons)
{
    // The ^ matches the empty start of each path, so menuMC.enemy1 becomes panelMC.menuMC.enemy1.
    return at(name, QStringList(buttons).replaceInStrings(QRegularExpression("^"), "panelMC."));
}

template <ExamManager::Exam exam>
Steps stage(const QString& key, const QString& battle)
{
    return [=](Kinds& play) { play.enterExam(exam, key, battle); };
}

void challengeNib(Kinds& play)
{
    // Nib has to be a friend before Social is opened, as the challenge is pressed in the first row
    // of its list.
    play.main().service("FriendService.addFriend", asPlayer(play.characterId("Nib")));
    play.settle();
    at("Social", {"panelMC.friendMC.row0.btn_option", "panelMC.friendMC.row0.optionMC.btn_challenge"})(play);
}

void attackInTheArena(Kinds& play)
{
    play.open("ArenaVillage");
    play.wait(1200);
    play.press({"?panelMC.cardMC.confirmBtn", "panelMC.btn_battle", "panelMC.battleMC.btn_fight"});
}

void attackAClan(Kinds& play)
{
    play.press({"clanBtn"});
    // A clan is founded only while the player has none. The launches of a group share one game, so
    // a later one goes straight on to the battle.
    if (play.canClick("btn_create")) {
        play.type("clan_name", "Slow Herons");
        play.press({"btn_create", "btn_confirm"});
    }
    play.press({"btn_clanBattle"});
    play.type("panel.txt_search", "3");
    play.press({"panel.btn_search", "panel.clan_0", "panel.btn_fight", "btn_manual", "btn_fight"});
}

void attackAFoeOfTheCrews(Kinds& play)
{
    // Set on every launch, because goHome moves the clock on by a day, while the expected request
    // is the one of phase1.
    play.server.setTime(QDate(2026, 3, 11).startOfDay(utc));
    play.press({"btnCrew"});
    if (play.canClick("panelMC.btn_request")) {
        play.press({"panelMC.btn_request", "listMC.crew_0", "listMC.btn_send"});
        // waitForBattle takes a GetNotice for the end of the battle, so the one left by the
        // request has to be gone before.
        play.screen("GetNotice").owner()->destroy();
        play.press({"listMC.btn_close"});
    }
    play.press(
        {"panelMC.btn_CrewBattle", "panelMC.clan_btn_2", "btn_fight", "attackShowFdListBtn", "member_0", "btn_battle"});
}

struct Kind {
    QString name;
    Steps launch;
    QString battles;   // who comes along, what is left of the battle before, the enemy's level
    QString won;       // what the server hears, and where the player is then
    QString lost = {}; // mostly the defeat and the same place

    // A defeat ends the series, so only the first battle is expected. Unless lost has a text, the
    // usual message follows and then the last part of won: the GradeS chain, when lost, reads
    // "friend against 81 | You've died ! | SMissionMap".
    QString diary(bool isWon) const
    {
        if (isWon)
            return battles + " | " + won;
        const QString defeat = "You've died ! | " + won.section(" | ", -1);
        return battles.section(" | ", 0, 0) + " | " + (lost.isEmpty() ? defeat : lost);
    }
};

// They share one game, since it takes longer to begin than a battle.
struct Group {
    // The name becomes part of the test's name, so it must differ from the others and have only
    // letters, digits or underscores. The player is looked up by name, both to set the character
    // on the server and to enter the village.
    const char *name, *player;
    std::vector<Kind> kinds;
};

using enum ExamManager::Exam;
// These have to stand above groups: globals of one file are initialized in their order, and the
// table reads them while it is being built.
const QString boss = "bossDetailMc.", house = "panelMC.panelMC.";

// Each kind lists its name, steps, lineups, the end of a win and, only where it is not the usual
// one, the end of a defeat. The world boss gives both, since it is reported either way; the exams
// from Jounin on give the village alone, as no message is expected there. In the finishMission
// lines the number after the method goes with the player: 6 for Bittern, 1 for Heron.
const Group groups[]{
    {"Missions",
     "Bittern",
     {{"C", mission("menu1", "c"), "friend against 1",
       "BattleSystem.finishMission 6 msn_1 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"B", mission("menu1", "b"), "friend against 21",
       "BattleSystem.finishMission 6 msn_21 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"A", mission("menu1", "a"), "friend against 41",
       "BattleSystem.finishMission 6 msn_41 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"special", mission("menu2", "special"), "friend against 3",
       "BattleSystem.finishMission 6 msn_141 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"}}},
    {"Trainings",
     "Bittern",
     {{"daily", mission("menu2", "daily"), "friend against 1",
       "BattleSystem.finishMission 6 msn_101 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"talent training", mission("menu2", "tp"), "friend against 40",
       "BattleSystem.finishMission 6 msn_121 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"sage training", mission("menu2", "ss"), "friend against 80",
       "BattleSystem.finishMission 6 msn_131 CODE DIGEST 77 KEY REPORT 0 | MissionRoom"},
      {"ledger", at("Panels.Mission_Room", {"btn_cat_0", "btn_fight"}), "friend against 1",
       "BattleSystem.finishMission 6 msn_1 CODE DIGEST 77 KEY REPORT 0 | the village"}}},
    {"GradeS",
     "Bittern",
     {{"battle", gradeS(1), "friend against 80",
       "BattleSystem.finishMission 6 msn_112 CODE DIGEST 77 KEY REPORT 1 | SMissionMap"},
      {"chain", gradeS(2), "friend against 81 | friend hurt by 100 against 81 | friend hurt by 200 against 81",
       "BattleSystem.finishMission 6 msn_113 CODE DIGEST 77 KEY REPORT 2 | SMissionMap"},
      {"ambush run", gradeS(3),
       "friend against 82 | friend hurt by 100 against 82 | friend hurt by 200 against 82 | friend hurt by 300 against "
       "82",
       "BattleSystem.finishMission 6 msn_114 CODE DIGEST 77 KEY REPORT 3 | SMissionMap"},
      {"first walk", gradeS(4, "enemy_mc"), "friend against 83", "the stage", "You've died ! | SMissionMap"},
      {"second walk", gradeS(5, "enemy_mc0"), "friend against 85", "the stage", "You've died ! | SMissionMap"}}},
    {"Hunts",
     "Heron",
     {{"world boss", at("WorldBoss", {"btn_fight", "btn_confirm"}), "alone against 45",
       "WorldBoss.finishBattle 1 ene_711 CODE 77 DIGEST REPORT KEY | It felt that! | WorldBoss",
       "WorldBoss.finishBattle 1 ene_711 CODE 77 DIGEST REPORT KEY | It felt that! | WorldBoss"},
      {"house",
       at("HuntingHouse",
          {"?" + house + "dailyMc.claimBtn", house + "WorldMapMc.EasyBoss1", house + "bossDetailMc.panel.attackBtn"}),
       "friend against 45", "HuntingHouse.finishHunting 1 1 CODE DIGEST KEY REPORT | HuntingHouse"},
      {"old house", at("Panels.Hunting_House", {"boss_3", "btn_fight"}), "friend against 40",
       "BattleSystem.finishMission 1 mission_84 CODE DIGEST 77 KEY REPORT 0 | the village"},
      {"garden", at("EudemonGarden", {"boss_3", "btn_fight"}), "friend against 30",
       "EudemonGarden.finishHunting 1 3 CODE DIGEST KEY REPORT | EudemonGarden"},
      {"monster", at("MonsterHunter", {"panelMC.battleBtn"}), "friend against 43",
       "MonsterHunterEvent2023.finishBattle 1 ene_621 CODE 77 DIGEST REPORT KEY | MonsterHunter"}}},
    {"Dragons",
     "Bittern",
     {{"dragon", at("DragonHunt", {"panelMC.battle_1", "panelMC.battleBtn", "panelMC.bossDetailMc.modeMc_1"}),
       "friend against 105", "DragonHuntEvent.finishBattle 6 ene_502 CODE DIGEST 77 KEY REPORT 1 -1 | DragonHunt"}}},
    {"Seasons",
     "Heron",
     {{"Halloween", season("HalloweenMenu", {"menuMC.btn_battle", boss + "btn_start"}), "friend against 45",
       "HalloweenEvent2025.finishBattle 1 ene_2061 CODE 77 DIGEST REPORT KEY | HalloweenMenu"},
      {"summer", season("SummerMenu", {"menuMC.btn_battle", boss + "btn_start"}), "friend against 45",
       "SummerEvent2025.finishBattle 1 ene_2065 CODE 77 DIGEST REPORT KEY | SummerMenu"},
      {"Yin Yang", season("YinYangMenu", {"menuMC.enemy1", boss + "btn_start"}), "friend against 45",
       "YinYangEvent.finishBattle 1 ene_2070 CODE 77 DIGEST REPORT KEY | YinYangMenu"},
      {"independence", season("IndependenceMenu", {"menuMC.battleBtn", "battleMC.boss_2", "bossDetailMC.btn_start"}),
       "npc_107 friend against 45",
       "IndependenceEvent2025.finishBattle 1 ene_2104 CODE 77 DIGEST REPORT KEY | IndependenceMenu"}}},
    {"LateSeasons",
     "Heron",
     {{"gratitude", season("FeastOfGratitudeMenu", {"menuMC.btn_battle", boss + "enemy_3", boss + "content.btn_start"}),
       "friend against 45",
       "ThanksGivingEvent2025.finishBattle 1 ene_2074 CODE 77 DIGEST REPORT KEY | FeastOfGratitudeMenu"},
      {"Christmas", season("ChristmasMenu", {"menuMC.btn_battle", boss + "enemy_1", boss + "content.btn_start"}),
       "friend against 45", "ChristmasEvent2025.finishBattle 1 ene_2067 CODE 77 DIGEST REPORT KEY | ChristmasMenu"},
      {"confronting death", season("ConfrontingDeathMenu", {"menuMC.btn_battle", boss + "btn_start"}),
       "friend against 45 | friend against 45",
       "ConfrontingDeathEvent2025.finishBattle 1 ene_2080 CODE 77 DIGEST REPORT KEY | the village"}}},
    {"Duels",
     "Heron",
     {{"Kage", at("KageBattle", {"panelMC.btnDuel", "btn_confirm"}), "alone against 45",
       "KageEvent.finishBattle 1 ene_703 CODE 77 DIGEST REPORT KEY | Kage until midnight! | the village"},
      {"friend", challengeNib, "friend", "FriendService.endBerantem 1 CODE DIGEST KEY REPORT | the village"},
      {"test battle", at("Panels.Encyclopedia_Enemy", {"panelMC.item_1", "panelMC.btn_battle"}), "friend against 40",
       "the village"},
      {"arena", attackInTheArena, "alone", "ShadowWar.finishBattle 1 KEY CODE 77 REPORT DIGEST | ArenaVillage"}}},
    {"Clans",
     "Bittern",
     {{"clan", attackAClan, "alone", "/clan/battle/manual/finish 3 REPORT CODE DIGEST 1 77 … | Panels.ClanVillage",
       "You've died ! | the village"}}},
    {"Crews",
     "Heron",
     {{"crew", attackAFoeOfTheCrews, "char_66 against 45",
       "/crew/battle/phase1/finish CODE REPORT 3 … char_66 DIGEST | CrewVillage"}}},
    {"Chunin",
     "Bittern",
     {{"scrolls", stage<Chunin>("stage2", "stage2_1"), "friend against 18", "the stage", "You've died ! | the village"},
      {"duels", stage<Chunin>("stage3", "stage3_1"), "alone against 20 | alone against 20 | alone against 21",
       "ChuninExam.finishStage KEY 6 3 0 ene_65,ene_63,ene_64 | the village"},
      {"chunin 4", stage<Chunin>("stage4", "stage4"), "friend against 21",
       "ChuninExam.finishStage KEY 6 4 ene_68,ene_67,ene_66 | the village"},
      {"chunin 5", stage<Chunin>("stage5", "stage5"), "npc_1 npc_2 against 22", "the stage",
       "You've died ! | the village"}}},
    {"Jounin",
     "Bittern",
     {{"tower", stage<Jounin>("stage2", "jounin_stage2_1"), "alone against 40", "the stage", "the village"},
      {"elements", stage<Jounin>("stage4", "jounin_stage4"), "friend commanded against 42",
       "JouninExam.finishStage KEY 6 9 ene_45,ene_59 | the village", "the village"},
      {"strangers", stage<Jounin>("stage5", "jounin_stage5_2"), "friend commanded against 43", "the stage",
       "the village"}}},
    {"SpecialJounin",
     "Bittern",
     {{"1", stage<SpecialJounin>("stage1c2", "special_jounin_s1c2_3"), "friend as skill_4002 against 56", "the stage",
       "the village"},
      {"2", stage<SpecialJounin>("stage2c2", "special_jounin_s2c2_3"), "friend against 54", "the stage", "the village"},
      {"3", stage<SpecialJounin>("stage3c2", "special_jounin_s3c2_2"), "friend as skill_4001 against 60", "the stage",
       "the village"},
      {"4", stage<SpecialJounin>("stage4c2", "special_jounin_s4c2_1"), "friend as skill_4003 against 61", "the stage",
       "the village"}}},
    {"SpecialJounin2",
     "Bittern",
     {{"5", stage<SpecialJounin>("stage5c2", "special_jounin_s5c2_1"), "friend as skill_4000 against 61", "the stage",
       "the village"},
      {"6", stage<SpecialJounin>("stage6c1", "special_jounin_s6c1_1"), "friend as nobody against 62", "the stage",
       "the village"},
      {"7", stage<SpecialJounin>("stage6c2", "special_jounin_s6c2_1"), "friend as nobody against 61", "the stage",
       "the village"},
      {"8", stage<SpecialJounin>("stage6c3", "special_jounin_s6c3_1"), "friend as nobody against 61", "the stage",
       "the village"}}},
    {"Tutors",
     "Bittern",
     {{"1", stage<DiduvTutor>("stage1c2", "diduv_tutor_s1c2_1"), "friend against 78", "the stage", "the village"},
      {"2", stage<DiduvTutor>("stage2c2", "diduv_tutor_s2c2_1"), "friend against 74", "the stage", "the village"},
      {"3", stage<DiduvTutor>("stage3c2", "diduv_tutor_s3c2_1"), "friend against 74", "the stage", "the village"},
      {"4", stage<DiduvTutor>("stage4c2", "diduv_tutor_s4c2_1"), "friend against 74", "the stage", "the village"}}},
    {"Tutors2",
     "Bittern",
     {{"5", stage<DiduvTutor>("stage5c2", "diduv_tutor_s5c2_1"), "friend against 74", "the stage", "the village"},
      {"6", stage<DiduvTutor>("stage6c1", "diduv_tutor_s6c1_1"), "friend against 72", "the stage", "the village"},
      {"7", stage<DiduvTutor>("stage6c2", "diduv_tutor_s6c2_1"), "friend against 70", "the stage", "the village"}}},
};

class EachKind : public Kinds, public testing::WithParamInterface<Group> {};

TEST_P(EachKind, IsReportedAndLeadsBackAsItsDoorSays)
{
    const Group& group = GetParam();
    // Set before the player enters, so that the game starts from it. Four cleared stages let the
    // GradeS group into the fifth.
    server.setCharacter(Value::record({{"xp", 0}, {"grade_s", Value::record({{"stages_cleared", 4}})}}),
                        characterId(group.player));
    for (const char* exam : {"ChuninExam", "JouninExam", "SpecialJouninExam", "DiduvTutorExam"})
        answer(QString("%1.finishStage").arg(exam), Value::record({{"status", 1}}));
    enterVillageAs(group.player);
    // With the source fixed at 0.5, what NumberUtil draws from it is the same at each run, as the
    // fixed texts of the table require.
    NumberUtil::replaceSource([] { return 0.5; });
    for (const Kind& kind : group.kinds) {
        // The defeat goes first, before a win has changed what lies behind the door. A failed
        // EXPECT does not stop the kinds that follow.
        for (const bool won : {false, true}) {
            EXPECT_EQ(play(kind.launch, won), kind.diary(won)) << qPrintable(kind.name);
            goHome();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Doors, EachKind, testing::ValuesIn(groups), [](const auto& each) { return each.param.name; });

} // namespace
} // namespace kindsTest
