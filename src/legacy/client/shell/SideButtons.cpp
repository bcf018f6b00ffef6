// The side buttons of the village: which of them are offered, what they say, and what they open.
#include "legacy/client/data/RankData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/DailyTasks.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Screens.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/SideColumns.h"
#include "legacy/client/shell/TimedPopups.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/client/shell/Visit.h"
#include "legacy/data/AppData.h"
#include "legacy/data/Timeline.h"

namespace legacy {

// decide looks for these names on the document clip, and for those of other rows on the menu's
// clip. The split is at each blank, so the blank that ends a literal matters: without it
// "MiniGameWhackAMoleBtn" and "newYearPackage2016Btn" would become one name that fits no row.
const QStringList VillageMap::ALL_LEFT_BTN_ARR =
    QString("christmax2015SkillPackageBtn MiniGameBurgerBtn MiniGameFindDiffBtn MiniGameWhackAMoleBtn "
            "newYearPackage2016Btn lightSaber2015Btn MiniGameLandmineBtn MiniGame3Btn MiniGame6Btn newEmaDrawBtn "
            "Christmas2015Btn newWishing2015tBtn oneTailBtn emblemPromoteBtn rrPromoteEventBtn dailyTaskBtn "
            "newCharRewardBtn rrPromoteJouninExamBtn dragonBoatBtn senninExamBtn welcome2014Btn "
            "expiryItemPanelBtn1 expiryItemPanelBtn2 chuninexamBtn jouninexamBtn examBtn isLearnSkillBtn "
            "portalXmasDailyGiftBtn tessaroPromoBtn")
        .split(' ');
// A button that changes columns has to change lists too, because the left list alone settles on
// which clip decide looks for it.
const QStringList VillageMap::ALL_RIGHT_BTN_ARR =
    QString("dailyScartchBtn emblemDailygiftBtn dailyLoginBtn rouletteBtn dailyWallfeedMc dailyTaskMc giftBtn "
            "inviteFriendBtn mailboxBtn requestPopupBtn")
        .split(' ');

namespace {

// The second parameter is there only for its type: from it the compiler deduces the class that has
// the operation.
template <class Owner>
Owner& ownerOf(const Visit& visit, void (Owner::*)())
{
    return visit.the<Owner>();
}

// Makes a plain function out of a member function, as the click field of a row needs.
// run<&Popups::showDailyTask>, for example, calls showDailyTask on the Popups that the visit
// gives.
template <auto operation>
void run(const Visit& visit)
{
    (ownerOf(visit, operation).*operation)();
}

// What a hover text says: an entry of the language library, a title of it, words in two languages, or something else.
struct Hover {
    // With a negative index the whole entry is the text, as for 402. Otherwise the entry is a list
    // and the index picks from it, as 32 does from 1597.
    int text = 0, index = -1;
    // A row that sets en needs zh as well: isNone and isOfSeason look at en alone, but in Chinese
    // it is zh that is shown.
    const char *title = nullptr, *zh = nullptr, *en = nullptr;
    // For words that depend on the character, such as a level still to be reached. They are worked
    // out anew at each update.
    QString (*words)(const Visit&) = nullptr;
    // It must stand behind en, whose value it reads while the row is being initialised. A row may
    // still set it itself, as "welcome2014Btn" does.
    bool spaced = en != nullptr; // a blank before it and behind it

    // True for a row that gives no hover at all, such as "tessaroPromoBtn"; decide then sets no
    // tooltip.
    bool isNone() const { return text == 0 && !title && !en && !words; }

