// Deletes the character that is picked in the selection, once the player has typed the account's password.
#pragma once

#include "app/Screen.h"

class CharacterDelete : public Screen {
public:
    explicit CharacterDelete(Main& main);

private:
    void deleteCharacter();
    void delResponse(const Value& reply);
    void onRefused(const Value& reply);
};
