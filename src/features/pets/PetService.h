// What the pet screens share in asking the server.
#pragma once

#include "app/Call.h"

inline const QString petService = "PetService.executeService";

// The arguments of one of its actions.
template <class... More>
Value petAction(const char* action, const More&... more)
{
    return Value::list({action, asPlayer(more...)});
}

void takePetAlong(const Value& pet); // by its `pet_id` and `pet_swf`
void leavePetAtHome();
void losePet(const Value& pet); // released or combined: it is no longer at the player's side
