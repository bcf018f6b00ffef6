#include "features/arena/ArenaOpponents.h"

#include "Combat/BattleManager.h"
#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/NumberUtil.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/Price.h"
#include "features/arena/Arena.h"
#include "net/GroupStates.h"

namespace {

constexpr int opponentSkillSlots = 4, fullArenaEnergy = 100;

// The first squad's members fight under its debuff, and whoever attacks one of them gets its buff.
QString battlefieldSituation(const Value& ownSquad, const Value& enemySquad)
{
    const auto applied = [](const QString& color, const Value& effect) {
        return "Applied Effect: <font color=\"" + color + "\"> " + effect["name"].toString() + "</font>\n" +
               effect["description"].toString();
    };
    if (standingOf(ownSquad) == 1)
        return applied("#ff0000", squadEffects(ownSquad)["debuff"]);
    if (standingOf(enemySquad) == 1)
        return applied("#00ff00", squadEffects(enemySquad)["buff"]);
    return "No Applied Effect.";
}

QString anyBackground()
{
    const Value backgrounds = GameData.get("encyclopedia")["background"];
    return backgrounds[NumberUtil::randomInt(0, backgrounds.size() - 1)].toString();
}

} // namespace

ArenaOpponents::ArenaOpponents(Main& main, Clip art, Main::Action battleBegun)
    : Screen(main, std::move(art)), battleBegun(std::move(battleBegun)), opponentMC(clip["opponentMC"]),
      enemies(*this, {.slots = {opponentMC},
                      .controls = {clip},
                      .show = std::bind_front(&ArenaOpponents::showOpponent, this),
                      .beforePage = [this] { showNobody(); },
                      .hidesIdleArrows = true,
                      .emptyHasNoPages = true,
                      .looks = {0, 0, 0}})
{
    failures.refusal = FailureStyle::Notice;
    onClick(clip["btn_close"], [this] { clip.hide(); });
    onClick(clip["btn_fight"], &ArenaOpponents::startBattle);
    onClick(clip["btn_change_enemy"], [this] {
        confirm("Are you sure that you want to refresh the enemy for 40 tokens?", &ArenaOpponents::refreshEnemy);
    });
    onClick(clip["btn_restore"], [this] {
        confirm("Are you sure that you want to refill the energy for 50 tokens?", &ArenaOpponents::refillEnergy);
    });
    reloadWith(&ArenaOpponents::catchUpWithServer);
    clip.hide();
}

void ArenaOpponents::getBattleData(int page)
{
    ask(arenaService, arenaAction("getEnemies"), &ArenaOpponents::openBattlePopup, page);
}

void ArenaOpponents::openBattlePopup(int page, const Value& reply)
{
    clip.show();
    showPlayer();
    enemies.show(reply["enemies"], page);
}

// Whoever is on show stays, unless they have left.
void ArenaOpponents::catchUpWithServer()
{
    ask(arenaService, arenaAction("getStatus"), [this](const Value& status) {
        ArenaState.squad_data = status;
        if (clip.isVisible())
            getBattleData(enemies.page());
    });
}

void ArenaOpponents::showPlayer() const
{
    const Value status = ArenaState.squad_data;
    clip["txt_player_name"].setText(Character.character_name);
    clip["txt_player_squad"].setText(Character.getSquadFullName(status["squad"].toInt()));
    clip["txt_char_trophies"].setText(
        QString("%1 (%2)").arg(Character.getLeagueFullName(status["rank"].toInt())).arg(status["trophy"].toInt()));
    showLeague(clip["char_leagueIcon"], status["rank"]);
    showSquad(clip["char_squadMc"], status["squad"]);
    showEnergy();
}

void ArenaOpponents::showEnergy() const
{
    const Value energy = ArenaState.squad_data["energy"];
    clip["txt_stamina"].setText(energy.toString() + "/" + QString::number(fullArenaEnergy));
    clip["bar_stamina"].setScaleX(std::clamp(double(energy.toInt()) / fullArenaEnergy, 0.0, 1.0));
}

void ArenaOpponents::showNobody()
{
    clip["btn_fight"].hide();
    clip["txt_battlefield_situation"].setHtml("No Applied Effect.");
}

void ArenaOpponents::showOpponent(const PagedList::Row& row)
{
    const Value& opponent = row.entry;
    clip["btn_fight"].show();
    clip["txt_battlefield_situation"].setHtml(battlefieldSituation(ArenaState.squad_data["squad"], opponent["squad"]));
    showFigure(main, opponentMC["char_mc"], Outfit::ofSets(opponent["set"]));
    showLeague(opponentMC["enemy_leagueIcon"], opponent["rank"]);
    showSquad(opponentMC["enemy_squadMc"], opponent["squad"]);
    opponentMC["txt_enemy_squad"].setText(Character.getSquadFullName(opponent["squad"].toInt()));
    opponentMC["txt_enemy_league"].setText(Character.getLeagueFullName(opponent["rank"].toInt()));

    const QStringList skills = opponent["set"]["skills"].toStringList();
    for (int place = 0; place < opponentSkillSlots; ++place) {
        const Clip slot = opponentMC.numbered("iconMc", place);
        slot.setVisible(place < skills.size());
        if (slot.isVisible())
            icons.loadItemIcon(slot["iconHolder"], skills[place], "icon");
    }
}

void ArenaOpponents::refreshEnemy()
{
    change(arenaService, arenaAction("refreshEnemies"), paying({"token", 40}), [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        getBattleData();
    }).orLookAgain();
}

void ArenaOpponents::refillEnergy()
{
    const auto takeEnergy = [](const Value& reply) { ArenaState.squad_data.set("energy", reply["energy"]); };
    change(arenaService, arenaAction("refillEnergy"), paying({"token", 50}, takeEnergy), [this] {
        main.showMessage("Energy refilled");
        showEnergy();
    });
}

// If the reply is lost, catching up calls the battle off before another can take its place and leave it a defeat.
void ArenaOpponents::startBattle()
{
    const Value opponent = enemies.rowAt(0)->entry;
    change(arenaService, arenaAction("startBattle", opponent["id"]), &ArenaOpponents::onBattleStarted, opponent)
        .startsBattle()
        .orLookAgain();
}

void ArenaOpponents::onBattleStarted(const Value& opponent, const Value& reply)
{
    const Value status = ArenaState.squad_data;
    Character.shadow_war_battle_data =
        Value::record({{"ranks", {standingOf(status["squad"]), standingOf(opponent["squad"])}},
                       {"player", status["squad"]},
                       {"enemy", opponent["squad"]},
                       {"rank_1", status["squads"][0]["squad"]}});
    fightAgainst(main,
                 {.mode = combat::BattleVars::SHADOWWAR_MATCH,
                  .code = reply["id"],
                  .company = player::nobody,
                  .finish = arenaService + " finishBattle",
                  .arguments = "id key code damage report digest",
                  .origin = "ArenaVillage"},
                 {"char_" + opponent["id"].toString()}, anyBackground());
    battleBegun();
}
