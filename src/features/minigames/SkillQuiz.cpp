/*
 * Plays an animation and offers its name among up to four plaques, against a clock. A question
 * begins in onShow2a, which clears away the last one and counts down; onShow3 then draws the
 * answer and the wrong options and loads the animation. The answers open in startTimer, once the
 * animation has ended, proved unplayable or overrun its watchdog. A click or an empty clock goes
 * through disableFunction first, so that no load or timer of the old question reaches the next,
 * and then by way of a banner or a mark to the next question, the next level or the end.
 */
#include "features/minigames/SkillQuiz.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "build/Theme.h"
#include "legacy/utils/NumberUtil.h"

namespace {

using legacy::NumberUtil;

// mostDraws bounds the search for a skill that hasn't been asked, so a small library can't keep it
// going for ever.
constexpr int choices = 4, howManySkillLoading = 10, mostDraws = 10;
constexpr int quizTick = 50, secondBeforeSale = 1000, revealed = 2000; // milliseconds
constexpr const char* types[]{"1", "5", "2", "3", "4", "6", "7"};

// The frames at which the art is ready.
constexpr int wrongAnswerIsMarked = 22, rightIsRead = 28, quizTimeUpIsRead = 58, quizBannerIsRead = 19,
              optionIsInked = 9;

// The list must not be empty. A random 0.7 with three entries gives 2.1, so index 2. The value is
// copied before the erase, which makes the iterator invalid.
template <class List>
auto takeAny(List& list)
{
    const auto chosen = list.begin() + int(NumberUtil::getRandom() * double(list.size()));
    const auto taken = *chosen;
    list.erase(chosen);
    return taken;
}

} // namespace

// The rules are kept by reference, so the object behind the pointer must exist and outlive the
// quiz. skillHolderMc is looked up through panel, which works because panel is declared before it.
SkillQuiz::SkillQuiz(Main& main, Clip content, Script script, const Rules* rules)
    : MiniGameStage(main, std::move(content), std::move(script)), rules(*rules), panel(clip["panel"]),
      skillHolderMc(panel["playedMC.skillHolderMc"])
{
    // Types without skills are left out, so loadingSkill can draw from any entry without a check.
    // At least one type has to remain.
    for (const char* type : types)
        if (const QStringList ids = SkillLibrary.getEncyIds(type); !ids.isEmpty())
            skillsInfo.push_back(ids);
    onShowPayPanel(panel["payPanel"]);
    setAnswerable(false);
    showProgress();
}

void SkillQuiz::startGame()
{
    panel.gotoAndStop("intro");
    showRules(panel);
    initButton(panel["noPayBtn"], &SkillQuiz::onShow2, "Start");
    onClick(panel["btnClose"], &SkillQuiz::showFailDialog);
}

void SkillQuiz::showRules(const Clip& sheet) const
{
    sheet["lbl_lifeCount"].setText(totalQusOfMission);
    sheet["lbl_timeCount0"].setText(QString("%1s per question").arg(at(rules.timerArr)));
    sheet["lbl_item22"].setText(at(rules.totalCorrectOfMission));
}

// The question waits for nobody who reads this, but its answers stay in sight.
void SkillQuiz::turFun()
{
    const Clip help = clip["tutmc11"];
    help.gotoAndStop(2);
    showRules(help);
    onClick(help["btnClose"], [help] { help.gotoAndStop(1); });
}

// ---- A level, and a question.
void SkillQuiz::onShow2()
{
    // Starts a level, while onShow2a starts a question and raises curQuestion to 1. noOfMission is
    // left alone, as showWin has already raised it.
    curQuestion = curQuestionCorrect = 0;
    onShow2a();
}

