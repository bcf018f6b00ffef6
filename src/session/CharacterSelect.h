// The account's characters in six slots: from here one is played, made or deleted.
#pragma once

#include "app/Screen.h"
#include "app/figures/OutfitManager.h"
#include "net/Account.h"

class CharacterSelect : public Screen {
public:
    explicit CharacterSelect(Main& main);

private:
    // The list says nothing of how a character looks, so each one's record is asked for, and kept.
    struct Looks {
        Value record;
        bool isAsked = false;
        OutfitManager head;
    };

    void loadCharacters();
    void charResponse(const Value& reply);
    void onListRefused(const Value& reply);
    void showCharacter(int number);
    void showEmptySlot(int number);
    Clip slot(int number) const { return clip.numbered("slot_", number); }

    void selectChar(int number);
    void setButtons(bool shown);
    void showCard();
    void askForLooks(int number);
    void onLooks(int number, const Value& record);
    void showFigure(const Value& record);

    void createChar();
    void playGame();
    void enterVillage(const Value& reply);
    void logOut();

    std::array<Looks, characterSlots> looks;
    std::optional<int> picked;
    std::optional<OutfitManager> outfit;
};
