/*
 * Plays a stage's conversation box by box, hands over to battles, takes the stage up again after
 * them and reports it when it is passed. showDialogue passes the rest of its chain on to itself
 * after each box or scene, and runs the given action once the chain is empty. A battle comes back
 * through the static goOnAfterBattle, which looks up the current stage and calls battleWon or
 * showFailDialog on it.
 */
#include "features/exam/ExamStage.h"

#include "Combat/finish/Finish.h"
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
    // The last call of a chain comes with nothing left to say. It is the one that makes the stage
    // touchable again and brings the hints back, so it must not be skipped.
    clip.setPointerEnabled(chain.empty());
    for (const char* hint : {"panelMC.Map_0.hintMc", "panelMC.Map_1.hintMc", "Map_1.hintMc"})
        clip.find(hint).setVisible(chain.empty());
    if (chain.empty())
        return then ? then() : void();
    const Words words = chain.front();
    chain.erase(chain.begin());
    // The rest of the chain and the action are captured as copies, since this call has long
    // returned when the box is tapped away. Two boxes thus make three calls: with two, one and no
    // boxes left.
    const Main::Action next = [this, chain, then] { showDialogue(chain, then); };
    if (!words.scene.clip.isEmpty())
        return play(words.scene, next);
    gotoLabel(clip, QString("line_%1").arg(words.texts.front()));
    QStringList lines;
    for (const int text : words.texts)
        lines << textArr.value(text);
    // A speaker is sought in the stage's movie first. An empty name gets the player's face, and a
    // name that the movie doesn't have goes to the other kind of box as it is.
    if (const Clip person = clip.find(words.speaker); person || words.speaker.isEmpty())
        main.showDialogueNew(lines, scope.guard(next), person ? person.another() : playersFace(main));
    else
        main.showDialogue(lines, scope.guard(next), words.speaker);
}

void ExamStage::play(const Scene& scene, const Main::Action& then)
{
    const Clip story = clip[scene.clip];
    // The action for the last frame is set before the clip starts, so that even a very short scene
    // can't run past it.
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
    // This way out leaves the exam's service alone, so `method` and `arguments` go unused.
    if (isMission)
        return finishBattle(main, {.kind = mission, .won = true});
    const auto leave = [this](const Value& reply) {
        if (!isSuccess(reply))
            reportFailure(main, reply);
        else if (endsExam)
            main.giveMessage("That was the last stage! Your promotion waits where the exam began.");
        backToVillage();
    };
    // `leave` is given both the answer and the failure. It tells them apart with isSuccess, and
    // goes back to the village in either case.
    change(method, arguments, leave).untilAnswered().otherwise(leave);
}

void ExamStage::backToVillage()
{
    returnFromBattle(main);
    destroy();
}

// The last battle of the jounin exam is interrupted. It stays to be seen until the next one begins.
void ExamStage::goOnAfterBattle(Main& main, bool won)
{
    const auto stage = currentStage<ExamStage>();
    if (!stage)
        return returnFromBattle(main);
    const bool staysInView = won && Character.battle.twist == combat::Twist::JouninStage5;
    // std::exchange empties main.combat before the battle is destroyed, so nothing can reach it
    // there meanwhile. When the battle stays in view, `battle` is null here: main.combat is kept
    // and showMap is left out.
    if (const auto battle = staysInView ? nullptr : std::exchange(main.combat, nullptr)) {
        battle->destroy();
        stage->showMap();
    }
    won ? stage->battleWon() : stage->showFailDialog();
}
