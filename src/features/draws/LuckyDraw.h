#pragma once

#include "app/kit/MilestoneTrack.h"
#include "features/draws/DrawLists.h"
#include "features/draws/DrawScreen.h"

// The toad with the glass belly, at four festivals and every day in the village.
class LuckyDraw : public DrawScreen {
public:
    struct Kind {
        Stall stall;
        QString record; // of the game data; without one, the server tells prizes and milestones
        QString background;
        QString dataCall = "getGachaData", bonusCall = "getBonusGachaRewards";
        bool asksFirst = false; // the machine plays after the reply, and not before the request
        bool staysAfterClaim = false;
        bool coversHub = false;
    };

    LuckyDraw(Main& main, Clip content, Kind kind);

private:
    void getEventData();
    void reload();

    void playGacha(const Offer& offer) override;
    void reveal(const Offer& offer, const Value& rewards) override;
    void playMachine(Main::Action atClimax);
    bool skipsAnimation() const { return panelMC["btnSkip.tick"].isVisible(); }

    void showPrizeList();
    void openHistory(const QString& title, const QString& name);

    void openBonusRewards();
    void openBonusRewardsRes(const Value& reply);
    void onClaimBonusRequest(int index);
    void onClaimBonusResponse();

    const Kind kind;
    const Clip machineMC = panelMC["machineMC"], bonusMC = panelMC["bonusMC"];
    const std::unique_ptr<SkillPreview> preview; // where the art has one
    PrizeList prizes{*this, panelMC["popupPrizeListMC"], {"prevBtn_%1", "nextBtn_%1"}, preview.get()};
    DrawHistory history{*this, panelMC["historyMC"], "history_", preview.get()};
    MilestoneTrack bonus{*this,
                         {.art = bonusMC,
                          .requirement = "txt_draw_%1",
                          .slot = "iconMc%1",
                          .claim = "btn_claim_%1",
                          .unit = " Draws",
                          .preview = preview.get(),
                          .claiming = [this](int index) { onClaimBonusRequest(index); }}};
};
