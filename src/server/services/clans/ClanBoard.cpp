// The live reputation board. Anybody may subscribe, and is sent the standings at once and whenever they differ.
#include "server/SocketService.h"
#include "server/services/clans/ClanWar.h"

namespace server::clanBoardService {
namespace {

const QString channel = "clan.leaderboard";
constexpr int places = 15;
constexpr int freshForSeconds = 3;

Value standingsNow(Call& call)
{
    const ClanWar war = ClanWar::settled(call);
    Value clans = Value::list(), lastMinute = Value::record(), lastQuarter = Value::record();
    for (const Group& clan : war.standings()) {
        if (clans.size() == places)
            break;
        clans.push(war.entry(clan));
        lastMinute.set(QString::number(clan.id), war.gainedWithin(clan, 60));
        lastQuarter.set(QString::number(clan.id), war.gainedWithin(clan, 15 * 60));
    }
    return Value::record({{"clans", clans}, {"rpm", lastMinute}, {"rp15m", lastQuarter}});
}

// A peer's notes: `subscribed`, and the `edition` that it has been sent.
class Board final : public SocketService {
    void onEvent(Peer& peer, const QString& event, const Value& argument, Call&) override
    {
        if (event == "subscribe" && argument["channel"] == channel)
            peer.notes.set("subscribed", true);
    }

    void onChange(Call& call) override
    {
        if (std::ranges::none_of(peers(), [](const Peer* peer) { return peer->notes.has("subscribed"); }))
            return;
        update(call);
        sendOnChannel(channel, "UpdateClanReputation", standings, [this](const Peer& peer) {
            return peer.notes.has("subscribed") && peer.notes["edition"] != edition;
        });
        for (Peer* peer : peers())
            if (peer->notes.has("subscribed"))
                peer->notes.set("edition", edition);
    }

    // Working them out takes milliseconds, so it isn't done after every request: only after an attack, or a while.
    void update(Call& call)
    {
        const Value occasion{attacksScored(call), call.now.toSecsSinceEpoch() / freshForSeconds};
        if (occasion == lastOccasion)
            return;
        Value now;
        call.store.apart([&] { now = standingsNow(call); });
        if (now != std::exchange(standings, now))
            ++edition;
        lastOccasion = occasion;
    }

    Value standings, lastOccasion;
    int edition = 0;
};

const SocketNamespace<Board> board("/");

} // namespace
} // namespace server::clanBoardService
