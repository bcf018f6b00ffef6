#include "app/CatchUp.h"

#include "Storage/Character.h"
#include "app/Call.h"
#include "net/Account.h"

namespace {

// The player hasn't asked, and so hears of no failure but the end of the session.
void askUnseen(Main& main, const QString& method, const Value& id, Main::OnReply onSuccess)
{
    main.service(method, {id, Character.sessionkey}, [&main, onSuccess](const Value& reply) {
        if (isSuccess(reply))
            onSuccess(reply);
        else if (endsSession(reply))
            reportFailure(main, reply);
    });
}

} // namespace

Main::Hold CatchUp::beginChange()
{
    ++changesBegun;
    return changes;
}

// Totals that cross with a change may or may not hold it, so they don't count. That change's answer asks again.
void CatchUp::ask(Main::Action then)
{
    // Not in play yet: entering the village reads everything.
    if (Character.character_weapon.isNull())
        return;
    isInDoubt = true;
    if (changes.use_count() > 1)
        return;
    askUnseen(main, "SystemLogin.getAllCharacters", Character.account_id,
              [this, round = changesBegun, then](const Value& list) {
                  askUnseen(main, "SystemLogin.getCharacterData", Character.char_id,
                            [=, this](const Value& record) { onRecord(round, list, record, then); });
              });
}

void CatchUp::askIfInDoubt()
{
    if (isInDoubt)
        ask();
}

std::function<bool()> CatchUp::watchForChanges() const
{
    return [this, round = changesBegun, wasBusy = changes.use_count() > 1] { return wasBusy || round != changesBegun; };
}

void CatchUp::onRecord(int round, const Value& list, const Value& record, const Main::Action& then)
{
    if (round != changesBegun)
        return;
    isInDoubt = false;
    applyPossessions(list, record);
    main.refreshHud();
    if (then)
        then();
}
