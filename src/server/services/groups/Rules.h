// What the files of `Group` share.
#pragma once

#include "server/Refusal.h"
#include "server/services/groups/Group.h"

namespace server::groups {

enum Status { Unpaid = 402, NotThere = 404, NotAllowed = 406, BadInput = 422 };

inline QString wordFor(GroupKind kind)
{
    return kind == GroupKind::Clan ? "clan" : "crew";
}

inline QString nameOf(const Player& player)
{
    return player.state["name"].toString();
}

// {field: {name, prices}}
Value buildingsOf(Call& call, GroupKind kind);

} // namespace server::groups
