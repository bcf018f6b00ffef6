// What a card or a profile shows of anybody's record, the reply of "CharacterService.getInfo".
#pragma once

#include "app/Screen.h"

// Into the badges rankMC, emblemMC, classMC, element_1 to element_3 and talent_1 to talent_3.
void showCharacterMarks(Main& main, const Clip& art, const Value& record);

// In place of what the holder shows and the queue waits for. The tooltip names the clan.
void showClanBanner(LoadQueue& queue, Kestrova& icons, const Clip& holder, const Value& clan);
