/*
 * Drives the client's own screens to open an account, make a character in the first slot and enter
 * the village, then claims the day's gifts. The steps are blind taps with a pause after each, so
 * their order must follow the order in which the screens appear. Creating a character ends back at
 * the login screen, which is why it finishes by logging in again.
 */
#include "life/Hands.h"

namespace life {

void Hands::registerAccount()
{
    client().launch();
    wait(1000);
    tap("ui_continue.btn_back");
    tap("ui_login.btn_register");
    type("ui_register.txt_user", "newt");
    type("ui_register.txt_mail", "newt@moor.example");
    type("ui_register.txt_pass", "six herons");
    type("ui_register.txt_repeat", "six herons");
    tap("ui_register.btn_register");
    tap("ui_login.btn_login");
    tap("ui_continue.btn_login");
}

void Hands::createCharacter(const QString& name, int element)
{
    tap("slot_0.btn_create");
    type("char_name", name);
    tap("btn_element_" + QString::number(element));
    tap("btn_create");
    logInAgain();
}

void Hands::logInAgain()
{
    tap("ui_login.btn_quicklogin");
    tap("slot_0");
    tap("btn_play");
    // The news does not have to come up on arrival, so its close button is tapped only when the
    // panel is there.
    if (screen("Panels.News"))
        tap("btn_close");
}

void Hands::collectGifts()
{
    constexpr int tiers = 7;
    tap("btn_DailyStamp");
    // Tiers count from 0, so the buttons run from btn_claim_0 to btn_claim_6. A button that can't
    // be clicked is passed over.
    for (int tier = 0; tier < tiers; ++tier)
        if (const QString button = "panel.btn_claim_" + QString::number(tier); canClick(button)) {
            tap(button);
            acceptReward();
        }
    tap("panel.btnClose");

    if (!shown("btn_WelcomeLogin"))
        return;
    tap("btn_WelcomeLogin");
    for (int day = 0; day < tiers; ++day)
        if (const QString button = QString("panelMC.day_%1.claimBtn").arg(day); canClick(button)) {
            tap(button);
            acceptReward();
        }
    tap("panelMC.closeBtn");
}

} // namespace life
