// The hired teammates, `Character.character_recruit_ids`, as replies change them.
#pragma once

#include "app/kit/Price.h"

namespace team {

// The `apply` of a hire. A reply whose digest doesn't fit its first id changes nothing, and `tellHired` says so.
Main::OnReply hiring(std::optional<Price> price = {});
void tellHired(Main& main, const Value& reply, const QString& toast);

// The `apply` of an unfriending, of one character or a list: who is no friend any more leaves the team.
Main::OnReply losing(const Value& ids);
void loseAllFriends(const Value& reply);

} // namespace team
