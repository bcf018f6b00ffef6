/*
 * Registers an account, logs in and creates a character by tapping widgets by their paths. The
 * calls must follow the screens: `registerAccount` starts at the continue screen,
 * `createCharacter` at the slots.
 */
#pragma once

#include "tour/Playthrough.h"

// Somebody new, who comes into the village by taps and keys alone.
class Newcomer {
public:
    explicit Newcomer(Playthrough& game) : game(game) {}

    void registerAccount()
    {
        for (const char* button : {"ui_continue.btn_back", "ui_login.btn_register"})
            tap(button);
        for (const auto& [field, words] : {std::pair{"user", "newt"},
                                           {"mail", "newt@moor.example"},
                                           {"pass", "six herons"},
                                           {"repeat", "six herons"}})
            game.type(QString("ui_register.txt_") + field, words);
        for (const char* button : {"ui_register.btn_register", "ui_login.btn_login", "ui_continue.btn_login"})
            tap(button);
    }

    void createCharacter(const QString& name, int element)
    {
        tap("slot_0.btn_create");
        game.type("char_name", name);
        tap("btn_hair_next");
        tap("btn_element_" + QString::number(element));
        tap("btn_create");
    }

    void logInAgain()
    {
        // Takes the first slot, the one that `createCharacter` fills, so that has to come before.
        for (const char* button : {"ui_login.btn_quicklogin", "slot_0", "btn_play"})
            tap(button);
        // The news may or may not be open after the login, and a tap needs its button.
        if (game.screen("Panels.News"))
            tap("btn_close");
    }

private:
    void tap(const QString& path)
    {
        game.click(path);
        // Gives the game's clock a second, so that the next screen can be there before the next
        // tap.
        game.wait(1000);
    }

    // Only borrowed: the game must outlive the newcomer.
    Playthrough& game;
};
