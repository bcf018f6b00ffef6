/*
 * Leads from a castle to a fight against a boss and back to the crew's service. BossCastle opens
 * BossDetail, which opens CompanionList, whose battle button hands the picked ids to
 * CrewBattle::startBossBattle. That asks the service for a battle, and beginBossBattle then stores
 * the reply with Crew, closes the war's screen and starts the fight. When the fight is over,
 * reportToCrew reads the stored reply again, so it has to be in place before the fight starts and
 * stay there until the report is built.
 */
#include "features/crew/war/BossCastle.h"

#include "Combat/BattleManager.h"
#include "Combat/finish/Finish.h"
#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "Storage/Util.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/LinkMenu.h"
#include "features/crew/CrewVillage.h"
#include "features/crew/war/Standings.h"
#include "features/groups/PickList.h"
#include "platform/data/Integrity.h"

namespace {

// The notice in CompanionList::onTap has this number written out in its text, so the two have to
// be changed together.
constexpr int mostCompanions = 2;

// An answer without "data" is no success: battleRewards then gets an empty Value in place of the
// reply, and a notice gives the service's "result" or, failing that, the fixed sentence.
void showMerit(Main& main, const Value& reply)
{
    Character.addMerit(reply["data"]["m"].toInt64());
    battleRewards(main, "0", "0", Value::list(), false, reply.has("data") ? reply : Value());
    if (!reply.has("data"))
        main.getNotice(reply["result"].orElse("The battle couldn't be reported to the crew.").toString());
}

// Runs as the battle's `next`, after beginBossBattle has closed the war's screen. It is therefore
// a free function bound to Main and takes nothing from CrewBattle; what it needs comes from Crew
// and from the outcome.
void reportToCrew(Main& main, const BattleOutcome& battle)
{
    const Value start = Crew.getBattleData();
    const Report report(battle);
    const Value body = Value::record({{"b", start["b"]},
                                      {"s", report.text},
                                      {"c", start["c"]},
                                      {"t", start["t"]},
                                      {"f", *battle.kind.company},
                                      {"h", report.digest}});
    // Takes back the delayDestroy(true) of beginBossBattle. This comes after the body is built,
    // since the body still draws on the stored reply.
    Crew.delayDestroy(false);
    sendReport(main, Crew.finishBattle(body), std::bind_front(showMerit, std::ref(main)));
}

class CompanionList : public GroupScreen {
public:
    CompanionList(Main& main, CrewBattle& war) : GroupScreen(main, "CrewWarList"), war(war)
    {
        onClick(clip["btn_back"], &CompanionList::destroy);
        // The picks are read at the tap, so the latest ones count. With nobody picked, an empty
        // list is sent.
        onClick(clip["btn_battle"], [this, &war] { war.startBossBattle(recruitedFriend); });
        // Stays hidden until the reply is there, so that the list isn't called empty while it is
        // still being asked for.
        clip["txt_empty"].hide();
        showCount();
        const auto show = [this](const Value& reply) {
            members.show(reply["members"]);
            clip["txt_empty"].setVisible(reply["members"].isEmpty());
        };
        ask(Crew.getAttackers(), show).orNotice("Unable to get crew attackers");
    }

private:
    static void showName(const PagedList::Row& row)
    {
        row.slot["txt_name"].setText(crew::withId(row.entry["char_id"], row.entry["name"]));
    }

    void showCount() const { clip["txt_recruited"].setText(crew::outOf(members.allPicked().size(), mostCompanions)); }

    // A tap that changes nothing was on one too many.
    void onTap()
    {
        Value picked = Value::list();
        for (const Value& member : members.allPicked())
            picked.push(member["char_id"].toInt());
        // With 11 and 12 picked, a tap on 13 leaves the picks at 11 and 12, equal to the stored
        // list, so the notice appears. A tap on 12 leaves 11 alone, which differs and is stored.
        if (picked == recruitedFriend)
            main.getNotice("You can only recruit up to 2 friends");
        recruitedFriend = picked;
        showCount();
    }

