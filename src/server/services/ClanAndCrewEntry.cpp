// The way into the clan and crew villages: the season, the log-in, and the player's own clan or crew.
#include "server/Season.h"
#include "server/Service.h"
#include "server/Sessions.h"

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

Value membership(const Player& player, Call& call, const QString& kind)
{
    const Value member = player.state[kind];
    require(member.isRecord(), "You are not in a " + kind + ".", 404);
    return Value::record({{kind, call.shared(kind + u'/' + member["id"].toString())}, {"char", member}});
}

Value ownClan(Player& player, Call& call)
{
    return membership(player, call, "clan");
}

const WebService clan("/clan", {{"/season", clanSeason}, {"/auth/login", logIn}, {"/player/clan", ownClan}});
const WebService crew("/crew", {{"/auth/login", logIn}});

} // namespace
} // namespace server::clanAndCrewEntryService
