// Enemies, people and pets: their numbers, their attacks, and the sections of their clips.
#include "platform/data/Numbers.h"
#include "worldpack/Deed.h"
#include "worldpack/Shops.h"

namespace worldpack {
namespace {

constexpr int attacksOfAPet = 6;
const QString fighterKeys = "id like name text cry level element picture looks palette size attacks chances";
const QStringList tempers = {"berserker", "guardian", "tactician", "trickster", "healer"};

// Lays the sections of a clip end to end.
class Sections {
public:
    Sections(const Timing& timing, QString creature) : timing(timing), creature(std::move(creature)) {}

    void addPose(const QString& pose)
    {
        // Both ends are inclusive: a first pose of 12 frames covers 0 to 11, and the next section
        // starts at 12.
        add(Value::record(
            {{"label", pose}, {"pose", pose}, {"first", next}, {"last", next + timing.frames(pose, creature) - 1}}));
    }

    Move addAttack(const Entry& attack, const QString& label)
    {
        // The move is timed from next, so its art carries frame numbers within the whole clip.
        // add() then reads "last" from that art to find where the following section starts.
        Move move = timing.move(attack, next, creature);
        add(joined(move.art.set("label", label), attack.pick("main second")));
        return move;
    }

    Value list = Value::list();

private:
    void add(const Value& section)
    {
        list.push(section);
        next = section["last"].toInt() + 1;
    }

