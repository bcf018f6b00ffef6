/*
 * Runs the daily duel for the Kage's hat. The server's reply carries a standing, which is
 * "waiting", "won" or "lost" and decides nearly everything on show: the challenger's button, the
 * figure wearing the hat, the drawn cloths and the clock. The screen stays hidden until the first
 * reply has filled it. A duel goes from the button through an optional question to the server,
 * whose answer starts the battle and closes the screen.
 */
#include "features/events/KageBattle.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"
#include "features/hunts/Hunt.h"

KageBattle::KageBattle(Main& main, Clip content) : Screen(main, std::move(content))
{
    coverHub();
    onClick(panelMC["btnClose"], &KageBattle::destroy);
    onClick(panelMC["btnDuel"], &KageBattle::askForDuel);
    // Without this the unfilled panel would be seen until onData shows it.
    clip.hide();
    reloadWith(&KageBattle::getData);
    reloadDaily();
    getData();
}

void KageBattle::getData()
{
    ask("KageEvent.getData", asPlayer(), &KageBattle::onData).orUnavailable("Kage's Duel", "kage");
}

void KageBattle::onData(const Value& reply)
{
    // Comes first, since showKage, showWinner and later onStarted read the record from this field.
    kage = EnemyInfo.getEnemyStats(reply["kage"]["id"].toString());
    const QString standing = reply["standing"].toString();
    clip["kageMC"].setVisible(standing == u"waiting");
    clip["winnerMC"].setVisible(standing == u"won");
    clip["clothsMC"].gotoAndStop(standing == u"lost" ? "drawn" : "tied");
    if (standing == u"won")
        showWinner(reply["hat"].toString());
    else
        showKage("Strongest " + reply["kage"]["rank"].toString(), standing == u"lost");
    // The hat goes last, after the prizes: three prizes fill places 0 to 2 and the hat takes place
    // 3.
    showPrize(reply["prize"].toStringList() << reply["hat"].toString());
    showWhen(standing == u"waiting", reply);
    clip.show();
}

void KageBattle::showKage(const QString& rank, bool hasAdjourned)
{
    panelMC["txtRank"].setText(rank);
    panelMC["txtName"].setText(kage["enemy_name"].toString());
    panelMC["txtSays"].setText(hasAdjourned ? "Adjourned until tomorrow. Somebody lost, and it wasn't the hat."
                                            : kage["description"].toString());
    const QString id = kage["enemy_id"].toString();
    icons.loadIconSWF("enemy", id, clip["kageMC"], id);
}

void KageBattle::showWinner(const QString& hat)
{
    panelMC["txtRank"].setText("Kage until midnight");
    panelMC["txtName"].setText(Character.character_name);
    panelMC["txtSays"].setText(kage["enemy_name"].toString() + " has gone home without the hat. It suits you.");
    Outfit crowned = Outfit::ofCharacter();
    // The hat is an item of hair, so it replaces the character's own in this figure.
    crowned.hair = hat;
    showFigure(main, clip["winnerMC.charMC"], crowned);
}

void KageBattle::showPrize(const QStringList& rewards)
{
    for (int place = 0; place < rewards.size(); ++place)
        showReward(icons, panelMC.numbered("reward_", place), rewards[place]);
}

void KageBattle::showWhen(bool isWaiting, const Value& reply)
{
    // Reaching the level is enough: level 10 opens a duel that asks for 10.
    const bool isOpen = Character.level() >= reply["level"].toInt();
    panelMC["btnDuel"].setVisible(isWaiting && isOpen);
    panelMC["lockMC"].setVisible(isWaiting && !isOpen);
    panelMC["lockMC.txt"].setText("From level " + reply["level"].toString());
    panelMC["nextMC"].setVisible(!isWaiting);
    const auto showTime = [this](const Countdown::TimeLeft& left) {
        // Days are folded into the hours: 1 day and 3 hours left read as 27 h.
        panelMC["nextMC.txt"].setText(QString("%1 h %2 min").arg(24 * left.days + left.hours).arg(left.minutes));
    };
    // The clock runs in every standing, even while nextMC is hidden, and at its end the new state
    // is fetched.
    countdown.start(Deadline(reply["next_in"].toInt64()), showTime,
                    [this] { ask("KageEvent.getData", asPlayer(), &KageBattle::onData).unseen(); });
}

void KageBattle::askForDuel()
{
    if (!hasSkillEquipped(main))
        return;
    // The duel is fought without company, so only a player who has recruits is asked first.
    if (Character.character_recruit_ids.isEmpty())
        startBattle();
    else
        confirm(aloneQuestion, &KageBattle::startBattle);
}

void KageBattle::startBattle()
{
    change("KageEvent.startBattle", asPlayer(), &KageBattle::onStarted).startsBattle();
}

void KageBattle::onStarted(const Value& reply)
{
    fightAgainst(main,
                 {.code = reply["code"],
                  .company = player::nobody,
                  .finish = "KageEvent.finishBattle",
                  .target = kage["enemy_id"]},
                 {kage["enemy_id"].toString()}, "mission_1017");
    destroy();
}
