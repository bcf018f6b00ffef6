/*
 * Leads the player from a grade to an order and on to a battle, a mini-game or the map of grade S.
 * A click on a grade unrolls the scroll and fills it with missions, or with maps for grade S; a
 * click on a mission puts it into selectedMission, which the order and acceptMission then read.
 * The server's data is kept in response and serves the squad, the remaining runs and the filter of
 * finished training. Going back to the grades closes the order and hides both lists.
 */
#include "features/missions/MissionRoom.h"

#include "Combat/Hooks.h"
#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "app/kit/Frames.h"
#include "app/kit/GF.h"
#include "features/stages/GradeSRun.h"
#include "features/stages/StageLoad.h"

// The grades live in one constant array and are told apart by address, so pointers to them stay
// valid and can be compared.
struct MissionRoom::Grade {
    QString key;
    const char* menu;
    int level;
    const char* cloth;
    const char* title;

    // The special events need missions in the library besides the level, so that their button is
    // off while there are none.
    bool isOpen() const
    {
        return Character.level() >= level && (key != u"special" || !MissionLibrary.getMissionIds(key).isEmpty());
    }
};

namespace {

const MissionRoom::Grade missionGrades[]{
    {"c", "menu1", 0, "jade", "Grade C Mission"},      {"b", "menu1", 20, "indigo", "Grade B Mission"},
    {"a", "menu1", 40, "plum", "Grade A Mission"},     {"s", "menu1", 80, "gold", "Grade S Mission"},
    {"special", "menu2", 0, "jade", "Special Events"}, {"daily", "menu2", 0, "indigo", "Daily Mission"},
    {"tp", "menu2", 40, "plum", "TP Training"},        {"ss", "menu2", 80, "gold", "SS Training"},
};

// mapsOnAPage has to equal the number of slots given to maps in the header, as the page of the
// newest map is worked out from it.
constexpr int findsOnAnOrder = 4, mapsOnAPage = 4;
constexpr QSizeF roomForFoes(430, 226);

// What a row and the order in hand both say.
void showNameAndPay(const Clip& paper, const Value& mission)
{
    const Value rewards = mission["msn_rewards"];
    const QString grade = mission["msn_grade"].toString();
    paper["nameTxt"].setText(mission["msn_name"].toString());
    paper["levelTxt"].setText(mission["msn_level"].toString());
    paper["xpTxt"].setText(rewards["xp"].toString());
    paper["goldTxt"].setText(rewards["gold"].toString());
    paper["tp"].setVisible(grade == u"tp");
    paper["sp"].setVisible(grade == u"ss");
    // The grade is also the key of its reward, so "ss" reads the rewards' "ss" although the sign
    // shown beside it is sp.
    paper["tpTxt"].setText(grade == u"tp" || grade == u"ss" ? rewards[grade].toString() : QString());
}

bool isAboveCharacter(const Value& mission)
{
    return mission["msn_level"].toInt() > Character.level();
}

// Empty if the player may set out.
QString obstacleTo(const Value& mission)
{
    // The first obstacle found is the one told: an empty skill set comes before premium, and
    // premium before the level.
    if (Character.character_skill_set.isEmpty())
        return "Please equip at least 1 skill";
    if (mission["msn_premium"].toBool() && Character.account_type == 0)
        return "Must Premium User to play this mission!";
    return isAboveCharacter(mission) ? "Level too low!" : "";
}

} // namespace

