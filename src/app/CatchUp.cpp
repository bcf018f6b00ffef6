#include "app/CatchUp.h"

#include "Storage/Character.h"
#include "Storage/Holdings.h"
#include "app/Call.h"
#include "net/Account.h"
#include "net/AmfManager.h"

namespace {

constexpr int secondsBetweenQuestions = 3, questions = 5;

const QString asTheyWere = "The connection broke. Your money and belongings are as they were.";
const QString lookFirst = "The connection broke. See what has arrived before you try again.";

// Without a price, a gift may have crossed with it, and a battle that it was to begin never will.
QString whatHasHappened(const Price& price, const Holdings& before, const Holdings& now)
{
    if (price.amount > 0)
        return "The connection broke, but it went through.";
    if (now.lacksAnyOf(before) || now.gainsSince(before).isEmpty())
        return "The connection broke, but the server had heard you.";
    return "The connection broke, but this has arrived.";
}

bool isInPlay()
{
    return !Character.character_weapon.isNull();
}

} // namespace

Main::Hold CatchUp::beginChange()
{
    ++changesBegun;
    return changes;
}

Main::Hold CatchUp::takeTurn(const QString& name, Main::Action refused)
{
    std::weak_ptr<void>& turn = turns[name];
    if (!turn.expired()) {
        scope.after(0, std::move(refused));
        return nullptr;
    }
    const Main::Hold hold = std::make_shared<bool>();
    turn = hold;
    return hold;
}

void CatchUp::clearUp(const Price& price, Tell tell)
{
    if (!isInPlay())
        return tell(AmfManager::connectionLost()["result"].toString(), Fate::Unknown);
    const auto change =
        unclear.emplace_back(std::make_shared<Unclear>(Unclear{price, Holdings::now(), std::move(tell)}));
    const auto askAgain = [this, change = std::weak_ptr(change)] {
        if (!change.expired() && question.expired())
            ask();
    };
    const auto giveUp = [this, change = std::weak_ptr(change)] {
        const Tell later = [this](const QString& words, Fate) { main.showMessage(words); };
        if (const auto open = change.lock())
            std::exchange(open->tell, later)(
                "The connection broke. It may have gone through all the same: you'll hear once that is known.",
                Fate::Unknown);
    };
    scope.every(secondsBetweenQuestions * 1000, askAgain, questions, giveUp);
    ask();
}

// Totals that cross with a change may or may not hold it, so they don't count. That change's answer asks again.
void CatchUp::ask(Main::Action then)
{
    // Not in play yet: entering the village reads everything.
    if (!isInPlay())
        return;
    isInDoubt = true;
    if (changes.use_count() > 1)
        return;
    const Main::Hold asking = std::make_shared<bool>();
    question = asking;
    askUnseen("SystemLogin.getAllCharacters", Character.account_id,
              [this, round = changesBegun, then, asking](const Value& list) {
                  askUnseen("SystemLogin.getCharacterData", Character.char_id,
                            [=, this, asking = asking](const Value& record) { onRecord(round, list, record, then); });
              });
}

// The player hasn't asked, and so hears of no failure but the end of the session.
void CatchUp::askUnseen(const QString& method, const Value& id, Main::OnReply onSuccess)
{
    main.service(method, {id, Character.sessionkey}, [this, onSuccess](const Value& reply) {
        if (isSuccess(reply))
            return onSuccess(reply);
        if (!endsSession(reply))
            return;
        unclear.clear();
        reportFailure(main, reply);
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
    const Holdings before = Holdings::now();
    applyPossessions(list, record);
    main.refreshHud();
    if (then)
        then();
    tellWhatBecameOfThem(before);
}

// With its price still there, a purchase hasn't gone through, whatever else has changed. But a gift may hide that it
// was paid, and so may a reply to something else that has told the game the new balance.
CatchUp::Fate CatchUp::Unclear::fate(const Holdings& before, const Holdings& now) const
{
    const auto& [currency, amount] = price;
    const auto isAsIn = [&](const Holdings& other) {
        return amount > 0 ? now.countOf(currency) == other.countOf(currency) : now == other;
    };
    if (isAsIn(before))
        return isAsIn(had) ? Fate::NothingHappened : Fate::Unknown;
    return now.countOf(currency) > before.countOf(currency) ? Fate::Unknown : Fate::Happened;
}

void CatchUp::tellWhatBecameOfThem(const Holdings& before)
{
    const Holdings now = Holdings::now();
    const auto open = std::exchange(unclear, {});
    const auto isUntouched = [&](const auto& change) { return change->fate(before, now) == Fate::NothingHappened; };
    const QStringList gains = now.gainsSince(before);
    if (!gains.isEmpty() && !std::ranges::all_of(open, isUntouched))
        main.giveReward(Main::Gift::Got, gains);

    for (const auto& change : open)
        if (isUntouched(change))
            change->tell(change->price.amount > 0 ? AmfManager::connectionLost()["result"].toString() : asTheyWere,
                         Fate::NothingHappened);
        else if (open.size() == 1 && change->fate(before, now) == Fate::Happened)
            change->tell(whatHasHappened(change->price, before, now), Fate::Happened);
        else
            change->tell(lookFirst, Fate::Happened);
}