    QString of(const Visit& visit) const
    {
        // The sources are tried in a fixed order: words, title, the two languages, then the
        // library entry. A row that gave two of them would show the earlier.
        if (words)
            return words(visit);
        if (title)
            return visit.the<Outside>().language->titleTxt(title);
        if (en)
            return AppData::lang == AppData::ZH ? zh : en;
        return index < 0 ? visit.the<Shell>().text(text).toString() : visit.text(text, index);
    }
};

QString requirement(const Visit& visit, int level)
{
    // The number follows the second title without a blank. For level 80 the result is the first
    // title, ": ", the second title and "80".
    const auto title = [&](const char* key) { return visit.the<Outside>().language->titleTxt(key); };
    return title(TitleData::REQUIREMENT) + ": " + title(TitleData::LV) + QString::number(level);
}

// "newMc" marks what is new, "starMC" what can be claimed, "numMC" counts. Not every button has them.
void markNew(const Clip& button, bool isNew)
{
    button.find("newMc").setVisible(isNew);
}

void showCount(const Clip& button, int count)
{
    const Clip badge = button.find("numMC");
    // Zero and negative counts hide the badge and empty its text, so no old number is left in it.
    badge.setVisible(count > 0);
    badge.find("numTxt").setText(count > 0 ? QString::number(count) : "");
}

void nothingNew(const Visit&, const Clip& button)
{
    // For rows whose marker is to stay hidden. The default mark wouldn't touch "newMc" and would
    // leave it as it stands in the clip.
    markNew(button, false);
}

bool isOldEnough(const Visit& visit)
{
    // The limit itself is enough. This is the test of each row that names no other.
    return visit.level >= EventState::DISPLAY_LEVEL_LIMIT_EVENT_EASTER;
}

template <bool Features::*feature>
bool offers(const Visit& visit)
{
    // The flag is a template argument, so each feature gets a function of its own, and its address
    // can stand in the table without a capture.
    return visit.features.*feature;
}

// One of two buttons, the other of which warns.
template <bool soon>
bool hasExpiring(const Visit& visit)
{
    // One filled list is enough, either of the two.
    const auto has = [&](const char* list) { return !visit.character.getData(list).isEmpty(); };
    // Both rows are tested against the same flag in one pass, so at most one of them is offered:
    // "expiryItemPanelBtn2" when it is true, "expiryItemPanelBtn1" when it is false.
    return visit.features.FEATURE_EXPIRY_ITEM && visit.the<VillageMap>().changeExpiryItemBtn == soon &&
           (has(DBCharacterData::EXPIRY_ITEM_CURRENT_EXPIRY_ARR) || has(DBCharacterData::EXPIRY_ITEM_EXPIRED_PET_ARR));
}

// Those with an emblem get their gift; the others see what it would be.
void openEmblemGift(const Visit& visit)
{
    // Both conditions must hold. An account other than FREE with "emblem_type" 2 still gets the
    // second panel, and so does a FREE account of whatever type.
    const bool isOwner =
        visit.events.extraData["emblem_type"].toInt() != 2 && visit.the<Account>().getAccountType() != Account::FREE;
    if (isOwner)
        visit.the<Screens>().loadPopupPanel("popup_emblemClaim", "umbravel.linkage.EmblemUserDailyLoginGift");
    else
        visit.the<Screens>().loadPopupPanel("popup_emblemClaim_other", "umbravel.linkage.EmblemClaim");
}

} // namespace

// What a row doesn't say is that of the season's events: they are for everybody of level 5.
struct VillageMap::SideButton {
    // It has to equal the clip's name and the entry in the column lists. clickMapSideBtn finds the
    // row by it and takes the first that fits, so no two rows may share a name.
    const char* name;
    // Asked at each update, so it should only read. It must not be null, for decide calls it
    // untested.
    bool (*isOffered)(const Visit&) = isOldEnough;
    // A further condition beside isOffered, not a replacement: the entry of this name must be true
    // as well.
    const char* needs = nullptr; // in the extra data
    Hover hover = {};
    // A row without click must name a movie, since clickMapSideBtn then has nothing else to open.
    const char *movie = nullptr, *className = nullptr; // a popup panel; without a class, a panel
    // If it is set, it wins over movie and className.
    void (*click)(const Visit&) = nullptr;             // or something else
    // It is worked out from click, so it must stand behind it. Rows that open a movie are bound to
    // the map; rows with a click of their own aren't, unless they set this to true.
    bool isForMap = !click;                            // on other screens its click does nothing
    // The default does nothing, so decide can call it without a test for null.
    void (*mark)(const Visit&, const Clip& button) = [](const Visit&, const Clip&) {};

