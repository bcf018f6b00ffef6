#pragma once

#include "pvp/battle/PvPSkillHandler.h"
#include "pvp/battle/SkillMovies.h"

class LevelTable;

namespace pvp {

class Fighter;
class PvPActionBar;

// A fighter's skills: loads their movies, tells the server when they are there, and plays those that it announces.
// The player's own fighter has the action bar as well.
class PvPActionManager {
public:
    explicit PvPActionManager(Fighter& fighter);
    ~PvPActionManager();

    PvPActionBar* bar() const { return actionBar.get(); } // null for all but the player's own fighter

    void resendReady(); // if the server has been told before

    // What the server says of the skills: by id, {cd: turns to wait, -1 without end, cost: CP}
    void updateSkillsCooldownDisplay(const Value& cooldowns);
    Value getCooldownInfo(const QString& skillId) const { return cooldown_info[skillId]; }

    bool playSkill(const QString& skillId); // false if there is nothing to play
    // Its movie is loaded first, and if it doesn't come, the battle's handler hears of it.
    void playCopySkill(const QString& skillId);
    void showCharacterMc(); // in place of the skill

private:
    void queueMovies();
    void place(const SkillMovies::Item& item);
    Value levelRecord(LevelTable& table, const SkillMovies::Item& item);
    void placeTalent(const SkillMovies::Item& item, const Clip& animation, const Clip& icon);
    void placeSenjutsu(const SkillMovies::Item& item, const Clip& animation, const Clip& icon);
    void addHandler(const Clip& animation, Value record, const QString& skillId);
    void sendReady(const QString& stuck = {});

    void showSkill(PvPSkillHandler& handler);
    void copySkillSWFLoaded(const QString& skillId, const Clip& animation);
    void failCopy(const QString& skillId);
    Value copiedRecord(const QString& skillId) const;

    Fighter& fighter;
    std::unique_ptr<PvPActionBar> actionBar;
    SkillMovies movies;
    QStringList failed;
    Running watchdog;
    bool readySent = false;

    Value cooldown_info;
    std::map<QString, std::unique_ptr<PvPSkillHandler>> handlers; // by the skill's id
    std::unique_ptr<PvPSkillHandler> copied;
    PvPSkillHandler* playing = nullptr;
    Running dressing;
    std::unique_ptr<LoadQueue> copyLoader;
    Running copyPatience;
    Scope scope;
};

} // namespace pvp
