#include "features/crew/CrewMiniGame.h"

#include "Storage/Character.h"
#include "Storage/NumberUtil.h"
#include "net/Crew.h"
#include "platform/data/Integrity.h"

namespace {

constexpr struct {
    int cells, steps, seconds;
} levelData[]{{9, 3, 45}, {16, 4, 30}, {25, 6, 20}};
constexpr int totalLevel = std::size(levelData);
constexpr int mostHearts = 3, secondsBought = 10;
constexpr int TimeFree = 5, HeartFree = 10; // in tokens

// The frames at which the art is ready.
constexpr int poolIsIn = 9, tutorialIsOpen = 12, logoIsRead = 20, cellWasShown = 15, cellIsCleared = 31;
constexpr int verdictIsOpen = 5;

} // namespace

CrewMiniGame::CrewMiniGame(Main& main, Clip content, Main::Action closed)
    : GroupScreen(main, std::move(content)), closed(std::move(closed)), hearts(mostHearts)
{
    atFrame(poolIsIn, [this] {
        clip.stop();
        clip["popupTutorial"].gotoAndPlay("show");
    });
    atFrame(clip["popupTutorial"], tutorialIsOpen, &CrewMiniGame::showTutorial);
    atFrame(clip["popupWin"], verdictIsOpen, &CrewMiniGame::showVerdict, clip["popupWin"],
            QStringList{"Stage Clear", "Congratulations!", "Next"}, &CrewMiniGame::nextStage);
    atFrame(clip["popupLose"], verdictIsOpen, &CrewMiniGame::showVerdict, clip["popupLose"],
            QStringList{"Mission Fail", "Sorry, please try again.", "OK"}, &CrewMiniGame::destroy);
    for (int number = 1; number <= totalLevel; ++number)
        wireStage(number);
    for (const auto& [shop, package, price] :
         {std::tuple("timeShop", Time, TimeFree), {"heartShop", Heart, HeartFree}}) {
        clip[shop]["lbl_cost"].setText("Cost");
        clip[shop]["txt_cost"].setText(price);
        initButton(clip[shop]["btn_buy"], &CrewMiniGame::buy, "Buy", package);
    }
    failures = {};
    reloadWith(&CrewMiniGame::goOn);
    clip["stageBanner"].hide();
    secondsLeft = levelData[0].seconds;
    updatePanel();
}

void CrewMiniGame::wireStage(int number)
{
    grid(number).hide();
    for (int index = 0; index < levelData[number - 1].cells; ++index) {
        const Clip stone = grid(number).numbered("cell_", index);
        onClick(stone, &CrewMiniGame::tap, index);
        atFrame(stone, cellWasShown, [this, stone] {
            stone.stop();
            onCellShown();
        });
        atFrame(stone, cellIsCleared, [this, stone] {
            stone.stop();
            onCellCleared();
        });
    }
}

void CrewMiniGame::showTutorial()
{
    const Clip tutorial = clip["popupTutorial"];
    tutorial["txt_title"].setText("Game Tutorial");
    for (int index = 0; index < 4; ++index)
        tutorial.numbered("hint_", index)
            .setText(index % 2 ? "Click the step \nby following order" : "Show the order \nof step");
    initButton(tutorial["btn_go"], &CrewMiniGame::start, "Start");
    onClick(tutorial["btn_close"], &CrewMiniGame::destroy);
}

// The texts are the title, the message and the button's label.
void CrewMiniGame::showVerdict(const Clip& popup, const QStringList& texts, void (CrewMiniGame::*goOn)())
{
    popup["txt_title"].setText(texts[0]);
    popup["txt_message"].setText(texts[1]);
    const auto leave = [this, popup, goOn] {
        offClick(popup["btn_ok"]);
        popup.gotoAndPlay("exit");
        (this->*goOn)();
    };
    initButton(popup["btn_ok"], leave, texts[2]);
}

void CrewMiniGame::updatePanel()
{
    clip["txt_stage"].setText(QString("Stage %1 / %2").arg(stage).arg(totalLevel));
    clip["txt_token"].setText(Character.account_tokens);
    clip["timeShop.txt_time"].setText(QString::number(secondsLeft) + "s");
    clip["heartShop.heartBar"].gotoAndStop(mostHearts + 1 - hearts);
}

void CrewMiniGame::start()
{
    const auto begin = [this](const Value& reply) {
        play = reply;
        for (const char* button : {"popupTutorial.btn_go", "popupTutorial.btn_close"})
            offClick(clip[button]);
        clip["popupTutorial"].gotoAndPlay("exit");
        nextStage();
    };
    change(Crew.startMiniGame(), begin).orMessage("Unable to start the game");
}

