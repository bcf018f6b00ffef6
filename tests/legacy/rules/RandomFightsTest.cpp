// QUILLMOOR_FIGHTS=5000 plays that many in place of the short stretch.
#include "legacy/rules/RandomFights.h"
#include "legacy/client/battle/HitPlayback.h"
#include "legacy/client/battle/rules/BattleProcessor.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/objects/Npc.h"
#include "legacy/client/shell/Party.h"
#include "legacy/utils/Out.h"

namespace {

using namespace legacy;
using Key = DBCharacterData;

constexpr int fightShares = 4; // each is a test of its own, so that they run side by side
struct LegacyRandomFights : FighterTest, testing::WithParamInterface<int> {
    LegacyRandomFights()
    {
        // The chances and bonuses that the rules read are set by hand here, before any fight is
        // made.
        CoreData& core = context.the<CoreData>();
        core.BASE_CRITICAL_CHANCE = core.BASE_DODGE_CHANCE = 0.05;
        core.BASE_CRITICAL_MULTIPLIER = 1.5;
        core.SKILL_TYPE_BONUS = 100;
    }
    class Fight;
};

// The player with a pet, a friend and a helper against two rivals and a beast.
class LegacyRandomFights::Fight : Member {
public:
    // luck is declared before dealer and so is ready first. The dealer needs it at once, and
    // empties the game's tables before the body below fills them.
    Fight(LegacyRandomFights& test, unsigned seed)
        : Member(test.context), luck(seed), dealer(the<GameTables>(), luck, seed)
    {
        // One menagerie serves the enemies, the helpers and the pet. All its creatures draw from
        // the luck of this fight.
        const auto menagerie = std::make_shared<Menagerie>(luck, dealer);
        the<EnemyRegistry>().addEnemySwf("beasts", menagerie);
        the<NpcRegistry>().addNpcSwf("beasts", menagerie);
        // swfName has to be the name registered above, and clsName one that Menagerie::create()
        // knows.
        const Value beast = Value::record({{"swfName", "beasts"}, {"clsName", "Wild"}});

        // The ids are counted in the fixture, not here, so they go on rising through all the
        // fights of one test and no two characters share one.
        const auto character = [&] {
            const auto one = std::make_shared<AICharacter>(context, dealer.character(++test.lastId));
            one->setActionBase(std::make_shared<Actor>());
            return one;
        };
        the<Party>().setMainChar(dealer.character(++test.lastId));
        // Only after setMainChar(), since this is the character that the party has made of the
        // record.
        player = the<Party>().getMainChar();
        player->setActionBase(std::make_shared<Actor>());
        player->initPet(dealer.character(++test.lastId), "beasts", "Tame");
        // Gives the pet the movie that "Tame" comes from, so that nothing has to be loaded.
        player->pet()->setLoadedSwf(menagerie);

        battle.type = Battle::TYPE_LOCAL;
        // The battle belongs to the context and still holds the fighters of the fight before.
        battle.enemyArr = battle.partyArr = battle.petArr = battle.characterArr = {};
        for (const FighterPtr& enemy : {FighterPtr(character()), FighterPtr(character())})
            battle.addEnemy(enemy);
        battle.addEnemy(std::make_shared<Enemy>(context, beast));
        const auto friendly = character();
        friendly->friendly = true;
        battle.addParty(friendly);
        battle.addParty(std::make_shared<Npc>(context, beast));
        battle.addPet(player->pet());

        // The clips of the last fight go too, before each fighter gets one named after its id.
        test.screen.removeChildren();
        test.screen.add(Clip::container("petStatus"));
        // Has to wait until everybody has joined, as it goes by the battle's own lists.
        for (const FighterPtr& fighter : battle.everyone()) {
            fighter->setCharMc(test.place("partyMc_" + QString::number(fighter->getCharacterId())));
            fighter->SetBloodlinePassiveSkill();
            fighter->SetSenjutsuPassiveSkill();
            fighter->restoreOriginalStatus();
            // Everyone starts with full SP, so that skills which cost it can be used from the
            // first round.
            fighter->updateSP(int(fighter->maxSP()));
        }
        // The rules are shared between fights like the battle, so they start afresh, and only once
        // all the fighters are in place.
        rules.destroyInstance();
        rules.init();
    }

