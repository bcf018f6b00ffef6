/*
 * Plays one automatic bout from a kit and a seed and returns a trace of it. spar has
 * sparringRecord fit out the hero, the friend and the rival from the kit and from ids drawn out of
 * the packed tables, then steps the witness until it stops or the turns run out. After each step
 * the fight's turn counter goes into TurnDice, which serves both the fight and chooseForHero.
 * noteTurn writes the actor and the pools into the course. The outfits have dice of their own, so
 * dressing the fighters uses up no roll of the fight.
 */
#include "Combat/rules/world/Sparring.h"

#include "Combat/rules/actions/Items.h"
#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "support/Checkout.h"

namespace combat {
namespace {

constexpr int turnsOfABout = 60;

// Keeps nothing between calls but the turn: a result depends on seed, turn and topic, so asking
// once or ten times in a turn gives the same number.
class TurnDice : public Dice {
public:
    explicit TurnDice(unsigned seed) : seed(seed) {}

    double of(size_t topic) const { return double(qHashMulti(seed, turn, topic, seed) % 9973) / 9973; }
    double random() override { return of(0); }
    // The upper bound is the topic. of stays below 1, so high can be reached but not passed: for 1
    // to 10 and 0.37 it is 1 + int(3.7) = 4.
    int randomInt(int low, int high) override { return low + int(of(high) * (high - low + 1)); }

    int turn = 0;

private:
    unsigned seed;
};

// So many ids of a table, of those that fit.
class Shelf {
public:
    Shelf(const QString& file, const std::function<bool(const Value&)>& fits)
    {
        for (const Value& record : packedRecords(file))
            if (fits(record))
                ids << record["id"].toString();
    }

