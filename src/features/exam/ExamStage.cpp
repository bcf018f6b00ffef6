#include "features/exam/ExamStage.h"

#include "Combat/finish/Finish.h"
#include "Combat/rules/BattleVars.h"
#include "app/kit/BattleRewards.h"
#include "app/kit/Frames.h"
#include "app/kit/PlayerArt.h"
#include "build/Theme.h"
#include "features/exam/ExamBattles.h"

namespace {

Clip playersFace(Main& main)
{
    const Clip face = Clip::container();
    face.drawCircle({}, 57, QColor(theme::jadeLight)); // over the feather that stands for nobody
    getPlayerHead(main, face).setScale(0.88);
    return face;
}

} // namespace

// Whoever speaks without a name is the player.
void ExamStage::showDialogue(std::vector<Words> chain, Main::Action then)
{
    clip.setPointerEnabled(chain.empty());
    for (const char* firstMap : {"Map_0", "Map_1"})
        clip.find(QString("panelMC.%1.hintMc").arg(firstMap)).setVisible(chain.empty());
    if (chain.empty())
        return then ? then() : void();
    const Words words = chain.front();
    chain.erase(chain.begin());
    const Main::Action next = [this, chain, then] { showDialogue(chain, then); };
    if (!words.scene.clip.isEmpty())
        return play(words.scene, next);
    gotoLabel(clip, QString("line_%1").arg(words.texts.front()));
    QStringList lines;
    for (const int text : words.texts)
        lines << textArr.value(text);
    if (const Clip person = clip.find(words.speaker); person || words.speaker.isEmpty())
        main.showDialogueNew(lines, scope.guard(next), person ? person.another() : playersFace(main));
    else
        main.showDialogue(lines, scope.guard(next), words.speaker);
}

void ExamStage::play(const Scene& scene, const Main::Action& then)
{
    const Clip story = clip[scene.clip];
    atFrame(story, scene.last, [story, then] {
        story.stop();
        story.hide();
        then();
    });
    story.show();
    story.gotoAndPlay(scene.first);
}

void ExamStage::startBattle(const QString& battle)
{
    hideMaps();
    startExamBattle(main, battle);
}

void ExamStage::playSound(const QString& name) const
{
    Sound& sound = main.runtime.sound;
    sound.load("sfx:" + name, "sounds/" + name + ".mp3", Sound::Kind::Effect);
    sound.play("sfx:" + name, 0.5);
}

void ExamStage::finishStage(const QString& method, const Value& arguments)
{
    if (isMission) {
        Character.mission_id = missionId;
        Character.battle_code = missionCode;
        return finishBattle(main, {.won = true, .mode = combat::BattleVars::MISSION_MATCH.toString()});
    }
    const auto leave = [this](const Value& reply) {
        if (!isSuccess(reply))
            reportFailure(main, reply);
        else if (endsExam)
            main.giveMessage("That was the last stage! Your promotion waits where the exam began.");
        backToVillage();
    };
    change(method, arguments, leave).untilAnswered().otherwise(leave);
}

void ExamStage::backToVillage()
{
    returnFromBattle(main);
    destroy();
}

void ExamStage::goOnAfterBattle(void (ExamStage::*next)(const QString& battle))
{
    if (const auto battle = std::exchange(main.combat, nullptr))
        battle->destroy();
    showMap();
    (this->*next)(Character.mission_id.toString());
}

// The battle clears the exam's flags when these have run, so the next one may begin only with a later tap.
void addExamContinuations(Registry& registry)
{
    const auto goOn = [](void (ExamStage::*next)(const QString&)) {
        return [next](Main& main, const Value&) {
            if (const auto stage = currentStage<ExamStage>())
                stage->goOnAfterBattle(next);
            else
                battleRewards(main, "0", "0", Value::list());
        };
    };
    for (const char* name :
         {"continueStage2", "continueStage3", "continueStage4", "continueJouninExamStage2", "finishStage4Jounin",
          "finishStage5Jounin", "continueSpecialJouninExamS1C2", "continueSpecialJouninExamS2C2",
          "continueSpecialJouninExamS3C2", "finishSpecialJouninExam", "continueDiduvTutorExamS1C2",
          "continueDiduvTutorExamS2C2", "continueDiduvTutorExamS3C2", "continueDiduvTutorExamS4C2",
          "continueDiduvTutorExamS5C2", "continueDiduvTutorExamS6C1", "continueDiduvTutorExamS6C2"})
        registry.continuation(name, goOn(&ExamStage::battleWon));
    registry.continuation("continueStage5", [win = goOn(&ExamStage::battleWon)](Main& main, const Value& argument) {
        Character.character_recruit_ids.clear(); // two others came along in their place
        win(main, argument);
    });
    registry.continuation("continueStage5Jounin", [](Main&, const Value&) {
        if (const auto stage = currentStage<ExamStage>())
            stage->battleBrokeOff();
    });
    registry.continuation("showFailDialog", [](Main& main, const Value&) {
        const auto stage = currentStage<ExamStage>();
        if (!stage)
            return battleRewards(main, "0", "0", "Lost");
        stage->goOnAfterBattle(&ExamStage::battleLost);
    });
}

namespace {

const Screens examStages{addExamContinuations};

} // namespace
