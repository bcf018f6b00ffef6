/*
 * Describes the battles of past events and starts some of them. Single battles are looked up by
 * the name of their finish request, while a series chains its battles through a callback that
 * receives the player's remaining status. The series share `EventSeries`, which must hold the
 * code, the target and the enemies before battle 0, and must keep them until the last battle has
 * started.
 */
#include "features/dormant/PastEvents.h"

#include "Combat/BattleManager.h"
#include "Storage/GameData.h"

namespace {

// The battles are counted from 0, so a series that goes on by itself has three.
constexpr int lastOfSeries = 2;
const QString olderOrder = "id target code digest damage key report"; // of the events before 2024

// Without `next` a battle stands alone, and whoever opened the series has to start the following
// one.
void fightSeries(Main& main, player::BattleKind kind, int index, const QStringList& enemies, SeriesStart* next = {})
{
    kind.code = EventSeries.code;
    kind.target = EventSeries.target;
    // A win in battle 0 starts battle 1, and a win there starts battle 2, which gets no successor.
    // The callback outlives this call, so it copies everything but `main`.
    if (next && index < lastOfSeries)
        kind.next = [=, &main](const BattleOutcome& won) { next(main, index + 1, won.remainingStatus); };
    fightAgainst(main, kind, enemies, EventSeries.background);
}

} // namespace

player::BattleKind pastEvent(const QString& finish)
{
    // Built at the first call and kept. Callers receive a copy, so adding a code or target leaves
    // the table as it was.
    static const std::vector<player::BattleKind> events{
        {.finish = "SalusEvent2023.finishBattle", .arguments = olderOrder},
        {.finish = "SummerEvent2024.finishSpecialBattle"},
        {.finish = "PoseidonEvent2024.finishBattle"}, // the second of two, with a scene between them
        {.capture = combat::Capture(),
         .finish = "ChineseNewYear2025.finishBattle",
         .arguments = "id target code digest damage key report capturedAt"},
        {.finish = "ValentineEvent2025.finishBattle"},
        {.finish = "AnniversaryEvent2025.finishBattle"},
        {.finish = "AnniversaryEvent2025.finishSpecialBattle"},
        {.company = player::nobody, .MAX_TURNS = 7, .finish = "RamadhanEvent2025.finishBattle"},
        {.finish = "EasterEvent2025.finishBattle"},
        {.finish = "WorldMasterGames2025.finishBattle"},
    };
    // `finish` must match a listed name exactly, with its service: there is no fallback entry.
    return *std::ranges::find(events, finish, &player::BattleKind::finish);
}

Ambush::Plan deliveryRun(const QStringList& enemies)
{
    // The order of the arguments is this request's own, and differs from `olderOrder`.
    return {.kind = {.finish = "DeliveryEvent2024.finishBattle",
                     .arguments = "id target code damage digest report check key"},
            .random_enemy = enemies,
            .roads = {"mission_1032", "mission_1033", "mission_1034"},
            .fewestEnemies = 1};
}

void loadChristmasDialogue(Main& main, const QString& scene)
{
    main.openPopup("ChristmasDialogue", scene);
}

void startChristmasBattle(Main& main, const QString& battle, player::BattleKind kind)
{
    const Value bosses = GameData.get("christmas2024")["bosses"];
    kind.finish = "ChristmasEvent2025.finishBattle";
    // The whole name picks the enemies, and the number after the underscore picks the background,
    // counted from 1: a name ending in "_2" takes the background at index 1.
    fightAgainst(main, kind, bosses["id"][battle].toStringList(),
                 bosses["background"][battle.section('_', 1).toInt() - 1].toString());
}

void startSakuraBattle(Main& main, int index, const Value& /*remainingStatus*/)
{
    // Set before `fightSeries` reads it. The other series use the background that their opener has
    // filled in.
    EventSeries.background = "mission_1020";
    fightSeries(main, {.company = player::nobody, .finish = "SakuraEvent2023.finishBattle", .arguments = olderOrder},
                index, {EventSeries.sakura_battle_enemies.value(index)}, startSakuraBattle);
}

void startSummerBattle(Main& main, int index, const Value& remainingStatus)
{
    // Passes no successor, so a win does not lead on to the next index. The status comes from the
    // caller.
    fightSeries(main, {.remainingStatus = remainingStatus, .finish = "SummerEvent2025.finishBattle"}, index,
                EventSeries.summer_battle_enemies.value(index));
}

void startThanksgivingBattle(Main& main, int index, const Value& remainingStatus)
{
    // Hands itself on as the successor, so each later battle begins with the status left by the
    // one before.
    fightSeries(main,
                {.remainingStatus = remainingStatus,
                 .finish = "ThanksGivingEvent2023.finishExtremeBattle",
                 .arguments = olderOrder},
                index, EventSeries.thanksgiving_battle_enemies.value(index), startThanksgivingBattle);
}

void startValentineBattle(Main& main, int index, const Value& remainingStatus)
{
    fightSeries(main,
                {.remainingStatus = remainingStatus,
                 .finish = "ValentineEvent2024.finishSpecialBattle",
                 .arguments = "idAsText target code digest damageAsText key report"},
                index, EventSeries.valentine_battle_enemies.value(index), startValentineBattle);
}

void backToVillage(Main& main)
{
    // Clears the loader first, so that the village and its HUD do not come to lie over what was
    // there.
    main.removeAllChildsFromLoader();
    main.loadPanel("Panels.Village");
    main.loadPanel("Panels.HUD");
}

void backToClan(Main& main)
{
    // The clan's panel is loaded last, on top of a complete village.
    backToVillage(main);
    main.loadPanel("Panels.ClanVillage");
}