    QStringList draw(Dice& dice, int count) const
    {
        QStringList drawn;
        while (drawn.size() < count)
            drawn << ids[dice.indexIn(ids.size())];
        return drawn;
    }

private:
    QStringList ids;
};

Value sparringRecord(const Kit& kit, int level, Dice& dice)
{
    // The everyday ones: a revival or a counter must come from the kit.
    static const Shelf skills(
        "skills", [](const Value& skill) { return skill["type"].toInt() <= Genjutsu && skill["level"].toInt() <= 40; });
    static const Shelf weapons("weapon-effect", [](const Value&) { return true; });
    // Ids a and b become a:10,b:10. Without ids the text must be empty, as the ending alone would
    // leave a lone :10.
    const auto mastered = [](const QStringList& ids) { return ids.isEmpty() ? QString() : ids.join(":10,") + ":10"; };
    // Drawn even if the kit brings a weapon, just as eight skills are drawn below however many it
    // has: the next fighter's draws then don't depend on the kit.
    const QString anyWeapon = weapons.draw(dice, 1).front();
    // The kit's skills stand first, so three of them leave room for five drawn ones. Repeats go
    // after the cut, so fewer than eight may remain.
    QStringList equipped = (kit.skills + skills.draw(dice, 8)).mid(0, 8);
    equipped.removeDuplicates();

    Value record = Value::record({
        {"character_data",
         Value::record({{"character_level", level}, {"character_rank", 9}, {"character_class", kit.classSkill}})},
        {"character_sets", Value::record({{"weapon", kit.weapon.isEmpty() ? anyWeapon : kit.weapon},
                                          {"back_item", kit.back},
                                          {"accessory", kit.accessory},
                                          {"skills", equipped.join(',')},
                                          {"senjutsu_skills", kit.sageSkills.join(',')}})},
        {"character_points", parsed("{'atrrib_wind': 20, 'atrrib_lightning': 20, 'atrrib_earth': 20}")},
        {"character_inventory", Value::record({{"char_talent_skills", mastered(kit.talents)},
                                               {"char_senjutsu_skills", mastered(kit.sageSkills)}})},
    });
    if (!kit.pet.isEmpty())
        record.set("pet_data",
                   parsed("{'pet_id': 1, 'pet_level': 80, 'pet_skills': '1,1,1,1,1,1'}").set("pet_swf", kit.pet));
    return record;
}

void addRival(Witness& witness, const Kit& kit, Dice& dice)
{
    if (kit.foesAttack.isRecord()) {
        Value foe = parsed("{'enemy_level': 80, 'enemy_hp': 4000, 'enemy_cp': 4000, 'enemy_agility': 110, 'attacks': "
                           "[{'dmg': 1, 'cooldown': 0, 'effects': [], 'anims': {'hit': [1]}}]}");
        foe["attacks"].push(kit.foesAttack);
        witness.fight.addEnemy(Team::Enemy, "ene_1", foe);
    } else {
        // It has what some talents answer: a drain, and a stun for whoever drains it.
        witness.addCharacter(Team::Enemy, "char_3",
                             sparringRecord({.talents = {"skill_1007", "skill_1008"}}, 80, dice));
    }
}

// Whatever it lacks the means for, it leaves for the weapon.
void chooseForHero(CharacterModel& hero, const Kit& kit, const TurnDice& dice)
{
    ActionsManager& actions = hero.actions_manager;
    // The index is fixed for the turn and lies below count, but the list may be shorter or hold
    // null in that slot, hence both tests. On false the caller tries the next thing.
    const auto anyOf = [&](const Skills& skills, auto use, size_t count) {
        const int index = int(dice.of(1) * double(count));
        return index < std::ssize(skills) && skills[index] && (actions.*use)(index, Trigger::Click, false);
    };
    const Skills &talents = actions.character_talent_skills_mc, &sageSkills = actions.character_senjutsu_skills_mc;
    // One number picks the branch: under 0.1 the class skill is tried, between 0.35 and 0.5 the
    // kit's item, up to 0.75 one of eight skills, then the weapon, and over 0.92 the charge. Below
    // 0.5, if nothing worked, it falls through to the eight skills and the weapon.
    const double mood = dice.of(2);
    if (mood < 0.5) {
        if (mood > 0.35 && kit.item.isList() && !actions.isGreyedOut()) {
            applyItemEffects(hero, kit.item);
            return hero.fight.startRun();
        }
        if (!kit.sageSkills.isEmpty() && actions.canUseSageMode())
            return actions.useSageMode();
        if ((mood < 0.1 && actions.onUseClassSkill(Trigger::Click)) ||
            anyOf(talents, &ActionsManager::useTalentSkill, talents.size()) ||
            anyOf(sageSkills, &ActionsManager::useSenjutsuSkill, sageSkills.size()) ||
            anyOf(actions.character_skills_mc, &ActionsManager::onUseSkill, kit.skills.size()))
            return;
    }
    if (actions.isGreyedOut())
        actions.onDodgeTurn(Trigger::Plain);
    else if (mood > 0.92)
        actions.onChargeUsed(Trigger::Plain);
    else if (mood > 0.75 || !anyOf(actions.character_skills_mc, &ActionsManager::onUseSkill, 8))
        actions.onWeaponAttack(Trigger::Plain);
}

void noteTurn(Bout& bout, Fight& fight)
{
    const Place actor = fight.agility_bar_manager.ambush;
    bout.course.insert(bout.course.end(), {int(actor.team), actor.slot, actor.isPet});
    for (const Team team : {Team::Player, Team::Enemy})
        for (const Fighter* fighter : fight.team(team)) {
            const HealthManager& pools = fighter->health_manager;
            bout.course.insert(bout.course.end(), {pools.current_hp, pools.current_cp, pools.current_sp});
        }
}

} // namespace

// The name comes without folder and ending: skills stands for server/game_data/skills.bin, which
// is inflated before it is read as JSON.
Value packedRecords(const QString& file)
{
    return *json::read(*bytes::inflate(*files::read(inContent("server/game_data/" + file + ".bin"))));
}

Bout spar(const Tables& tables, const Kit& kit, unsigned seed)
{
    SeededDice outfitter(seed);
    TurnDice dice(seed);
    Witness witness({}, tables, dice);
    Fight& fight = witness.fight;
    witness.addCharacter(Team::Player, "char_1", sparringRecord(kit, 80, outfitter));
    if (kit.npc.isEmpty())
        witness.addCharacter(Team::Player, "char_2", sparringRecord({}, 15, outfitter));
    else
        fight.addNpc(kit.npc);
    addRival(witness, kit, outfitter);
    witness.choose = [&](CharacterModel& hero) { chooseForHero(hero, kit, dice); };

    Bout bout;
    witness.start();
    while (dice.turn < turnsOfABout && witness.step())
        if (std::exchange(dice.turn, fight.agility_bar_manager.turns) != dice.turn)
            noteTurn(bout, fight);
    // Adds the pools as the last step left them, even if no new turn began.
    noteTurn(bout, fight);
    bout.shown = witness.skillsPlayed;
    for (const auto& [place, text] : witness.texts)
        bout.shown << text;
    return bout;
}

} // namespace combat
