/*
 * Gives the registry the session's screens, and with each a set of named views: steps that bring a
 * Tour to one particular state of that screen. Each add function registers the screen type and
 * then its views, whose names begin with the name of the screen. Steps run later than the code
 * that registers them, so the functions that make steps from arguments return lambdas holding
 * copies. Where a view needs a special answer from the server, it is set before the step that asks
 * for it. The list at the end hands over the add functions.
 */
#include "app/Registry.h"
#include "net/AmfManager.h"
#include "session/BanManager.h"
#include "session/CharacterCreate.h"
#include "session/CharacterSelect.h"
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
    // Only the user name is typed here, a long one, and the password is made visible before the
    // login is sent.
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
    // The repeated password stops at "six her", so it differs from "six herons". No step sends the
    // form, which leaves it half filled in.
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

// Takes a short code as well as a whole sentence, as the disk view does, and passes either on to
// getError unchanged.
Registry::Steps failWith(const QString& code)
{
    return [code](Tour& tour) {
        tour.startUp();
        tour.main().getError(code);
    };
}

// Only the type differs between the views made here; the reason and the two numbers stay the same,
// so the pictures can be compared.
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
    registry.view("Managers.ErrorManager-disk",
                  failWith("The disk is full, so the game can't be saved. Please free some space."));
    registry.view("Managers.ErrorManager-account", failWith("666"));

    registry.add<BanManager>("Managers.BanManager");
    registry.view("Managers.BanManager", banWith("1"));
    registry.view("Managers.BanManager-reason", banWith("4"));
    registry.view("Managers.BanManager-refund", banWith("6"));
    registry.view("Managers.BanManager-modded", [](Tour& tour) {
        tour.startUp();
        // The answer must be in place before the click below, which sets off the call that it
        // replies to.
        tour.answer("SystemLogin.loginUser", Value::record({{"status", -1}}));
        tour.click("ui_continue.btn_login");
    });
}

void showSelection(Tour& tour)
{
    tour.logIn();
    tour.open("Panels.CharacterSelect");
}

// The ready account has no free place, so this is an account of the tour's own.
void showOwnAccount(Tour& tour)
{
    // Chosen to strain the layout: a name of nothing but wide letters, a name of two letters, and
    // different looks and levels of length between them.
    const NewCharacter friends[]{{"Mildly Cursed", 1, 2, 5, {0x7A3A22, 0xB3352B}},
                                 {"Wanderer of the Moor", 0, 3, 12, {0xE0CDA8, 0x3F5F8C}},
                                 {"WWWWWWWWWWWWWWWWWWWW", 1, 4, 18, {0x1F5A63, 0xE8A33C}},
                                 {"Not a Wolf", 0, 5, 16, {0x6D5F62, 0xFCF5E4}},
                                 {"Io", 1, 1, 9, {0x7A4560, 0xF4D68C}}};
    // The order counts: the account must exist before it can log in, and be logged in before it
    // gets characters. The wait after each call lets its answer come in before the next one goes
    // out.
    tour.startUp();
    tour.main().service("SystemLogin.registerUser", {"wanderer", "wanderer@moor.example", "far and wide", "tour"});
    tour.wait(0);
    tour.main().service("SystemLogin.loginUser", loginArguments("wanderer", "far and wide", "tour"), applyLogin);
    tour.wait(0);
    // Nothing here has gone through logIn, so what startUp left in the loader is cleared by hand
    // before the panel opens.
    tour.main().removeAllChildsFromLoader();
    for (const NewCharacter& character : friends) {
        tour.main().service("CharacterService.characterRegister", creationArguments(character));
        tour.wait(0);
    }
    tour.open("Panels.CharacterSelect");
    tour.click("slot_2");
}

// The reply is set before showSelection logs in and opens the panel, so the list is already
// replaced when it is asked for.
Registry::Steps listAnswers(const Value& reply)
{
    return [reply](Tour& tour) {
        tour.answer("SystemLogin.getAllCharacters", reply);
        showSelection(tour);
    };
}

void addCharacterSelect(Registry& registry)
{
    registry.add<CharacterSelect>("Panels.CharacterSelect");
    registry.view("Panels.CharacterSelect", showSelection);
    registry.view("Panels.CharacterSelect-picked", [](Tour& tour) {
        showSelection(tour);
        tour.click("slot_0");
    });
    registry.view("Panels.CharacterSelect-own", showOwnAccount);
    registry.view("Panels.CharacterSelect-free", listAnswers(Value::record({{"status", 2}, {"account_type", 0}})));
    registry.view("Panels.CharacterSelect-unreachable", listAnswers(AmfManager::connectionLost()));
}

// The clicks are made in the given order, after the name is typed. In the picker view, for
// example, color1_1 comes before cPicker1.
Registry::Steps createWith(const QString& name, const QStringList& clicks)
{
    return [=](Tour& tour) {
        tour.logIn();
        tour.open("Panels.CharacterCreate");
        tour.type("char_name", name);
        for (const QString& button : clicks)
            tour.click(button);
    };
}

void addCharacterCreate(Registry& registry)
{
    registry.add<CharacterCreate>("Panels.CharacterCreate");
    // An empty name and no clicks show the panel as it first opens.
    registry.view("Panels.CharacterCreate", createWith("", {}));
    registry.view("Panels.CharacterCreate-male",
                  createWith("Reedwalker", {"btn_hair_next", "color1_2", "color2_2", "btn_element_3"}));
    registry.view("Panels.CharacterCreate-female",
                  createWith("Wanderer of the Moor", {"btn_gen_next", "btn_hair_prev", "color1_1", "color2_1"}));
    registry.view("Panels.CharacterCreate-picker", createWith("Reedwalker", {"color1_1", "cPicker1"}));
}

// The add functions are local to this file and nothing else here calls them, so one that is left
// out of this list registers nothing.
const Screens sessionScreens{addLogin, addErrorAndBan, addCharacterSelect, addCharacterCreate};

} // namespace
