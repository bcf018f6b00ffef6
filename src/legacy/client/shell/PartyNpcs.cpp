/*
 * Brings NPCs into the party, hired ones into `partyNpc` and lent ones into `partyMembers`. Both
 * ways meet in `loadNpcs`, which fetches the movies that are lacking and then calls the given
 * finish method; that one makes `Npc` objects of the waiting records and ends with
 * `finishNpcLoad`. The records must stand in `activeNpc` or `freeNpc` before `loadNpcs` is called,
 * since it finishes at once when no movie has to be fetched.
 */
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Npc.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/utils/Out.h"

namespace legacy {

namespace {

Value lentNpc(const char* name, int number)
{
    // Number 1 gives the movie `npc_1` and the class `Npc_1`, and `npcPath` makes
    // `swf/npc/npc_1.swf` of it.
    return Value::record(
        {{"name", name}, {"swfName", "npc_" + QString::number(number)}, {"clsName", "Npc_" + QString::number(number)}});
}

QString npcPath(const Value& npc)
{
    return "swf/npc/" + npc["swfName"].toString() + ".swf";
}

} // namespace

void Party::setNpcParty(const Value& npcs, const Done& done, const Value& reply)
{
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    // The signed text holds the balance before the hiring, so it has to be checked before `payFor`
    // lowers that balance.
    const QString signedText =
        reply["status"].toString() + reply["npc_id"].toString() + QString::number(the<Account>().getAccountBalance());
    if (reply["signature"].toString() != the<Shell>().getHash(signedText))
        return the<Requests>().onError("120");
    // Only an explicit true spares the price; a value that isn't a boolean is charged just like
    // false.
    if (const Value old = reply["old_recruit"]; !old.isBool() || !old.toBool())
        payFor(npcs);
    activeNpc = npcs;
    loadNpcs(npcs, done, &Party::loadNpcFinish);
}

void Party::payFor(const Value& npcs)
{
    TrackingSystem& tracking = the<TrackingSystem>();
    int price = 0;
    for (const Value& npc : npcs) {
        price += npc["token"].toInt();
        tracking.trackSale(TrackingSystem::SALE_NPC, npc["token"], npc["id"].toString());
    }
    // The prices are summed and taken off once: tokens of 5 and 10 turn a balance of 100 into 85.
    the<Account>().setBalance(the<Account>().getAccountBalance() - price);
    tracking.trackRecruitNpc(2);
}

void Party::loadNpcFinish(const LoadedMovies& loaded)
{
    // The records are taken out as they are used, so a later load can't create the same NPCs
    // again.
    for (const auto& npc : createNpcs(std::exchange(activeNpc, {}), loaded))
        partyNpc.push_back(npc);
    finishNpcLoad();
}

void Party::setMissionNpc(int index, const QString&)
{
    // The one call with index 0 lends both NPCs; other indexes do nothing, and a player with hired
    // NPCs gets none.
    if (the<Mission>().curMissionID == "msn59" && partyNpc.empty() && index == 0)
        setFreeNpcParty(Value::list({lentNpc("Shin", 1), lentNpc("Genzu", 2)}), {});
}

void Party::setEventFreeNpc(int index, const Done& done)
{
    loadNpc_CB = done;
    if (the<EventState>().eventName != "Vday2015")
        return;
    removePartyNpc();
    const Value npc = index == 0   ? lentNpc("Cupid", 11)
                      : index == 1 ? lentNpc("Venus", 12)
                      : index == 2 ? lentNpc("Rose Knight", 13)
                                   : lentNpc("Ryuma", 3);
    setFreeNpcParty(Value::list({npc}), done);
}

void Party::setFreeNpcParty(const Value& npcs, const Done& done)
{
    // Lent NPCs replace the whole list, recruited friends included.
    partyMembers.clear();
    freeNpc = npcs;
    loadNpcs(npcs, done, &Party::loadFreeNpcFinish);
}

void Party::loadFreeNpcFinish(const LoadedMovies& loaded)
{
    for (const auto& npc : createNpcs(std::exchange(freeNpc, {}), loaded))
        partyMembers.push_back(npc);
    finishNpcLoad();
}

void Party::loadNpcs(const Value& npcs, const Done& done, void (Party::*finish)(const LoadedMovies&))
{
    the<Requests>().showAmfLoading();
    if (done) // otherwise the one that an event left behind has its turn
        loadNpc_CB = done;
    QStringList paths;
    // NPCs that share a movie ask for it once, and a registered movie isn't fetched again.
    for (const Value& npc : npcs)
        if (!the<NpcRegistry>().hasNpcSwf(npc["swfName"].toString()) && !paths.contains(npcPath(npc)))
            paths << npcPath(npc);
    if (paths.isEmpty())
        return (this->*finish)({});
    the<Movies>().loadSwf(paths, [this, finish](const LoadedMovies& loaded) { (this->*finish)(loaded); });
}

Npcs Party::createNpcs(const Value& records, const LoadedMovies& loaded) const
{
    Npcs npcs;
    for (const Value& record : records) {
        const QString name = record["swfName"].toString();
        // The movie is registered before the `Npc` is made, as the constructor gets only the
        // context and the record.
        if (const LoadedMoviePtr movie = loaded.value(npcPath(record)); movie && !the<NpcRegistry>().hasNpcSwf(name))
            the<NpcRegistry>().addNpcSwf(name, movie);
        const auto npc = std::make_shared<Npc>(context, record);
        // An NPC that has no movie is left out, and the others still join.
        if (!npc->isLoaded()) {
            Out::error("Main", "There is no movie of the npc " + record["name"].toString());
            continue;
        }
        npc->npcDataId = record["id"].toInt();
        npcs.push_back(npc);
    }
    return npcs;
}

void Party::finishNpcLoad()
{
    the<Requests>().hideAmfLoading();
    // The callback is taken out before it runs, so it may start another load and leave a new
    // callback here without losing it.
    if (const Done done = std::exchange(loadNpc_CB, {}))
        done();
}

} // namespace legacy
