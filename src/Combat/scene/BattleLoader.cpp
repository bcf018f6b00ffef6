/*
 * Gets the fighters of a lineup into the Fight, and the background onto the stage. Records of
 * characters are requested first; when the last one is in, all fighters enter, their movies load,
 * and then the characters are armed. The caller's callback is told once whether this worked, and
 * an empty callback marks the loading as over. The background loads on its own, and its failure is
 * only logged.
 */
#include "Combat/scene/BattleLoader.h"

#include "Combat/Battle.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/field/Figures.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/flow/Turn.h"
#include "Storage/EnemyInfo.h"
#include "app/Log.h"
#include "app/kit/Frames.h"
#include "app/kit/GF.h"
#include "net/AmfManager.h"

namespace {

bool isCharacterId(const QString& id)
{
    return id.contains("char_");
}

int characterIdOf(QString fighterId)
{
    // The id is taken by value because remove() changes it: "char_12" becomes "12", then 12.
    return Value(fighterId.remove("char_")).toInt();
}

} // namespace

void BattleLoader::loadFighters(Done whenDone)
{
    done = std::move(whenDone);
    // An id on both sides is requested once, and its record serves both.
    for (const QString& id : lineup.players + lineup.enemies)
        if (isCharacterId(id) && !awaited.contains(id))
            askForRecord(id);
    // A lineup without any character has nothing to wait for and fails here, as does one without
    // enemies.
    if (awaited.isEmpty() || lineup.enemies.isEmpty())
        finish(false);
}

// It only reads, so a lost reply doesn't end the battle: it is asked for again.
void BattleLoader::askForRecord(const QString& id, int moreTries)
{
    constexpr int pause = 500;
    awaited << id;
    const auto onReply = scope.guard([=, this](const Value& reply) {
        // Another try is made just for a lost connection that isn't the server's fault. Other
        // failures, and a loss on the last try, go on to onRecord, which finds no character data
        // and ends the loading.
        if (AmfManager::isConnectionLost(reply) && !AmfManager::isServerFault(reply) && moreTries > 0)
            scope.after(pause, [=, this] { askForRecord(id, moreTries - 1); });
        else
            onRecord(id, reply);
    });
    const QString& mode = battle.fight().setup.BATTLE_MODE;
    if (mode == combat::BattleVars::SHADOWWAR_MATCH)
        battle.main.service("ShadowWar.executeService", {"getEnemyInfo", asPlayer(characterIdOf(id))}, onReply);
    else
        battle.main.service("CharacterService.getInfo", asPlayer(characterIdOf(id), mode), onReply);
}

void BattleLoader::onRecord(const QString& id, const Value& reply)
{
    // After one failure the replies for other ids may still arrive; they must not enter fighters
    // or finish a second time.
    if (!done)
        return;
    if (!reply["character_data"].isRecord()) {
        Log::warning("Battle", "No record of " + id + ": " + reply["result"].toString());
        return finish(false);
    }
    records[id] = reply;
    records[id].set("char_id", characterIdOf(id));
    // The reply that empties this list sets off the next stage, whatever order the replies came
    // in.
    awaited.remove(id);
    if (awaited.isEmpty())
        enterFighters();
}

void BattleLoader::enterFighters()
{
    for (const QString& id : lineup.players)
        enter(combat::Team::Player, id);
    for (const QString& id : lineup.enemies)
        enter(combat::Team::Enemy, id);
    // The movies come after the entries, since they belong to fighters of the Fight, and before
    // the arming, which takes its art from the figures.
    battle.figures().loadMovies(scope.guard([this](bool complete) {
        if (complete)
            armFighters();
        finish(complete);
    }));
}

// A player may meet their own character, so each fighter gets a record of its own.
void BattleLoader::enter(combat::Team team, const QString& id)
{
    combat::Fight& fight = battle.fight();
    if (isCharacterId(id)) {
        combat::CharacterModel& character = fight.addCharacter(team, id, records[id].copy());
        // The pet needs its owner, so it is added after the character, and only if the record
        // names one.
        if (records[id]["pet_data"].has("pet_id"))
            fight.addPet(character);
    } else if (team == combat::Team::Player && id.contains("npc_")) {
        fight.addNpc(id);
    } else {
        // An "npc_" id on the enemy side also ends up here, as an ordinary enemy.
        fight.addEnemy(team, id, EnemyInfo.getCopy(id));
    }
}

void BattleLoader::armFighters()
{
    combat::Fight& fight = battle.fight();
    for (const combat::Team team : {combat::Team::Player, combat::Team::Enemy}) {
        for (combat::Fighter* fighter : fight.team(team)) {
            combat::CharacterModel* character = fighter->asCharacter();
            if (!character)
                continue;
            character->actions_manager.init([this](const QString& id) { return battle.figures().artOf(id); });
            if (character->actions_manager.isMainPlayerOrControllable())
                battle.controls().fillActionBar(*character);
        }
    }
    if (fight.setup.twist == combat::Twist::JouninStage4)
        combat::setElementsForStage4(fight);
}

void BattleLoader::finish(bool complete)
{
    // The callback is emptied before it is called, so a load that it starts can set a new one
    // without losing it.
    std::exchange(done, nullptr)(complete);
}

void BattleLoader::loadBackground()
{
    backgrounds.clear();
    backgrounds.add({"mission/" + battle.fight().vars.BATTLE_BACKGROUND + ".swf"},
                    [this](const Loaded& loaded) { handleBackgroundLoad(loaded); });
}

void BattleLoader::handleBackgroundLoad(const Loaded& loaded)
{
    // If the movie can't be loaded, what the holder showed before stays there.
    if (loaded.ok()) {
        const Clip holder = battle.clip["bgHolder"];
        GF::removeAllChild(holder);
        backgroundMC = holder.add(loaded.content.find(lineup.element));
        backgroundMC.gotoAndStop(1);
        backgroundMC.setWidth(backgroundMC.width() + 100);
    } else {
        Log::warning("Battle", loaded.error);
    }
    if (battle.fight().setup.twist == combat::Twist::JouninStage4)
        combat::setRandomStage(battle.fight());
}

void BattleLoader::setStageBGTo(const QString& element)
{
    static const QStringList stages{"wind", "fire", "thunder", "earth", "water"};
    // The labels count from 1 in the order of the list: "wind" is bg_1 and "water" is bg_5.
    gotoLabel(backgroundMC, "bg_" + QString::number(stages.indexOf(element) + 1));
    if (const Clip change = backgroundMC.find("bgMC.anim")) {
        // The stop on the last frame is set before the clip plays, so the change runs through once
        // and doesn't loop.
        scope.atFrame(change, change.totalFrames(), [change] { change.stop(); });
        change.play();
    }
}