void SkillQuiz::onShow2a()
{
    disableFunction();
    // A plaque that was bought away may still be fading; the end of that fade would hide it in the
    // new question. disableFunction doesn't stop it.
    fading.stop();
    timerStarted = isPlay = false;
    ++curQuestion;
    panel.gotoAndStop("ready");
    panel["stageReady.txt"].setText(curQuestion == 1 ? QString("Level %1").arg(noOfMission)
                                                     : QString("Question %1").arg(curQuestion));
    atFrame(panel["readyMC"], countdownIsOver, &SkillQuiz::onShow3);
    onClick(panel["btnClose"], &SkillQuiz::showFailDialog);
    onClick(panel["btnHelp"], &SkillQuiz::turFun);

    // Marks of earlier questions stay: question 4 resets 4 to 10 and keeps 1 to 3. Question 1
    // resets all ten, and with them the previous level.
    for (int question = curQuestion; question <= totalQusOfMission; ++question)
        panel.numbered("quest", question).gotoAndStop("open");
    for (int place = 0; place < choices; ++place) {
        const Clip plaque = option(place);
        plaque.show();
        plaque.setAlpha(1);
        // Frame 1 and full alpha are also what removableOptions looks for, so without this reset a
        // plaque sold earlier couldn't be sold again.
        plaque["effectMC"].gotoAndStop(1);
        plaque["optionTxt"].setHtml("");
        plaque["nameTxt"].setText("");
        plaque["iconHolder"].removeChildren();
        plaque["rightWrong"].removeChildren();
    }
    showProgress();
    secCounter = fullTime();
    showTime();
}

void SkillQuiz::showProgress() const
{
    panel["stageTxt"].setHtml(
        QString("<font color=\"%1\">Progress</font>%2/%3").arg(theme::paper).arg(noOfMission).arg(totalMission));
    panel["passTxt"].setText(passed());
}

void SkillQuiz::onShow3()
{
    panel.gotoAndStop("play");
    initButton(panel["btnReplay"], &SkillQuiz::playSkill, "Replay");
    // Shown again by startTimer or onSkillLoaded, whichever comes later, as a replay needs both a
    // running question and a loaded skill.
    panel["btnReplay"].hide();
    showRandomIcon();
    showAnimation();
}

// Ten at a time. They are new as long as there are new ones, but one may come twice within the ten.
void SkillQuiz::loadingSkill()
{
    // A copy from before this round, so the ten new draws are compared with earlier rounds but not
    // with one another.
    const QStringList before = loadingArr;
    for (int skill = 0; skill < howManySkillLoading; ++skill) {
        // The type is drawn first and once, so a small type comes up as often as a large one, and
        // the repeated draws below stay within it. If all ten draws hit known skills, the last is
        // taken anyway.
        const QStringList& ids = skillsInfo[size_t(NumberUtil::randomInt(0, int(skillsInfo.size()) - 1))];
        QString drawn;
        for (int draw = 0; draw < mostDraws && (draw == 0 || before.contains(drawn)); ++draw)
            drawn = ids[NumberUtil::randomInt(0, int(ids.size()) - 1)];
        loadingArr << drawn;
    }
}

// Of the answer's type, but none with its picture: the scroll behind the caster would show both.
QStringList SkillQuiz::drawDistractors() const
{
    const auto pictureOf = [](const Value& skill) { return skill["art"]["picture"].toString(); };
    const QString picture = pictureOf(skill_info);
    // Starting with the answer's name keeps out the answer itself and its namesakes; adding each
    // candidate's name keeps two plaques from reading the same.
    QStringList names{skill_info["skill_name"].toString()}, candidates, drawn;
    for (const QString& id : SkillLibrary.getEncyIds(skill_info["skill_type"])) {
        const Value skill = SkillLibrary.getSkillInfo(id);
        const QString name = skill["skill_name"].toString();
        if (names.contains(name) || (!picture.isEmpty() && pictureOf(skill) == picture))
            continue;
        names << name;
        candidates << id;
    }
    // Fewer than three come back when the type has too few candidates; showRandomIcon hides the
    // plaques left over.
    while (drawn.size() < choices - 1 && !candidates.isEmpty())
        drawn << takeAny(candidates);
    return drawn;
}