void CrewMiniGame::nextStage()
{
    if (stage > 0)
        grid(stage).hide();
    secondsLeft = levelData[stage++].seconds;
    const Clip banner = clip["stageBanner"];
    banner.show();
    banner.gotoAndStop("stage" + QString::number(stage));
    const Clip logo = banner.numbered("logo", stage);
    atFrame(logo, logoIsRead, [this, banner, logo] {
        logo.stop();
        banner.hide();
        showSequence();
    });
    logo.gotoAndPlay("show");
    updatePanel();
}

void CrewMiniGame::showSequence()
{
    const auto& level = levelData[stage - 1];
    sequence.clear();
    while (sequence.size() < level.steps)
        if (const int index = NumberUtil::randomInt(0, level.cells - 1); !sequence.contains(index))
            sequence << index;
    shown = tapped = cleared = 0;
    grid(stage).show();
    cell(sequence.first()).gotoAndPlay("show");
}

void CrewMiniGame::onCellShown()
{
    if (++shown < sequence.size()) {
        cell(sequence[shown]).gotoAndPlay("show");
        return;
    }
    takesTaps = true;
    runCountdown();
}

void CrewMiniGame::tap(int index)
{
    if (!takesTaps || sequence.first(tapped).contains(index))
        return;
    if (index != sequence[tapped]) {
        --hearts;
        updatePanel();
        clip["popupWrong"].gotoAndPlay("show");
        if (hearts == 0)
            finish(false);
        return;
    }
    cell(index).gotoAndPlay("click");
    if (++tapped < sequence.size())
        return;
    takesTaps = false;
    countdown.stop();
    for (const int step : sequence)
        cell(step).gotoAndPlay("correct");
}

void CrewMiniGame::onCellCleared()
{
    if (++cleared < sequence.size())
        return;
    if (stage == totalLevel)
        finish(true);
    else
        clip["popupWin"].gotoAndPlay("show");
}

void CrewMiniGame::runCountdown()
{
    countdown.stop();
    if (!takesTaps)
        return;
    countdown = scope.every(1000, [this] {
        --secondsLeft;
        updatePanel();
        if (secondsLeft <= 0)
            finish(false);
    });
}

// The clock stands while the service is asked.
void CrewMiniGame::buy(Package package)
{
    if (package == Time && !takesTaps)
        return main.showMessage("Please wait the game start");
    if (package == Heart && hearts == mostHearts)
        return main.showMessage("Heart is full");
    countdown.stop();
    bought = package;
    tokensOnceBought = Character.account_tokens - (package == Time ? TimeFree : HeartFree);
    change(
        Crew.buyMiniGame(int(package)), [](const Value& reply) { Character.account_tokens = reply["t"].toInt64(); },
        &CrewMiniGame::onBought)
        .afterFailure(&CrewMiniGame::runCountdown);
}

void CrewMiniGame::onBought()
{
    tokensOnceBought = -1;
    bought == Time ? secondsLeft += secondsBought : ++hearts;
    updatePanel();
    runCountdown();
}

// After a lost reply. The balance tells whether a purchase was made all the same. The end is told once more, since a
// prize may be due; it counts once.
void CrewMiniGame::goOn()
{
    if (isLastTry)
        destroy();
    else if (outcome)
        finish(*outcome);
    else if (Character.account_tokens == tokensOnceBought)
        onBought();
}

void CrewMiniGame::finish(bool isWon)
{
    takesTaps = false;
    isLastTry = outcome.has_value();
    outcome = isWon;
    countdown.stop();
    const int result = isWon ? 1 : 0;
    const qint64 now = QDateTime::currentMSecsSinceEpoch();
    const Value body = Value::record({{"c", play["c"]},
                                      {"t", play["t"]},
                                      {"r", result},
                                      {"n", now},
                                      {"h", crewDigest({play["c"], play["t"], result, now})}});
    change(
        Crew.finishMiniGame(body), [](const Value& reply) { Character.addRewards(reply["r"]); },
        &CrewMiniGame::onFinished)
        .ifRefused([this](const Value& refusal) {
            if (isLastTry)
                return destroy();
            reportFailure(main, refusal, failures);
            onFinished({});
        });
}

void CrewMiniGame::onFinished(const Value& reply)
{
    if (reply["r"].toString().isEmpty()) {
        clip["popupLose"].gotoAndPlay("show");
        return;
    }
    destroy();
    main.giveReward(Main::Gift::Got, reply["r"]);
}

void CrewMiniGame::onDestroy()
{
    main.refreshHud();
    closed();
}