MissionRoom::MissionRoom(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), missionPanel(panelMC["missionPanel"]),
      rollMC(missionPanel["rollMC"]), missionListMc(rollMC["missionListMc"]), gradeSList(rollMC["gradeSList"]),
      detailMc(missionPanel["detailMc"])
{
    coverHub();
    onClick(missionPanel["btnExit"], &MissionRoom::destroy);
    onClick(rollMC["backBtn"], &MissionRoom::onGradeList);
    onClick(detailMc["btnBack"], &MissionRoom::closeDetail);
    onClick(detailMc["btnAccept"], &MissionRoom::acceptMission);
    onClick(panelMC["btn_removeRecruit"], &MissionRoom::removeRecruitedSquad);
    missions.onRowClick({}, std::bind_front(&MissionRoom::openDetail, this));
    maps.onRowClick({}, std::bind_front(&MissionRoom::openGradeSPanel, this));
    for (const Grade& grade : missionGrades) {
        Looks().followPointer(buttonOf(grade), scope);
        // Decided once, while the room is built. A closed grade gets no click at all, so openGrade
        // need not check again.
        if (grade.isOpen())
            onClick(buttonOf(grade), &MissionRoom::openGrade, &grade);
    }

    // Goes by the recruits the client knows of until the room's data arrives and showDismissal
    // puts the button in its place.
    panelMC["btn_removeRecruit"].setVisible(!Character.character_recruit_ids.isEmpty());
    tabs.choose(0);
    onGradeList();
    const auto getData = [this] {
        return ask("CharacterService.getMissionRoomData", asPlayer(), &MissionRoom::onRoomData);
    };
    reloadWith(getData);
    reloadDaily();
    // Only this first request carries orClose; the reloads go without it.
    getData().orClose();
}

// ---- The squad.

void MissionRoom::onRoomData(const Value& reply)
{
    // Has to be stored first, since showRunsLeft reads it. An order that is open during a reload
    // gets its new count this way.
    response = reply;
    showRunsLeft();
    squad.show(reply["recruit"]);
    if (!reply["recruit"].isEmpty())
        showDismissal(reply["recruit"].size());
}

// Below the one recruit, or between the two.
void MissionRoom::showDismissal(int recruits)
{
    const Clip dismissal = panelMC["btn_removeRecruit"], squadMC = panelMC["recruitPanel"];
    // Place 0 is the player, who stands between the two recruits. Half the button's width is taken
    // off to centre it there.
    dismissal.setX(squadMC[recruits == 1 ? "recruit1" : "recruit0"].x() - dismissal.width() / 2);
    dismissal["txt"].setText(recruits == 1 ? "Dismiss" : "Dismiss both");
    dismissal.show();
}

void MissionRoom::removeRecruitedSquad()
{
    const auto dismiss = [](const Value&) { Character.character_recruit_ids = QStringList(); };
    change("CharacterService.removeRecruitments", asPlayer(), dismiss, &MissionRoom::onRecruitsRemoved);
}

void MissionRoom::onRecruitsRemoved(const Value& reply)
{
    main.showMessage(reply["result"].toString());
    panelMC["btn_removeRecruit"].hide();
    squad.resetRecruitUI();
}

// ---- The grades.

Clip MissionRoom::buttonOf(const Grade& grade) const
{
    return missionPanel[grade.menu]["btnGrade_" + grade.key];
}

void MissionRoom::showTab(int tab)
{
    missionPanel["menu1"].setVisible(tab == 0);
    missionPanel["menu2"].setVisible(tab == 1);
}

void MissionRoom::markGrade(const Grade* chosen)
{
    // Closed wins over chosen, and a null pointer leaves no grade selected.
    for (const Grade& grade : missionGrades)
        buttonOf(grade).gotoAndStop(!grade.isOpen() ? "off" : &grade == chosen ? "selected" : "normal");
}

// The scroll is rolled up.
void MissionRoom::onGradeList()
{
    markGrade(nullptr);
    closeDetail();
    rollMC.gotoAndStop("shut");
    for (const Clip& part : {missionListMc, gradeSList, rollMC["backBtn"]})
        part.hide();
    panelMC["clerkTxt"].setText("Pick a grade. The hospital is next door, for afterwards.");
}

void MissionRoom::openGrade(const Grade* grade)
{
    // Clears what the grade before has left. It must come before markGrade, because it takes the
    // mark off again.
    onGradeList();
    markGrade(grade);
    rollMC["cloth"].gotoAndStop(grade->cloth);
    rollMC["txt_misssionselect"].setText(grade->title);
    rollMC["backBtn"].show();
    rollMC.gotoAndPlay("unroll");
    panelMC["clerkTxt"].setText("Take one down and read it. Bleeding on it counts as signing.");
    if (grade->key == u"s")
        onGradeSMission();
    else
        onMissionList(*grade);
}

// ---- A grade's missions.