    // Words in two languages are what tells a season's row, even if it has a test of its own, as
    // "oneTailBtn" has.
    bool isOfSeason() const { return hover.en; }
};

// "rrPromoteEventBtn", "dailyTaskBtn", "newCharRewardBtn", "rrPromoteJouninExamBtn", "dragonBoatBtn" and
// "dailyWallfeedMc" are in the columns, and no longer offered to anybody.
const VillageMap::SideButton VillageMap::sideButtons[] = {
    {.name = "tessaroPromoBtn",
     .isOffered = offers<&Features::EVENT_TESSARO_PROMOTION>,
     .click = run<&Screens::showTessaroPromotion>},
    {.name = "portalXmasDailyGiftBtn",
     .isOffered = offers<&Features::EVENT_TESSARO_XMAS_DAILY>,
     .hover = {.text = 1597, .index = 32},
     .click =
         [](const Visit& visit) {
             // Movie and class are read at the moment of the click, because they are kept in the
             // village and not in the table.
             const VillageMap& village = visit.the<VillageMap>();
             visit.the<Screens>().loadPopupPanel(village.portalGiftMovie, village.portalGiftClass);
         },
     .isForMap = true},

    // Exams: the way to each is shown before its time.
    {.name = "senninExamBtn",
     .isOffered =
         [](const Visit& visit) {
             // At level 79 the rank must be SPECIAL_JOUNIN or higher, and the hover names level
             // 80. From 80 on there is no lowest rank: the button stays until the rank reaches
             // TUTOR.
             return visit.level < 80 ? visit.rank >= int(RankData::SPECIAL_JOUNIN) : visit.rank < int(RankData::TUTOR);
         },
     .hover = {.words =
                   [](const Visit& visit) { return visit.level < 80 ? requirement(visit, 80) : visit.text(1848, 49); }},
     .click = run<&TimedPopups::showSenninExam>},
    {.name = "examBtn",
     .isOffered =
         [](const Visit& visit) {
             if (!visit.features.EXAM_S_JOUNIN_PANEL)
                 return false;
             // Below 60 this is a look ahead for JOUNIN and higher.
             if (visit.level < 60)
                 return visit.rank >= int(RankData::JOUNIN);
             // From level 60 on, a character without a special class is offered it whatever the
             // rank. One with a class keeps it only with the rank SPECIAL_JOUNIN and while dayleft
             // isn't 0.
             return visit.specialClass <= 0 ||
                    (visit.rank == int(RankData::SPECIAL_JOUNIN) && visit.events.dayleft != 0);
         },
     .hover = {.words =
                   [](const Visit& visit) {
                       return visit.level < 60 ? requirement(visit, 60) : visit.the<Shell>().text(1422).toString();
                   }},
     .click =
         [](const Visit& visit) {
             // The same limit of 60 parts the test, the hover and the click, so a change to it has
             // to be made in all three.
             if (visit.level < 60)
                 visit.the<TimedPopups>().showExam();
             else
                 visit.the<Screens>().confirmActivateHM();
         }},
    {.name = "jouninexamBtn",
     .isOffered =
         [](const Visit& visit) {
             // A CHUNIN of level 39 sees the requirement, and at 40 the text of the exam. A JOUNIN
             // sees the button up to level 39 and loses it at 40.
             return visit.features.EXAM_JOUNIN_PANEL && visit.rank >= int(RankData::CHUNIN) &&
                    (visit.level < 40 || visit.rank < int(RankData::JOUNIN));
         },
     .hover = {.words =
                   [](const Visit& visit) { return visit.level < 40 ? requirement(visit, 40) : visit.text(1593, 0); }},
     .click = run<&TimedPopups::showjouninExamPage>},
    {.name = "chuninexamBtn",
     .isOffered =
         [](const Visit& visit) {
             // The level must be exactly 20: unlike the other exams, this one has no look ahead,
             // and so its hover needs no requirement.
             return visit.features.EXAM_CHUNIN_PANEL && visit.level == 20 && visit.rank == int(RankData::GENIN);
         },
     .hover = {.text = 1594, .index = 0},
     .click = run<&TimedPopups::showchuninExamPage>},

    {.name = "isLearnSkillBtn",
     .isOffered =
         [](const Visit& visit) { return visit.features.FEATURE_ESSENCE && !visit.character.trainingSkill().isNone(); },
     .hover = {.words =
                   [](const Visit& visit) {
                       // The character's record gives the id, and the name comes from the skill
                       // table, which is keyed by the id as a string.
                       const Value skill =
                           visit.the<GameTables>().SKILL_DATA[visit.character.trainingSkill()["id"].toString()];
                       return "<b>" + visit.text(1615, 15) + "</b><br><br>" + skill["name"].toString();
                   }},
     .click =
         [](const Visit& visit) {
             // The callback captures the village and not the visit, which clickMapSideBtn makes
             // for this one call and which may be gone when the answer comes.
             VillageMap& village = visit.the<VillageMap>();
             visit.character.verifyTrainingSkill([&village] { village.checkisLearnSkill(); });
         },
     .isForMap = true},
    {.name = "welcome2014Btn",
     .isOffered =
         [](const Visit& visit) {
             // Level 20 still counts, and all three conditions must hold.
             return visit.level <= 20 && visit.the<Account>().getAccountType() == Account::FREE &&
                    AppData::type == AppData::FB;
         },
     .hover = {.text = 1863, .index = 0, .spaced = true},
     .movie = "popup_welcome_package_2014",
     .className = "umbravel.linkage.WelcomePackage2014",
     .mark =
         [](const Visit& visit, const Clip& button) {
             markNew(button, true);
             // Chinese has one frame for all levels. Otherwise level 10 gives frame 1 and level 11
             // gives frame 2, which serves up to 20, where the offer ends.
             const int frame = AppData::lang == AppData::ZH ? 3 : visit.level <= 10 ? 1 : 2;
             button.find("giftBoxMc.txtMc").gotoAndStop(frame);
         }},

    {.name = "newEmaDrawBtn",
     .hover = {.zh = "限時繪馬抽獎", .en = "Limited Gacha - Ema Draw"},
     .movie = "Panel_Sixth_Anniversary_2015_lucky_ema2"},
    {.name = "Christmas2015Btn",
     .hover = {.zh = "聖誕節2015", .en = "Christmas 2015"},
     .movie = "Panel_christmas_2015_Menu"},
    {.name = "newWishing2015tBtn",
     .hover = {.zh = "搖錢樹2015", .en = "Wishing tree 2015"},
     .movie = "Panel_Christmas_2015_wishing_tree"},
    {.name = "christmax2015SkillPackageBtn",
     .hover = {.zh = "聖誕節2015忍術商店", .en = "Christmas 2015 Skill Package"},
     .movie = "Popup_skill608_600_2016",
     .className = "umbravel.linkage.Christmas2015SkillPackage"},
    {.name = "MiniGameBurgerBtn",
     .hover = {.zh = "限時小遊戲 - 疊漢堡包", .en = "Limited Mini Game - Burger Game"},
     .movie = "Panel_Scarecrow2015_mini_game"},
    {.name = "MiniGameFindDiffBtn",
     .hover = {.zh = "限時小遊戲 - 找不同", .en = "Limited Mini Game - Spot The Difference"},
     .movie = "Panel_2016_MinigameCover_find_diff"},
    {.name = "MiniGameWhackAMoleBtn",
     .hover = {.zh = "限時小遊戲 - 重擊地鼠", .en = "Limited Mini Game - Whack A Mole"},
     .movie = "Panel_2016_MinigameCover_1"},
    {.name = "newYearPackage2016Btn",
     .needs = "new_year_2016_package",
     .hover = {.zh = "2016 限時商店 - 戰鬥服", .en = "2016 Limited Offer Shop - Battle suit"},
     .movie = "Popup_NewYear_2016_Claim",
     .className = "umbravel.linkage.NewYearPackage2016"},
    {.name = "lightSaber2015Btn",
     .needs = "star_war_package",
     .hover = {.zh = "2015 限時商店 - 光劍", .en = "2015 Limited Offer Shop - Lightsaber"},
     .movie = "Popup_Lightsaber_2016_Package",
     .className = "umbravel.linkage.LightSaberPackage2015"},
    {.name = "MiniGameLandmineBtn",
     .hover = {.zh = "限時小遊戲 - 踩地雷", .en = "Limited Mini Game - Minesweeper"},
     .movie = "Panel_2016_MinigameCover_landmine"},
    {.name = "MiniGame3Btn",
     .hover = {.zh = "限時小遊戲 - 天秤", .en = "Limited Mini Game - Which Side Heavier"},
     .movie = "Panel_2016_MinigameCover_3",
     .className = "umbravel.linkage.MiniGame2016Cover_3"},
    {.name = "MiniGame6Btn",
     .hover = {.zh = "限時小遊戲 - 數學遊戲", .en = "Limited Mini Game - Mathematics"},
     .movie = "Panel_2016_MinigameCover_6",
     .className = "umbravel.linkage.MiniGame2016Cover_6"},
    {.name = "oneTailBtn",
     .isOffered = [](const Visit& visit) { return visit.events.extraData["reaming_pet"].toInt() > 0; },
     .hover = {.zh = "尾獸: 一尾琉光", .en = "Tailed Beast: Ichibi"},
     .movie = "Popup_1tail_2015",
     .className = "umbravel.linkage.OneTail",
     .mark = [](const Visit&, const Clip& button) { markNew(button, true); }},

    {.name = "expiryItemPanelBtn1",
     .isOffered = hasExpiring<false>,
     .hover = {.text = 1672, .index = 0},
     .movie = "popup_expiryroom",
     .className = "umbravel.linkage.ExpiryItemPanel",
     .mark = nothingNew},
    {.name = "expiryItemPanelBtn2",
     .isOffered = hasExpiring<true>,
     .hover = {.text = 1672, .index = 0},
     .movie = "popup_expiryroom",
     .className = "umbravel.linkage.ExpiryItemPanel",
     .mark = nothingNew},

    // The right column.
    {.name = "rouletteBtn",
     .isOffered =
         [](const Visit& visit) { return visit.features.FEATURE_ROULETTE && visit.the<TimedPopups>().isShowRoulette; },
     .hover = {.title = TitleData::DAILYLUCKYDRAW},
     .click = run<&TimedPopups::showRoulette>},
    {.name = "dailyLoginBtn",
     .isOffered = [](const Visit& visit) { return visit.features.FEATURE_DAILY_LOGIN && visit.events.dailyLogin; },
     .hover = {.title = TitleData::DAILY_LOGIN_TITLE},
     .movie = "daily_login",
     .className = "umbravel.linkage.Roulette2",
     .mark = nothingNew},
    {.name = "dailyScartchBtn",
     .isOffered = [](const Visit& visit) { return visit.features.FEATURE_DAILY_SCRATCH && visit.level <= 20; },
     .hover = {.text = 1630, .index = 0},
     .movie = "daily_login_3",
     .className = "umbravel.linkage.daily_login3",
     .mark =
         [](const Visit& visit, const Clip& button) {
             markNew(button, false);
             // With no cards left the button stays and only its badge goes.
             showCount(button, visit.events.currScartchCard);
         }},
    {.name = "dailyTaskMc",
     .isOffered =
         [](const Visit& visit) {
             // A status of 0 or below hides the button. The mark asks for the status again, to
             // show the star only when it is DONE.
             return visit.features.FEATURE_DAILY_TASK && visit.the<DailyTasks>().checkDailyTaskStatus() > 0;
         },
     .hover = {.text = 402},
     .click = run<&Popups::showDailyTask>,
     .mark =
         [](const Visit& visit, const Clip& button) {
             markNew(button, false);
             button.find("starMC").setVisible(visit.the<DailyTasks>().checkDailyTaskStatus() == DailyTasks::DONE);
         }},
    {.name = "giftBtn",
     .isOffered = offers<&Features::FEATURE_GIFT>,
     .hover = {.title = TitleData::NEW_FREE_GIFT},
     .click = run<&Screens::gotoSendGift>,
     .mark =
         [](const Visit&, const Clip& button) {
             markNew(button, false);
             // A count of 0 hides the badge, as gifts aren't counted here.
             showCount(button, 0);
         }},
    {.name = "inviteFriendBtn",
     .isOffered =
         [](const Visit& visit) {
             // Both features must be on; one alone doesn't bring the button.
             return visit.features.FEATURE_INVITE_REWARD && visit.features.FEATURE_INVITE_INSTANT_REWRAD;
         },
     .hover = {.title = TitleData::INVITEREWARDTITLE},
     .movie = "invitFrdReward",
     .className = "umbravel.linkage.InviteInstantReward",
     .mark = nothingNew},
    {.name = "mailboxBtn",
     .isOffered = [](const Visit& visit) { return visit.features.FEATURE_MAIL && visit.events.currMail != 0; },
     .hover = {.title = TitleData::MAILBOX},
     .click = [](const Visit& visit) { visit.the<Popups>().popup().call("showMailbox"); },
     .mark = [](const Visit& visit,
                const Clip& button) { button.find("starMC").setVisible(visit.the<TimedPopups>().newMail); }},
    {.name = "emblemDailygiftBtn",
     .isOffered = offers<&Features::FEATURE_EMBLEM_DAILY_GIFT>,
     .hover = {.text = 1634, .index = 0},
     .click = openEmblemGift,
     .isForMap = true,
     .mark = [](const Visit& visit,
                const Clip& button) { markNew(button, visit.events.extraData["emblem_type"].toInt() == 1); }},
    {.name = "emblemPromoteBtn",
     .isOffered = offers<&Features::FEATURE_EMBLEM_DAILY_GIFT>,
     .hover = {.text = 1634, .index = 0},
     .click = openEmblemGift,
     .isForMap = true},
    {.name = "requestPopupBtn",
     .isOffered = offers<&Features::FEATURE_REQUEST>,
     .hover = {.text = 1615, .index = 1},
     .movie = "requestBox",
     .mark = [](const Visit& visit, const Clip& button) { showCount(button, visit.events.currRequest); }},
};

void VillageMap::updateMapSideBtn()
{
    const auto player = the<Party>().getMainChar();
    // Without a main character there is nobody to judge the offers by, so the buttons stay as they
    // are.
    if (!isOnMap() || !player)
        return;
    invisibleMapSideBtn();
    // One visit serves all rows, so they are judged by the same character.
    const Visit visit(context, *player);
    for (const SideButton& button : sideButtons)
        decide(button, visit);
    // The wheel has no row in the table, so the loop above doesn't reach it.
    decideDailyRoulette(visit);
    showPortalGift(visit);
    showExamNotice(visit);

    shiftPosMapSideBtn();
    // The arrows come before the two columns: showArrows sets all four alike, and the columns then
    // hide those they don't need. The columns also read which buttons are visible, so they must
    // follow the decisions above.
    the<SideColumns>().showArrows();
    the<SideColumns>().setIconPost();
    the<SideColumns>().setRightIconPost();
    the<MapMenu>().updateLvStatusBar();
}

void VillageMap::decide(const SideButton& button, const Visit& visit)
{
    const Clip holder = ALL_LEFT_BTN_ARR.contains(button.name) ? the<Shell>().getMainMc() : the<MapMenu>().clip();
    const Clip clip = holder.find(button.name);
    // A document or menu without this clip is no error; the row is passed over.
    if (!clip)
        return;
    if (!button.isOffered(visit) || (button.needs && !visit.events.extraData[button.needs].toBool())) {
        clip.hide();
        // An earlier update may have offered this button, so its click and its tooltip are taken
        // away along with the clip.
        Main::disableButton(clip, &sideClick);
        the<Popups>().hideDynamicTooltip(clip);
        return;
    }
    clip.show();
    // It is given the same handler that disableButton takes off above; the two must match.
    Main::initButton(clip, &sideClick);
    if (button.isOfSeason())
        clip.setFilters({});
    // The text is set anew at each update, so one that names a level changes once that level is
    // reached.
    if (!button.hover.isNone())
        showHover(clip, button.hover.of(visit), button.hover.spaced);
    button.mark(visit, clip);
}

void VillageMap::showHover(const Clip& button, const QString& words, bool spaced)
{
    // Spaced words go in as they are; the others are wrapped in a font size of 16.
    the<Popups>().showDynamicTooltip(button, spaced ? words : "<font size ='16'>" + words + "</font>", false, spaced);
}

// The wheel stands beside the columns, and has no second frame for the pointer.
void VillageMap::decideDailyRoulette(const Visit& visit)
{
    const Clip button = the<MapMenu>().clip().find("dailyRouletteBtn");
    // This runs before the visibility is read below, which settles whether the wheel gets a click
    // and a hover.
    the<TimedPopups>().displayRouletteButton();
    // Each update comes through here. Without this the handlers would pile up, and one click would
    // open the popup several times.
    clicks.off(button);
    if (!button.isVisible())
        return;
    clicks.on(button, Event::Click, [this](Event&) {
        // Tested at the click, since the screen may have changed after the last update. The
        // handler captures only this, because the visit is gone by then.
        if (the<Movies>().checkGameStatus() == Timeline::MAP)
            the<Screens>().loadPopupPanel("Popup_LuckyDraw_2014", "umbravel.linkage.LuckyRoulette2014");
    });
    showHover(button, visit.text(1859, 8));
}

void VillageMap::clickMapSideBtn(const QString& name)
{
    const auto player = the<Party>().getMainChar();
    // The projection compares the name of each row with the text of the QString, not with an
    // address.
    const auto button = std::ranges::find(sideButtons, name, &SideButton::name);
    // A missing character, a name without a row and a map button pressed on another screen are all
    // ignored without a message.
    if (!player || button == std::end(sideButtons) ||
        (button->isForMap && the<Movies>().checkGameStatus() != Timeline::MAP))
        return;
    // "giftBtn" runs its own click, "MiniGame3Btn" has a class and opens as a popup, and
    // "newEmaDrawBtn" has only a movie and opens as a panel.
    if (button->click)
        button->click(Visit(context, *player));
    else if (button->className)
        the<Screens>().loadPopupPanel(button->movie, button->className);
    else
        the<Panel>().show(button->movie);
}

// The training has ended, or its progress is shown.
void VillageMap::checkisLearnSkill()
{
    const auto player = the<Party>().getMainChar();
    // While a skill is in training its progress opens. Otherwise the update takes
    // "isLearnSkillBtn" away, since its test needs a training skill.
    if (player && !player->trainingSkill().isNone())
        the<Screens>().loadPopupPanel("popup_skill_progress", "umbravel.linkage.SkillReduceProgress");
    else
        updateMapSideBtn();
}

} // namespace legacy
