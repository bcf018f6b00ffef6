/*
 * Shows who mans the crew's own castle, switches the player's role there and offers repairs to the
 * wall. Defence is built from a list already fetched; a refresh goes through
 * CrewBattle::askForDefenders, which closes this window and opens a new one. follow redraws what
 * depends on the castle or the role and passes the wall's life on to an open WallRecovery. That
 * popup lives on the service's terms, which bring balances, waiting time and a one-time value, and
 * it asks for them again after each recovery.
 */
#include "features/crew/war/Defence.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "platform/data/Integrity.h"
#include "platform/display/QuickTaps.h"

namespace {

// One gourd mends 50 percent and 50 tokens mend 100. The request names just the kind of recovery,
// so these figures serve the labels, the token check and the Price that goes with the request.
constexpr int RECOVER_PRICE_GOURD = 1, RECOVER_LIFE_GOURD = 50, RECOVER_PRICE_TOKEN = 50, RECOVER_LIFE_TOKEN = 100;
const QString vitalityGourd = "material_942";

void showDefender(const PagedList::Row& row)
{
    row.slot["txt_name"].setText(crew::withId(row.entry["id"], row.entry["name"]));
    row.slot["txt_level"].setText(row.entry["level"].toString());
    row.slot["txt_stamina"].setText(row.entry["hp"].toString());
}

// Builds the request without sending it; the caller passes it to ask, with its own handler for the
// terms.
Request recoveryTerms(const CrewBattle& war)
{
    return Crew.getRecoverLifeBar(war.castle()["id"], Value::record({{"t", QDateTime::currentSecsSinceEpoch()}}));
}

// Somebody else may mend it, too. That it crumbles on makes the player's tap no less meant.
void showWall(const Clip& recovery, const Value& castle)
{
    showCastleLife(recovery, "wall", castle);
    const int life = castle["wall_hp"].toInt();
    // The life shown last is kept on the clip. Going from 40 to 60 is noted as a change, going
    // from 60 to 55 isn't, and either way the new life is stored for the next comparison.
    if (life > recovery.property("wall").toInt())
        noteChange(recovery);
    recovery.setProperty("wall", life);
}

class WallRecovery : public GroupScreen {
public:
    WallRecovery(Main& main, CrewBattle& war, const Value& terms) : GroupScreen(main, "CrewRecovery"), war(war)
    {
        // The Defence window beneath is renewed on closing, without an overlay; if it has been
        // closed by then, the reply opens nothing.
        onClick(clip["btn_close"], [this, &war] {
            destroy();
            war.askForDefenders(false);
        });
        icons.showDynamicTooltip(clip["gourdIcon"],
                                 QString("Use Vitality Gourd to recover your life bar. %1 gourd for %2 Life bar")
                                     .arg(RECOVER_PRICE_GOURD)
                                     .arg(RECOVER_LIFE_GOURD));
        icons.showDynamicTooltip(clip["tokenIcon"],
                                 QString("Use Token to recover your life bar. %1 tokens for %2 Life bar")
                                     .arg(RECOVER_PRICE_TOKEN)
                                     .arg(RECOVER_LIFE_TOKEN));
        clip["txt_gourd_life"].setText(lifeLabel(RECOVER_LIFE_GOURD));
        clip["txt_token_life"].setText(lifeLabel(RECOVER_LIFE_TOKEN));
        reloadWith([this] {
            // Plain `war` would mean the constructor's parameter here, which this lambda doesn't
            // capture; `this->` reaches the member.
            this->war.refreshCastle();
            ask(recoveryTerms(this->war), &WallRecovery::show);
        });
        show(terms);
    }

private:
    // The numbers 1, 2 and 3 are sent as "r" and go into the digest, so the order is part of what
    // is agreed with the service.
    enum Kind { Free = 1, Gourd, Tokens };

    static QString lifeLabel(const Value& life) { return "+" + life.toString() + " %"; }

    // The terms also tell what the player has to pay with.
    void keepBalances(const Value& terms)
    {
        Character.account_tokens = terms["t"].toInt64();
        // The service's count wins over the local one, which is touched only if the two differ.
        if (terms["g"].toInt() != Character.getMaterialAmount(vitalityGourd))
            Character.replaceMaterials(vitalityGourd, terms["g"].toInt());
        main.refreshHud();
    }

    // Runs for the terms given at opening and again for each later set, so whatever it sets up has
    // to bear being set up twice.
    void show(const Value& terms)
    {
        keepBalances(terms);
        // recover puts this into its digest, so it has to come from the latest terms.
        oneTimeValue = terms["n"];
        // An empty text means that the free recovery can be claimed now; otherwise it is the
        // waiting time to show. The label and the button both go by it.
        const QString wait = terms["f"].toString();
        // The wall's life comes from the castle's record, not from the terms.
        showWall(clip, war.castle());
        // The amount in the tooltip comes with the terms, so the old tooltip is cleared before the
        // new one is set.
        icons.clearDynamicTooltip(clip["timeIcon"]);
        icons.showDynamicTooltip(clip["timeIcon"], "Claimable every 30 mins to recover " +
                                                       terms["a"].toString().toHtmlEscaped() + " life bar");
        clip["txt_time_life"].setText(lifeLabel(terms["a"]));
        clip["txt_time"].setText(wait.isEmpty() ? "Claimable" : wait);
        clip["txt_gourd"].setText("Owned: x" + terms["g"].toString());
        clip["txt_token"].setText("Owned: " + terms["t"].toString());
        offer("btn_restore", "Claim", Free, wait.isEmpty());
        offer("btn_useItem", "Use", Gourd, terms["g"].toInt() > 0);
        offer("btn_token", "Use " + QString::number(RECOVER_PRICE_TOKEN) + "T", Tokens,
              terms["t"].toInt64() >= RECOVER_PRICE_TOKEN);
    }