void MissionRoom::onMissionList(const Grade& grade)
{
    // The room's data tells which training is done, so the list depends on response as it stands
    // at the moment of the click.
    const QStringList ids = SenjutsuInfo::filterDoneTraining(MissionLibrary.getMissionIds(grade.key), response);
    missionListMc.show();
    missionListMc["emptyTxt"].setVisible(ids.isEmpty());
    missions.show(ids);
}

void MissionRoom::showMission(const PagedList::Row& row)
{
    const Value mission = MissionLibrary.getMissionInfo(row.entry.toString());
    showNameAndPay(row.slot, mission);
    const Clip mark = row.slot["lockMc"];
    // Frame 3 is premium, 2 too high a level, 1 open. Premium comes first, whatever the level.
    mark.gotoAndStop(mission["msn_premium"].toBool() ? 3 : isAboveCharacter(mission) ? 2 : 1);
    if (!mission["msn_premium"].toBool())
        return;
    // Only a premium mission gets this far. A premium player of level 36 sees "Level too low" on
    // one of level 40 and the badge on one of level 30; a free player reads "Premium" on both.
    const bool isFree = Character.account_type == 0, isBarred = isFree || isAboveCharacter(mission);
    mark["barredMc"].setVisible(isBarred);
    mark["barredMc.reasonTxt"].setText(isFree ? "Premium" : "Level too low");
    mark["badgeMc"].setVisible(!isBarred);
}

void MissionRoom::openDetail(const PagedList::Row& row)
{
    // Set before the rest, as showRunsLeft takes the mission's id from it.
    selectedMission = MissionLibrary.getMissionInfo(row.entry.toString());
    missions.mark(row.place);
    // Plays from the first frame only if no order was open. Going from one order to the next just
    // changes what is written on it.
    if (!detailMc.isVisible())
        detailMc.gotoAndPlay(1);
    detailMc.show();

    showNameAndPay(detailMc, selectedMission);
    safeGoto(detailMc["seal"], selectedMission["msn_grade"].toString());
    detailMc["descriptionTxt"].setText(selectedMission["msn_description"].toString());
    showRunsLeft();

    const QStringList finds = selectedMission["msn_rewards"]["materials"].toStringList();
    for (int index = 0; index < findsOnAnOrder; ++index) {
        const Clip slot = detailMc.numbered("rewardItem", index);
        // A slot past the last find is hidden and skipped, which also keeps the index within the
        // list. Finds beyond the fourth aren't shown.
        slot.setVisible(index < finds.size());
        if (slot.isVisible())
            icons.loadItemIcon(slot["iconHolder"], finds[index], "icon");
    }
    showFoes(selectedMission["msn_enemy"].toStringList());
}

void MissionRoom::showRunsLeft()
{
    // The runs are keyed by mission id. A mission without an entry has no count, and the line
    // stays blank.
    const Value runs = response["daily"][selectedMission["msn_id"].toString()];
    detailMc["lbl_completed_detail"].setText(runs.isNone() ? QString() : "Remaining: " + runs.toString());
}

// Side by side on the order's ground, each as large as its share of the room allows. A game has none.
void MissionRoom::showFoes(const QStringList& enemies)
{
    // The foes of the order before go first, or the new ones would stand among them.
    GF::removeAllChild(detailMc["foes"]);
    detailMc["game"].setVisible(enemies.isEmpty());
    QStringList paths;
    for (const QString& id : enemies)
        paths << "enemy/" + id + ".swf";
    // The count is taken as a double, because the places below need halves: for two foes the
    // middle is 0.5.
    foes.fill(paths, [this, count = double(enemies.size())](int place, const Loaded& movie) {
        // A movie that fails leaves its place empty. The others stay put, since a place follows
        // from the order of the ids and not from how many have loaded.
        if (!movie.ok())
            return;
        const Clip holder = detailMc["foes"].add(Clip::container("foe"));
        placeIcon(movie, holder, "StaticFullBody");
        const QRectF body = holder.boundsIn(holder);
        // A body without size would have the scale divide by zero.
        if (body.isEmpty())
            return;
        const double share = roomForFoes.width() / count;
        // The smaller factor wins, and a body may be a tenth wider than its share. With two foes
        // the share is 215, so a body of 200 by 300 could grow to 1.18 in width but is held to
        // 0.75 by the height of 226.
        const double scale = std::min(1.1 * share / body.width(), roomForFoes.height() / body.height());
        holder.setScale(scale);
        // Two foes get their middles at -107.5 and 107.5, three at about -143, 0 and 143. The
        // body's own centre is taken off, since a figure needn't be drawn around its origin.
        holder.setX((place - (count - 1) / 2) * share - body.center().x() * scale);
        // Puts the feet on the ground line at 0, whatever the size.
        holder.setY(-body.bottom() * scale);
    });
}

