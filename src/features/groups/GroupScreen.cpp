#include "features/groups/GroupScreen.h"

#include "app/CatchUp.h"
#include "platform/display/Stage.h"

QString refusalIn(const Value& answer)
{
    if (!answer["errorMessage"].isMissing())
        return answer["errorMessage"].orElse("Unknown error").toString();
    const int code = answer["statusCode"].orElse(answer["code"]).toInt();
    return code >= 400 ? "Error Code: " + QString::number(code) : QString();
}

GroupAnswer::GroupAnswer(Main& main, Scope& screen, Main::OnReply show, Main::Action reload)
    : main(main), screen(screen), show(screen.guard(std::move(show))), reload(screen.guard(std::move(reload)))
{
    refusedAs({});
    failingWith("unknown error");
}

GroupAnswer& GroupAnswer::applying(Main::OnReply change)
{
    apply = std::move(change);
    return *this;
}

GroupAnswer& GroupAnswer::withoutOverlay()
{
    overlay = false;
    return *this;
}

GroupAnswer& GroupAnswer::expecting(const QString& field)
{
    isExpected = [field](const Value& answer) { return !answer[field].isMissing(); };
    return *this;
}

GroupAnswer& GroupAnswer::expectingOk()
{
    isExpected = [](const Value& answer) { return answer == "ok" || answer["status"] == "ok"; };
    return *this;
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

GroupAnswer& GroupAnswer::failingWith(const QString& code)
{
    return onFailure([&game = main, code] { game.getError(code); });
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
    const auto holds = std::make_shared<std::array<Main::Hold, 2>>();
    *holds = {overlay ? main.holdLoading() : nullptr, apply ? main.catchUp().beginChange() : nullptr};
    return [self = *this, holds, hasCome = Stage::current().expectReply()](const Value& answer, const QString& error) {
        *holds = {};
        hasCome();
        self.take(answer, error);
    };
}

// The only bare text that the services speak is "ok"; any other is the page of something in between.
void GroupAnswer::take(const Value& answer, const QString& error) const
{
    const bool isRefused = !refusalIn(answer).isEmpty();
    const bool isFailure =
        !isRefused && (!error.isEmpty() || (answer.isText() && answer != "ok") || (isExpected && !isExpected(answer)));
    if (!isFailure)
        main.catchUp().askIfInDoubt();
    else if (apply)
        main.catchUp().ask(reload);

    if (isRefused || isFailure) {
        isRefused ? refused(answer) : failed(error.isEmpty() ? "The answer made no sense." : error);
        if (afterEither)
            afterEither();
        return;
    }
    if (apply) {
        apply(answer);
        main.refreshHud();
    }
    show(answer);
}
