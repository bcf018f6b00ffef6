#pragma once

#include "Storage/player/Battle.h"
#include "app/kit/EnergyHearts.h"
#include "app/kit/MilestoneTrack.h"
#include "app/kit/Previews.h"
#include "features/seasons/SeasonBoss.h"

// What the menus of all seasonal events share: an energy, battles against bosses, milestones and the list of rewards.
// A menu adds its main page and its way of choosing a boss. The pages that all have are in seasons.xml.
class SeasonMenu : public Screen {
protected:
    struct Season {
        QString service, record;
        QString rewardBackground;
        QString energy;                // the path of its hearts within `panelMC`
        QStringList pages;             // its own, which begin hidden and close by their `btn_close`
        bool closesToMainPage = false; // or else a page closes to the one from which it was opened
        bool closesIfRefused = false;
        QString unit = " Battles", progress = "You've battled %1 !";
        bool countsTimes = true; // "36 times", or else "36"
    };

    // A row of milestones.
    struct Track {
        QString rows = "milestone_battle"; // in the season's record
        QString title;                     // without one, that of the art stays
        std::optional<int> number;         // for a service that asks which track is meant
        bool isOneOfSeveral = false;       // then a claim names it too, and closes the page
    };

    SeasonMenu(Main& main, Clip content, Season season);

    // Wires the menu's buttons, once the server has let the player in.
    virtual void initUI() = 0;
    // After a lost reply: asks anew for whatever else is on show.
    virtual void reloadPages() {}
    virtual void onStartEventAmf(const SeasonBoss& boss, const Value& reply);
    virtual player::BattleKind kindOf(const SeasonBoss& boss, const Value& reply) const;

    QString method(const QString& name) const { return season.service + '.' + name; }
    void openPage(const Clip& page);
    void closePage(const Clip& page);
    void openLink(const QString& screen) { main.loadPanel(screen); }
    void openLeaderboard() { main.loadExternalSwfPanel("Leaderboard", {}, season.record); }

    // A server may list a season of which the game data has no record left. Then the player is told.
    bool hasBosses() const;

    void startBattle(int index);
    void openMilestone(const Track& track);
    void openRewardList();

    // An icon, whether it is owned, and the preview of a skill if the menu has previews.
    void showPrize(const Clip& slot, const QString& id);
    void showGift(const Value& rewards) { main.giveReward(Main::Gift::Got, rewards, season.rewardBackground); }

    const Season season;
    const Clip panelMC = clip["panelMC"], menuMC = panelMC["menuMC"];
    const Value record;
    const std::vector<SeasonBoss> bosses;
    Value response; // of `getBattleData`
    const std::unique_ptr<SkillPreview> preview;

private:
    void getEventData();
    void onGetEventData(const Value& reply);
    void refillAmf();
    void updateEnergy(const Value& reply) { hearts.updateEnergy(reply["energy"].toInt()); }
    void showBattleCount(const QString& count) const;
    void askForMilestones();
    void openMilestoneRewards(const Value& reply);
    void onClaimBonusRequest(int row);
    void onClaimBonusResponse();
    void reload();

    const Clip milestoneMC = panelMC["milestoneMC"], rewardListMC = panelMC["rewardListMC"];
    std::vector<Clip> trail{menuMC}; // the pages that are open; only the last is seen
    EnergyHearts hearts;
    MilestoneTrack milestones;
    Track selectedMilestone;
};