    // Held by reference, so the timing must outlive the sections.
    const Timing& timing;
    QString creature;
    int next = 0;
};

// How one kind of fighter differs from the others.
struct Kind {
    // The row of "byLevel" that gives a plain blow's damage.
    const char* damageRow;
    // A key of the receivers in the effect vocabulary, used for buffs whose line names nobody.
    const char* buffsReach;
    // The position for attacks on the fighter's own side and for full-screen ones.
    const char* stayingPut;
    const char* lunging; // where a creature starts a close blow: its pose takes it the rest of the way
};

Value attackRecord(const World& world, const Entry& attack, const Entry& fighter, const Kind& kind, Sections& sections)
{
    // The number is the count of sections so far. With "standby" already in the list, the first
    // attack becomes attack_01, so this must be read before addAttack adds its section.
    const QString label = QString("attack_%1").arg(sections.list.size(), 2, 10, QChar('0'));
    const Move move = sections.addAttack(attack, label);
    const double rank = attack["rank"].toNumber();
    const Deed deed(world, attack, world.scale(fighter.level(), rank), kind.buffsReach);
    const double plain = world.curve.at(kind.damageRow, fighter.level()) * fighter["blows"].orElse(1).toNumber();
    // Rank runs from 0 to 1 and adds up to half: power 0.5 on a plain 40 gives 20 at rank 0 and 30
    // at rank 1. The damage is for one hit, as deed.power is already divided by the hits.
    const double damage = deed.power * plain * (1 + rank / 2);
    // Close moves with any other pose than "attack" use the same position for all kinds.
    const char* close = move.art["pose"] == "attack" ? kind.lunging : "melee_3";
    // Tested before isClose below, so a close move that fills the screen still keeps the fighter
    // in place.
    const bool stays = deed.onSelf || move.anims.has("fullscreen");
    return Value::record({{"name", attack.need("name")},
                          {"description", deed.description.isEmpty() ? "Strikes one." : deed.description},
                          {"animation", label},
                          {"anims", move.anims},
                          {"cooldown", deed.cooldown},
                          {"dmg", hundredths(damage)},
                          {"multi_hit", deed.onAll},
                          {"is_self_skill", deed.onSelf},
                          {"effects", deed.effects},
                          {"posType", stays          ? kind.stayingPut
                                      : move.isClose ? close
                                                     : "range_3"},
                          {"art", joined(attack.pick("picture"), move.art)}});
}

Value fighterRecord(const World& world, const Entry& entry, const std::vector<Entry>& attacks, const Kind& kind)
{
    // Equal means that both are there or neither is.
    if (entry.fields.has("picture") == entry.fields.has("looks"))
        entry.fail("needs either \"picture\" or \"looks\"");
    Sections sections(world.timing, entry["picture"].toString());
    Value record = joined(entry.pick("id level cry"),
                          Value::record({{"name", entry.need("name")}, {"description", entry.need("text")}}));
    // This must stay the one section before the attacks, since their labels count the sections
    // already laid.
    sections.addPose("standby");
    for (const Entry& attack : attacks)
        append(record, "attacks", attackRecord(world, attack, entry, kind, sections));
    for (const char* pose : {"dodge", "hit", "dead"})
        sections.addPose(pose);

    // A chance from the entry is taken as written; one from the curve is rounded to a whole
    // number.
    for (const char* chance : {"dodge", "critical", "purify", "accuracy"})
        record.set(chance, entry["chances"][chance].orElse(roundHalfUp(world.curve.at(chance, entry.level()))));
    record.set("size_x", entry["size"].orElse(1)).set("size_y", entry["size"].orElse(1));
    return record.set("art",
                      joined(entry.pick("picture palette element"), entry["looks"]).set("sections", sections.list));
}

std::vector<Entry> attacksOf(const Entry& entry, const QString& furtherKeys = "")
{
    const std::vector<Entry> attacks = entry.parts("attacks");
    for (const Entry& attack : attacks)
        attack.allow(Deed::keys + QString(" picture") + furtherKeys);
    // The test for an empty list must come first, as front() needs an element. A first attack
    // without a cooldown means that a fighter has something to do on every turn.
    if (attacks.empty() || attacks.front()["cooldown"].toInt() > 0)
        entry.fail("the first attack must always be ready");
    return attacks;
}

// The record is passed by value but stands for the caller's own, so the changes show there. Health
// fills both pools.
void setPools(Value record, double health, int agility)
{
    record.set("hp", roundHalfUp(health)).set("cp", roundHalfUp(health)).set("agility", agility);
}

// An attack's "then" names the one that follows it as soon as that is ready.
void linkCombos(Value record, const std::vector<Entry>& attacks)
{
    // The attacks were appended to the record in this same order, so one index serves both lists.
    // next_skill counts from 0: a "then" that names the third attack stores 2. If two attacks
    // share a name, the first is found.
    for (int index = 0; index < std::ssize(attacks); ++index) {
        const Value name = attacks[index]["then"];
        if (name.isMissing())
            continue;
        const auto next = std::ranges::find_if(attacks, [&](const Entry& other) { return other["name"] == name; });
        if (next == attacks.end())
            attacks[index].fail(QString("there is no attack \"%1\" to follow it").arg(name.toString()));
        record.set("combo_skill", true)["attacks"][index].set("next_skill", next - attacks.begin());
    }
}

// What an enemy that plans needs to know of itself. A heal for the team is also one for its leader.
void makeClever(Value record, const Entry& entry, const std::vector<Entry>& attacks)
{
    record.set("enemy_ai", true).set("ai_exam", true);
    if (entry.fields.has("temper")) {
        if (!tempers.contains(entry.text("temper")))
            entry.fail("the temper is none of " + tempers.join(", "));
        record.set("ai_personality", entry["temper"]);
    }
    if (entry["purges"].toBool())
        record.set("ai_free_purify", true);

    for (int index = 0; index < std::ssize(attacks); ++index) {
        if (attacks[index]["aim"] != "team")
            continue;
        Value attack = record["attacks"][index].set("is_aoe", true);
        // Only the first effect is looked at, so a team attack that heals as its second effect
        // isn't marked as a heal.
        if (attack["effects"][0]["effect"] == "heal")
            attack.set("type", "heal");
    }
}

// What follows the level at which the enemy is fought, as the game reads it: a number for every ten.
Value byTens(const Curve& curve, const QString& row, double times = 1, double (*rounded)(double) = hundredths)
{
    // The list has 11 numbers, for levels 0 to 100, so level 30 is at index 3. A level below the
    // row's first point gets that point's value.
    constexpr int highestLevel = 100;
    Value steps = Value::list();
    for (int level = 0; level <= highestLevel; level += 10)
        steps.push(rounded(times * curve.at(row, level)));
    return steps;
}

// "evenly" is in proportion to the level.
void growWithThePlayer(Value record, const World& world, const Value& how, double healthPerLevel)
{
    record.set("calculation_agility", 5);
    // An enemy with 600 health at level 20 comes here with 30 per level. "evenly" stores that 30
    // as one number; any other value multiplies it by the curve and stores a list, with a second
    // list for the blows.
    if (how == "evenly")
        record.set("calculation", roundHalfUp(healthPerLevel));
    else
        record.set("calculation", byTens(world.curve, "lifeOfTheGrown", healthPerLevel, std::round))
            .set("blows", byTens(world.curve, "blowsOfTheGrown"));
}

// Without "health" an enemy takes its numbers from the mission; one that "grows" takes them from the player's level.
void addEnemy(World& world, const Entry& entry)
{
    entry.allow(fighterKeys + " health blows grows clever temper purges");
    const std::vector<Entry> attacks = attacksOf(entry, " then");
    Value record = fighterRecord(world, entry, attacks, {"enemyDamage", "self", "start", "range_1"});
    // Needs the finished record, as it writes into the attacks that fighterRecord appended.
    linkCombos(record, attacks);
    // The battle shows an enemy's full-screen effects unscaled; a preview does so only if told.
    record.set("anims", Value::record({{"fullscreen", Value::record({{"scale", 1}})}}));
    const int level = entry.level();
    // The entry's "health" is a multiple of the curve's row: 2 with a row value of 300 gives 600.
    // A product of 0 leads to the "blows" list below, unless the enemy grows.
    const double health = entry["health"].toNumber() * world.curve.at("enemyHealth", level);
    setPools(record, health, 11 + level);
    if (entry.fields.has("grows"))
        growWithThePlayer(record, world, entry["grows"], health / level);
    else if (health == 0)
        record.set("blows", byTens(world.curve, "blowsInMissions"));
    if (entry["clever"].toBool())
        makeClever(record, entry, attacks);
    world.add("enemy", entry, record);
}

void offerRecruit(World& world, const Entry& entry, const Value& record)
{
    // The price for the level times a factor for the kind, still unrounded; prices() gets it with
    // the shop.
    const double gold = world.curve.at("price", entry.level()) * world.curve.of("priceOfKind", "npc", entry);
    const QString shop = entry.text("shop");
    const Value price = prices(world, entry, shop, gold);
    Value offer = entry.pick("id name level").set("rank", record["rank"]).set("premium", price["premium"]);
    offer.set("price_gold", price["price_gold"]).set("price_token", price["price_tokens"]);
    // The first group of the screen holds recruits sold for gold, the second those of any other
    // shop.
    append(world.screen("recruit")["npcs"][shop == "gold" ? 0 : 1], "detail", offer);
}

void addPerson(World& world, const Entry& entry)
{
    entry.allow(fighterKeys + " greeting farewell shop premium");
    Value record = fighterRecord(world, entry, attacksOf(entry), {"recruitDamage", "self", "start", "range_1"});
    setPools(record, world.curve.at("recruitHealth", entry.level()), 10 + entry.level());
    // The division drops the remainder, so the ranks are odd numbers in bands of 20 levels: 1 to
    // 20 give 1, 21 to 40 give 3, and from 81 on it stays 9. It is set before offerRecruit, which
    // copies it into the offer.
    joined(record, entry.pick("greeting farewell")).set("rank", 1 + 2 * std::min(4, (entry.level() - 1) / 20));
    world.add("npc", entry, record);
    if (entry.fields.has("shop"))
        offerRecruit(world, entry, record);
}

// A pet that knows fewer than six attacks learns its first ones again, stronger.
std::vector<Entry> sixAttacks(const Entry& entry)
{
    std::vector<Entry> attacks = attacksOf(entry);
    // attacksOf has made sure of at least one attack, and each pass adds one, so the index stays
    // inside the list. With four attacks, the first two are repeated.
    for (size_t again = 0; attacks.size() < attacksOfAPet; ++again) {
        // The fields are copied so that the new name and rank don't change the attack already
        // learnt.
        Entry stronger{attacks[again].place, attacks[again].fields.copy()};
        // "rank" isn't among the keys that an attack may write, so it comes from here. Rank 1
        // picks the upper end of ranges such as "5..20" and raises the damage by half in
        // attackRecord.
        stronger.fields.set("name", stronger.text("name") + rankSuffix(2)).set("rank", 1);
        attacks.push_back(stronger);
    }
    return attacks;
}

void addPet(World& world, const Entry& entry)
{
    entry.allow(fighterKeys + " shop premium legendary");
    Value record = fighterRecord(world, entry, sixAttacks(entry), {"petDamage", "master", "startpos", "melee_2"});
    int lesson = 0;
    // The six attacks open at levels 1, 5, 10, 15, 20 and 25; max() lifts the first from 0.
    for (Value attack : record["attacks"])
        attack.set("level", std::max(1, 5 * lesson++));

    const bool legendary = entry["legendary"].toBool();
    // A pet without "shop" is sold for gold, whereas a person without one isn't offered at all.
    const QString shop = entry["shop"].orElse("gold").toString();
    const double gold = world.curve.at("price", entry.level()) * world.curve.of("priceOfKind", "pet", entry);
    const Value price = prices(world, entry, shop, gold);
    // The emblem price goes on the record whatever the shop, and so does the cost of combining,
    // which is the rounded gold price.
    record.set("emblem", price["premium"])
        .set("rank", legendary ? 2 : 1)
        .set("combine", !legendary)
        .set("combine_gold", priceTag(gold));
    world.add("pet", entry, record);

    append(world.screen("encyclopedia"), "pets", entry.id());
    // The tag joins currency and amount, such as "gold_1200". For a pet with shop "none" it is
    // built but not used.
    const QString tag =
        shop == "gold" ? "gold_" + price["price_gold"].toString() : "token_" + price["price_tokens"].toString();
    if (shop != "none")
        append(world.screen(legendary ? "tailed_beast" : "pet_shop"), "pets", entry.pick("id").set("price", tag));
    else if (legendary)
        append(world.screen("tailed_beast"), "pets", entry.pick("id")); // on show, but not for sale
}

} // namespace

// Fills the enemy, npc and pet tables from their sources. People and pets also add to screens as
// they go, so their order in the source is the order on those screens.
void addFighters(World& world)
{
    for (const Entry& entry : world.source.records("enemies"))
        addEnemy(world, entry);
    for (const Entry& entry : world.source.records("people.json"))
        addPerson(world, entry);
    for (const Entry& entry : world.source.records("pets.json"))
        addPet(world, entry);
}

} // namespace worldpack
