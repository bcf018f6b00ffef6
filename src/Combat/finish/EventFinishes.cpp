// A won battle of an event or a hunt.
#include "Combat/finish/Finisher.h"

#include "Storage/Character.h"
#include "platform/data/Integrity.h"

namespace {

// So a chain has three battles: wins at 0 and 1 lead on to the next, and the win at 2 is reported.
constexpr int lastOfChain = 2; // the battles are counted from 0

} // namespace

// The first flag that is set decides.
void Finisher::finishEvent()
{
    using Step = std::function<void()>;
    // Only wraps the request: the arguments are put together along with the table, but nothing is
    // sent until the chosen step runs. The method is kept as a bare pointer, so it has to be a
    // string literal or live as long.
    const auto request = [this](const char* method, const Value& arguments) -> Step {
        return [=, this] { send(method, arguments); };
    };
    const auto standard = [&](const char* method) { return request(method, orderA()); };

    const PlayerState& is = Character;
    // The order of rows matters when more than one flag is set, as a row further down is then
    // passed over. Rows that call a method put off their work until they are chosen, which they
    // must, since those methods raise counters and lower flags.
    const std::pair<bool, Step> events[]{
        {is.is_hunting_house, request("HuntingHouse.finishHunting", {id, is.hunting_zone, code, digest, key, report})},
        {is.is_eudemon_garden,
         request("EudemonGarden.finishHunting", {id, is.eudemon_boss_num, code, digest, key, report})},
        {is.is_hanami_event, [this] { finishHanami(); }},
        {is.is_salus_event, request("SalusEvent2023.finishBattle", orderB())},
        {is.is_monster_hunter_event, standard("MonsterHunterEvent2023.finishBattle")},
        {is.is_thanksgiving_special_event, [this] { finishThanksgivingSpecial(); }},
        {is.is_valentine_special_event, [this] { finishValentineSpecial(); }},
        {is.is_delivery_event, [this] { finishDelivery(); }},
        {is.is_summer_special_event, standard("SummerEvent2024.finishSpecialBattle")},
        {is.is_poseidon_event,
         [this] {
             finishAfterDialogue("PoseidonEvent2024.finishBattle", exam.poseidon_battle_counter,
                                 "loadPoseidonDialogue");
         }},
        {is.is_cny_event, request("ChineseNewYear2025.finishBattle",
                                  {id, is.christmas_boss_id, code, digest, damage, key, report, outcome.capturedAt})},
        {is.is_valentine_event, standard("ValentineEvent2025.finishBattle")},
        {is.is_anniversary_event, standard("AnniversaryEvent2025.finishBattle")},
        {is.is_anniversary_spenemy_event, standard("AnniversaryEvent2025.finishSpecialBattle")},
        {is.is_ramadhan_event, standard("RamadhanEvent2025.finishBattle")},
        {is.is_easter_event, standard("EasterEvent2025.finishBattle")},
        {is.is_world_master_games_event, standard("WorldMasterGames2025.finishBattle")},
        {is.is_summer_event, standard("SummerEvent2025.finishBattle")},
        {is.is_independence_event, standard("IndependenceEvent2025.finishBattle")},
        {is.is_yinyang_event, standard("YinYangEvent.finishBattle")},
        {is.is_halloween_event, standard("HalloweenEvent2025.finishBattle")},
        {is.is_confronting_death_event,
         [this] {
             finishAfterDialogue("ConfrontingDeathEvent2025.finishBattle", exam.confronting_death_battle_counter,
                                 "loadConfrontingDeathDialogue");
         }},
        {is.is_thanksgiving_event, standard("ThanksGivingEvent2025.finishBattle")},
        {is.is_christmas_event, standard("ChristmasEvent2025.finishBattle")},
    };
    for (const auto& [isSet, finish] : events)
        if (isSet)
            return finish();
    // No flag was set: the player sees an empty reward, and nothing is sent.
    showNoRewards();
}

Value Finisher::orderA() const
{
    // The values go without names, so the place of each is part of the request. Here the damage
    // stands before the digest and the report before the key.
    return {id, Character.christmas_boss_id, code, damage, digest, report, key};
}

// That of the older events.
Value Finisher::orderB() const
{
    // Differs from orderA in the boss field it reads, and in having the digest before the damage
    // and the key before the report. Swapping the two for a method would send it the right values
    // in the wrong places.
    return {id, Character.christmas_boss_num, code, digest, damage, key, report};
}

void Finisher::finishHanami()
{
    // The counter is raised before it is handed over, so a win at 0 starts battle 1. Unlike the
    // two chains below, this one doesn't carry the remaining status into the next battle.
    if (exam.sakura_battle_counter < lastOfChain)
        return goOn("startSakuraBattle", ++exam.sakura_battle_counter);
    // The chain is closed before the report goes out, so a later battle doesn't find the flag
    // still up or a count left at 2.
    Character.is_hanami_event = false;
    exam.sakura_battle_counter = 0;
    send("SakuraEvent2023.finishBattle", orderB());
}

void Finisher::finishThanksgivingSpecial()
{
    // Carries the fighters' remaining status into the next battle along with its number.
    if (exam.thanksgiving_battle_counter < lastOfChain)
        return carryOverTo("startThanksgivingBattle", ++exam.thanksgiving_battle_counter);
    Character.is_thanksgiving_special_event = false;
    // What was carried through the chain ends with it, or it would still be there for a later
    // battle.
    exam.remainingStatus = Value::list();
    exam.thanksgiving_battle_counter = 0;
    send("ThanksGivingEvent2023.finishExtremeBattle", orderB());
}

void Finisher::finishValentineSpecial()
{
    if (exam.valentine_battle_counter < lastOfChain)
        return carryOverTo("startValentineBattle", ++exam.valentine_battle_counter);
    Character.is_valentine_special_event = false;
    exam.remainingStatus = Value::list();
    exam.valentine_battle_counter = 0;
    // Has the order of orderB but the boss field of orderA, and sends the id and the damage as
    // text, so neither helper fits.
    send("ValentineEvent2024.finishSpecialBattle",
         {id.toString(), Character.christmas_boss_id, code, digest, damage.toString(), key, report});
}

void Finisher::finishDelivery()
{
    // While this flag is set, a win leads on to a further battle and isn't reported.
    if (exam.is_ambush_battle)
        return carryOverTo("continueAmbushBattle");
    // An extra value made from the player's id, the level and the current engagement. It goes
    // between the report and the key, which is why orderA can't be used as it stands.
    const qint64 check =
        engagementCheck(id.toInt(), Character.level(), exam.ambushBattleData["current_engagement"].toInt());
    send("DeliveryEvent2024.finishBattle", {id, Character.christmas_boss_id, code, damage, digest, report, check, key});
}

// Two battles with a scene between them. Their starter counts them.
void Finisher::finishAfterDialogue(const char* method, int battles, const char* dialogue)
{
    // With a count of 1 the win leads to the second scene, and with 2 it is reported. The count is
    // only read here.
    if (battles >= 2)
        send(method, orderA());
    else
        goOn(dialogue, "scene_2");
}
