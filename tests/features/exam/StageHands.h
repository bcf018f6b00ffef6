/*
 * Plays exam stages through clicks, walks and the texts on screen, using the helpers of Candidate.
 * The written test and the hand seals look at what is shown and answer from that, so they need no
 * fixed order of questions or buttons. The barrier lock is solved by elimination: wordsOf lists
 * the possible words, tryWord enters one, and openBarrier strikes out what the lock's reply rules
 * out. The walked chapters are tables whose routes are made of steps in the form that take reads,
 * and take relies on listenToTheEnd to reach the battle.
 */
#pragma once

#include "features/exam/Candidate.h"
#include "features/exam/jounin/Mission_134_NM.h"

// The hands for those stages of the exams that are more than words and battles.
class StageHands : public Candidate {
protected:
    // ---- The chunin's written test and the two scrolls.

    // Whether a question gets its right answer is up to its number, from 1.
    void answerQuestions(const std::function<bool(int)>& isRight)
    {
        // Maps a word of the question to the question's own number and its right button. A
        // question with "CP" is number 2 wherever it turns up, and button 4 is right.
        const std::map<QString, std::pair<int, int>> key{
            {"Shin", {1, 3}}, {"CP", {2, 4}}, {"art", {3, 2}}, {"friends", {4, 2}}, {"HP", {5, 2}}};
        wait(400);
        click("panelMC.startBtn");
        wait(300);
        for (int place = 1; place <= 5; ++place) {
            EXPECT_EQ(text("panelMC.table.title"), QString("Question %1 / 5").arg(place));
            const QString asked = text("panelMC.table.question");
            for (const auto& [word, answer] : key) {
                if (!asked.contains(word))
                    continue;
                click("panelMC.answer_5");
                // Button 1 is the wrong choice for all five, since the key has only 2, 3 and 4 as
                // right answers. The click on button 5 just before means that an answer is changed
                // each time and the later one has to count.
                click(QString("panelMC.answer_%1").arg(isRight(answer.first) ? answer.second : 1));
            }
            click(place == 5 ? "panelMC.resultBtn" : "panelMC.nextBtn");
        }
        wait(700);
    }

    void fetchScrolls()
    {
        walkTo(QPointF(1800, 800));
        listen();
        // The same spot is walked to again once the lines have been heard, and beat is checked
        // only after this second arrival.
        walkTo(QPointF(1800, 800));
        EXPECT_EQ(beat(), "31 31 31");
        walkTo(QPointF(80, 800));
        walkTo(QPointF(960, 740));
        walkTo(QPointF(960, 200));
        walkTo(QPointF(1390, 420));
        EXPECT_THAT(endBattle(), testing::ElementsAre("ene_36", "ene_36", "ene_36"));
        walkTo(QPointF(1390, 700));
        walkTo(QPointF(1700, 700));
        EXPECT_EQ(map()["scrollTxt"].text(), "Scrolls 2 / 2");
        EXPECT_EQ(map()["exitMc"].currentLabel(), "open");
        walkTo("exitMc");
    }
    // ---- The hand seals.

    QList<int> learnSeals()
    {
        click("panelMC.mc_Result");
        wait(600);
        // Only icons on show count, so there may be fewer than ten seals. Each is known by its
        // frame, in order of place, which is the form makeSeals takes.
        QList<int> seals;
        for (int place = 1; place <= 10; ++place)
            if (const Clip icon = at("panelMC.icon_" + QString::number(place)); icon.isVisible())
                seals << icon.currentFrame();
        // Waits out the seconds still on the timer and a little more: 5 on show makes 5100 ms.
        wait(1000 * text("panelMC.mc_Result.txt_timmer").toInt() + 100);
        return seals;
    }

    void makeSeals(const QList<int>& seals)
    {
        for (const int seal : seals)
            for (int button = 1; button <= 10; ++button)
                if (const QString path = "panelMC.btn_" + QString::number(button); at(path).currentFrame() == seal)
                    click(path);
        wait(2600);
    }

    // ---- The barriers.

    static std::vector<std::vector<int>> wordsOf(int length)
    {
        // Starts from one empty word and lengthens every word by each rune it doesn't hold yet.
        // Length 2 gives 6 * 5 = 30 words and length 3 gives 120; beyond 6 there are none.
        std::vector<std::vector<int>> words{{}};
        for (int place = 0; place < length; ++place) {
            std::vector<std::vector<int>> longer;
            for (const std::vector<int>& word : words)
                for (int rune = 1; rune <= 6; ++rune)
                    if (std::ranges::count(word, rune) == 0) {
                        longer.push_back(word);
                        longer.back().push_back(rune);
                    }
            words = longer;
        }
        return words;
    }

    void tryWord(const std::vector<int>& word)
    {
        for (const int rune : word)
            click("panelMC.Kekkai.runeBtn_" + QString::number(rune));
        click("panelMC.Kekkai.sealMc.sealBtnMc");
    }

