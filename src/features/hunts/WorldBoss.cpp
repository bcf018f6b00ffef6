#include "features/hunts/WorldBoss.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"
#include "features/hunts/Hunt.h"

namespace {

constexpr int namesOnTheRoll = 7, torches = 3, prizes = 3;

QString percent(double share)
{
    return QString::number(100 * share, 'f', 1) + " %";
}

} // namespace

WorldBoss::WorldBoss(Main& main, Clip content)
    : Screen(main, std::move(content)), roll(*this, {.slots = numberedClips(clip, "name_", namesOnTheRoll),
                                                     .controls = {clip},
                                                     .show = std::bind_front(&WorldBoss::showName, this)})
{
    coverHub();
    onClick(clip["btn_close"], &WorldBoss::destroy);
    onClick(clip["btn_fight"], &WorldBoss::askForFight);
    roll.onRowClick({}, [&main](const PagedList::Row& row) { openFriendProfile(main, row.entry["char_id"], true); });
    reloadWith(&WorldBoss::getData);
    reloadDaily();
    getData();
}

void WorldBoss::getData()
{
    ask("WorldBoss.getData", asPlayer(), &WorldBoss::onData).orUnavailable("World Boss", "boss_id");
}

void WorldBoss::onData(const Value& reply)
{
    life = std::max(reply["life"].toNumber(), 1.0);
    showBoss(reply);
    showTries(reply);
    showPrize(reply);
    roll.show(reply["data"], (std::max(reply["place"].toInt(), 1) - 1) / namesOnTheRoll + 1);
    const auto showTime = [this](const Countdown::TimeLeft& left) { clip["timeTxt"].setText(left.text()); };
    countdown.start(Deadline(reply["seconds"].toInt64()), showTime,
                    [this] { ask("WorldBoss.getData", asPlayer(), &WorldBoss::onData).unseen(); });
}

void WorldBoss::showBoss(const Value& reply)
{
    bossId = reply["boss_id"].toString();
    const Value boss = EnemyInfo.getEnemyStats(bossId);
    const double left = reply["life_left"].toNumber() / life;
    clip["bossTxt"].setText(boss["enemy_name"].toString());
    clip["decTxt"].setText(boss["description"].toString());
    clip["lifeMC.bar"].setScaleX(std::clamp(left, 0.0, 1.0));
    clip["lifeMC.txt"].setText(percent(left));
    creature.clear();
    creature.add({"enemy/" + bossId + ".swf"},
                 [this, fallen = reply["fallen"].toBool()](const Loaded& loaded) { placeBoss(loaded, fallen); });
}

// As large as the view allows. It breathes, or lies where it fell.
void WorldBoss::placeBoss(const Loaded& movie, bool hasFallen) const
{
    constexpr double widest = 1040, tallest = 610;
    const Clip holder = clip["bossMC"], figure = placeIcon(movie, holder, bossId);
    if (!figure)
        return;
    const QRectF bounds = figure.boundsIn(holder);
    const double scale = std::min(widest / bounds.width(), tallest / -bounds.top());
    figure.setScale(scale);
    figure.setX(-bounds.center().x() * scale);
    if (hasFallen)
        figure.gotoAndStop(figure.labelFrames("dead").end);
}

void WorldBoss::showTries(const Value& reply)
{
    const int tries = reply["tries"].toInt(), level = reply["level"].toInt();
    const bool isOpen = Character.level() >= level, hasFallen = reply["fallen"].toBool();
    for (int torch = 0; torch < torches; ++torch)
        clip.numbered("torch_", torch).gotoAndStop(isOpen && !hasFallen && torch < tries ? "lit" : "out");
    clip["triesTxt"].setText(!isOpen      ? QString("From level %1").arg(level)
                             : hasFallen  ? "The watch may rest"
                             : tries == 0 ? "New torches tomorrow"
                             : tries == 1 ? "1 try today"
                                          : QString("%1 tries today").arg(tries));
    enableButton(clip["btn_fight"], isOpen && !hasFallen && tries > 0);
}

void WorldBoss::showPrize(const Value& reply)
{
    const int place = reply["place"].toInt();
    const bool hasFallen = reply["fallen"].toBool();
    clip["prizeTxt"].setText(hasFallen && place ? QString("Your prize as number %1 is in the mail.").arg(place)
                             : hasFallen        ? "This has gone to number 1."
                             : place            ? QString("Your prize as number %1,\nif it falls").arg(place)
                                                : "A prize for all who strike it,\nif it falls");
    for (int index = 0; index < prizes; ++index) {
        const Clip slot = clip.numbered("prize_", index);
        slot.setVisible(index < reply["prize"].size());
        if (slot.isVisible())
            showReward(icons, slot, reply["prize"][index].toString());
    }
}

void WorldBoss::showName(const PagedList::Row& row) const
{
    const bool isOwn = row.entry["char_id"].toInt() == Character.char_id.toInt();
    row.slot["bgMC"].gotoAndStop(isOwn ? "player" : "normal");
    row.slot["placeTxt"].setText(row.index + 1);
    row.slot["nameTxt"].setHtml(Character.colorifyText(row.entry["char_id"], row.entry["name"].toString()));
    row.slot["shareTxt"].setText(percent(row.entry["blows"].toNumber() / life));
    showHead(main, row.slot["headHolder"], row.entry["sets"]);
}

void WorldBoss::askForFight()
{
    if (!hasSkillEquipped(main))
        return;
    if (Character.character_recruit_ids.isEmpty())
        startBattle();
    else
        confirm(aloneQuestion, &WorldBoss::startBattle);
}

// The boss may have fallen, or gone with its week, since it was last looked at.
void WorldBoss::startBattle()
{
    change("WorldBoss.startBattle", asPlayer(bossId), &WorldBoss::onBattleStarted).startsBattle().orLookAgain();
}

void WorldBoss::onBattleStarted(const Value& reply)
{
    fightAgainst(main,
                 {.code = reply["code"],
                  .company = player::nobody,
                  .worldBoss = combat::WorldBoss{reply["ref_hp"].toNumber(), reply["local_hp"].toNumber()},
                  .MAX_TURNS = reply["max_turns"].toInt(),
                  .finish = "WorldBoss.finishBattle",
                  .target = bossId,
                  .origin = "WorldBoss"},
                 {bossId}, reply["background"].toString());
    destroy();
}
