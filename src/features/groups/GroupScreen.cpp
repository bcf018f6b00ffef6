#include "features/groups/GroupScreen.h"

#include "app/CatchUp.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"
#include "platform/display/Stage.h"

namespace {

constexpr int sessionUnknown = 401;

int codeIn(const Value& answer)
{
    return answer["statusCode"].orElse(answer["code"]).toInt();
}

} // namespace

QString refusalIn(const Value& answer)
{
    if (!answer["errorMessage"].isMissing())
        return answer["errorMessage"].orElse("Unknown error").toString();
    return codeIn(answer) >= 400 ? "Error Code: " + QString::number(codeIn(answer)) : QString();
}

GroupAnswer::GroupAnswer(Main& main, Scope& screen, Main::OnReply show, Main::Action reload)
    : main(main), screen(screen), show(screen.guard(std::move(show))), reload(screen.guard(std::move(reload)))
{
    refusedAs({});
    otherwise([] {});
}

GroupAnswer& GroupAnswer::applying(Main::OnReply change)
{
    apply = std::move(change);
    return changing();
}

GroupAnswer& GroupAnswer::changing()
{
    isChange = true;
    return *this;
}

GroupAnswer& GroupAnswer::keeping(Main::OnReply change)
{
    apply = std::move(change);
    return *this;
}

GroupAnswer& GroupAnswer::withoutOverlay()
{
    overlay = false;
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
    failed = screen.guard([tell](const Value&) { tell(); });
    return *this;
}

GroupAnswer& GroupAnswer::failingAs(const QString& prefix)
{
    failed = screen.guard([&game = main, prefix](const Value& error) { game.getNotice(prefix + error.toString()); });
    return *this;
}

GroupAnswer& GroupAnswer::silently()
{
    refused = failed = [](const Value&) {};
    return *this;
}

GroupAnswer& GroupAnswer::otherwise(Main::Action then)
{
    afterEither = screen.guard(std::move(then));
    return *this;
}

GroupAnswer::operator Http::OnAnswer() const
{
    const auto holds = std::make_shared<Holds>();
    *holds = {overlay ? main.holdLoading() : nullptr, isChange ? main.catchUp().beginChange() : nullptr};
    return [self = *this, holds, hasCome = Stage::current().expectReply()](const Value& answer, const QString& error) {
        hasCome();
        if (self.isChange && self.isFailure(answer, error))
            return self.clearUp(holds);
        *holds = {};
        self.take(answer, error);
    };
}

// The only bare text that the services speak is "ok"; any other is the page of something in between.
bool GroupAnswer::isFailure(const Value& answer, const QString& error) const
{
    return refusalIn(answer).isEmpty() &&
           (!error.isEmpty() || (answer.isText() && answer != "ok") || (isExpected && !isExpected(answer)));
}

// The overlay stays until it is known what has become of the change. The screen's own words for a failure are for one
// that has changed nothing; and what isn't the player's own can't be seen in their possessions.
void GroupAnswer::clearUp(const std::shared_ptr<Holds>& holds) const
{
    holds->change.reset();
    main.catchUp().clearUp(paidBy(apply), [self = *this, holds](const QString& words, CatchUp::Fate fate) {
        *holds = {};
        if (self.apply && fate == CatchUp::Fate::NothingHappened) {
            self.fail(words, words);
        } else {
            self.main.showMessage(self.apply ? words
                                             : "The connection broke. See what has changed before you try again.");
            self.afterEither();
        }
        if (fate != CatchUp::Fate::Unknown)
            self.reload();
    });
}

void GroupAnswer::fail(const QString& error, const QString& toast) const
{
    failed ? failed(error) : main.showMessage(toast);
    afterEither();
}

void GroupAnswer::take(const Value& answer, const QString& error) const
{
    if (isFailure(answer, error))
        return fail(error.isEmpty() ? "The answer made no sense." : error,
                    AmfManager::connectionLost()["result"].toString());
    const bool isRefused = !refusalIn(answer).isEmpty();
    if (isRefused && codeIn(answer) == sessionUnknown)
        main.catchUp().ask(); // it is told there whether the session has ended
    else
        main.catchUp().askIfInDoubt();

    if (isRefused) {
        refused(answer);
        return afterEither();
    }
    if (apply) {
        apply(answer);
        main.refreshHud();
    }
    show(answer);
}
