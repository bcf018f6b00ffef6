/*
 * Carries what seasonal menus share: loading the event's state, moving between pages, starting
 * battles, claiming milestones and listing rewards. The constructor asks for the state, and the
 * first reply leads to initUI; later ones only renew response and the hearts. Pages form a trail
 * with the main page at its root, and opening or closing one changes both the trail and what is
 * visible. The milestone calls all work on selectedMilestone, so openMilestone must set it first.
 */
#include "features/seasons/SeasonMenu.h"

#include "Combat/BattleManager.h"
#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/Grants.h"
#include "app/kit/RewardSlot.h"

namespace {

const QStringList rewardListRows{"hair", "set", "back", "weapon", "skill"};
constexpr int rewardsOfARow = 4;

std::unique_ptr<SkillPreview> previewIfDrawn(Screen& screen, const Clip& window)
{
    // Without a window in the art the pointer stays null, which is how showPrize knows that the
    // menu has no previews.
    return window ? std::make_unique<SkillPreview>(screen, window) : nullptr;
}

void emptyIconHoldersOf(const Clip& page)
{
    // The search ends at a holder, since all below it is loaded content that goes with it.
    if (page.name() == "iconHolder")
        return page.removeChildren();
    for (const Clip& child : page.children())
        emptyIconHoldersOf(child);
}

} // namespace

// Members are built in the order of their declaration, and several lean on it: record needs
// season, bosses needs record, and milestones takes the raw pointer of preview, which therefore
// has to exist before it.
SeasonMenu::SeasonMenu(Main& main, Clip content, Season given)
    : Screen(main, std::move(content)), season(std::move(given)), record(GameData.get(season.record)),
      bosses(SeasonBoss::listOf(record["bosses"])), preview(previewIfDrawn(*this, panelMC.find("previewMC"))),
      hearts(*this, panelMC[season.energy], [this] { refillAmf(); }),
      milestones(*this,
                 {.art = milestoneMC, .unit = season.unit, .preview = preview.get(), .claiming = [this](int row) {
                      onClaimBonusRequest(row);
                  }})
{
    failures.errorScreen = false;
    onClick(menuMC["btn_close"], &SeasonMenu::destroy);
    for (const QString& name : season.pages + QStringList{"milestoneMC", "rewardListMC"}) {
        const Clip page = panelMC[name];
        page.hide();
        onClick(page["btn_close"], &SeasonMenu::closePage, page);
    }
    onClick(rewardListMC.find("btn_mm"), &SeasonMenu::openLink, "Panels.MaterialMarket");
    coverHub();
    reloadWith(&SeasonMenu::reload);
    getEventData();
}

void SeasonMenu::getEventData()
{
    PendingCall asking = ask(method("getBattleData"), asPlayer(), &SeasonMenu::onGetEventData);
    // Only such a season closes its menu when the call fails. Otherwise the menu stays, but its
    // buttons are unwired until a call succeeds.
    if (season.closesIfRefused)
        asking.orClose();
}

void SeasonMenu::onGetEventData(const Value& reply)
{
    updateEnergy(reply);
    // The reply is stored before initUI runs, so the menu can read it there. An earlier response
    // means that the buttons are wired already, and wiring them again is avoided.
    if (std::exchange(response, reply).isNone())
        initUI();
}

void SeasonMenu::reload()
{
    getEventData();
    // The track needs no argument, because selectedMilestone still names the one on show.
    if (milestoneMC.isVisible())
        askForMilestones();
    reloadPages();
}

void SeasonMenu::refillAmf()
{
    // The reply carries the new energy, so the hearts are updated from it without asking for the
    // whole state again.
    change(method("refillEnergy"), asPlayer(), paying(EnergyHearts::refillPrice()), &SeasonMenu::updateEnergy);
}

void SeasonMenu::openPage(const Clip& page)
{
    // Say the main page leads to a boss and that to the rules. The trail is then menu, boss,
    // rules, and closing the rules shows the boss. With closesToMainPage it is cut to menu, rules,
    // and closing shows the menu.
    trail.back().hide();
    if (season.closesToMainPage)
        trail.resize(1);
    // A page already in the trail moves to its end, so it is never listed twice. As it may also be
    // the page just hidden, it is shown last.
    std::erase(trail, page);
    trail.push_back(page);
    page.show();
}

