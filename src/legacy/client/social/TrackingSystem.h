#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/social/TrackingCodes.h"
#include "platform/data/Value.h"

#include <QHash>

namespace legacy {

// Tells the hosting page what a player does: each time one record of nine values. Most are told only of characters of
// the levels 1 to 100.
class TrackingSystem : public TrackingCodes, Member {
public:
    explicit TrackingSystem(Context& context) : Member(context) {}

    struct General {
        QString label = "", value = "", extra = "";
        int amount = 0;
        bool withCharacter = true; // false: nobody need be logged in
    };
    void generalTrack(const QString& action, const General& more); // at any level
    void generalTrack(const QString& action) { generalTrack(action, {}); }

    void trackLevelUp();
    void trackBuildingSelect(const QString& building);
    void trackMission(const Value& mission);

    void trackStartAction(const QString& name); // only the first eight of a run
    void trackAmfService(const QString& service);

    void trackExam(const QString& kind, const QString& mission, const QString& outcome);
    void trackExamPart(const QString& mission, const Value& part, const QString& result);
    void trackExamTry(const QString& mission, int failures);
    void trackExamPay(const QString& mission, const QString& question, const QString& extra = "",
                      const QString& amount = "");

    void trackSale(const QString& kind, const Value& amount, const QString& label);
    void trackClick(const QString& action, const QString& value);
    void trackClick2(const QString& action, const QString& value);
    void trackResetSkill();
    void trackSkillUsed(const QString& kind, const QString& skill);
    void trackConsumableUsed(const QString& item);
    void trackHuntBoss(const QString& extra, const QString& label);
    void trackClanStamina(const QString& kind, int amount);

    // Reported by the client, and of no interest to the page any more.
    void infoPlayTrack(const QString& /*action*/, const General& /*more*/) {}
    void trackErrorCode(const QString& /*code*/) {}
    void trackRecruitNpc(int /*count*/) {}
    void trackAppLang(const QString& /*language*/) {}
    void trackACBalance(const QString& /*balance*/) {}
    void trackBattleWeapon() {}
    void trackClanBattle(const QString& /*kind*/, const QString& /*result*/) {}

    bool isTracked(const QString& category, const Value& value); // true the first time
    QHash<QString, QStringList> trackingCache;

private:
    static constexpr unsigned MIN_CHAR_LEVEL = 1, MAX_CHAR_LEVEL = 100;
    static constexpr int MAX_ACTION_TRACK = 8;

    struct Event {
        QString label = "", action, value = "", extra = "";
        Value amount = 0;
    };
    struct Who {
        unsigned level = 0;
        int id = 0;
    };
    void track(const Event& event); // if the level allows it
    void send(const Event& event, const Who& who);
    Who mainCharacter() const;
    QString account() const; // "Premium" or "Free"

    int startActionTracked = 0;
};

} // namespace legacy
