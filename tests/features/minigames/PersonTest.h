// How likely a person wins a mini-game. Somebody sees what is new after a quarter of a second and takes a moment to
// think. Then a hand sets out, which needs the longer the farther and the smaller its target is, and sometimes misses.
// QUILLMOOR_ROUNDS=100 has each kind of person play that many rounds; `./check chances` does so in the fast build.
#pragma once

#include "MiniGameTest.h"
#include "Storage/NumberUtil.h"

#include <QRandomGenerator>

#include <span>

class PersonTest : public MiniGameTest {
protected:
    // Luck is the same each time, or who wins nine times in ten would now and then lose two of three.
    PersonTest()
    {
        legacy::NumberUtil::source = [this] { return luck.generateDouble(); };
    }

    struct Person {
        const char* name;
        double slowness, misses;
        bool isQuick; // of mind
        int leastWon; // in per cent
    };
    static constexpr int timeToSee = 250; // milliseconds

    // What starts the first stage and what the next one, on a game's panel, and its state while a stage is played.
    struct Course {
        const char *panel, *start, *next, *playing;
    };

    // `act` looks once, and does what there is to do.
    void expectFair(const Chapter& chapter, const Course& course, const std::function<void()>& act)
    {
        const int wanted = qEnvironmentVariableIntValue("QUILLMOOR_ROUNDS"), rounds = wanted ? wanted : 3;
        begin(chapter);
        for (const Person& person : std::span(people, wanted ? std::size(people) : 1)) {
            who = person;
            const int least = rounds * who.leastWon / 100;
            const int won = countWins(rounds, wanted ? rounds : least, course, act);
            EXPECT_GE(won, least) << who.name;
            if (wanted)
                std::cout << who.name << " wins " << won << " of " << rounds << '\n';
        }
        EXPECT_EQ(countWins(rounds, 1, course, [this] { tapAnywhere(); }), 0) << "by tapping at random";
    }

    void think(double milliseconds) { wait(std::max(1, qRound(milliseconds * who.slowness))); }
    void think(int ifQuick, int ifNot) { think(who.isQuick ? ifQuick : ifNot); }
    bool slips() { return dice.nextDouble() < who.misses; }

    double wayTo(QPointF target) const { return QLineF(hand, target).length(); }
    void reach(QPointF target, double width)
    {
        think(100 + 150 * std::log2(wayTo(target) / width + 1));
        hand = target;
        client().stage.pointerMoved(hand);
    }
    void tap(QPointF target, double width)
    {
        reach(target, width);
        if (slips()) {
            const double way = width * (0.6 + 0.5 * dice.nextDouble());
            hand += QLineF::fromPolar(way, 360 * dice.nextDouble()).p2();
        }
        tapAgain();
    }
    void tapAgain()
    {
        client().stage.pointerMoved(hand);
        client().stage.pointerPressed(hand);
        client().stage.pointerReleased(hand);
        settle();
    }

    Person who{};
    PM_PRNG dice{1};

private:
    static constexpr Person people[]{{"A good hand", 1, 0.03, false, 80},
                                     {"A good hand with a quick mind", 1, 0.03, true, 80},
                                     {"A slow hand with a quick mind", 1.5, 0.05, true, 40}, // as on a touch pad
                                     {"A slow hand", 1.5, 0.05, false, 0}};

    int countWins(int rounds, int enough, const Course& course, const std::function<void()>& act)
    {
        int won = 0;
        for (int round = 0; round < rounds && won < enough; ++round) {
            beginAgain();
            hand = {960, 800};
            won += isWon(course, act);
        }
        return won;
    }
    bool isWon(const Course& course, const std::function<void()>& act)
    {
        const Clip panel = at(course.panel);
        const auto state = [&] { return panel.currentLabel(); };
        for (const char* onwards = course.start;; onwards = course.next) {
            click(panel[onwards]);
            while (state() != course.playing)
                wait(50);
            while (state() == course.playing)
                act();
            while (state() != "lose" && state() != "complete" && !panel.find(course.next))
                wait(50);
            if (state() == "lose" || state() == "complete")
                return state() == "complete";
        }
    }

    // Where the game is, not where help is.
    void tapAnywhere()
    {
        wait(100 + int(200 * dice.nextDouble()));
        hand = {100 + 1400 * dice.nextDouble(), 200 + 800 * dice.nextDouble()};
        tapAgain();
    }

    QPointF hand;
    QRandomGenerator luck{1};
};
