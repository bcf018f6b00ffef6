#include "net/GroupService.h"

#include "Storage/Character.h"

#include <QUrl>

void GroupService::reset(const QString& server)
{
    baseUrl = server + root;
    answers.clear();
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

void GroupService::post(const QString& path, const Value& body, Done done)
{
    Http::Headers headers{{"Accept", "application/json"},
                          {"Content-Type", "application/json"},
                          {"Agent", "Kestrova " + Character.build_num.toUtf8()}};
    if (!token.isEmpty())
        headers.append({"Authorization", "Bearer " + token.toUtf8()});
    Http::post(baseUrl + path, body, answers.guard(done), headers);
}

QString GroupService::step(Step value)
{
    return QUrl::toPercentEncoding(value.toString());
}
