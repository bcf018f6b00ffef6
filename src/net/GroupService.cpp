#include "net/GroupService.h"

#include "Storage/Character.h"
#include "platform/data/Json.h"

#include <QUrl>

void GroupService::reset(const QString& server, const Trouble& newTrouble)
{
    trouble = newTrouble;
    baseUrl = server + root;
    answers.clear();
    underWay.clear();
    delayDestroy(false);
    destroy();
}

void GroupService::destroy()
{
    if (destroyIsDelayed)
        return;
    onDestroy();
    token.clear();
}

void GroupService::login(const Value& charId, const QString& sessionKey, Done done)
{
    post("/auth/login", Value::record({{"char_id", charId}, {"session_key", sessionKey}}), done);
}

// A bare text in place of the record is the page of something in between.
void GroupService::post(const QString& path, const Value& body, Done done, int failures)
{
    const QByteArray request = path.toUtf8() + json::write(body);
    if (done.isChange && underWay.contains(request))
        return;
    if (done.isChange)
        underWay << request;
    const auto onAnswer = [=, this](const Value& answer, const QString& error) {
        underWay.remove(request);
        if (!done.mustHear || (error.isEmpty() && !answer.isText()))
            return done.take(answer, error);
        trouble.tryAgain(answers, failures + 1, [=, this] { post(path, body, done, failures + 1); });
    };
    Http::Headers headers{{"Accept", "application/json"},
                          {"Content-Type", "application/json"},
                          {"Agent", "Kestrova " + Character.build_num.toUtf8()}};
    if (!token.isEmpty())
        headers.append({"Authorization", "Bearer " + token.toUtf8()});
    Http::post(baseUrl + path, body, answers.guard(onAnswer), headers);
}

QString GroupService::step(Step value)
{
    return QUrl::toPercentEncoding(value.toString());
}
