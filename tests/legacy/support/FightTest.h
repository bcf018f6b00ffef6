// Battles that run by themselves: figures that move, and the battle client that hands out their turns.
#pragma once

#include "legacy/client/battle/ActionPlayback.h"
#include "legacy/client/battle/AgilityBar.h"
#include "legacy/client/battle/BattleFinish.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/Turns.h"
#include "legacy/client/battle/rules/BattleProcessor.h"
#include "legacy/client/objects/Enemy.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/support/BattleTest.h"

namespace legacy {

// A fighter's movie, whose moves hit and end in their time.
template <class Base>
struct Living : Base {
    using Told = Moves::Told;

    // Gives the figure an area to be hit, as large as the pictures that Den hands out.
    Living() { this->clip.add(Clip::of(sketch::plate({0, 0, 80, 160}))).setName("hitAreaMc"); }

    void setAttackHitCB(const Told& told) override { hits = told; }
    void setActionFinishCB(const Told& told) override { ends = told; }
    void gotoPlay(const Value&, const TargetPoint&) override { move(true); }
    void gotoCharge() override { move(true); }
    // A dodge ends like any other move but strikes nobody, just as being hit or dying does.
    void gotoAction(const QString& name) override { move(name != "dodge"); }
    void gotoHit() override { move(false); }
    void gotoDead() override { move(false); }

    // Plays a move as two calls: the hit at 100, if it strikes, and the end at 200. The hit has to
    // come first, as the end lets the battle go on.
    void move(bool strikes)
    {
        // A new move replaces the one under way, whose hit and end must not come any more.
        moving.clear();
        if (strikes)
            moving.after(100, hits);
        moving.after(200, ends);
    }

    std::function<Value()> next = [] { return Value::record({{"action", "pass"}}); }; // what it does at its turn
    Told hits, ends;
    Scope moving;
};

struct LivingFigure : Living<FighterActionBase> {
    // The fields are set one by one over what dbChar already holds, so a test names only those it
    // cares about.
    explicit LivingFigure(std::initializer_list<Value::Field> fields = {})
    {
        for (const auto& [key, value] : fields)
            dbChar.set(key, value);
    }
    // Asks next at each turn, so a test can replace it at any time, even during a battle.
    Value getBattleAction() override { return next(); }
};

// The argument is ignored: a pet's choice comes from next alone, as with a figure.
struct LivingPet : Living<PetActionBase> {
    Value getBattleAction(unsigned) override { return next(); }
};

// The client of a local battle. It hears each message a moment later, and asks the rules what comes of a turn. Whoever
// is twice as agile acts twice as often.
class BattleRunner : public BattleClient {
public:
    explicit BattleRunner(Context& context) : context(context) {}

    void addEnemy(const Value& fighter) override { enter("enemy", fighter); }
    void addParty(const Value& fighter) override { enter("party", fighter); }
    void addPet(const Value& fighter) override { enter("pet", fighter); }
    void addPlayer(const CharacterBattle& player)
    {
        enter("player", Value::record({{"id", player.getCharacterId()}, {"agility", player.agility()}}));
    }
    // Changes the pace from the next run() on; the way already covered stays. At least 1, because
    // run() divides by it.
    void updateCharacterAgility(const Value& id, int agility) override
    {
        for (Runner& runner : runners)
            if (runner.id == id.toInt())
                runner.agility = std::max(1, agility);
    }
    // The state is noted at once, but acted upon a moment later. The sender can thus finish its
    // own work first, and a long battle doesn't nest call within call.
    void sendData(const Value& message, const QString&) override
    {
        states << message["state"].toString();
        scope.after(1, [this, message] { hear(message); });
    }

    std::function<void()> onReady; // brings the fighters on the screen
    QStringList states;            // all that it was told

private:
    struct Runner {
        QString type;
        int id, agility;
        double way = 0; // along the bar
    };

    // An agility that is missing or 0 counts as 1, as run() divides by it.
    void enter(const char* type, const Value& fighter)
    {
        runners.push_back({type, fighter["id"].toInt(), std::max(1, fighter["agility"].toInt())});
    }

    // The circle of a battle: run() picks who is next, giveTurn() asks for a command, resolve()
    // lets the rules work it out and play() shows it. When the action is finished, an extra turn
    // is played at once; otherwise the bar runs again. Any state not named here ends the battle,
    // and only "battle_win" brings a winner.
    void hear(const Value& message)
    {
        const QString state = message["state"].toString();
        if (state == "ready")
            begin();
        else if (state == "start_atb")
            run();
        else if (state == "action")
            giveTurn();
        else if (state == "battle_command")
            resolve(message);
        else if (state == "action_finish")
            context.the<BattleProcessor>().checkExtraTurn() ? play() : run();
        else
            finish(state == "battle_win" ? message["charId"] : Value());
    }

    // Clears the fighters and the rules of the battle before, so that in a second battle nobody is
    // entered twice or starts halfway along the bar. onReady then enters them anew.
    void begin()
    {
        runners.clear();
        context.the<Battle>().destroyProcessor();
        onReady();
    }

