#include "village/HUD.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"
#include "Storage/Letters.h"
#include "app/CatchUp.h"
#include "platform/time/Deadline.h"
#include "village/Doors.h"
#include "village/RankBar.h"

namespace {

constexpr Door doors[]{
    {"btn_UI_Profile", "Panels.UI_Profile"},
    {"btn_UI_Gear", "Panels.UI_Gear"},
    {"btn_UI_Skillset", "Panels.UI_Skillset"},
    {"btn_TalentPanel", "Panels.TalentPanel", talentGate, 40},
    {"btn_SenjutsuProfile", "SenjutsuProfile", sageGate, 80},
    {"btn_Pets", "Panels.Pets", petGate},
    {"btn_EventMenu", "EventMenu"},
    {"btn_Mailbox", "Panels.Mailbox"},
    {"btn_Social", "Social"},
    {"btn_Headquarter", "Headquarter"},
    {"btn_UI_Option", "Panels.UI_Option"},
    {"buyTokens", "Panels.Recharge"},
    {"btn_DailyStamp", "Panels.DailyStamp"},
    {"btn_DailyRoulette", "Panels.DailyRoulette"},
    {"btn_DailyScratch", "Panels.DailyScratch"},
    {"btn_DailyRewards", "Panels.DailyRewards"},
    {"btn_WelcomeLogin", "WelcomeLogin"},
    {"btn_LimitedStore", "LimitedStore"},
    {"btn_Auction", "Auction"},
    {"btn_WorldBossHud", "WorldBoss"},
    {"btn_BattlePassHud", "BattlePass"},
    {"btn_ChuninExam", "ChuninExam"},
    {"btn_JouninExam", "JouninExam"},
    {"btn_SpecialJouninExam", "SpecialJouninExam"},
    {"btn_DiduvTutorExam", "DiduvTutorExam"},
};

constexpr struct Exam {
    const char* button;
    int level, rank;
    int levelForAnyRank;
} exams[]{
    {"btn_ChuninExam", 20, 1, 101},
    {"btn_JouninExam", 40, 3, 102},
    {"btn_SpecialJouninExam", 60, 5, 103},
    {"btn_DiduvTutorExam", 80, 7, 104},
};

constexpr int secondsBetweenLooks = 30;

// Since the log-in, which has said whether there is unread mail.
struct VillageVisit {
    bool wasAway = false;
    std::optional<Deadline> nextLook;
};
FeatureState<VillageVisit> Visit;

bool readsAsNumber(const QString& text)
{
    bool isNumber = false;
    return text.isEmpty() || (std::isfinite(text.toDouble(&isNumber)) && isNumber);
}

void applyGold(const Value& reply)
{
    const QString gold = reply["character_data"]["character_gold"].toString();
    if (!gold.isEmpty() && readsAsNumber(gold))
        Character.character_gold = gold;
}

} // namespace

HUD::HUD(Main& main) : Screen(main, "HUD")
{
    for (const Door& door : doors)
        onClick(clip[door.button], [&] { door.enter(main); });
    clip["notification"].setPointerEnabled(false);
    showOffers();
    placeRightColumn();
    scope.eachFrame([this] { stepBack(); });

    loadFrame();
    setBasicData();
    checkNotification();
    scope.every(1000, [this] {
        lookForLetters();
        lookForNewDay();
    });
}

// For a battle.
void HUD::onDestroy()
{
    Visit.wasAway = true;
}

// The title of a window that stands over the village would run into the name. Popups have theirs in the middle; notices
// are without a name.
void HUD::stepBack() const
{
    const auto isWindow = [](const QString& name) { return !name.isEmpty() && !name.startsWith("Popups."); };
    bool isAbove = false, windowStands = false;
    for (const Clip& screen : clip.parent().children()) {
        windowStands |= isAbove && screen.isVisible() && isWindow(screen.name());
        isAbove |= screen == clip;
    }
    clip["frame"].setVisible(!windowStands);
}

