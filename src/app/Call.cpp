/*
 * Sends a call to the server and leads its reply to the right callbacks. Call::send registers an
 * errand with CatchUp, sends the request and sorts the reply: success runs apply and onSuccess,
 * failure runs onFailure or reportFailure and then afterFailure. A change whose reply is lost goes
 * through findOut first, which settles what has become of it before the player is told.
 */
#include "app/Call.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"

namespace {

void onCallSucceeded(Main& main, const Call& call, const Value& reply)
{
    if (call.isChange && call.cover != CatchUp::Unseen)
        main.catchUp().follow();
    if (call.apply) {
        call.apply(reply);
        // A weak_ptr that was never set counts as expired, so a call without a suspense refreshes
        // the HUD.
        if (call.suspense.expired())
            main.refreshHud();
    }
    if (call.onSuccess)
        call.onSuccess(reply);
}

void onCallFailed(Main& main, const Call& call, const Value& reply)
{
    const bool isTold = call.onFailure && call.onFailure(reply);
    if (!isTold && call.tellsFailure && call.cover != CatchUp::Unseen)
        reportFailure(main, reply, call.style);
    if (call.afterFailure)
        call.afterFailure();
}

void onReplyCame(Main& main, const Call& call, const Value& reply)
{
    // Comes first, since none of the call's own callbacks should run once the session is over.
    if (endsSession(reply))
        return reportFailure(main, reply);
    if (isSuccess(reply))
        return onCallSucceeded(main, call, reply);
    onCallFailed(main, call, reply);
    if (call.lookAgain && !AmfManager::isConnectionLost(reply))
        call.lookAgain();
}

// One of the paths is enough, and each is followed key by key: "a.b" looks for b within a. Replies
// that aren't a success pass unchecked.
bool bringsWhatItShould(const Request& request, const Value& reply)
{
    const auto isThere = [&](const QString& path) {
        Value found = reply;
        for (const QString& key : path.split('.'))
            found = Value(found[key]);
        return !found.isMissing();
    };
    return !isSuccess(reply) || request.brings.isEmpty() || std::ranges::any_of(request.brings, isThere);
}

// A clan's or a crew's server that has failed may say why.
bool saysWhy(const Value& reply)
{
    return reply.has("code");
}

// Of a server that has failed, the player reads what it says, or else the screen, if nothing has come of the change.
void findOut(Main& main, const Call& call, const std::shared_ptr<CatchUp::Errand>& errand, const Value& reply)
{
    // Works on copies of its own, as it rewrites both. Removing the code after a change that did
    // take effect makes reportFailure treat the reply as lost, and so show these words instead of
    // the server's reason.
    const auto tell = [&main, call = call, reply = reply.copy()](const QString& words, bool hasChanged) mutable {
        if (hasChanged)
            reply.remove("code");
        if (hasChanged || call.style.lost.isEmpty() || !AmfManager::isServerFault(reply)) {
            call.style.lost = words;
            call.style.lostAs = FailureStyle::Toast;
        }
        if (!saysWhy(reply))
            reply.set("result", call.style.lost);
        onCallFailed(main, call, reply);
        if (call.reload)
            call.reload();
    };
    const auto clearUp = [&main, errand, tell](const Value&) { main.catchUp().clearUp(errand, tell); };
    // A battle is called off first, and the clearing up begins with whatever answer that brings.
    call.startsBattle ? main.service(callingOff(*call.startsBattle), clearUp, true) : clearUp({});
}

} // namespace

bool isSuccess(const Value& reply)
{
    return reply["status"].toInt() == 1;
}

bool isRefusal(const Value& reply)
{
    return reply["status"].toInt() > 1;
}

bool endsSession(const Value& reply)
{
    return reply["status"].toInt() < 1 && reply["error"].toString() == "666";
}

void reportFailure(Main& main, const Value& reply, const FailureStyle& style)
{
    if (endsSession(reply) || (!isRefusal(reply) && style.errorScreen))
        return main.getError(reply["error"].toString());

    const bool isLost = AmfManager::isConnectionLost(reply) && !saysWhy(reply);
    const QString said = reply["result"].toString();
    const QString code = reply["code"].toString();
    // The first that applies is shown: for a lost reply the style's own words, then the server's
    // words, then its code, and last the style's text for the unknown.
    const QString text = isLost            ? (style.lost.isEmpty() ? said : style.lost)
                         : !said.isEmpty() ? style.prefix + said
                         : !code.isEmpty() ? style.prefix + "Error Code: " + code
                                           : style.unknown;
    if ((isLost ? style.lostAs.value_or(style.refusal) : style.refusal) == FailureStyle::Notice)
        main.getNotice(text);
    else
        main.showMessage(text);
}

Request callingOff(const Value& code)
{
    return {"BattleSystem.cancelBattle", code.isMissing() ? asPlayer() : asPlayer(code), {}, true};
}

Value withCredentials(bool keyFirst, std::initializer_list<Value> more)
{
    std::vector<Value> arguments{Character.char_id, Character.sessionkey};
    if (keyFirst)
        std::swap(arguments[0], arguments[1]);
    arguments.insert(arguments.end(), more);
    return Value::list(std::move(arguments));
}

// Uses the call up. The reply comes later, so the handler keeps a copy of the call rather than a
// pointer to it.
void Call::send(Main& main) &&
{
    request.mayArriveTwice = !isChange;
    if (!isChange)
        main.onAsked(request);
    const auto errand = main.catchUp().begin(request, isChange, cover);
    // Nothing is sent in this case. The call fails as if the connection were lost, but lookAgain
    // isn't run.
    if (!errand) {
        style.lost = "One moment: the last one is still under way.";
        return onCallFailed(main, *this, AmfManager::connectionLost().set("result", style.lost));
    }
    const auto onReply = [&main, call = *this, errand](const Value& arrived) {
        // A success that lacks what the request should bring is handled as a fault of the server.
        const Value reply = bringsWhatItShould(call.request, arrived) ? arrived : AmfManager::serverFault();
        const bool isInDoubt = call.isChange && AmfManager::isConnectionLost(reply);
        // Returns with the errand still open; clearUp takes it over.
        if (isInDoubt && call.cover != CatchUp::Unseen)
            return findOut(main, call, errand, reply);
        // Ended before the callbacks run, so that one of them can send the next call.
        errand->end();
        if (isInDoubt)
            main.catchUp().ask();
        onReplyCame(main, call, reply);
    };
    main.service(request, onReply, untilAnswered || errand->untilAnswered);
}
