// The way into the clan and crew villages: the log-in, and the clans' season.
#include "server/Service.h"
#include "server/Sessions.h"
#include "server/common/Season.h"

namespace server::clanAndCrewEntryService {
namespace {

Value clanSeason(Call& call)
{
    const Season season(call);
    return Value::record({{"season", season.number}, {"timestamp", season.secondsLeft}});
}

// {char_id, session_key}
Value logIn(Call& call)
{
    const Player player = call.player(call.body["char_id"], call.body["session_key"]);
    return Value::record({{"access_token", issueToken(call.store, player.accountId, player.id)}});
}

const WebService clan("/clan", {{"/season", clanSeason}, {"/auth/login", logIn}});
const WebService crew("/crew", {{"/auth/login", logIn}});

} // namespace
} // namespace server::clanAndCrewEntryService
