// What logging in, making a character and choosing one send, and what their replies write into the player's state.
#pragma once

#include "platform/data/Value.h"

#include <array>

Value loginArguments(const QString& user, const QString& password, const QString& deviceId);
void applyLogin(const Value& reply);

// What a player chooses for a new character.
struct NewCharacter {
    QString name;
    int gender = 0;  // 0 male, 1 female
    int element = 1; // by its number
    int hairStyle = 1;
    std::array<quint32, 2> hairColors{}; // 0xRRGGBB

    QString hairColorText() const; // as in an Outfit
};
Value creationArguments(const NewCharacter& character);

constexpr int characterSlots = 6;
void applyCharacterList(const Value& reply);
void pickCharacter(int slot);
void applyCharacterData(const Value& reply);

// From those two replies, in the middle of play: only what the character has, not what it wears, how its element points
// are spent or who goes with it.
void applyPossessions(const Value& list, const Value& record);
