/*
 * Turns things the player does into "eventTracking" calls on the hosting page. Most public methods
 * fill an Event with texts from TrackingCodes and hand it to track(), which looks up the main
 * character, drops the event if the level is out of range, and passes the rest to send().
 * generalTrack() and two kinds of click go straight to send(), so they are told at any level and
 * even with no character. Two pieces of state last as long as the object: the count of start
 * actions, which stops the numbering at eight, and the cache in which isTracked() remembers the
 * values it has seen.
 */
#include "legacy/client/social/TrackingSystem.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"

namespace legacy {

// The first calls of these tell what a player begins with.
static const QHash<QString, QString> startActions{
    {"CharacterDAO.trainSkill", TrackingCodes::SA_TRAIN_SKILL},
    {"CharacterDAO.buyItem", TrackingCodes::SA_BUY_ITEM},
    {"CharacterDAO.sellItem", TrackingCodes::SA_SELL_ITEM},
    {"CharacterDAO.changeAppearance", TrackingCodes::SA_CHANGE_APPEARANCE},
    {"CharacterDAO.convertCrystal", TrackingCodes::SA_CONVERT_TOKEN},
    {"CharacterDAO.buyPet", TrackingCodes::SA_BUY_PET},
    {"BloodlineService.discoverBloodline", TrackingCodes::SA_DISCOVER_TALENT},
    {"FacebookService.getChallengeRecord", TrackingCodes::SA_CHALLENGE_FRIEND},
    {"FriendReward.publishDailyFeed", TrackingCodes::SA_DAILY_GIFT},
    {"MailService.getMail", TrackingCodes::SA_CHECK_MAIL},
    {"BloodlineService.convertBP", TrackingCodes::SA_CONVERT_TP},
    {"BloodlineService.skillUpdate", TrackingCodes::SA_TRAIN_TALENT},
    {"CharacterDAO.trainPetSkill", TrackingCodes::SA_PET_SKILL},
    {"RouletteService.getReward", TrackingCodes::SA_LUCKY_DRAW},
    {"FacebookService.claimInviteReward", TrackingCodes::SA_INVITE_REWARD},
    {"VisitFriendService.getLearningStatus", TrackingCodes::SA_VISIT_FRIEND},
    {"GiftService.confirmDailyItemReward", TrackingCodes::SA_DAILY_CLAIM},
    {"RouletteService.getNewReward", TrackingCodes::SA_NEW_DAILY_SCRATCH},
};

// Every report leaves through here, and nothing is filtered at this point, so a caller that wants
// the level rule must go through track().
void TrackingSystem::send(const Event& event, const Who& who)
{
    // The nine values are told apart by place alone, so their order must not change and an unused
    // one still has to be sent as an empty text or a zero. Account type and creation date are read
    // at the moment of sending and do not come from who, so they are filled in even for a report
    // without a character.
    the<PageBridge>().callJS("eventTracking",
                             {event.label, event.action, event.value, event.extra, event.amount, who.level, who.id,
                              the<Account>().getAccountType(), the<EventState>().char_crate_date});
}

// Drops the event silently if the level is outside 1 to 100: levels 1 and 100 are told, 0 and 101
// are not. Callers get no sign of it.
void TrackingSystem::track(const Event& event)
{
    // Read once, so that the level tested is also the level sent.
    const Who who = mainCharacter();
    // The lower bound also covers a missing main character, since mainCharacter() then gives level
    // 0.
    if (who.level >= MIN_CHAR_LEVEL && who.level <= MAX_CHAR_LEVEL)
        send(event, who);
}

// Gives level 0 and id 0 when the party has no main character. Callers can therefore use the
// result without a null check, and track() takes the zero level as a reason to say nothing.
TrackingSystem::Who TrackingSystem::mainCharacter() const
{
    const auto character = the<Party>().getMainChar();
    return character ? Who{character->getLevel(), character->getCharacterId()} : Who();
}

// Any account type other than PREMIUM counts as "Free". The word is used as a value by some
// reports and glued to the end of the label by the exam ones, whereas send() passes the raw
// account type in a place of its own.
QString TrackingSystem::account() const
{
    return the<Account>().getAccountType() == Account::PREMIUM ? TRACK_PREMIUM : TRACK_FREE;
}

// Skips the level check of track(). With withCharacter false the report carries level 0 and id 0,
// even if a character is loaded.
void TrackingSystem::generalTrack(const QString& action, const General& more)
{
    // An empty label or value is told as the word "null". This holds only for reports made here;
    // those from the other methods send an empty text as it is, and extra is left alone here too.
    const auto named = [](const QString& text) { return text.isEmpty() ? "null" : text; };
    // A negative amount is raised to 0, so -5 is told as 0 and 5 stays 5.
    send({.label = named(more.label),
          .action = action,
          .value = named(more.value),
          .extra = more.extra,
          .amount = std::max(0, more.amount)},
         more.withCharacter ? mainCharacter() : Who());
}

// The level is read at the time of the call, so call this after the character's level has been
// raised, or the old one is told. The same number appears twice in the report, as text in the
// value and again among the character's details.
void TrackingSystem::trackLevelUp()
{
    track({.action = TRACK_LEVLEUP, .value = QString::number(mainCharacter().level)});
}

// The building goes out as given; an empty text is not replaced by "null" as generalTrack() would
// do.
void TrackingSystem::trackBuildingSelect(const QString& building)
{
    track({.action = TRACK_BUILDINGSELECT, .value = building});
}

// A mission that is none makes no report. Otherwise only its "id" entry is told, not the whole
// record.
void TrackingSystem::trackMission(const Value& mission)
{
    if (!mission.isNone())
        track({.action = TRACK_MISSION, .value = mission["id"].toString()});
}

// An action takes its number even if the character's level keeps it from being told.
void TrackingSystem::trackStartAction(const QString& name)
{
    // A test for equality is enough, because the count starts at 0 and grows by one only below.
    // Once it reaches 8, later actions are neither numbered nor told.
    if (startActionTracked == MAX_ACTION_TRACK)
        return;
    // Counted before the text is built, so the numbers run from "Action_1" to "Action_8". If the
    // first action comes at level 0, it is dropped by track() and the next one is still told as
    // "Action_2".
    ++startActionTracked;
    track({.label = name, .action = "Action_" + QString::number(startActionTracked), .value = TRACK_START_ACTION});
}

// Takes the full name of a service call and looks it up in startActions, letter for letter.
// "CharacterDAO.buyPet" becomes the start action "BuyPet"; a name that is not in the table is
// passed over and uses up none of the eight numbers.
void TrackingSystem::trackAmfService(const QString& service)
{
    if (const auto action = startActions.find(service); action != startActions.end())
        trackStartAction(*action);
}

// The account word follows the outcome with nothing between them, so "ExamFail" on a free account
// gives the label "ExamFailFree". The mission goes in the value.
void TrackingSystem::trackExam(const QString& /*kind*/, const QString& mission, const QString& outcome)
{
    track({.label = outcome + account(), .action = TRACK_EXAM, .value = mission});
}

void TrackingSystem::trackExamPart(const QString& mission, const Value& part, const QString& result)
{
    // The mission now being played, not the one passed in, decides the wording; the one passed in
    // is what the report names. With part 3 and result "Correct", a current mission of "msn55"
    // gives "Q3Correct" and one of "msn200" gives "Part3Correct". If the current mission is in
    // neither list, nothing is told.
    static const QStringList withQuestions{"msn55", "msn202", "msn228", "msn204", "msn232", "msn201", "msn234"};
    static const QStringList withParts{"msn200", "msn226", "msn205", "msn227", "msn203", "msn230"};
    const QString current = the<Mission>().curMissionID;
    const char* word = withQuestions.contains(current) ? "Q" : withParts.contains(current) ? "Part" : nullptr;
    if (word)
        track({.label = word + part.toString() + result, .action = TRACK_EXAM, .value = mission});
}

void TrackingSystem::trackExamTry(const QString& mission, int failures)
{
    // Counts from 0 to 5 are told as they are, more than 5 fall together under "6 over", and a
    // negative count becomes 0. On a premium account 2 failures give "Try2_Premium" and 9 give
    // "Try6 over_Premium".
    const QString tries = failures > 5 ? "6 over" : QString::number(std::max(0, failures));
    track({.label = TRACK_TRY + tries + "_" + account(), .action = TRACK_EXAM, .value = mission});
}

// Two groups of missions are told, and any other mission makes no report. For "msn55" and the
// missions in the two special lists the amount is fixed at 30, and the extra and amount arguments
// play no part. For "msn134" both come from the caller.
void TrackingSystem::trackExamPay(const QString& mission, const QString& question, const QString& extra,
                                  const QString& amount)
{
    // The price is a Value because one branch gives a number and the other a text. Question "4" on
    // a free account gives the label "Q4Free"; where extra is given, it stands between the
    // question and the account word.
    const auto pay = [&](const QString& more, const Value& price) {
        track(
            {.label = "Q" + question + more + account(), .action = TRACK_EXAM_SALE, .value = mission, .amount = price});
    };
    if (mission == "msn55" || Data::EXAM_SPECIAL_JOUNIN_ARR.contains(mission) ||
        Data::EXAM_SPECIAL_JOUNIN_ARR_EASY.contains(mission))
        pay({}, 30);
    else if (mission == "msn134")
        pay(extra, amount);
}

// The amount is turned into a whole number before it is sent, and unlike in generalTrack() a
// negative one is not raised to 0.
void TrackingSystem::trackSale(const QString& kind, const Value& amount, const QString& label)
{
    track({.label = label, .action = TRACK_SALE, .value = kind, .amount = amount.toInt()});
}

// Login and emblem page clicks go out with level 0 and id 0, even if a main character exists by
// then. Through track() they would be lost whenever there is none. Any other click is under the
// level rule.
void TrackingSystem::trackClick(const QString& action, const QString& value)
{
    const Event click{.action = action, .value = value};
    if (action == TRACK_LOGIN || action == TRACK_EMBLEM_PAGE)
        send(click, {}); // before a character is chosen
    else
        track(click);
}

// Has no exceptions to the level rule: a "Login" passed here without a main character is dropped,
// while trackClick() would send it.
void TrackingSystem::trackClick2(const QString& action, const QString& value)
{
    track({.action = action, .value = value});
}

void TrackingSystem::trackResetSkill()
{
    // Asked once, so that the account word and the price in the report agree. The comparison below
    // is between a QString and a constant, and so goes by the text.
    const QString type = account();
    track({.action = TRACK_RESET_SKILL,
           .value = type,
           .amount = type == TRACK_PREMIUM ? TRACK_RESET_SKILL_PRICE_PREMIUM : TRACK_RESET_SKILL_PRICE_FREE});
}

// The skill goes in the label and its kind in the value; swapping them would still compile, since
// both are plain texts.
void TrackingSystem::trackSkillUsed(const QString& kind, const QString& skill)
{
    track({.label = skill, .action = TRACK_SKILL_USED, .value = kind});
}

// The item is the value here and the label stays empty, unlike in trackSkillUsed(), where the
// thing used is the label.
void TrackingSystem::trackConsumableUsed(const QString& item)
{
    track({.action = TRACK_CONSUMABLE_USED, .value = item});
}

// The account word takes the value place, so what the caller has to say goes into label and extra.
// Of the reports that pass through track(), this one alone fills extra.
void TrackingSystem::trackHuntBoss(const QString& extra, const QString& label)
{
    track({.label = label, .action = TRACK_HUNT_BOSS, .value = account(), .extra = extra});
}

// The kind is joined to a fixed beginning, so "refill" gives the label "stamina_refill" under the
// action "Clan". The amount is sent as it comes, with its sign.
void TrackingSystem::trackClanStamina(const QString& kind, int amount)
{
    track({.label = "stamina_" + kind, .action = TRACK_CLAN, .value = TRACK_STAMINA, .amount = amount});
}

// Returns true when the value is new to its category and false on every repeat, so the caller
// should report on true. It sends nothing itself, and asking already marks the value as seen: a
// second call for the same report would get false.
bool TrackingSystem::isTracked(const QString& category, const Value& value)
{
    // A category asked for the first time gets an empty list here. The list is held by reference
    // so that the addition below lands in the cache and not in a copy.
    QStringList& seen = trackingCache[category];
    // Values are compared by their text, so two that read the same count as one. The same value
    // under another category is still new.
    const bool isNew = !seen.contains(value.toString());
    if (isNew)
        seen << value.toString();
    return isNew;
}

} // namespace legacy
