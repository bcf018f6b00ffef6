// The first screen that asks for anything: logging in, by hand or with the saved login, and registering an account.
#pragma once

#include "app/Screen.h"
#include "app/host/SavedLogin.h"

class LoginManager : public Screen {
public:
    explicit LoginManager(Main& main);

private:
    // The three clips are fixed once built, and reveal is const because it may only change what
    // they display, not which clips they are.
    struct PasswordField {
        Clip text, show, hide;

        void reveal(bool revealed) const;
    };

    // The handler must take no arguments and return nothing, as login, quickLogin and registerUser
    // do; sendLogin doesn't fit.
    void wireForm(const Clip& form, const QString& sendButton, void (LoginManager::*send)());
    void navigate(const Clip& subScreen);
    void focusForm();
    void object(const QString& objection);
    void fillIn(const Login& login);
    void emptyFields();

    void offer(const std::optional<Login>& found);
    void clearSavedLoginConfirmation();

    void login();
    void quickLogin();
    void sendLogin(const Login& login);
    void logResponse(const Login& login, const Value& reply);
    void onLoginRefused(const Value& reply);

    void registerUser();
    void onRegistrationRefused(const Login& login, const Value& reply);
    void regResponse(const Login& login);

    // Members are initialised in this order, so the forms are ready before the passwords that
    // follow.
    const Clip entry, loginForm, registerForm;
    const std::array<PasswordField, 3> passwords;
    std::optional<Login> saved;
};