    void play()
    {
        // A fight that isn't decided by then just ends; that is no failure.
        constexpr int patience = 40; // rounds
        // A copy taken beforehand, to hold against the tables once the fight is done.
        const Value before = gameData().copy();
        for (int round = 0; round < patience; ++round)
            for (const FighterPtr& fighter : battle.everyone()) {
                // Leaves only this round. The rounds that remain end here as well, since nobody
                // acts any more.
                if (isOver())
                    break;
                // Who fell earlier in the same round loses the turn.
                if (!fighter->isDead)
                    takeTurn(fighter);
            }
        EXPECT_TRUE(gameData() == before) << "a fight has written into the game's own records";
        // Anything logged during the fight fails it.
        EXPECT_THAT(Out::logger, testing::IsEmpty());
    }

private:
    bool isOver() const
    {
        const auto isBeaten = [](const FighterPtr& fighter) { return fighter->isDead; };
        // The player's death ends the fight at once, whoever else still stands. On the other side,
        // all have to fall.
        return player->isDead || std::ranges::all_of(battle.enemyArr, isBeaten);
    }
    Value gameData() const
    {
        // ITEM_DATA is left out on purpose: dealer.item() adds to it while the fight goes on.
        const GameTables& tables = the<GameTables>();
        return Value::list({tables.SKILL_DATA, tables.WEAPON_DATA, tables.BACK_ITEM_DATA, tables.ACCESSORY_DATA,
                            tables.BLOODLINE_SKILL_DATA, tables.SENJUTSU_SKILL_DATA});
    }

    // As the battle client and the screen have it.
    void takeTurn(const FighterPtr& fighter)
    {
        // Before aim(), which compares everyone's side with the attacker's.
        battle.attacker = fighter;
        aim();
        const bool isPet = fighter->type == CharacterBase::TYPE_PET;
        // A failed assertion leaves only this turn; play() goes on, and the loop over the seeds
        // then stops at the failure.
        ASSERT_TRUE(rules.characterTurn(isPet ? "pet" : "player", unsigned(fighter->getCharacterId())));
        fighter->nextRound(rules.nextRound());
        // What happens at the start of a round can kill, and isDead is only brought up to date
        // here, just before it is asked for.
        inspect();
        // Reads the flag and clears it in one step, so that a skipped turn doesn't skip the next
        // fighter's too.
        if (std::exchange(rules.skipBattleTurn, false) || fighter->isDead)
            return;

        // A forced action takes the place of the fighter's own. Only when there is none, or when
        // it says debuffOverride, does the fighter act by its own command.
        const Value forced = rules.setupAction();
        if (forced.isNone() || forced["debuffOverride"].toBool()) {
            rules.setDefenderById(battle.defender->getCharacterId());
            // The player needs a command before its action is read; the others find their own.
            if (fighter == player)
                choose();
            rules.processCommand(fighter->getBattleAction());
        }
        show();
        constexpr int mostAnswers = 50; // each costs CP
        // As long as the rules announce another turn, it is shown like the first. The fiftieth is
        // still allowed; one more fails, so answers that never end can't hang the test.
        for (int answers = 0; rules.checkExtraTurn(); ++answers) {
            ASSERT_LT(answers, mostAnswers);
            show();
        }
    }

    // At an opponent, as a rule.
    void aim()
    {
        std::vector<FighterPtr> candidates = battle.everyone();
        const bool helps = luck.comes(15);
        // Drops the dead, and whoever is on the wrong side: the attacker's own side as a rule, the
        // opponents when it helps.
        std::erase_if(candidates, [&](const FighterPtr& one) {
            return one->isDead || (one->side == battle.attacker->side) != helps;
        });
        // Never empty: the fight isn't over, so some opponent lives, and a helping attacker can at
        // least choose itself.
        battle.defender = luck.oneOf(candidates);
        battle.holdTargetIsMember = luck.comes(50) ? player : nullptr;
    }