    CrewBattle& war;
    // recruitedFriend is declared below this list and so is constructed after it. `changed`
    // reaches that member through onTap and must not run while the list is still being built.
    PickList members{*this,
                     {.rows = numberedClips(clip, "member_", 10),
                      .controls = {.art = clip, .previous = "prevPageBtn", .next = "nextPageBtn"},
                      .texts = {{"txt_level", "level"}, {"txt_stamina", "stamina"}},
                      .show = showName,
                      .idField = "char_id",
                      .most = mostCompanions,
                      .changed = [this] { onTap(); }}};
    Value recruitedFriend = Value::list();
};

// Which foe it is shows only in the battle.
class BossDetail : public Screen {
public:
    BossDetail(Main& main, CrewBattle& war) : Screen(main, "CrewBossDetail")
    {
        onClick(clip["btn_close"], &BossDetail::destroy);
        onClick(clip["attackShowFdListBtn"], [this, &main, &war] { showScreen<CompanionList>(clip, main, war); });
        const Value levels = crew::gameData()["boss"][0]["levels"];
        clip["txt_name"].setText("Mysterious Foe");
        // The two levels are offsets to the player's own: at level 30, offsets of 2 and 5 would
        // show 32 and 35. They come from the first boss entry, as the foe isn't drawn until
        // startBossBattle.
        clip["txt_level"].setText(
            crew::outOf(Character.level() + levels[0].toInt(), Character.level() + levels[1].toInt(), " - "));
        clip["txt_description"].setText(
            "Different mysterious creatures will attack the castle that endangered the village.");
    }
};

} // namespace

BossCastle::BossCastle(Main& main, CrewBattle& war) : CastleView(main, "CrewBossCastle", war)
{
    // Replaces the title CastleView has just set from the game data with the name in the castle's
    // record.
    clip["txt_title"].setText(war.castle()["name"].orElse("Castle").toString());
    onClick(clip["btn_fight"], [this, &main, &war] { showScreen<BossDetail>(clip, main, war); });
    onClick(clip["btn_reward"], &BossCastle::showCastleReward);
    // The ranking counts castles from 1, while selectedCastle counts from 0.
    onClick(clip["Btn_Rank"], [this, &main, &war] { showScreen<CastleRanking>(clip, main, war.selectedCastle + 1); });
}

void CrewBattle::startBossBattle(const Value& recruitedFriend)
{
    const Value bosses = crew::gameData()["boss"];
    const Value boss = bosses[NumberUtil::randomInt(0, bosses.size() - 1)], enemy = boss["id"][0];
    const QString code = Util::generateRandomString(22);
    // Milliseconds, unlike the seconds sent by CrewBattle::sendAttack and WallRecovery::recover.
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    const int number = selectedCastle + 1;
    // The digest covers the same code, time, castle number and foe as the body, in a fixed order.
    // A change to one of them has to be made in both places.
    const Value body = Value::record({{"b", code},
                                      {"c", number},
                                      {"t", now},
                                      {"f", recruitedFriend},
                                      {"e", enemy},
                                      {"h", crewDigest({Character.char_id, code, now, number, enemy})}});
    change(Crew.startBattle(body), &CrewBattle::beginBossBattle, boss).startsBattle(code);
}

// The log-in outlives the screens, for the battle's report. With the code, a battle that can't be loaded costs nothing.
void CrewBattle::beginBossBattle(const Value& boss, const Value& start)
{
    // Locked before destroy(), so that the village is still held when its turn to close comes.
    const auto harbour = village.lock();
    Crew.setBattleData(start);
    Crew.delayDestroy(true);
    QStringList company;
    // The company is taken from the service's reply, not from the picks; an id of 57 becomes
    // "char_57".
    for (const Value& id : start["f"])
        company << "char_" + id.toString();

    destroy();
    if (harbour)
        harbour->destroy();
    fightAgainst(main,
                 {.mode = combat::BattleVars::CREW_MATCH,
                  .code = start["b"],
                  .company = company,
                  .next = std::bind_front(reportToCrew, std::ref(main)),
                  .origin = LinkMenu::CrewWar},
                 boss["id"].toStringList(), boss["background"].toString());
}
