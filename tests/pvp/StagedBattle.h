// A live battle in which the test is the server: it says what happens, and hears what the client makes of it.
#pragma once

#include "PromptedTest.h"
#include "platform/data/Json.h"
#include "pvp/Hub.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPBattleManager.h"

// The PvP screen, as far as a battle needs it.
class Foyer final : public pvp::Hub {
public:
    explicit Foyer(Main& main) : Hub(main, Clip::container("Foyer")) {}

    void goToLobby() override { ++returns; }
    void comeOutOfRoom() override {}
    void leaveSpectatorMode() override
    {
        PvPSocket.emit("Battle.spectator.leave", Value::record());
        spectatorMode = false;
        pvp::PvPBattleManager.endBattle();
    }

    int returns = 0;

private:
    void onDestroy() override { pvp::PvPBattleManager.destroyBattle(); }
};

class StagedBattle : public PromptedTest {
protected:
    // The player's own character is in the foyer, connected.
    void enterFoyer(const QString& name = "Heron")
    {
        enterVillageAs(name);
        own = Character.char_id.toInt();
        other = characterId(name == "Bittern" ? "Heron" : "Bittern");
        meetPrompter();
        PvPSocket.connect();
        settle();
        foyer = showScreen<Foyer>(main().loader, main());
        foyer->character = std::make_shared<pvp::CharacterManager>(recordOf(own));
    }

    // The player hosts, unless the record says otherwise.
    void start(QString changes = "{}")
    {
        changes.replace("OWN", QString::number(own));
        Value record = Value::record({{"battleId", "7"}, {"hostId", own}, {"enemyId", other}});
        for (const auto& [key, value] : json::read(changes.toUtf8())->fields())
            record.set(key, value);
        pvp::PvPBattleManager.initiateBattle(*foyer, record);
        settle();
    }

    // The server sends the records that are asked for. The player's is changed in these fields of its `set`.
    void load(const QString& ownSet = "{}")
    {
        for (const QString& changes : {ownSet, QString("{}")}) {
            const Value record = recordOf(said("Battle.getPlayerInfo").back()["char_id"].toInt());
            for (const auto& [key, value] : json::read(changes.toUtf8())->fields())
                record["set"].set(key, value);
            push("Battle.getPlayerInfo", record);
        }
        settle();
    }

    // "OWN" and "OTHER" stand for the two who fight.
    void say(const QString& event, QString payload)
    {
        payload.replace("OWN", QString::number(own)).replace("OTHER", QString::number(other));
        push(event, *json::read(payload.toUtf8()));
    }

    // All that the client has sent since the last call, of those that matter in a turn.
    QStringList newlySaid()
    {
        settle();
        const std::lock_guard lock(script.mutex);
        QStringList events;
        for (; notedUntil < script.heard.size(); ++notedUntil) {
            const auto& [name, payload] = script.heard[notedUntil];
            const QString action = payload["action"].toString();
            events << name.section('.', 1) + (action.isEmpty() ? "" : ' ' + action);
        }
        return events;
    }

    Value recordOf(int id)
    {
        Value reply;
        main().service("CharacterService.getInfo", asPlayer(id, "PVP"), [&](const Value& arrived) { reply = arrived; });
        settle();
        const Value data = reply["character_data"], sets = reply["character_sets"];
        const Value inventory = reply["character_inventory"], points = reply["character_points"];
        Value record = Value::record({{"id", id},
                                      {"name", data["character_name"]},
                                      {"level", data["character_level"]},
                                      {"rank", data["character_rank"]},
                                      {"xp", data["character_xp"]},
                                      {"special_class", data["character_class"]},
                                      {"scrolls", 3}});
        for (const char* field : {"element_1", "element_2", "element_3", "talent_1", "talent_2", "talent_3"})
            record.set(field, data[QString("character_") + field]);
        record.set("stat", *json::read(R"({"hp": 1000, "maxHp": 1000, "cp": 800, "maxCp": 900,
                                           "sp": 0, "maxSp": 500, "agility": 100})"));
        Value set = Value::record({{"animations", sets["anims"]},
                                   {"skills", sets["skills"]},
                                   {"talents", inventory["char_talent_skills"]},
                                   {"senjutsus", inventory["char_senjutsu_skills"]}});
        for (const char* worn : {"weapon", "back_item", "clothing", "hairstyle", "face", "hair_color"})
            set.set(worn, sets[worn]);
        return record.set("set", set).set("point", points);
    }

    // To the turn of one of the two.
    void beginTurn(const QString& whose = "OWN")
    {
        say("Battle.startAttackBar", R"({"x": [{"i": OWN, "a": 100}, {"i": OTHER, "a": 80}]})");
        wait(3000);
        say("Battle.action.ambush", R"({"id": )" + whose + R"(, "t": 20})");
        newlySaid();
    }
    void beginBattle(const QString& name = "Heron")
    {
        enterFoyer(name);
        start();
        load();
        beginTurn();
    }

    int lifeOf(combat::Team team) { return battle().fighter(team)->character_manager.getCurrentHP(); }
    pvp::Battle& battle() { return *pvp::PvPBattleManager.getBattle(); }

    int own = 0, other = 0;
    std::shared_ptr<Foyer> foyer;

private:
    size_t notedUntil = 0;
};
