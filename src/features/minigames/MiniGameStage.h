// What stands around a mini-game of an exam: a few words before it, a few after it, the report of a win, and the heron
// who sells help for tokens while it runs. A mission may also be a game: it is won like a battle, and has no heron.
//
// The game itself is the class that derives from this. Both upper exams play the same five; the later exam's are
// harder, so a game is handed its numbers together with its script, and is entered twice with `addExamStage`.
#pragma once

#include "features/exam/ExamStage.h"

class MiniGameStage : public ExamStage {
public:
    struct Script {
        QStringList textArr;
        QHash<QString, QStringList> textsByLanguage = {}; // in place of these, by the codes of `legacy::AppData`
        std::vector<Words> opening, won, lost;
        QString service = {}; // which hears of a win: "SpecialJouninExam", "DiduvTutorExam"; none for a mission
        int stage = 0;        // as the service counts them
        QString tooFewTokens = "Not enough token.";
        bool buysKeyFirst = false; // the order of the arguments when help is bought
    };
    static constexpr int paymentCost = 30; // tokens

    MiniGameStage(Main& main, Clip content, Script script);

protected:
    // The opening words are through, and the player can reach the game.
    virtual void startGame() = 0;

    // The game's clock, and whatever else could end it. All of that waits while a purchase is on its way, and so does
    // the player's hand: nobody pays for help that comes too late.
    Running runClock(int milliseconds, Main::Action tick);

    // Brings the art's `pay-panel` to life, each time that it comes anew. A tap on it pays once, unless the game says
    // that there is nothing to buy now.
    void onShowPayPanel(const Clip& panel);
    virtual bool canBuyTime() const = 0;
    virtual void onPaying() {} // the heron has been asked, and has yet to agree
    virtual void onTimeBought() = 0;
    virtual void onNothingBought() {}

    static constexpr int countdownSaysGo = 75, countdownIsOver = 86; // frames of the art's `ready-countdown`
    static constexpr int titleIsRead = 50;                           // of a `banner` of 51

    // Plays the art's `mission-complete`, which leads to the words after a win.
    void onComplete(const Clip& animation, const QString& title = "Mission Success!");

    // The game calls one of these when it is over, or left. Whatever it has under way ends there. Who leaves a game
    // that is won has won it.
    void showWinDialog();
    void showFailDialog() override;
    virtual bool isWon() const { return false; }

    // How far along the art's `way-bar` its icon is, which comes to stand at `end`.
    static void showWay(const Clip& icon, double share, double end);

    const Script script;

private:
    void confirmBuyTime();
    void confirmBuyTimeResponse(const Value& reply);
    void onTimeRefused(const Value& reply);
    void settleDoubt();
    void goOn(bool isPaid);
    bool isBuying() const { return tokensIfPaid.has_value(); }
    void showTokens() const;
    void endGame();

    Clip payPanel;
    std::optional<qint64> tokensIfPaid; // while it isn't known whether the server has sold
    Main::Hold overlay;
};