void SkillQuiz::showRandomIcon()
{
    // Both are 0 at first, so the first question loads ten. A level cleared after 7 questions
    // leaves the other three for the next level.
    if (loadingCounter == loadingArr.size())
        loadingSkill();
    const QString answer = loadingArr[loadingCounter++];
    // Has to be set before drawDistractors, which reads the answer's type, name and picture from
    // it.
    skill_info = SkillLibrary.getSkillInfo(answer);
    QStringList others = drawDistractors();
    iconAns = int(NumberUtil::getRandom() * choices);
    for (int place = 0; place < choices; ++place) {
        const Clip plaque = option(place);
        // The answer's own place is never skipped. With one wrong option and the answer at 2,
        // place 0 gets the option and places 1 and 3 are hidden.
        if (place != iconAns && others.isEmpty()) {
            plaque.hide();
            continue;
        }
        const QString id = place == iconAns ? answer : others.takeFirst();
        plaque["optionTxt"].setHtml(QString("<b>%1</b>").arg(place + 1));
        plaque["nameTxt"].setText(SkillLibrary.getSkillInfo(id)["skill_name"].toString());
        loader.add({moviePathOf(id)},
                   [holder = plaque["iconHolder"]](const Loaded& movie) { placeIcon(movie, holder).stopAll(); });
    }
}

// ---- The skill on the sail. Whatever goes wrong with it, the question can be answered.
void SkillQuiz::showAnimation()
{
    constexpr int longestLoad = 15'000;
    // Armed before the load is asked for, so a skill that doesn't arrive within 15 seconds still
    // leads to startTimer.
    armWatchdog(longestLoad);
    const QString id = skill_info["skill_id"].toString();
    loader.add({"skills/" + id + ".swf"}, [this, id](const Loaded& movie) { onSkillLoaded(movie.content.find(id)); });
}

void SkillQuiz::onSkillLoaded(const Clip& skill)
{
    // Playing starts at frame 2, so a clip this short has next to nothing to show. The clock
    // starts at once, and the replay button stays hidden because loadedSwf is empty.
    if (skill.totalFrames() < 3)
        return startTimer();
    const Clip sail = panel["playedMC"];
    loadedSwf.emplace(sail["effectHolder"], skill, skill_info);
    loadedSwf->rewindsAtEnd = true;
    loadedSwf->target = sail["targetMC"].toStage({});
    loadedSwf->ended = [this] { handleEndAnimation(); };
    skillHolderMc.add(Clip::container("animBox")).add(skill);
    panel["btnReplay"].setVisible(timerStarted); // it may have come late
    playSkill();
}

// A skill that needs more room says where it stands, in a space in which the usual place is 95, 376.
void SkillQuiz::playSkill()
{
    constexpr double previewScale = 0.7;
    // The subtraction is turned round for y: a preview_x of 60 gives (95 - 60) / 0.7 = 50, and a
    // preview_y of 411 gives (411 - 376) / 0.7 = 50.
    if (const Value anims = skill_info["anims"]; anims.has("preview_x"))
        skillHolderMc["animBox"].moveTo((95 - anims["preview_x"].toNumber()) / previewScale,
                                        (anims["preview_y"].toNumber() - 376) / previewScale);
    const Clip skill = loadedSwf->preview_mc;
    skill.gotoAndPlay(2);
    // Replaces the loading limit with 50 ms a frame plus 3 seconds, and no less than 8 seconds:
    // 200 frames get 13 seconds, while 100 or fewer get 8.
    armWatchdog(std::max(8000, skill.totalFrames() * 50 + 3000));
}

void SkillQuiz::handleEndAnimation()
{
    skillHolderMc["animBox"].moveTo(0, 0);
    startTimer();
}

void SkillQuiz::armWatchdog(int milliseconds)
{
    watchdog.stop();
    watchdog = after(milliseconds, &SkillQuiz::startTimer);
}