    // Called for each set of terms, so a button can turn from usable to disabled and back as the
    // balances change. With 49 tokens the token button is disabled, with 50 it works.
    void offer(const QString& button, const QString& label, Kind kind, bool isPossible)
    {
        isPossible ? initButton(clip[button], &WallRecovery::recover, label, kind)
                   : initButtonDisable(clip[button], label);
    }

    // The free recovery gets an empty Price, so that recover can treat the three kinds alike.
    static Price priceOf(Kind kind)
    {
        return kind == Gourd    ? Price{vitalityGourd, RECOVER_PRICE_GOURD}
               : kind == Tokens ? Price{"token", RECOVER_PRICE_TOKEN}
                                : Price{};
    }

    void recover(Kind kind)
    {
        // One reading of the clock serves both body and digest; two readings could fall into
        // different seconds.
        const qint64 now = QDateTime::currentSecsSinceEpoch();
        const Value body = Value::record(
            {{"r", int(kind)}, {"t", now}, {"h", crewDigest({Character.char_id, int(kind), now, oneTimeValue})}});
        change(Crew.recoverCastle(war.castle()["id"], body), paying(priceOf(kind)), &WallRecovery::onRecovered)
            .orNotice("Unable to recover wall")
            .ifRefused(std::bind_front(tellWarRefusal, std::ref(main)))
            .orLookAgain();
    }

    void onRecovered(const Value& reply)
    {
        main.showMessage("Wall successfully recovered, it should increase shortly");
        war.castle().set("wall_hp", reply["w"]);
        // New terms bring the balances after payment and the one-time value for the next recovery.
        ask(recoveryTerms(war), &WallRecovery::show);
    }

    CrewBattle& war;
    Value oneTimeValue;
};

} // namespace

Defence::Defence(Main& main, CrewBattle& war, const Value& defendingData)
    : CastleView(main, "CrewDefence", war),
      defenders(*this, {.slots = numberedClips(clip, "member_", 10),
                        .controls = {.art = clip, .previous = "prevPageBtn", .next = "nextPageBtn"},
                        .show = showDefender})
{
    onClick(clip["btn_recovery"], &Defence::openRecovery);
    onClick(clip["defendrewardListBtn"], &Defence::showCastleReward);
    // The reply ends this window and puts a new one in its place, so nothing kept here, such as
    // hasSwitched, outlasts a refresh.
    onClick(clip["btn_refresh"], [&war] { war.askForDefenders(false); });
    onClick(clip["AttackerToDefBtn"],
            [this] { confirm("Are you sure that you want to change role for this castle?", &Defence::switchRole); });
    reloadWith([&war] { war.refreshWar(); });
    defenders.show(defendingData);
    clip["txt_count"].setText(crew::outOf(defendingData.size(), CrewState.crew_data["max_members"], " / "));
    clip["txt_empty"].setVisible(defendingData.isEmpty());
    // Draws the castle and the role for the first time; later calls come from
    // CrewBattle::initStatusDisplay.
    follow();
}

void Defence::follow()
{
    showFigures();
    const QString lockedFor = CrewState.crew_char_data["role_limit_at"].toString();
    clip["roleTimer"].setVisible(!lockedFor.isEmpty());
    clip["roleTimer.txt"].setText(lockedFor);
    // Hidden while the service reports a lock on the role. hasSwitched covers the gap after a
    // switch, when the lock's end isn't known yet.
    clip["AttackerToDefBtn"].setVisible(lockedFor.isEmpty() && !hasSwitched);
    clip["AttackerToDefBtn.change"].gotoAndStop(CrewBattle::role());
    // The popup is held weakly, so once it is gone this step is skipped.
    if (const auto popup = recovery.lock())
        showWall(popup->clip, war.castle());
}

void Defence::switchRole()
{
    change(Crew.switchRole(war.castle()["id"]), &Defence::onRoleSwitched).orNotice("Unable to switch role");
}

// How long the new role lasts comes with the next poll.
void Defence::onRoleSwitched()
{
    // Set before initStatusDisplay, which calls follow, where this flag hides the button.
    hasSwitched = true;
    // Read before the role is overwritten: 1, the defender, becomes 2, the attacker, and the other
    // way round.
    const bool defends = CrewBattle::role() == CrewBattle::Defender;
    CrewState.crew_char_data.set("role", int(defends ? CrewBattle::Attacker : CrewBattle::Defender));
    war.initStatusDisplay();
    main.showMessage("Successfully changed your role.");
}

void Defence::openRecovery()
{
    // The popup is opened by the reply, as its constructor needs the terms to fill its buttons.
    ask(recoveryTerms(war),
        [this](const Value& terms) { recovery = showScreen<WallRecovery>(clip, main, war, terms); });
}
