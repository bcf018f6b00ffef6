// Whatever a price, a recipe, a draw, a start or an exchange asks for can be earned.
#include "platform/io/Files.h"
#include "server/World.h"
#include "support/Checkout.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace earningTest {
namespace {

using Ids = QSet<QString>;

// Where the server hands something out again and again, and what one must have for it. A "*" is every entry. What
// comes once (a new character's bag, a first letter, a code, a milestone) isn't here: it runs out.
const struct {
    // A path into the fixture's data, its steps parted by slashes. One under which no id is found
    // fails the test, so a renamed rule can't quietly drop out.
    const char* gives;
    // Null stands for nothing needed: it becomes an empty set, and that source is open from the
    // start.
    const char* takes = nullptr;
} sources[]{
    {"missions/*/rewards/materials"},
    {"screens/shop"},
    {"screens/scratch/rewards"},
    {"screens/divinetree/trees/*/rewards"},
    {"screens/crew/minigame_rewards"},
    {"screens/monster_hunter/rewards"},
    {"screens/eudemon/bosses/*/rewards"},
    {"arena/pay/rewards"},
    {"auction/rafts/*/lots"},
    {"clan-war/consolation"},
    {"crew-war/phaseRewards"},
    {"daily/attendance/*/item"},
    {"deals/standing/*/items"},
    {"deals/rotating/*/items"},
    {"friends/challenge/rewards"},
    {"friends/shop/*/item", "friends/challenge/rewards"},
    {"grade-s/wheel/*/prize"},
    {"hunts/house/badge"},
    {"hunts/house/rewards", "hunts/house/badge"},
    {"hunts/dragons/wares"},
    {"kage/kages/*/gives"},
    {"roulette/prizes/*/prize"},
    {"shops/food"},
    {"slime-game/ranks/*/rewards"},
    {"supplies/items"},
    {"tickets/exchanges/*/code", "tickets/ticket"},
};

// These name things without asking for them.
const QStringList catalogues{"start", "villagers", "showcase", "costumes", "encyclopedia"};

// Of every text and key below the value: "material_01:3" is material_01, "tokens_5" is tokens.
Ids idsIn(const Value& value)
{
    // The whole text has to match, and the amount stays outside the captured group. Skills, for
    // example, don't match and yield an empty capture.
    static const QRegularExpression thing(
        R"(^((?:material|essential|item|wpn|back|accessory)_\d+|gold|tokens|tp|ss|prestige|merit|pvp_points)(?:[:_]\d+)?$)");
    Ids ids;
    if (value.isText())
        ids << thing.match(value.toString()).captured(1);
    for (const Value& entry : value)
        ids += idsIn(entry);
    // A key counts as an id only if it has an underscore: "material_01" does, while a field merely
    // called "gold" says nothing about gold being given or asked for.
    for (const auto& [key, field] : value.fields())
        ids += key.contains(u'_') ? idsIn(key) + idsIn(field) : idsIn(field);
    // Texts that didn't match left an empty id behind.
    ids.remove({});
    return ids;
}

// Tells which ids count as asked for by their mere mention. Currencies are added by hand in the
// test, and gear isn't demanded unless some way takes it.
bool isSpent(const QString& id)
{
    return id.startsWith("material_") || id.startsWith("essential_");
}

Value below(const Value& value, const QStringList& path)
{
    if (path.isEmpty())
        return value;
    if (path[0] != "*")
        return below(value[path[0]], path.mid(1));
    Value all = Value::list();
    for (const Value& entry : value)
        all.push(below(entry, path.mid(1)));
    for (const auto& [key, field] : value.fields())
        all.push(below(field, path.mid(1)));
    return all;
}

class Economy : public testing::Test {
protected:
    // Whoever has all of takes can get all of gives. Amounts play no part: the question is whether
    // a thing can be had, not how soon.
    struct Way {
        Ids gives, takes;
    };

    Economy()
    {
        server::World world(inContent("server"));
        for (const QFileInfo& file : QDir(inCheckout("world/rules")).entryInfoList({"*.json"}))
            all.set(file.baseName(), world.rules(file.baseName()));
        for (const auto& [key, record] : world.table("gamedata").fields())
            screens.set(key, record["data"]);
        Value offered = Value::list();
        // Missions of a grade that the rules don't list are left out, so their rewards don't count
        // as a source.
        for (const auto& [id, mission] : world.table("mission").fields())
            if (all["missions"]["grades"].has(mission["grade"].toString()))
                offered.push(mission);
        // This replaces the rules called "missions" with the missions themselves, so it must come
        // after the loop that reads the grades from those rules.
        all.set("screens", screens).set("missions", offered);
    }

    Ids at(const QString& path) const
    {
        const Ids ids = idsIn(below(all, path.split(u'/')));
        EXPECT_FALSE(ids.isEmpty()) << path.toStdString();
        return ids;
    }