// ---- The time to answer.
void SkillQuiz::startTimer()
{
    watchdog.stop();
    // The end of the animation, its replays and the watchdog all lead here, so only the first call
    // of a question may start the clock. onShow2a clears the flag.
    if (std::exchange(timerStarted, true))
        return;
    panel["btnReplay"].setVisible(loadedSwf.has_value());
    setAnswerable(true);
    timeCount = runClock(quizTick, [this] { countDown(); });
}

void SkillQuiz::countDown()
{
    // The full time is a multiple of 1000 and the tick is 50, so the count meets 0 exactly and the
    // bar doesn't turn negative.
    secCounter -= quizTick;
    showTime();
    // At half the time, so at 5000 of 10000. isPlay stays set until the next question, so buying
    // time doesn't bring the sound a second time.
    if (secCounter * 2 <= fullTime() && !std::exchange(isPlay, true))
        playSound("heartbeat");
    if (secCounter > 0)
        return;
    disableFunction();
    playSound("wrong");
    panel.numbered("quest", curQuestion).gotoAndStop("wrong");
    showBanner("timeUp", "timeUpMC", quizTimeUpIsRead, &SkillQuiz::checkHeart);
}

void SkillQuiz::showTime() const
{
    const double left = double(secCounter) / fullTime();
    panel["perBar"].setScaleX(left);
    panel["perBar"].gotoAndStop(left <= 0.5 ? "late" : "calm");
}

void SkillQuiz::setAnswerable(bool answerable)
{
    enableButton(panel["payPanel.confirmBtn"], answerable);
    for (int place = 0; place < choices; ++place) {
        const Clip plaque = option(place);
        enableButton(plaque, answerable);
        // The old handler goes first, so opening the answers again can't leave two on one plaque.
        offClick(plaque);
        plaque.gotoAndStop("normal");
        if (answerable)
            onClick(plaque, &SkillQuiz::clickIconFunction, place);
    }
}

void SkillQuiz::clickIconFunction(int place)
{
    // Comes first, so neither a second click nor the clock can count the same question again.
    // iconAns outlives it and is still there to compare.
    disableFunction();
    const bool isRight = place == iconAns;
    playSound(isRight ? "right" : "wrong");
    panel.numbered("quest", curQuestion).gotoAndStop(isRight ? "right" : "wrong");
    if (!isRight) {
        panel.gotoAndStop("wrong");
        return atFrame(stamp(place, "mc_wrong"), wrongAnswerIsMarked, &SkillQuiz::checkHeart);
    }
    stamp(place, "mc_correct");
    ++curQuestionCorrect;
    showProgress();
    // Asked before the question count, so a tenth answer that reaches the needed number clears the
    // level. One that can no longer be cleared still runs to its tenth question.
    if (isCleared())
        showBanner("clear", "clearMC", quizBannerIsRead, &SkillQuiz::checkNextStateOrComplete);
    else if (curQuestion == totalQusOfMission)
        failMission();
    else
        showBanner("correct", "correctMC", rightIsRead, &SkillQuiz::onShow2a);
}

// The plaque gets its colours back with the mark.
Clip SkillQuiz::stamp(int place, const QString& mark) const
{
    enableButton(option(place));
    return option(place)["rightWrong"].add(panel[mark].another());
}

// What it was, after a wrong answer or none.
void SkillQuiz::checkHeart()
{
    stamp(iconAns, "mc_correct");
    after(revealed, curQuestion == totalQusOfMission ? &SkillQuiz::failMission : &SkillQuiz::onShow2a);
}

// Nothing of a question goes on.
void SkillQuiz::disableFunction()
{
    // May run twice for one question, on the answer and again in onShow2a. The counters, iconAns
    // and skill_info are kept, because the marks and results that follow still need them.
    timeCount.stop();
    watchdog.stop();
    loader.clear();
    loadedSwf.reset();
    skillHolderMc.removeChildren();
    setAnswerable(false);
    clip["tutmc11"].gotoAndStop(1);
}

