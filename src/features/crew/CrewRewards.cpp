#include "features/crew/CrewRewards.h"

#include "Storage/Util.h"
#include "app/kit/RewardSlot.h"
#include "features/crew/CrewRecords.h"

CrewRewards::CrewRewards(Main& main) : GroupScreen(main, "CrewRewards")
{
    onClick(clip["btn_close"], &CrewRewards::destroy);
    showRewardDamageRank();
}

void CrewRewards::showRewardDamageRank()
{
    clip.gotoAndStop("damageRank");
    onClick(clip["btn_next"], &CrewRewards::showRewardDamageBonus);
    for (int row = 0; const char* rank : {"1", "2", "3", "4", "5", "6-10"}) {
        const Value prize = crew::gameData()["token_pool"][rank];
        const Clip line = clip.numbered("rank_", row++);
        line["txt_token"].setText(prize["token"].toString() + "% of token pool");
        line["txt_merit"].setText(Util::formatNumberWithDot(prize["merit"]) + " Merit");
    }
    showPool(0);
    const auto onPool = [this](const Value& pool) { showPool(pool["t"]); };
    ask(Crew.getTokenPool(), onPool).unseen().ifRefused([this](const Value& refusal) {
        reportFailure(main, refusal, failures);
    });
}

// The page may have been turned by now.
void CrewRewards::showPool(const Value& gathered)
{
    clip.find("txt_total")
        .setText("Total Token Pool: " + gathered.toString() + " + " +
                 crew::gameData()["token_pool"]["base"].toString());
}

void CrewRewards::showRewardDamageBonus()
{
    clip.gotoAndStop("damageBonus");
    onClick(clip["btn_prev"], &CrewRewards::showRewardDamageRank);
    showPhaseRewards(icons, clip);
}

void showPhaseRewards(Kestrova& icons, const Clip& art)
{
    for (const auto& [phase, prefix] : {std::pair("phase_1", "IconMc0_"), {"phase_2", "IconMc_"}}) {
        const QStringList rewards = Crew.getRewardData()[phase].toStringList();
        for (int index = 0; const Clip slot = art.find(prefix + QString::number(index)); ++index) {
            slot.setVisible(index < rewards.size());
            if (index < rewards.size())
                showReward(icons, slot, rewards[index]);
        }
    }
}
