/*
 * Turns what a screen wants done with a service's answer into the listener that the service calls.
 * The chained methods set the handlers, and the conversion to `Listener` starts an errand with
 * `catchUp` and copies the settings into the callback. An answer is then a refusal, a failure or a
 * success. A failed change goes to `clearUp`, since it may have been carried out all the same, and
 * everything else goes to `take`.
 */
#include "features/groups/GroupScreen.h"

#include "net/AmfManager.h"
#include "platform/display/Stage.h"

namespace {

constexpr int sessionUnknown = 401;

int codeIn(const Value& answer)
{
    return answer["statusCode"].orElse(answer["code"]).toInt();
}

} // namespace

// An empty result means that the answer is no refusal, and other methods rely on that. An
// `errorMessage` comes before the code; without one, a code of 404 gives "Error Code: 404" and 200
// gives nothing.
QString refusalIn(const Value& answer)
{
    if (!answer["errorMessage"].isMissing())
        return answer["errorMessage"].orElse("Unknown error").toString();
    return codeIn(answer) >= 400 ? "Error Code: " + QString::number(codeIn(answer)) : QString();
}

GroupAnswer::GroupAnswer(Main& main, Scope& screen, Main::OnReply show, Main::Action reload)
    : main(main), screen(screen), show(screen.guard(std::move(show))), reload(std::move(reload))
{
    // These are the defaults, and a later call in the chain replaces them. The order of calls
    // therefore counts: `silently` after `onRefusal` drops that handler.
    refusedAs({});
    onFailure([&main] { main.showMessage(AmfManager::connectionLost()["result"].toString()); });
    afterFailure([] {});
}

GroupAnswer& GroupAnswer::applying(Main::OnReply change)
{
    effect = CatchUp::OnPurse;
    return keeping(std::move(change));
}

GroupAnswer& GroupAnswer::changing()
{
    effect = CatchUp::Elsewhere;
    return *this;
}

GroupAnswer& GroupAnswer::keeping(Main::OnReply change)
{
    // Unlike `show`, this isn't tied to the screen by `guard`, so a change is still applied when
    // the screen has closed before the answer.
    apply = std::move(change);
    return *this;
}

GroupAnswer& GroupAnswer::unseen()
{
    cover = CatchUp::Never;
    return silently();
}

GroupAnswer& GroupAnswer::withoutOverlay()
{
    cover = CatchUp::InDoubt;
    return *this;
}

GroupAnswer& GroupAnswer::expecting(std::function<bool(const Value&)> isSense)
{
    isExpected = std::move(isSense);
    return *this;
}

GroupAnswer& GroupAnswer::expecting(const QString& field)
{
    return expecting([field](const Value& answer) { return !answer[field].isMissing(); });
}

GroupAnswer& GroupAnswer::expectingOk()
{
    return expecting([](const Value& answer) { return answer == "ok" || answer["status"] == "ok"; });
}

GroupAnswer& GroupAnswer::refusedAs(const QString& prefix)
{
    return onRefusal([&game = main, prefix](const Value& answer) { game.getNotice(prefix + refusalIn(answer)); });
}

GroupAnswer& GroupAnswer::onRefusal(Main::OnReply tell)
{
    refused = screen.guard(std::move(tell));
    return *this;
}

GroupAnswer& GroupAnswer::onFailure(Main::Action tell)
{
    failed = screen.guard(std::move(tell));
    return *this;
}

GroupAnswer& GroupAnswer::silently()
{
    refused = [](const Value&) {};
    failed = [] {};
    return *this;
}

GroupAnswer& GroupAnswer::afterFailure(Main::Action then)
{
    afterEither = screen.guard(std::move(then));
    return *this;
}

// Each conversion begins a new errand, so convert once for each request. The callback holds a
// copy, because the chain is often a temporary that is gone when the answer comes.
GroupAnswer::operator GroupService::Listener() const
{
    const auto errand = main.catchUp().begin(effect, cover);
    const auto onAnswer = [self = *this, errand, hasCome = Stage::current().expectReply()](const Value& answer,
                                                                                           const QString& error) {
        hasCome();
        if (self.effect != CatchUp::Nothing && self.isFailure(answer, error))
            return self.main.catchUp().clearUp(errand, [self](const QString& words) {
                self.main.showMessage(words);
                self.afterEither();
                if (self.reload)
                    self.reload();
            });
        errand->end();
        self.take(answer, error);
    };
    return {onAnswer, errand->mustHear, effect != CatchUp::Nothing};
}

// The only bare text that the services speak is "ok"; any other is the page of something in between.
bool GroupAnswer::isFailure(const Value& answer, const QString& error) const
{
    // A refusal is an answer that was understood, so it is never a failure, even if `error` is set
    // as well. Text such as "ok" passes here unless `isExpected` turns it down.
    return refusalIn(answer).isEmpty() &&
           (!error.isEmpty() || (answer.isText() && answer != "ok") || (isExpected && !isExpected(answer)));
}

void GroupAnswer::take(const Value& answer, const QString& error) const
{
    const bool isRefused = !refusalIn(answer).isEmpty();
    if (isRefused || isFailure(answer, error)) {
        if (isRefused && codeIn(answer) == sessionUnknown)
            main.catchUp().ask(); // it is told there whether the session has ended
        isRefused ? refused(answer) : failed();
        return afterEither();
    }
    if (apply) {
        // The change and the HUD come first, so that `show` draws from values that are already up
        // to date.
        apply(answer);
        main.refreshHud();
    }
    show(answer);
}
