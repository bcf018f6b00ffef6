// What the player buys and learns.
#include "Storage/GameData.h"
#include "Storage/Library.h"
#include "Storage/Lists.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLibrary.h"
#include "life/Life.h"

namespace life {
namespace {

// By their numbers, from 1.
constexpr struct {
    // Both names are needed, because they differ for more than the capital: the academy's thunder
    // is Lightning among the points.
    const char* subject; // at the academy
    const char* points;
} elements[]{{"wind", "Wind"}, {"fire", "Fire"}, {"thunder", "Lightning"}, {"earth", "Earth"}, {"water", "Water"}};

Value factsOf(const QString& id)
{
    return id.startsWith("skill_") ? SkillLibrary.getSkillInfo(id) : Library.getItemInfo(id);
}

Value fact(const QString& id, const char* name)
{
    // Skills and items keep the same facts under different prefixes: "damage" is read as
    // skill_damage or item_damage, depending on the id.
    return factsOf(id)[(id.startsWith("skill_") ? "skill_" : "item_") + QString(name)];
}

double damageOf(const QString& id)
{
    return fact(id, "damage").toNumber();
}

// Of what is sold for gold and can be used at once, the one of the highest level; or nothing.
QString bestOf(const QStringList& wares, const std::function<bool(const QString& id)>& isWanted)
{
    QString best;
    for (const QString& id : wares) {
        const qint64 price = fact(id, "price_gold").toInt64();
        const int level = fact(id, "level").toInt();
        // A price of 0 means that it is not sold for gold. Between two of the same level the
        // earlier stays, since a later one must be strictly higher.
        if (price > 0 && price <= Character.gold() && level <= Character.level() &&
            (best.isEmpty() || level > fact(best, "level").toInt()) && isWanted(id))
            best = id;
    }
    return best;
}

QString nameOf(const QString& id)
{
    return fact(id, "name").toString();
}

} // namespace

// Half of them make the character last, the other half strike.
bool Life::spendFreePoints()
{
    constexpr int worthATrip = 5;
    // Fewer than five points are left to gather, so that the player does not make the trip for
    // each one.
    if (Character.atrrib_free < worthATrip)
        return false;
    const int own = Character.character_element_1.toInt();
    // At level 30, points go to Earth until it has 15, and after that to the character's first
    // element. That is numbered from 1, hence the - 1.
    spendPoints(Character.atrrib_earth < Character.level() / 2 ? "Earth" : elements[own - 1].points);
    done("Thought about life, and spent the free points.");
    return true;
}

// One that is a fifth stronger.
bool Life::renewWeapon()
{
    const double own = damageOf(Character.character_weapon);
    // A weapon of damage 50 is replaced by one of at least 60. If there is none, bestOf returns an
    // empty id and get answers false.
    return get(bestOf(GameData.get("shop")["normal"]["weapons"].toStringList(),
                      [=](const QString& id) { return damageOf(id) >= 1.2 * own; }));
}

// The rest, every fifteen levels.
bool Life::renewGear()
{
    const std::pair<const char*, QString> shelves[]{{"sets", Character.character_set},
                                                    {"backs", Character.character_back_item},
                                                    {"accs", Character.character_accessory}};
    // Stops at the first piece that is bought, so one call buys one at most. The other shelves get
    // their turn when the aims are next tried.
    return std::ranges::any_of(shelves, [this](const auto& shelf) {
        const int level = fact(shelf.second, "level").toInt();
        // With a set of level 20, the next must be of level 35 or more.
        return get(bestOf(Character.fillRewards(GameData.get("shop")["normal"][shelf.first].toStringList()),
                          [=](const QString& id) { return fact(id, "level").toInt() >= level + 15; }));
    });
}

bool Life::get(const QString& item)
{
    // This lets the callers hand over whatever bestOf found, and pass the answer on as their own.
    if (item.isEmpty())
        return false;
    // The price in the diary is the difference in gold, so it tells what was really paid.
    const qint64 gold = Character.gold();
    buy(item);
    wear(item);
    done(QString("Bought %1 for %2 gold.").arg(nameOf(item)).arg(gold - Character.gold()));
    // Defeats with the old gear no longer count against a mission.
    lately.clear();
    return true;
}

// One that hits harder than the weapon, and than the weakest in use. It may be of an element that there is still room
// for.
bool Life::learnSkill()
{
    constexpr int places = 8;
    const Value academy = GameData.get("academy");
    const QStringList own{Character.character_element_1, Character.character_element_2, Character.character_element_3};
    // "0" stands for an element not yet chosen. The third place counts for premium characters
    // only.
    const bool hasRoom = own.mid(0, Character.isPremium() ? 3 : 2).contains("0");
    QStringList taught = academy["taijutsu"].toStringList();
    for (int number = 1; const auto& element : elements) {
        // With room left, every element's skills are considered. Otherwise only those of the
        // character's own are.
        if (hasRoom || own.contains(QString::number(number)))
            taught += academy[element.subject].toStringList();
        ++number;
    }

    QStringList skills = lists::split(Character.character_skill_set);
    // While a place is free nothing has to be replaced, so the weapon alone sets the mark. With
    // eight in use, the weakest at 40 and a weapon of 55, a new skill must do more than 55.
    const double weakest = skills.size() < places ? 0 : damageOf(std::ranges::min(skills, {}, damageOf));
    const double leastDamage = std::max(weakest, damageOf(Character.character_weapon));
    const QString skill =
        bestOf(taught, [&](const QString& id) { return !Character.hasSkill(id) && damageOf(id) > leastDamage; });
    if (skill.isEmpty())
        return false;
    learn(skill);
    done("Learned " + nameOf(skill) + ".");

    // Now from all the skills that the character knows, the new one included, and not just from
    // those in use. Any that are weaker than the weapon or above the character's level drop out,
    // and the eight strongest of the rest are taken along.
    skills = lists::split(Character.character_skills);
    skills.removeIf([](const QString& id) {
        return damageOf(id) < damageOf(Character.character_weapon) || fact(id, "level").toInt() > Character.level();
    });
    std::ranges::stable_sort(skills, std::greater(), damageOf);
    useSkills(skills.mid(0, places));
    compareNotes("Arranged the skills.");
    lately.clear();
    return true;
}

// The best that takes no more than half of the gold. One is enough.
bool Life::findPet()
{
    if (Character.pet_count > 0 || Character.rank() < 3)
        return false;
    QString best;
    for (const Value& offer : GameData.get("pet_shop")["pets"])
        if (const QString price = offer["price"].toString();
            price.startsWith("gold_") && 2 * price.section('_', 1).toInt() < Character.gold())
            best = offer["id"].toString();
    if (best.isEmpty())
        return false;
    buyPet(best);
    done("Was followed home by a " + PetInfo.getPetStats(best)["pet_name"].toString() + ", after paying for it.");
    return true;
}

bool Life::findTalent()
{
    constexpr int levelForSecrets = 50;
    if (Character.rank() < 5)
        return false;
    const bool isFirst = Character.character_talent_1.isEmpty();
    // The second place is open from the start, the third from rank 7.
    const bool hasPlace =
        Character.character_talent_2.isEmpty() || (Character.character_talent_3.isEmpty() && Character.rank() >= 7);
    // The first talent needs only the rank. The secret ones also need a free place and level 50.
    if (!isFirst && (!hasPlace || Character.level() < levelForSecrets))
        return false;
    for (const Value& offer : GameData.get("talent_shop")[isFirst ? "extreme" : "secret"]) {
        const QString id = offer["id"].toString();
        const Value talent = GameData.get("talent_info")[id];
        // A secret talent already in the second place is still on offer when the third is to be
        // filled, so it is skipped. The first that can be paid is taken.
        if (id == Character.character_talent_2 || talent["price_gold"].toInt64() > Character.gold() ||
            talent["price_token"].toInt() > Character.account_tokens)
            continue;
        discoverTalent(id);
        done("Found a talent: " + talent["talent_name"].toString() + ".");
        return true;
    }
    return false;
}

bool Life::growTalents()
{
    constexpr int worthATrip = 200;
    if (Character.character_talent_1.isEmpty() || Character.tp() < worthTraining)
        return false;
    trainTalents();
    done("Trained the talents.");
    // What is left over was not enough for anything, so the next visit waits for 200 more: with 30
    // left, until 230. Without this mark the aim would find something to do every time, and the
    // missions after it would never get their turn.
    worthTraining = Character.tp() + worthATrip;
    lately.clear();
    return true;
}

// The two best of those who can be paid.
void Life::findHelp()
{
    // The offers are gone through again for the second helper, because the first has cost gold and
    // is now among the recruits. As the last offer that fits is kept, the list's order decides who
    // is best.
    for (int helpers = 0; helpers < 2; ++helpers) {
        Value best;
        for (const Value& offer : GameData.get("recruit")["npcs"][0]["detail"])
            if (offer["level"].toInt() <= Character.level() && offer["price_gold"].toInt64() <= Character.gold() &&
                !Character.character_recruit_ids.contains(offer["id"].toString()))
                best = offer;
        // With nobody left to pay, the player goes on with one helper or none.
        if (best.isNone())
            return;
        hire(best["id"].toString());
        done("Hired " + best["name"].toString() + ".");
    }
}

} // namespace life
