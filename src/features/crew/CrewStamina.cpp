#include "features/crew/CrewStamina.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "features/crew/CrewRecords.h"

namespace {

constexpr int REFILL_PRICE_GOLDEN_ONIGIRI = 1, REFILL_PRICE_TOKEN = 10, REFILL_STAMINA_AMOUNT = 50;
constexpr int UPGRADE_STAMINA_AMOUNT = 50, UPGRADE_PRICE_TOKEN = 500, MAX_STAMINA = 200;
constexpr int paidInTokens = 1, paidInRolls = 2; // `currency_type`

const QString tryLater = ".\nPlease try again later";

bool hasRoll()
{
    return Character.getMaterialAmount(crew::GOLDEN_ONIGIRI) >= REFILL_PRICE_GOLDEN_ONIGIRI;
}

void bookRefill(const Value& reply)
{
    const Value paid = reply["data"];
    if (paid["currency_type"] == paidInRolls)
        Character.replaceMaterials(crew::GOLDEN_ONIGIRI, paid["currency_remaining"].toInt());
    else if (paid["currency_type"] == paidInTokens)
        Character.account_tokens = paid["currency_remaining"].toInt64();
}

} // namespace

CrewStamina::CrewStamina(Main& main, Host host) : GroupScreen(main, "CrewStamina"), host(host)
{
    onClick(clip["btn_close"], &CrewStamina::destroy);
    onClick(clip["btn_restore"], &CrewStamina::askToRestore);
    onClick(clip["btn_upgrade"], [this] {
        confirm(QString("Are you sure that you want to increase your max stamina for %1 with %2 tokens?")
                    .arg(UPGRADE_STAMINA_AMOUNT)
                    .arg(UPGRADE_PRICE_TOKEN),
                &CrewStamina::raise);
    });
    reloadWith(&CrewStamina::refreshStamina);
    clip["txt_restored"].setText("+" + QString::number(REFILL_STAMINA_AMOUNT));
    clip["rollPrice.txt"].setText(REFILL_PRICE_GOLDEN_ONIGIRI);
    clip["tokenPrice.txt"].setText(REFILL_PRICE_TOKEN);
    clip["txt_upgrade_price"].setText(UPGRADE_PRICE_TOKEN);
    draw();
}

void CrewStamina::draw()
{
    constexpr double fullBar = 1.63;
    const int most = CrewState.crew_char_data["max_stamina"].toInt();
    clip["txt_rolls"].setText(Character.getMaterialAmount(crew::GOLDEN_ONIGIRI));
    clip["gauge.txt_stamina"].setText(crew::outOf(CrewState.crew_char_data["stamina"], most));
    clip["gauge.staminaBar"].setScaleX(fullBar * crew::staminaShare());

    clip["txt_max"].setText(most);
    clip["txt_next_max"].setText(most < MAX_STAMINA ? most + UPGRADE_STAMINA_AMOUNT : MAX_STAMINA);
    clip["btn_upgrade"].setVisible(most < MAX_STAMINA);
    clip["rollPrice"].setVisible(hasRoll());
    clip["tokenPrice"].setVisible(!hasRoll());
    clip["btn_restore"].setVisible(hasRoll() || balanceOf("token") >= REFILL_PRICE_TOKEN);
}

void CrewStamina::askToRestore()
{
    const QString price = hasRoll() ? QString::number(REFILL_PRICE_GOLDEN_ONIGIRI) + " Roll?"
                                    : QString::number(REFILL_PRICE_TOKEN) + " Tokens?";
    confirm("Are you sure that you want to restore " + QString::number(REFILL_STAMINA_AMOUNT) + " Stamina with " +
                price,
            &CrewStamina::restore, hasRoll());
}

void CrewStamina::restore(bool withRoll)
{
    if (withRoll != hasRoll()) // the last one was spent since the question
        return askToRestore();
    PendingCall restoring = change(Crew.restoreStamina(), bookRefill, &CrewStamina::onRestored);
    restoring.withoutOverlay().orNotice("Unable to restore stamina" + (host == InWar ? QString() : tryLater));
    if (host == InWar)
        restoring.ifRefused(&CrewStamina::onRestoreRefusedInWar);
}

void CrewStamina::onRestored(const Value& reply)
{
    const Value paid = reply["data"];
    const QString refilled =
        "+" + paid["restored_stamina"].toString() + " stamina refilled using " + paid["currency_used"].toString();
    main.showMessage(paid["currency_type"] == paidInRolls    ? refilled + " Golden Stamina Roll"
                     : paid["currency_type"] == paidInTokens ? refilled + " tokens"
                                                             : "Stamina is full");
    draw();
    refreshStamina();
}

void CrewStamina::onRestoreRefusedInWar(const Value& refusal)
{
    const int code = refusal["code"].toInt();
    const QString words = refusal["result"].toString();
    main.showMessage(words);
    if (code != 422 && code != 402)
        return main.getNotice(words + "\nErr:" + QString::number(code));
    destroy();
    if (code == 402)
        main.loadPanel("Panels.Recharge");
}

void CrewStamina::raise()
{
    change(Crew.upgradeMaxStamina(), paying({"token", UPGRADE_PRICE_TOKEN}), &CrewStamina::refreshStamina)
        .orNotice("Unable to upgrade stamina.");
}

// The host's status panel follows the HUD.
void CrewStamina::refreshStamina()
{
    ask(Crew.getStamina(), crew::keepStamina, &CrewStamina::draw)
        .withoutOverlay()
        .orMessage("Error refreshing data")
        .ifRefused([] {});
}