// The buttons that not everybody has. They stay as they are until the HUD is built anew.
void HUD::showOffers()
{
    clip["btn_DailyRewards"].setVisible(Character.account_type != 0);
    clip["btn_WelcomeLogin"].setVisible(Character.welcome_status != 1);
    clip["btn_LimitedStore"].setVisible(Character.hide_event.contains("mysterious-market"));
}

// An exam goes with the promotion, and a lock with the level that it asks for.
void HUD::showWhatIsOpen()
{
    const int level = Character.level(), rank = Character.rank();
    for (const Exam& exam : exams)
        clip[exam.button].setVisible((level == exam.level && rank == exam.rank) || level == exam.levelForAnyRank);
    for (const Door& door : doors)
        door.showLock(clip);
}

// Hidden buttons keep their place, and the others go by it.
void HUD::placeRightColumn()
{
    const Clip top = clip["btn_ContestShop"], bottom = clip["btn_VerozidovaPackage"];
    top.hide();
    bottom.hide();

    constexpr double gap = 8;
    double y = top.y();
    for (const char* name : {"btn_LimitedStore", "btn_Auction", "btn_WorldBossHud"}) {
        clip[name].moveTo(top.x(), y);
        y += top.height() + gap;
    }
    clip["btn_BattlePassHud"].moveTo(bottom.x(), bottom.y());
}

void HUD::setBasicData()
{
    showWhatIsOpen();
    if (!readsAsNumber(Character.character_gold))
        resyncGold();
    clip["txt_gold"].setText(Character.character_gold);
    clip["txt_token"].setText(Character.account_tokens);
    clip["rekrut"].setText(QString("%1/2").arg(Character.character_recruit_ids.size()));
    showRankProgress(clip["lvStatusBar"], Character.level(), Character.rank());
}

void HUD::loadFrame()
{
    frame.refresh();
}

void HUD::checkNotification()
{
    clip["notification"].setVisible(Character.has_notification);
}

// Whoever comes back to the village sees whether there is new post. A server far away isn't asked at every closed
// window, and one that can't say so is asked again next time.
void HUD::lookForLetters()
{
    const bool isCovered = !clip.isShown() || main.loader.children().back() != clip;
    Visit.wasAway |= isCovered;
    if (!Visit.wasAway || isCovered || (Visit.nextLook && Visit.nextLook->secondsLeft() > 0))
        return;
    Visit.wasAway = false;
    Visit.nextLook = Deadline(secondsBetweenLooks);
    main.service("MailService.executeService", {"getMails", asPlayer()}, [&main = main](const Value& reply) {
        if (!reply.has("mails"))
            return;
        letters::hear(reply["mails"]);
        if (letters::tellOfGrants(reply["mails"]))
            main.catchUp().ask();
        main.HUD().checkNotification();
    });
}

// The gifts, the tries and the seasons that were read before midnight are yesterday's. A battle over midnight is
// followed by a new HUD, which finds the day over.
void HUD::lookForNewDay()
{
    if (!Character.day_end || Character.day_end->secondsLeft() > 0)
        return;
    Character.day_end = Deadline(secondsBetweenLooks); // in case that there is no answer
    main.service("SystemLogin.getCalendar", asPlayer(), [&main = main](const Value& reply) {
        // What is just being begun or paid for comes first: the screens that reload could lose it.
        if (!reply.has("day_ends_in") || main.catchUp().isChanging())
            return;
        Character.takeCalendar(reply);
        main.refreshHud();
        main.beginDay();
    });
}

// The player hasn't asked for this, and so hears of no failure, not even when the HUD has gone.
void HUD::resyncGold()
{
    Character.character_gold = "0";
    if (std::exchange(awaitsGold, true))
        return;
    const auto answered = scope.guard([this] { awaitsGold = false; });
    const auto take = [&main = main, answered](const Value& reply) {
        answered();
        applyGold(reply);
        main.refreshHud();
    };
    const auto passOver = [answered](const Value&) {
        answered();
        return true;
    };
    Call{.request = {"CharacterService.getInfo", asPlayer(Character.char_id, "__goldResync")},
         .onSuccess = take,
         .onFailure = passOver,
         .cover = CatchUp::Unseen}
        .send(main);
}