void MissionRoom::closeDetail()
{
    detailMc.hide();
    foes.stop();
    // No row has place -1, so this leaves none marked.
    missions.mark(-1);
}

// ---- Setting out.

void MissionRoom::acceptMission()
{
    // Asked here and not in openDetail, so that an order can be read by a player who may not take
    // it.
    if (const QString obstacle = obstacleTo(selectedMission); !obstacle.isEmpty())
        return main.showMessage(obstacle);
    const QString id = selectedMission["msn_id"].toString();
    // An order with foes is a battle, one without is a mini-game. showFoes divides them by the
    // same rule.
    if (!selectedMission["msn_enemy"].isEmpty())
        return startMission(main, id, "MissionRoom");
    // The mission travels with the request, so the answer belongs to the order that was accepted
    // even if another has been opened since.
    change("BattleSystem.startSageScrollMiniGame", asPlayer(id), &MissionRoom::onMiniGameStarted, selectedMission)
        .startsBattle();
}

// As before a battle, the player's record is asked for: by this the server knows that it has begun, and used up a run.
void MissionRoom::onMiniGameStarted(const Value& mission, const Value& reply)
{
    const QString movie = mission["msn_bg"].toString();
    // Must be set before the request below, which sends the mode of this battle.
    Character.battle = missionKind(mission["msn_id"], reply["code"]);
    main.service("CharacterService.getInfo", asPlayer(Character.char_id, Character.battle.mode.toString()));
    // The game's name is the movie's with a capital first and the rest small: "mission_203" gives
    // "Mission_203".
    loadMissionMiniGame(main, movie, movie.left(1).toUpper() + movie.mid(1).toLower());
    destroy();
}

// ---- The maps of grade S.

// The first map can be entered whatever the server answers, so a failure isn't told.
void MissionRoom::onGradeSMission()
{
    gradeSList.show();
    // Drawn at once with the numbers known so far, which are 1 and 1 at first, and again when the
    // answer comes.
    renderGradeSMaps();
    ask("BattleSystem.getMissionSData", asPlayer(1), &MissionRoom::onGradeSData).unseen();
}

void MissionRoom::onGradeSData(const Value& reply)
{
    if (!reply.has("maps_total"))
        return;
    constexpr int mostMaps = 1000;
    gsUnlocked = std::max(reply["maps_unlocked"].toInt(), 1);
    // The upper bound limits the loop in renderGradeSMaps, which makes an entry for each map.
    gsTotal = std::clamp(reply["maps_total"].toInt(), 1, mostMaps);
    renderGradeSMaps();
}

// On the page of the newest.
void MissionRoom::renderGradeSMaps()
{
    Value numbers = Value::list();
    for (int map = 1; map <= gsTotal; ++map)
        numbers.push(map);
    // Whole-number division finds the page: with 6 maps unlocked, 5 / 4 + 1 is page 2, which holds
    // maps 5 to 8. With 4 unlocked it is still page 1.
    maps.show(numbers, (gsUnlocked - 1) / mapsOnAPage + 1);
}

void MissionRoom::showMap(const PagedList::Row& row)
{
    const int map = row.entry.toInt();
    row.slot.gotoAndStop(map <= gsUnlocked ? "normal" : "off");
    row.slot["txt"].setText("Mission " + QString::number(map));
    row.slot["newMc"].setVisible(map == gsUnlocked);
}

void MissionRoom::openGradeSPanel(const PagedList::Row& row)
{
    // Maps that are still locked are listed too, so a click on one ends here.
    if (row.entry.toInt() > gsUnlocked)
        return;
    // Noted before the panel is loaded, as the room and its row are gone right after.
    GradeSState.gsMap = row.entry.toInt();
    main.loadExternalSwfPanel("SMissionMap");
    destroy();
}
