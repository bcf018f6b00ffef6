/*
 * Prepares the local server for the tests of pets and offers them short ways to open screens,
 * click and compare. The constructor stores the pets before the village is entered, so a test that
 * wants other data must call setCharacter() before visit().
 */
#pragma once

#include "support/GameTest.h"

// Heron, of level 40, with five pets. Maple is at his side; Blot and Owl are ready to be combined.
class PetKeeper : public GameTest {
protected:
    // The ids run on from 901, which makes Owl 904 and Sock 905.
    enum { Blot = 901, Maple, Legend, Owl, Sock };

    static Value pet(int id, const char* name, const char* kind, int level, int mp)
    {
        return Value::record({{"pet_id", id},
                              {"pet_swf", kind},
                              {"pet_name", name},
                              {"pet_level", level},
                              {"pet_xp", 7},
                              {"pet_mp", mp},
                              {"pet_skills", "1,1,0,0,0,0"}});
    }

    PetKeeper()
    {
        const Value pets{pet(Blot, "Blot", "pet_01", 30, 100), pet(Maple, "Maple", "pet_05", 15, 45),
                         pet(Legend, "Legend", "pet_13", 40, 100), pet(Owl, "Owl", "pet_03", 35, 100),
                         pet(Sock, "Sock", "pet_02", 29, 100)};
        server.setCharacter(Value::record({{"pets", pets}, {"pet", int(Maple)}}));
    }

    void visit(const QString& screen)
    {
        enterVillage();
        open(screen);
    }

    void tap(const QStringList& paths)
    {
        for (const QString& path : paths)
            click(path);
    }

    // The text `name` of each slot that shows.
    QStringList listed(const QString& prefix, const QString& name)
    {
        QStringList texts;
        // A hidden slot is skipped, and the search ends at the first place that has no slot.
        for (int place = 0; const Clip slot = find(prefix + QString::number(place)); ++place)
            if (slot.isShown())
                texts << slot[name].text();
        return texts;
    }

    // Client and server are both compared, so a sum that was changed on one side alone is noticed.
    void expectMoney(qint64 gold, int tokens)
    {
        EXPECT_EQ(Character.gold(), gold);
        EXPECT_EQ(Character.account_tokens, tokens);
        EXPECT_EQ(server.character()["gold"].toInt64(), gold);
        EXPECT_EQ(server.account()["tokens"].toInt(), tokens);
    }

    // The constructor doesn't set these sums; they must match what the character and account start
    // with.
    static constexpr int startGold = 2'500'000, startTokens = 20'000;
};