    void addPlainSources()
    {
        for (const auto& [gives, takes] : sources)
            ways.push_back({at(gives), takes ? at(takes) : Ids()});
        for (const auto& [key, event] : all["seasons"]["events"].fields()) {
            const QString bosses = "screens/" + event["record"].toString() + "/bosses/";
            // A record holds either a list of bosses or a single one, and the path needs a "*"
            // only for the list.
            const bool areSeveral = screens[event["record"].toString()]["bosses"].isList();
            ways.push_back({at(bosses + (areSeveral ? "*/rewards" : "rewards"))});
        }
        for (const Value& dragon : screens["dragon_hunt"]["bosses"])
            ways.push_back({idsIn(dragon["rewards"]), idsIn(dragon["requirement"])});
    }

    void addBoxes()
    {
        for (const auto& [box, contents] : all["gifts"].fields())
            ways.push_back({idsIn(contents), {box}});
        for (const auto& [box, range] : all["tickets"]["jewels"].fields())
            for (int number = range[0].toInt(); number <= range[1].toInt(); ++number)
                ways.push_back({{"material_" + QString::number(number)}, {box}});
    }

    // Tokens may buy a draw too, but a coin that only its own draw gives has no source.
    void addDraws()
    {
        for (const auto& [key, stall] : all["draws"]["stalls"].fields()) {
            // The prize lists are looked for in the record's "gacha", then in the record itself,
            // then in the stall's rules.
            const Value record = screens[stall["record"].toString()],
                        prizes = record["gacha"].orElse(record).orElse(stall);
            ways.push_back({idsIn({prizes["top"], prizes["mid"], prizes["common"]}), idsIn(stall["coin"])});
        }
    }

    void addRecipes()
    {
        for (const auto& [list, recipes] : all["forge"].fields())
            for (const Value& recipe : recipes) {
                Ids parts = idsIn({recipe["from"], recipe["requirements"]["materials"]});
                // These materials are named by their place in the list: three entries stand for
                // material_01 to material_03, whatever the entries say.
                for (int number = 1; number <= recipe["materials"].size(); ++number)
                    parts << QString("material_0%1").arg(number);
                ways.push_back({idsIn(recipe["item"]), parts});
            }
    }

    // Goes through the ways until a whole round adds nothing, so their order doesn't matter and a
    // box from a mission opens the way to its contents. Two things that can only be had for each
    // other stay out.
    Ids earned() const
    {
        Ids ids;
        // Starting from -1 lets the first round run although nothing has been earned yet.
        for (qsizetype before = -1; std::exchange(before, ids.size()) < ids.size();)
            for (const Way& way : ways)
                if (ids.contains(way.takes))
                    ids += way.gives;
        return ids;
    }

    // A material or an essential counts as asked for wherever it is named, so a new price needs no entry here.
    void askForWhatIsNamed(const Value& files)
    {
        for (const auto& [name, file] : files.fields())
            if (!catalogues.contains(name) && name != "screens")
                for (const QString& id : idsIn(file))
                    if (isSpent(id))
                        asked[id] = name;
    }

    void askForWhatTheCodeNames()
    {
        // Finds ids at the start of a quoted text, ended by the quote or by a colon before an
        // amount, as in "material_874:3".
        static const QRegularExpression named(R"re("((?:material|essential)_\d\d+)[":])re");
        for (const auto& [path, text] : readCode().toStdMap())
            for (const QRegularExpressionMatch& match : named.globalMatch(text))
                if (!path.endsWith("Screens.cpp")) // the tour makes things up
                    asked[match.captured(1)] = path;
    }

    Value all = Value::record(), screens = Value::record();
    std::vector<Way> ways;
    QMap<QString, QString> asked; // and by whom
};

TEST_F(Economy, EverythingThatIsSpentCanBeEarned)
{
    addPlainSources();
    addBoxes();
    addDraws();
    addRecipes();

    for (const char* currency : {"gold", "tokens", "tp", "ss", "prestige", "merit", "pvp_points"})
        asked[currency] = "the shops";
    // Whatever a way takes must itself be earned, including gear that isSpent() passes over.
    // Otherwise a way that stays shut would go unnoticed.
    for (const Way& way : ways)
        for (const QString& id : way.takes)
            asked[id] = "a recipe, box, draw or hunt";
    askForWhatIsNamed(all);
    askForWhatIsNamed(screens);
    askForWhatTheCodeNames();

    const Ids within = earned();
    QStringList lacking;
    for (const auto& [id, asker] : asked.asKeyValueRange())
        if (!within.contains(id))
            lacking << id + " (" + asker + ")";
    // Comparing one joined text shows everything that is lacking, and who asks for it, in a single
    // failure.
    EXPECT_EQ(lacking.join(", "), "");
}

} // namespace
} // namespace earningTest
