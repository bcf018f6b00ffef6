// The skill quiz. A skill is played on the sail of a moored punt, and the player says which of four it was. Three
// levels of ten questions; a level is cleared with its last right answer that is needed, and failed with its tenth
// question.
#pragma once

#include "app/figures/PreviewManager.h"
#include "features/minigames/MiniGameStage.h"

class SkillQuiz : public MiniGameStage {
public:
    static constexpr int totalMission = 3, totalQusOfMission = 10;

    struct Rules {                                           // a number for each level
        std::array<int, totalMission> totalCorrectOfMission; // right answers that clear it
        std::array<int, totalMission> timerArr;              // seconds for a question
    };

    SkillQuiz(Main& main, Clip content, Script script, const Rules* rules);

private:
    void startGame() override;
    void showRules(const Clip& sheet) const;
    void turFun();

    void onShow2();
    void onShow2a();
    void onShow3();
    void showProgress() const;

    void loadingSkill();
    QStringList drawDistractors() const;
    void showRandomIcon();

    void showAnimation();
    void onSkillLoaded(const Clip& skill);
    void playSkill();
    void handleEndAnimation();
    void armWatchdog(int milliseconds);

    void startTimer();
    void countDown();
    void showTime() const;
    void setAnswerable(bool answerable);
    void clickIconFunction(int place);
    Clip stamp(int place, const QString& mark) const;
    void checkHeart();
    void disableFunction();

    void showBanner(const QString& state, const QString& banner, int frame, void (SkillQuiz::*next)());
    void checkNextStateOrComplete();
    void showWin();
    void failMission();
    void showFail();
    void showFailDialog() override;
    bool isCleared() const { return curQuestionCorrect >= at(rules.totalCorrectOfMission); }
    bool isWon() const override { return noOfMission == totalMission && isCleared(); }

    bool canBuyTime() const override;
    void onPaying() override;
    void onTimeBought() override;
    std::vector<Clip> removableOptions() const;

    Clip option(int place) const { return panel.numbered("option", place + 1); }
    int at(const std::array<int, totalMission>& numbers) const { return numbers[size_t(noOfMission - 1)]; }
    int fullTime() const { return 1000 * at(rules.timerArr); }
    QString passed() const { return QString("%1/%2").arg(curQuestionCorrect).arg(at(rules.totalCorrectOfMission)); }

    const Rules& rules;
    const Clip panel, skillHolderMc;
    LoadQueue loader{12};

    std::vector<QStringList> skillsInfo; // the ids of each type that has any
    QStringList loadingArr;              // the answers of all questions so far, and of some to come
    int loadingCounter = 0;              // questions asked
    int noOfMission = 1, curQuestion = 0, curQuestionCorrect = 0;

    Value skill_info; // the answer
    int iconAns = 0;  // and its place
    std::optional<PreviewManager> loadedSwf;
    Running watchdog;

    int secCounter = 0; // milliseconds left
    bool timerStarted = false;
    bool isPlay = false; // the warning of this question has been heard
    Running timeCount, fading;
};
