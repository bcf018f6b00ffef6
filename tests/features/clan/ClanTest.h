#pragma once

#include "features/clan/ClanScreen.h"
#include "platform/data/Json.h"
#include "support/GameTest.h"
#include "support/Wire.h"

class ClanTest : public GameTest {
protected:
    // The clan service, asked by somebody whose game runs elsewhere.
    Value elsewhere(const QString& character, const QString& path, const Value& body = Value::record())
    {
        QString& token = tokensOf[character];
        if (token.isEmpty()) {
            const Value proof = Value::record(
                {{"char_id", characterId(character)}, {"session_key", server.openSession(LocalServer::readyId)}});
            token = post("/auth/login", proof)["access_token"].toString();
        }
        return post(path, body, token);
    }

    void foundAndEnter()
    {
        elsewhere("Heron", "/create", Value::record({{"name", "Slow Herons"}}));
        enterVillage();
        click("clanBtn");
    }

    void confirmed(const QString& button)
    {
        click(button);
        click("btn_confirm");
    }

    // What a notice says, which is closed, or else the last message.
    QString heard()
    {
        QString words = told().value(told().size() - 1);
        if (const Clip notice = screen("GetNotice")) {
            words = notice.property("text").toString();
            wait(500);
            click(notice["btn_close"]);
        }
        wait(6000);
        return words;
    }

    void donate(const QString& button, int amount)
    {
        click("generalMC." + button);
        type("txt_amount", QString::number(amount));
        click("btn_donate");
    }

    int tokensOnServer() { return server.account()["tokens"].toInt(); }

private:
    Value post(const QString& path, const Value& body, const QString& token = {})
    {
        const HttpResponse response = fetch({.url = server.url() + "/clan" + path,
                                             .method = "POST",
                                             .headers = {{"Authorization", "Bearer " + token.toLatin1()}},
                                             .body = json::write(body)});
        const Result<Value> value = json::read(response.body);
        return value ? *value : Value();
    }

    QHash<QString, QString> tokensOf;
};
