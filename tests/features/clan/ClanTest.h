#pragma once

#include "features/clan/ClanScreen.h"
#include "platform/data/Json.h"
#include "support/GameTest.h"
#include "support/Wire.h"

// What a player does time and again in the clan's screens.
template <class Test>
class ClanPlay : public Test {
protected:
    void confirmed(const QString& button)
    {
        this->click(button);
        this->click("btn_confirm");
    }

    // What a notice says, which is closed, or else the last message.
    QString heard()
    {
        QString words = this->told().value(this->told().size() - 1);
        if (const Clip notice = this->screen("GetNotice")) {
            words = notice.property("text").toString();
            this->wait(500);
            this->click(notice["btn_close"]);
        }
        this->wait(6000);
        return words;
    }

    void donate(const QString& button, int amount)
    {
        this->click("generalMC." + button);
        this->type("txt_amount", QString::number(amount));
        this->click("btn_donate");
    }
};

class ClanTest : public ClanPlay<GameTest> {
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
