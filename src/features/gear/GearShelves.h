// A list of owned gear, for the trunk and for the arena's wardrobe. Its slots are `pigeonhole`s: item_0 and on.
#pragma once

#include "app/kit/lists/PagedList.h"

QString idInEntry(const Value& entry); // of "wpn_01:2"

// Its search looks at the names.
PagedList::Setup gearShelves(const Clip& art, int slots, PagedList::Handler show);

// What may be equipped has the button, unless it is worn already or above the character's level.
void showGearSlot(const PagedList::Row& row, bool isWorn, bool mayEquip = true);