// ---- A level ends.
void SkillQuiz::showBanner(const QString& state, const QString& banner, int frame, void (SkillQuiz::*next)())
{
    panel.gotoAndStop(state);
    atFrame(panel[banner], frame, next);
}

void SkillQuiz::checkNextStateOrComplete()
{
    if (noOfMission < totalMission)
        return showWin();
    panel.gotoAndStop("complete");
    onComplete(panel["completeMC"], "Mission complete");
}

void SkillQuiz::showWin()
{
    // Raised before the texts are set, so that at() gives the next level's number to reach. The
    // check in checkNextStateOrComplete keeps it within the three entries of the rules.
    ++noOfMission;
    panel.gotoAndStop("win");
    panel["titleTxt2"].setText("Next Stage");
    panel["lbl_NextStage2"].setText("Next level " + QString::number(noOfMission));
    panel["passlbl2"].setText("Pass:");
    panel["passTxt2"].setText(at(rules.totalCorrectOfMission));
    initButton(panel["againBtn2"], &SkillQuiz::onShow2, "Next");
    onClick(panel["btnClose2"], &SkillQuiz::showFailDialog);
}

void SkillQuiz::failMission()
{
    showBanner("end", "endMC", quizBannerIsRead, &SkillQuiz::showFail);
}

void SkillQuiz::showFail()
{
    panel.gotoAndStop("lose");
    panel["titleTxt"].setText("Mission fail");
    panel["detailTxt"].setText("Result:");
    panel["passlbl2"].setText("Pass");
    panel["passTxt2"].setText(passed());
    // Copies frame numbers, not labels, so both rows of marks need their frames in the same order.
    for (int question = 1; question <= totalQusOfMission; ++question)
        panel.numbered("questans", question).gotoAndStop(panel.numbered("quest", question).currentFrame());
    initButton(panel["againBtn"], &SkillQuiz::showFailDialog, "Exit");
    onClick(panel["btnClose"], &SkillQuiz::showFailDialog);
}

void SkillQuiz::showFailDialog()
{
    // The question ends before the dialog opens, or its clock could run out behind it.
    disableFunction();
    MiniGameStage::showFailDialog();
}

// ---- The heron takes a wrong answer away at once, and turns the glass when she has been paid.
// Who can't pay is told so at any time.
bool SkillQuiz::canBuyTime() const
{
    // With 10 seconds to a question the sale opens at 8950, the first tick below 9000. Refilling
    // the clock closes it again for as long.
    const bool isOnSale = timeCount.isActive() && secCounter < fullTime() - secondBeforeSale;
    return Character.account_tokens < paymentCost || (isOnSale && !removableOptions().empty());
}

std::vector<Clip> SkillQuiz::removableOptions() const
{
    std::vector<Clip> wrong;
    // The frame test leaves out a plaque whose ink has started but whose fade hasn't, so the same
    // one can't be sold twice.
    for (int place = 0; place < choices; ++place)
        if (const Clip plaque = option(place);
            place != iconAns && plaque.isVisible() && plaque.alpha() == 1 && plaque["effectMC"].currentFrame() == 1)
            wrong.push_back(plaque);
    return wrong;
}

void SkillQuiz::onPaying()
{
    std::vector<Clip> wrong = removableOptions();
    // Needs at least one wrong option; canBuyTime checks this for a player who can pay. What
    // remains in the list decides whether the button stays enabled.
    const Clip plaque = takeAny(wrong);
    enableButton(panel["payPanel.confirmBtn"], !wrong.empty());
    // Done before the ink starts, so the plaque can't be clicked while it disappears.
    offClick(plaque);
    plaque["effectMC"].gotoAndPlay(2);
    scope.atFrame(plaque["effectMC"], optionIsInked, [this, plaque] {
        fading = scope.tween(plaque, {.alpha = 0}, 500, Ease::Linear, [plaque] { plaque.hide(); });
    });
}

void SkillQuiz::onTimeBought()
{
    secCounter = fullTime();
    showTime();
}