    // Until the first is at the end of the bar.
    void run()
    {
        constexpr double end = 600;
        // The dead and those no longer in the battle leave the bar for good. At least one runner
        // has to remain, since the first is read below.
        std::erase_if(runners, [this](const Runner& runner) {
            const FighterPtr fighter = context.the<Battle>().getCharacterById(runner.id);
            return !fighter || fighter->isDead;
        });
        // With an agility of 20 and 10 from the start, the times are 30 and 60. The faster gets
        // the turn and the other stands at 300. Then both need 30, and on a tie the one entered
        // earlier goes first.
        const auto timeOf = [](const Runner& runner) { return (end - runner.way) / runner.agility; };
        const auto first = std::ranges::min_element(runners, {}, timeOf);
        const double time = timeOf(*first);
        Value moves = Value::list();
        for (Runner& runner : runners) {
            runner.way += time * runner.agility;
            moves.push(Value::record({{"charId", runner.id}, {"moveTo", runner.way}}));
        }
        // Only after the moves are listed, so that the bar still shows this runner arriving at
        // 600.
        first->way = 0;
        // A copy, as the list may change before giveTurn() reads it.
        next = *first;
        context.the<AgilityBar>().tweenATB(0.1, moves);
    }

    void giveTurn()
    {
        BattleProcessor& rules = context.the<BattleProcessor>();
        rules.init();
        // Whoever gets no turn is passed over, and the bar runs on to the next.
        if (!rules.characterTurn(next.type, unsigned(next.id)))
            return run();
        // Reads the flag and takes it back in one step; left standing, it would skip the following
        // turn too.
        if (std::exchange(rules.skipBattleTurn, false))
            return context.the<CommandBar>().processSkipBattleTurn();
        // Held in variables to fix the order: as arguments of one call, the round and the forced
        // action could be worked out either way round.
        const Value round = rules.nextRound();
        const Value forced = rules.setupAction();
        context.the<Turns>().characterTurn(next.type, unsigned(next.id), round, forced);
    }

    // The target is set first, so that the rules know the defender when they process the command.
    void resolve(const Value& command)
    {
        BattleProcessor& rules = context.the<BattleProcessor>();
        rules.setDefenderById(command["targetId"].toInt());
        rules.processCommand(command["battleAction"]);
        play();
    }

    // Reads attacker, action and target back from the rules and not from the command. It therefore
    // serves for an extra turn as well, for which no command was sent.
    void play()
    {
        const BattleProcessor& rules = context.the<BattleProcessor>();
        context.the<ActionPlayback>().callBattleAction(
            Value::record({{"battleAction", rules.getAttacker()->getBattleAction()},
                           {"targetId", rules.getDefender()->getCharacterId()}}));
    }

    // The list always has one entry, which is a missing value unless the battle was won.
    void finish(const Value& winner)
    {
        context.the<BattleFinish>().callBattleFinishHAV(Value::record({{"winnerIDs", Value::list({winner})}}));
    }

    Context& context;
    std::vector<Runner> runners;
    Runner next;
    Scope scope;
};

// The movie of such a fighter.
struct Den : LoadedMovie {
    using Born = std::function<MovieObjectPtr()>;

    explicit Den(Born born) : born(std::move(born)) {}
    Clip getAsset(const QString&) const override { return Clip::of(sketch::plate({0, 0, 80, 160})); }
    // Only the still picture is fixed. Every other class name calls born, so each fighter gets
    // whatever figure the test makes for it.
    MovieObjectPtr create(const QString& className) const override
    {
        if (className == "StaticFullBody")
            return std::make_shared<MovieObject>(getAsset(className));
        return born();
    }
    const Born born;
};

struct FightTest : BattleTest {
    // Puts the runner in place of the client that BattleTest installed, so messages now go to
    // states and not to told(). The hero gets a figure that ends its moves by itself, and the
    // panels of the end are added because these battles get that far.
    FightTest()
    {
        the<Outside>().battleClient = runner;
        hero->setActionBase(std::make_shared<LivingFigure>());
        furnishResults();
        // Runs at each "ready", so also for a further battle. The battle has to be initialized
        // before anybody is added, and is started when all have their places.
        runner->onReady = [this] {
            the<BattleLaunch>().gotoBattle();
            battle.initBattle(screen);
            runner->addPlayer(*hero);
            for (const Value& enemy : the<BattleLaunch>().getEnemy())
                battle.addEnemy(the<BattleLaunch>().createEnemy(enemy));
            // Raised before use, so the first member stands on partyMc_1.
            int place = 0;
            for (const FighterPtr& member : the<Party>().partyMembers) {
                battle.addParty(member);
                member->setCharMc(screen->clip.numbered("partyMc_", ++place)["charMc"]);
            }
            if (const PetPtr pet = hero->pet()) {
                battle.addPet(pet);
                pet->setCharMc(screen->clip["playerPetMc.charMc"]);
            }
            battle.onBattleStart();
            battle.startBattle();
        };
    }

    // The player goes out against so many of them.
    void meet(int count, const Den::Born& born)
    {
        // The name given here has to match swfName in the record below. All the enemies share that
        // record and one Den, but born is called anew for each figure that is created.
        the<EnemyRegistry>().addEnemySwf("boar", std::make_shared<Den>(born));
        const Value boar = Value::record({{"swfName", "boar"}, {"clsName", "Boar"}});
        the<BattleLaunch>().setEnemy(Value::list(std::vector<Value>(size_t(count), boar)));
    }
    // Looks through all states since the start of the test. begin() doesn't clear them, so after
    // one decided battle this stays true during the next.
    bool isDecided() const { return runner->states.contains("battle_win") || runner->states.contains("battle_lose"); }

    const std::shared_ptr<BattleRunner> runner = std::make_shared<BattleRunner>(context);
};

} // namespace legacy
