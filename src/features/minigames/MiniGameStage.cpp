#include "features/minigames/MiniGameStage.h"

MiniGameStage::MiniGameStage(Main& main, Clip content, Script given)
    : ExamStage(main, std::move(content), given.textArr), script(std::move(given))
{
    showDialogue(script.opening, [this] { startGame(); });
}

// The two services disagree on what comes first.
void MiniGameStage::showWinDialog()
{
    const bool isKeyFirst = script.service != "DiduvTutorExam";
    const Value arguments =
        isKeyFirst ? asPlayerKeyFirst(script.stage, Value::list()) : asPlayer(script.stage, Value::list());
    showDialogue(script.won, [this, arguments] { finishStage(script.service + ".finishStage", arguments); });
}

void MiniGameStage::showFailDialog()
{
    showDialogue(script.lost, [this] { backToVillage(); });
}
