#include "features/crew/CrewPlace.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "app/kit/GF.h"
#include "app/kit/LoadProgress.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"
#include "features/crew/CrewMiniGame.h"
#include "net/AmfManager.h"

namespace {

class MiniGameOffer : public Screen {
public:
    MiniGameOffer(Main& main, const Main::Action& accepted) : Screen(main, "CrewMiniGameOffer")
    {
        onClick(clip["btn_close"], &MiniGameOffer::destroy);
        onClick(clip["btn_claim"], [this, accepted] {
            destroy();
            accepted();
        });
        for (int index = 0; index < 2; ++index) {
            QString reward = crew::gameData()["minigame_rewards"][index].toString();
            const Clip slot = clip.numbered("iconMc_", index);
            slot.setVisible(!reward.isEmpty());
            if (!reward.isEmpty())
                showReward(icons, slot, reward.replace("%s", Value(Character.character_gender).toString()));
        }
    }
};

} // namespace

CrewPlace::CrewPlace(Main& main, Clip content, int pollSeconds)
    : GroupScreen(main, std::move(content)), panelMC(clip["panelMC"]), pollSeconds(pollSeconds)
{
    initButton(panelMC["miniGameBtn"], &CrewPlace::offerMiniGame);
}

void CrewPlace::initStatusDisplay()
{
    const Value member = CrewState.crew_char_data;
    const Value hp = StatManager.calculate_stats_with_data("hp"), cp = StatManager.calculate_stats_with_data("cp");
    const double tick = 30 + 10 * CrewState.crew_data["kushi_dango"].toNumber();
    const std::pair<const char*, Value> texts[]{{"txt_name", Character.character_name},
                                                {"txt_lvl", Character.character_lvl},
                                                {"txt_gold", Character.character_gold},
                                                {"txt_token", Character.account_tokens},
                                                {"txt_hp", crew::outOf(hp, hp)},
                                                {"txt_cp", crew::outOf(cp, cp)},
                                                {"txt_stamina", crew::outOf(member["stamina"], member["max_stamina"])},
                                                {"txt_merit", member["merit"].orElse(0)},
                                                {"txt_rolls", Character.getMaterialAmount(crew::GOLDEN_ONIGIRI)},
                                                {"txt_recovery", "+" + Value(tick).toString() + "/30 min"},
                                                {"txt_phase", "Phase " + QString::number(Crew.getPhase())}};
    for (const auto& [name, value] : texts)
        clanStatusMc[name].setText(value.toString());
    clanStatusMc["staminaBar"].setScaleX(crew::staminaShare());
}

void CrewPlace::initPlayerHead()
{
    GF::removeAllChild(clanStatusMc["portrait.head"]);
    getPlayerHead(main, clanStatusMc["portrait.head"]);
}

void CrewPlace::getMiniGameData()
{
    const auto label = [this](const Value& state) {
        panelMC["miniGameBtn.txt"].setText("Mini Game: x" + state["energy"].toString());
    };
    ask(Crew.getMiniGame(), label).withoutOverlay().otherwise([] {});
}

// The dial moves on by a frame a minute, through each half hour at whose end stamina returns.
bool CrewPlace::tickClock()
{
    constexpr int dialFrames = 30;
    nextPoll.stop();
    clanStatusMc["clock"].setVisible(!CrewState.crew_timestamp.isNone());
    if (CrewState.crew_timestamp.isNone())
        return false;
    const qint64 left = std::max<qint64>(0, CrewState.crew_timestamp.toInt64());
    const int minutes = int(left % 3600 / 60);
    clanStatusMc["clock.txt_day"].setText(left / 86400);
    clanStatusMc["clock.txt_hour"].setText(left % 86400 / 3600);
    clanStatusMc["clock.txt_minute"].setText(minutes);
    clanStatusMc["timer_StaRecover"].gotoAndStop(dialFrames - minutes % dialFrames);
    CrewState.crew_timestamp = left - pollSeconds;
    return true;
}

void CrewPlace::onGetStamina(const Value& reply)
{
    if (!crew::keepStamina(reply))
        return;
    initStatusDisplay();
    awaitNextPoll();
}

void CrewPlace::askForStamina(const QString& wordsIfLost, const Main::Action& turnedOut)
{
    ask(Crew.getStamina(), &CrewPlace::onGetStamina).unseen().otherwise([=, this](const Value& reply) {
        if (AmfManager::isConnectionLost(reply)) {
            main.showMessage(wordsIfLost);
            return awaitNextPoll();
        }
        reportFailure(main, reply, failures);
        turnedOut();
    });
}

void CrewPlace::awaitNextPoll()
{
    nextPoll.stop();
    nextPoll = after(pollSeconds * 1000, &CrewPlace::updateTimeleft);
}

void CrewPlace::loadMovie(const QString& name, std::function<void(const Clip&)> build)
{
    if (!movies.isIdle())
        return;
    const auto onLoaded = [this, build](const Loaded& loaded) {
        loaded.ok() ? build(loaded.content) : main.showMessage("This screen couldn't be loaded. Please try again.");
    };
    movies.add({"swfpanels/" + name + ".swf"}, onLoaded, showProgressIfSlow(main));
}

void CrewPlace::offerMiniGame()
{
    showScreen<MiniGameOffer>(clip, main, [this] { launchMiniGame(); });
}

void CrewPlace::launchMiniGame()
{
    loadMovie("CrewMiniGame", [this](const Clip& content) {
        showScreen<CrewMiniGame>(main.loader, main, content, scope.guard([this] { getMiniGameData(); }));
    });
}

void CrewPlace::onDestroy()
{
    following.reset();
    movies.clear();
}