    // What can't be done becomes a pass.
    void choose()
    {
        const auto tryOne = [this] {
            // Nine numbers for eight ways: 7 and 8 both go to an ordinary skill, which is
            // therefore twice as likely.
            switch (luck.from(0, 8)) {
            case 0: return player->setPlayerCommand("charge");
            case 1: return player->setPlayerCommand("item", dealer.item());
            case 2: return player->setPlayerCommand("class_skill", luck.oneOf(skills()));
            case 3: return player->setPlayerCommand("dodge");
            case 4: return player->setPlayerCommand("weapon_attack");
            case 5: return useLearned("bloodline", the<GameTables>().BLOODLINE_SKILL_DATA, Key::BLOODLINE_SKILL);
            case 6: return useLearned("senjutsu", the<GameTables>().SENJUTSU_SKILL_DATA, Key::SENJUTSU_SKILL);
            default: return player->setPlayerCommand("skill", luck.from(0, player->getSkillListArr().size() - 1));
            }
        };
        if (!tryOne())
            player->setPlayerCommand("pass");
    }
    std::vector<Value> skills() const
    {
        // Kept in a variable so that both ends of the range belong to the same list.
        const Value equipped = player->getSkillListArr();
        return {equipped.begin(), equipped.end()};
    }
    bool useLearned(const QString& kind, const Value& table, const char* field)
    {
        const Value learned = player->getData(field);
        const int place = luck.from(0, learned.size() - 1);
        // The learned record holds a number such as 1011; with the kind before it, it becomes the
        // id under which the dealer entered the skill. The first level is the only one there is.
        const Value skill = table[kind + "_skill" + learned[place]["skill_id"].toString()], level = skill["effect"][0];
        // The costs and the damage are lifted out of the level, while the whole level goes along
        // as the effect.
        return player->setPlayerCommand(kind, place,
                                        Value::record({{"id", skill["skill_id"]},
                                                       {"type", skill["type"]},
                                                       {"cooldown", skill["cooldown"]},
                                                       {"cp", level["skill_cp"]},
                                                       {"sp", level["skill_sp"]},
                                                       {"damage", level["skill_damage"]},
                                                       {"effect", level}}));
    }

    void show()
    {
        // Asked anew each time, because in an extra turn somebody else may be striking.
        battle.attacker = rules.getAttacker();
        battle.defender = rules.getDefender();
        the<HitPlayback>().attackHit_CB();
        const Value action = battle.attacker->getBattleAction();
        // Damage is written as a negative number here, so -100 hurts and anything above 0 would
        // heal.
        for (const Value& blow : action["dmgArr"])
            EXPECT_LE(blow["dmg"].toInt(), 0) << "a blow has healed: " << testing::PrintToString(action);
        inspect();
    }

    void inspect()
    {
        constexpr unsigned most = 100000;
        for (const FighterPtr& fighter : battle.everyone()) {
            // The loops above go by isDead, so it is set from the HP here after each change.
            fighter->isDead = fighter->hp() == 0;
            // Wild fights may go beyond the limit, since their amounts reach into the thousands of
            // millions.
            EXPECT_TRUE(std::max({fighter->hp(), fighter->cp(), fighter->sp()}) < most || dealer.isWild());
        }
    }

    // The order matters: the dealer refers to the luck, so it must be made after it and end before
    // it.
    SeededLuck luck;
    EffectDealer dealer;
    Battle& battle = the<Battle>();
    BattleProcessor& rules = the<BattleProcessor>();
    std::shared_ptr<Character> player;
};

TEST_P(LegacyRandomFights, LeaveEverythingInOrder)
{
    constexpr int shortStretch = 24; // deals every effect to somebody
    // Gives 0 when the variable is missing or no number, and then the short stretch is played.
    const int wanted = qEnvironmentVariableIntValue("QUILLMOOR_FIGHTS");
    // Share 1 plays the seeds 1, 5, 9 and so on. As the step is even, shares 0 and 2 have only
    // tame fights, and 1 and 3 only wild ones. The first fight that fails ends the share.
    for (int seed = GetParam(); seed < (wanted > 0 ? wanted : shortStretch) && !HasFailure(); seed += fightShares) {
        SCOPED_TRACE(testing::Message() << "fight " << seed);
        // A temporary, gone at the end of the line, so its luck has let go of the random source
        // before the next fight sets its own.
        Fight(*this, unsigned(seed)).play();
    }
}

// The end is not included: the shares are 0 to 3.
INSTANTIATE_TEST_SUITE_P(Share, LegacyRandomFights, testing::Range(0, fightShares));

} // namespace
