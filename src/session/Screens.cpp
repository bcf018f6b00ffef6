#include "session/Screens.h"

#include "app/Registry.h"
#include "session/BanManager.h"
#include "session/ErrorManager.h"
#include "session/LoginManager.h"

namespace {

void showEntry(Tour& tour)
{
    tour.startUp();
    tour.click("ui_continue.btn_back");
}

void addLogin(Registry& registry)
{
    registry.add<LoginManager>("Managers.LoginManager");
    registry.view("Managers.LoginManager", &Tour::startUp);
    registry.view("Managers.LoginManager-entry", showEntry);
    registry.view("Managers.LoginManager-refused", [](Tour& tour) {
        tour.startUp();
        tour.type("ui_continue.txt_user", "the_heron_who_waits_among_the_reeds");
        tour.click("ui_continue.btn_show");
        tour.click("ui_continue.btn_login");
        tour.wait(600);
    });
    registry.view("Managers.LoginManager-forget", [](Tour& tour) {
        showEntry(tour);
        tour.click("ui_login.btn_clearSaved");
        tour.wait(500);
    });
    registry.view("Managers.LoginManager-register", [](Tour& tour) {
        showEntry(tour);
        tour.click("ui_login.btn_register");
        tour.type("ui_register.txt_user", "reedwalker");
        tour.type("ui_register.txt_mail", "reedwalker@moor.example");
        tour.type("ui_register.txt_pass", "six herons");
        tour.click("ui_register.btn_show2");
        tour.type("ui_register.txt_repeat", "six her");
    });
}

Registry::Steps failWith(const QString& code)
{
    return [code](Tour& tour) { tour.main().getError(code); };
}

Registry::Steps banWith(const QString& type)
{
    return [type](Tour& tour) {
        tour.logIn();
        tour.main().showBanInfo(type, "Trading accounts", "15", "3");
        tour.wait(600);
    };
}

void addErrorAndBan(Registry& registry)
{
    registry.add<ErrorManager>("Managers.ErrorManager");
    registry.view("Managers.ErrorManager", failWith("2000"));
    registry.view("Managers.ErrorManager-account", failWith("666"));

    registry.add<BanManager>("Managers.BanManager");
    registry.view("Managers.BanManager", banWith("1"));
    registry.view("Managers.BanManager-reason", banWith("4"));
    registry.view("Managers.BanManager-refund", banWith("6"));
    registry.view("Managers.BanManager-modded", [](Tour& tour) {
        tour.startUp();
        tour.answer("SystemLogin.loginUser", Value::record({{"status", -1}}));
        tour.click("ui_continue.btn_login");
    });
}

} // namespace

void registerSessionScreens(Registry& registry)
{
    addLogin(registry);
    addErrorAndBan(registry);
}