    // By what the lock says of each try. Answers how many it took.
    int openBarrier(int level)
    {
        // A barrier of level 1 has two runes, so 30 words are possible at first.
        std::vector<std::vector<int>> possible = wordsOf(level + 1);
        for (int tries = 1; tries <= 10; ++tries) {
            const std::vector<int> tried = possible.front();
            tryWord(tried);
            const QString row = QString("panelMC.Kekkai.history_%1.").arg(tries);
            const int green = text(row + "greenNotice.txt").toInt(), yellow = text(row + "yellowNotice.txt").toInt();
            if (green == level + 1)
                return tries;
            // A word stays only if, were it the answer, the tried word would have earned the same
            // greens and yellows. This rests on the lock scoring as compare does: then the true
            // word is never struck out and front() always has something to give.
            std::erase_if(possible, [&](const std::vector<int>& word) {
                const auto score = Mission_134_NM::compare(tried, word);
                return score.green != green || score.yellow != yellow;
            });
            wait(1100);
        }
        // One more than the ten tries, so a caller can tell failure from a late success.
        return 11;
    }

    // ---- The walked chapters of the two upper exams.

    struct Chapter {
        QString key;
        int id;
        int opening;   // lines
        QString route; // what is walked to, in order: a holder and whom it brings, or an exit and the lines beyond it
        int closing;
    };

    const std::vector<Chapter> divisions{
        {"stage1c2", 12, 1,
         "linkAreaMc+0, enemy_mc=145, linkAreaMc+0, enemy_mc=144 145, linkAreaMc.link_1+0, "
         "npcMc=184 186 187",
         1},
        {"stage2c2", 14, 1, "enemy_mc0=145 144, enemy_mc1=144 145, npcMc=183 144 145", 1},
        {"stage3c2", 16, 3, "enemy_mc=144 145, linkAreaMc.link_1+0, npcMc=185", 1},
        {"stage4c2", 18, 1, "npcMc=181", 1},
        {"stage5c2", 20, 4, "npcMc=182", 1},
        {"stage6c1", 21, 2, "npcMc=180", 1},
        {"stage6c2", 22, 4, "npcMc=188", 2},
        {"stage6c3", 23, 9, "npcMc=189", 3},
    };

    const std::vector<Chapter> lessons{
        {"stage1c2", 25, 3, "enemy_mc0=348, enemy_mc1=349, enemy_mc2=350, linkAreaMc+2, enemy_mc=356 347 346", 1},
        {"stage2c2", 27, 7, "enemy_mc=357 345 345, =358 345 345", 1},
        {"stage3c2", 29, 7, "enemy_mc=359 345 345", 2},
        {"stage4c2", 31, 7, "enemy_mc=360 345 345", 3},
        {"stage5c2", 33, 4, "enemy_mc=361 345 345", 6},
        {"stage6c1", 34, 13,
         "enemy_mc=352 352 352, linkAreaMc.link_1+2, enemy_mc=354 354 354, linkAreaMc.link_1+2, enemy_mc=353 353 353, "
         "linkAreaMc.link_1+2, enemy_mc=351 351 351, linkAreaMc.link_1+2, enemy_mc=355 355 355",
         1},
        {"stage6c2", 35, 4, "enemy_mc=362 345 345, =363 362", 2},
    };

    // "enemy_mc=145", or "linkAreaMc+2".
    void take(const QString& step)
    {
        const bool isFight = step.contains('=');
        // Splits at the first separator: "linkAreaMc.link_1+2" gives the element
        // "linkAreaMc.link_1" and the rest "2".
        const QString element = step.section(isFight ? '=' : '+', 0, 0), rest = step.section(isFight ? '=' : '+', 1);
        // A step such as "=358 345 345" names no holder, so that battle is awaited without
        // walking. Exits are aimed at by the centre of their bounds in the map, holders by their
        // position.
        if (!element.isEmpty())
            walkTo(isFight ? map()[element].position() : map()[element].boundsIn(map()).center());
        if (!isFight) {
            EXPECT_EQ(listen(), rest.toInt());
            return;
        }
        listenToTheEnd();
        // The ids are compared as one string, so their order counts: ene_357, ene_345, ene_345
        // becomes "357 345 345".
        EXPECT_EQ(endBattle().join(u' ').remove("ene_"), rest);
    }

    // Some of it plays itself.
    int listenToTheEnd()
    {
        int lines = listen();
        // Looks again after each second, up to 14 times, and stops early once a battle begins or
        // the mission room button can be clicked. The lines of all the rounds are added up.
        for (int seconds = 0; seconds < 14 && !isFighting() && !canClick("btn_MissionRoom"); ++seconds) {
            wait(1000);
            lines += listen();
        }
        return lines;
    }
};
