// Battles of the rules alone between fighters who are dealt what the packed world has. Benchmarks play them too.
#pragma once

#include "Combat/rules/Referee.h"
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Storage/EnemyInfo.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "support/Checkout.h"

#include <QFile>

namespace combat {

inline bool neverDies(const Fighter* enemy)
{
    return isAmong(enemy->player_identification, {u"ene_9001", u"ene_2086"});
}

// The world's tables, and its ids sorted into decks.
struct PackedWorld {
    PackedWorld()
    {
        own.build(recordsOf);
        enemies.constructData(recordsOf("enemy"));
        for (const Value& skill : recordsOf("skills"))
            if (const int type = skill["type"].toInt(); type != TalentType && type != SageType)
                decks[type == ClassType ? "class" : "skills"] << skill["id"].toString();
        for (const char* file :
             {"weapon-effect", "back_item-effect", "accessory-effect", "talents", "senjutsu", "pet", "npc", "enemy"})
            for (const Value& record : recordsOf(file))
                decks[file] << record["id"].toString();
    }

    static Value recordsOf(const QString& name)
    {
        QFile file(inContent("server/game_data/" + name + ".bin"));
        file.open(QFile::ReadOnly);
        const Result<QByteArray> text = bytes::inflate(file.readAll());
        const Result<Value> records = json::read(text ? *text : QByteArray());
        return records ? *records : Value();
    }

    OwnTables own;
    EnemyTable enemies;
    QHash<QString, QStringList> decks;
};

// Each seed takes the next few cards of every deck, so that a row of seeds plays them all. One round of a deck later
// they are dealt in other company.
class Dealer {
public:
    Dealer(PackedWorld& world, unsigned seed) : world(world), seed(seed), dice(~seed) {}

    // Three characters of level 80 with their pets.
    void dealTeam(Referee& referee, Team team)
    {
        for (int slot = 0; slot < slotsPerTeam; ++slot)
            referee.addCharacter(team, QString("char_%1").arg(++characters), character());
    }

    void dealMatch(Referee& referee)
    {
        dealTeam(referee, Team::Player);
        dealTeam(referee, Team::Enemy);
    }

    // Two characters and an NPC against three enemies.
    void dealMission(Referee& referee)
    {
        for (int slot = 0; slot < 2; ++slot)
            referee.addCharacter(Team::Player, QString("char_%1").arg(++characters), character());
        referee.fight.addNpc(next("npc", 1));
        for (int slot = 0; slot < slotsPerTeam; ++slot) {
            const QString id = next("enemy", 3);
            referee.fight.addEnemy(Team::Enemy, id, enemy(id));
        }
    }

    QString next(const QString& deck, int perBattle)
    {
        const QStringList& cards = world.decks[deck];
        const size_t place = size_t(seed) * perBattle + dealt[deck]++;
        const size_t round = place / cards.size();
        return cards[round == 0 ? place : dice.indexIn(cards.size())];
    }

    QStringList hand(const QString& deck, int count)
    {
        QStringList cards;
        for (int card = 0; card < count; ++card)
            cards << next(deck, 2 * count);
        return cards;
    }

    // Their tables have a record for each level; dealing goes through the skills, each at any of its levels.
    QStringList learned(const QString& deck, int count)
    {
        QStringList& skills = world.decks[deck + " skills"];
        if (skills.isEmpty()) {
            for (const QString& level : world.decks.value(deck))
                skills << level.section(':', 0, 0);
            skills.removeDuplicates();
        }
        QStringList entries = hand(deck + " skills", count);
        entries.removeDuplicates();
        for (QString& entry : entries) {
            const QStringList levels = world.decks[deck].filter(entry + ':');
            entry = levels[dice.indexIn(levels.size())];
        }
        return entries;
    }

    Value character()
    {
        Value points = Value::record();
        for (const char* element : {"wind", "fire", "lightning", "earth", "water"})
            points.set(QString("atrrib_") + element, dice.randomInt(0, 32));
        const QStringList sageSkills = learned("senjutsu", 8);
        QStringList equipped = sageSkills;
        for (QString& entry : equipped)
            entry = entry.section(':', 0, 0);

        return Value::record({
            {"character_data",
             Value::record({{"character_level", 80}, {"character_rank", 8}, {"character_class", next("class", 2)}})},
            {"character_sets", Value::record({{"weapon", next("weapon-effect", 2)},
                                              {"back_item", next("back_item-effect", 2)},
                                              {"accessory", next("accessory-effect", 2)},
                                              {"skills", hand("skills", 8)},
                                              {"senjutsu_skills", equipped}})},
            {"character_points", points},
            {"character_inventory",
             Value::record({{"char_talent_skills", learned("talents", 10)}, {"char_senjutsu_skills", sageSkills}})},
            {"pet_data",
             Value::record(
                 {{"pet_id", 1}, {"pet_swf", next("pet", 2)}, {"pet_level", 80}, {"pet_skills", "1,1,1,1,1,1"}})},
        });
    }

private:
    // One that takes its numbers from the mission or the player gets those of level 80.
    Value enemy(const QString& id)
    {
        Value record = world.enemies.getEnemyStats(id).copy();
        if (record["enemy_hp"].toInt() == 0)
            record.set("enemy_level", 80).set("enemy_hp", 5000).set("enemy_cp", 5000).set("enemy_agility", 91);
        return record;
    }

    PackedWorld& world;
    const unsigned seed;
    SeededDice dice;
    QHash<QString, int> dealt;
    int characters = 0;
};

} // namespace combat