void SeasonMenu::closePage(const Clip& page)
{
    page.hide();
    // Icons are loaded anew when a page is filled, so those of the closed page can go.
    emptyIconHoldersOf(page);
    std::erase(trail, page);
    // This relies on the main page staying in the trail as its first entry, so that there is
    // something left to show.
    trail.back().show();
}

bool SeasonMenu::hasBosses() const
{
    if (bosses.empty())
        main.showMessage("Nobody has come to fight yet.");
    return !bosses.empty();
}

// Locks and hearts are only shown: it is the server that refuses.
void SeasonMenu::startBattle(int index)
{
    const SeasonBoss& boss = bosses[index];
    // The boss goes along with the call, so the reply is checked against the very one that was
    // asked for.
    change(method("startBattle"), boss.startArguments(), &SeasonMenu::onStartEventAmf, boss).startsBattle();
}

void SeasonMenu::onStartEventAmf(const SeasonBoss& boss, const Value& reply)
{
    // A reply that does not match is treated as a failure: no battle begins and the menu stays
    // open.
    if (!boss.isAnsweredBy(reply))
        return reportFailure(main, reply, failures);
    // The battle is set up before the menu is destroyed, because boss, clip and season are still
    // read for it.
    fightAgainst(main, kindOf(boss, reply), boss.ids, boss.background);
    destroy();
}

player::BattleKind SeasonMenu::kindOf(const SeasonBoss& boss, const Value& reply) const
{
    return {.code = reply["code"], .finish = method("finishBattle"), .target = boss.id(), .origin = clip.name()};
}

void SeasonMenu::openMilestone(const Track& track)
{
    selectedMilestone = track;
    if (!track.title.isEmpty())
        milestoneMC["txt_title"].setText(track.title);
    openPage(milestoneMC);
    askForMilestones();
}

void SeasonMenu::showBattleCount(const QString& count) const
{
    // "1" gives "1 time" and "36" gives "36 times"; the "?" shown while waiting takes the plural.
    const QString times = count == "1" ? " time" : " times";
    milestoneMC["txt_draws"].setText(season.progress.arg(season.countsTimes ? count + times : count));
}

void SeasonMenu::askForMilestones()
{
    const std::optional<int> number = selectedMilestone.number;
    showBattleCount("?");
    // The rows are filled from the game data at once. The reply then adds only the progress and
    // the claims, so it has to come after this.
    milestones.fill(Milestone::listOf(record[selectedMilestone.rows]));
    ask(method("getBonusRewards"), number ? asPlayer(*number) : asPlayer(), &SeasonMenu::openMilestoneRewards);
}

void SeasonMenu::openMilestoneRewards(const Value& reply)
{
    showBattleCount(QString::number(reply["milestone"].toInt64()));
    milestones.showProgress(reply["milestone"].toInt64(), reply["rewards"]);
}

void SeasonMenu::onClaimBonusRequest(int row)
{
    // A track that is one of several must have its number set, as it is read here without a check.
    const Value arguments = selectedMilestone.isOneOfSeveral ? asPlayer(*selectedMilestone.number, row) : asPlayer(row);
    change(method("claimBonusRewards"), arguments, claiming(main, season.rewardBackground),
           &SeasonMenu::onClaimBonusResponse)
        .withoutOverlay();
}

void SeasonMenu::onClaimBonusResponse()
{
    // Other tracks stay open and are asked for again, which marks the claimed row, unless the
    // player has closed the page meanwhile.
    if (selectedMilestone.isOneOfSeveral)
        closePage(milestoneMC);
    else if (milestoneMC.isVisible())
        askForMilestones();
}

void SeasonMenu::openRewardList()
{
    openPage(rewardListMC);
    for (int row = 0; row < rewardListRows.size(); ++row) {
        const QStringList ids = Character.fillRewards(record["rewards_preview"][rewardListRows[row]].toStringList());
        rewardListMC.numbered("item_", row)["emblemMC"].setVisible(ids.size() <= 1);
        // All four places are visited, even with fewer ids: for two ids, places 2 and 3 get an
        // empty one and showPrize hides them. Otherwise they would keep what the art shows.
        for (int place = 0; place < rewardsOfARow; ++place)
            showPrize(rewardListMC.numbered("item_", row).numbered("iconMC_", place), ids.value(place));
    }
}

void SeasonMenu::showPrize(const Clip& slot, const QString& id)
{
    slot.setVisible(!id.isEmpty());
    if (id.isEmpty())
        return;
    showReward(icons, slot, id);
    if (preview)
        preview->offer(slot.find("btn_preview"), id);
}
