/*
 * Shows a castle held by another crew and carries out the attack on it. The window's fight button
 * calls CrewBattle::attack, which checks the stamina, remembers the owner in `besieged` and either
 * sends the attack at once or plays the broadside. The frames wired by wireAttackAnimation then
 * lead to sendAttack. A success is booked by bookAttack and shown by onAttacked.
 */
#include "features/crew/war/Siege.h"

#include "Storage/Character.h"
#include "Storage/Util.h"
#include "platform/data/Integrity.h"
#include "platform/display/QuickTaps.h"

namespace {

constexpr int staminaOfAnAttack = 10;
// Frames of the broadside: at 9 the rest of the panel is hidden, at 93 the attack is sent, and at
// 103 the animation goes back to idle.
constexpr int broadsideCovers = 9, broadsideIsOver = 93, broadsideHasFaded = 103;

class SiegeResult : public Screen {
public:
    SiegeResult(Main& main, const Value& result) : Screen(main, "CrewSiegeResult")
    {
        onClick(clip["btn_ok"], &SiegeResult::destroy);
        clip["txt_win"].setText(result["w"].toString());
        clip["txt_lose"].setText(result["l"].toString());
        clip["txt_damage"].setText("Attack Damage: " + result["d"].toString());
        clip["txt_merit"].setText("Merit Obtained: " + result["m"].toString());
    }
};

void bookAttack(const Value& result)
{
    Value member = CrewState.crew_char_data;
    // "s" is the stamina left and replaces the old value, while "m" is the merit won and is added:
    // 120 and a gain of 15 make 135.
    member.set("stamina", result["s"]).set("merit", member["merit"].toNumber() + result["m"].toNumber());
    Character.addMerit(result["m"].toInt64());
}

} // namespace

Siege::Siege(Main& main, CrewBattle& war) : CastleView(main, "CrewSiege", war)
{
    onClick(clip["btn_refresh"], [&war] { war.refreshCastle(); });
    onClick(clip["btn_reward"], &Siege::showCastleReward);
    onClick(clip["btn_fight"], [&war] { war.attack(); });
    onClick(clip["btn_skip"], [this] {
        Crew.setSkipAnimation(!Crew.getSkipAnimation());
        showSkip();
    });
    showSkip();
    follow();
    // The window opens with the record at hand; the reply redraws it through follow.
    war.refreshCastle();
}

void Siege::follow()
{
    showFigures();
    standFor(clip, war.castle()["owner_id"]);
    // The button follows the role, so a defender can't start an attack from here.
    clip["btn_fight"].setVisible(CrewBattle::role() != CrewBattle::Defender);
}

void Siege::showSkip() const
{
    clip["btn_skip"].gotoAndStop(Crew.getSkipAnimation() ? "selected" : "normal");
}

void CrewBattle::wireAttackAnimation()
{
    const Clip broadside = panelMC["popuploading"];
    atFrame(broadside, broadsideCovers, [this, broadside] {
        broadside["picture"].gotoAndStop(frameOfIndex(selectedCastle));
        showBesideAttack(false);
    });
    atFrame(broadside, broadsideIsOver, &CrewBattle::sendAttack);
    atFrame(broadside, broadsideHasFaded, [broadside] { broadside.gotoAndStop("idle"); });
}

// Leaves out the broadside itself, which has to stay visible while it plays, and the creatures,
// whose visibility belongs to the phase and is set by initStatusDisplay.
void CrewBattle::showBesideAttack(bool shown) const
{
    for (const Clip& element : panelMC.children())
        if (element.name() != "popuploading" && element.name() != "creatures")
            element.setVisible(shown);
}

void CrewBattle::attack()
{
    if (CrewState.crew_char_data["stamina"].toInt() < staminaOfAnAttack) {
        main.showMessage("Stamina is not enough");
        return openStamina();
    }
    // Polls go on during the broadside and may bring a new owner. sendAttack compares against this
    // one and gives up if they differ.
    besieged = castle()["owner_id"];
    if (Crew.getSkipAnimation())
        sendAttack();
    else
        panelMC["popuploading"].gotoAndPlay("show");
}

void CrewBattle::sendAttack()
{
    // Comes before the early return, or the panel would stay hidden when the castle has changed
    // hands.
    showBesideAttack(true);
    if (castle()["owner_id"] != besieged)
        return main.showMessage("The castle has changed hands meanwhile.");
    const QString code = Util::generateRandomString(24);
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    const Value id = castle()["id"];
    // The digest takes the code, time and castle id that stand in the body, so they have to be
    // changed together.
    const Value body =
        Value::record({{"c", id}, {"b", code}, {"t", now}, {"h", crewDigest({Character.char_id, code, now, id})}});
    change(Crew.startBattle(body), bookAttack, &CrewBattle::onAttacked)
        .orNotice("Battle failed.")
        .ifRefused(&CrewBattle::onAttackRefused)
        .orLookAgain();
}

void CrewBattle::onAttacked(const Value& result)
{
    showScreen<SiegeResult>(views, main, result);
    // The attack may have changed the castle's figures, so its record is asked for anew.
    refreshCastle();
}

void CrewBattle::onAttackRefused(const Value& refusal)
{
    // The stamina known here can be out of date, so the service may still answer 402 to an attack
    // that passed the check in attack().
    switch (refusal["code"].toInt()) {
    case 402: main.showMessage("Stamina is not enough"); return openStamina();
    case 406: return main.getNotice("The castle has been taken over by your crew.");
    default: return main.getNotice("Battle failed:\n" + refusal["result"].toString());
    }
}
