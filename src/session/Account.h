// What logging in and choosing a character send, and what their replies write into the player's state.
#pragma once

#include "platform/data/Value.h"

Value loginArguments(const QString& user, const QString& password, const QString& deviceId);
void applyLogin(const Value& reply);

constexpr int characterSlots = 6;
void applyCharacterList(const Value& reply);
void pickCharacter(int slot);
void applyCharacterData(const Value& reply);
