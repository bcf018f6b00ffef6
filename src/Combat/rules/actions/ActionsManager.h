#pragma once

#include "Combat/rules/actions/Skill.h"
#include "Combat/rules/effects/Effect.h"
#include "Combat/rules/fighters/Cause.h"

#include <functional>
#include <optional>

namespace combat {

class CharacterModel;
class Fight;

// The five classes with rules of their own.
constexpr Key MEDICAL_CLASS = u"skill_4000", SENSOR_CLASS = u"skill_4001", INTELLIGENCE_CLASS = u"skill_4002",
              HEAVY_ATTACK_CLASS = u"skill_4003", SURPRISE_ATTACK_CLASS = u"skill_4004";
// Like the Sensor class, it can be used in a turn that would be lost.
constexpr Key EXCEPTIONAL_TALENT = u"skill_1059";
constexpr Key REVIVAL_TALENT = u"skill_1029"; // brings fallen teammates back

// Who asks for an action. A click that is refused is told why; the others are refused in silence, or fall back on
// another action.
enum class Trigger { Click, Plain, Forced };

// What a character can do in its turn, what that costs, and when it can be done again.
class ActionsManager {
public:
    explicit ActionsManager(CharacterModel& model);

    // ---- Its skills. Whether a skill can be used, and whether a talent is passive, depends on its movie.
    enum class Art { Missing, IconOnly, Animated };
    QStringList skillsToLoad() const;
    void init(const std::function<Art(const QString& skillId)>& artOf);

    struct Passive {
        QString item_id;
        int item_level = 0;
    };
    // The talents and the sage skills may have empty places.
    Skills character_skills_mc, character_talent_skills_mc, character_senjutsu_skills_mc;
    std::vector<Passive> character_talent_passive_skills_mc, character_senjutsu_passive_skills_mc;
    std::shared_ptr<Skill> class_skill, last_used_skill_mc;
    // For the action bar: the sage skills and the class skill, with those that have an icon but nothing to play.
    Skills senjutsu_icons;
    std::shared_ptr<Skill> specialclass_icon;
    QString class_skill_id;
    bool all_loaded = false;
    bool can_use_class_skill = false, can_use_talent_skill = false;

    bool isMainPlayerOrControllable() const; // then it has an action bar

    // ---- Actions. Those with an answer say whether the turn has been used.
    void onWeaponAttack(Trigger trigger, bool isFallback = false);
    void onChargeUsed(Trigger trigger, bool isFallback = false);
    void onDodgeTurn(Trigger trigger);
    bool onUseSkill(int index, Trigger trigger, bool selfOnly = false);
    bool useTalentSkill(int index, Trigger trigger, bool selfOnly = false);
    bool useSenjutsuSkill(int index, Trigger trigger, bool selfOnly = false);
    bool onUseClassSkill(Trigger trigger);
    void handleChaos();
    void handleTease();

    int lifeCostOf(const Skill& skill) const; // what its user pays of it
    bool canUseSageMode() const;
    void useSageMode();

    // ---- What its action bar shows. A dimmed slot still answers a click, with the reason; a disabled one doesn't.
    bool isDimmed(const Skill& skill) const;
    bool isEnabled(const Skill& skill) const;
    int shownCooldown(const Skill& skill) const; // 0: none
    bool isPassiveDimmed(const QString& skillId) const;
    bool areWeaponAndChargeEnabled() const;
    bool areSageButtonsEnabled() const;
    bool isGreyedOut() const { return greyedOut; } // in an exceptional turn
    void setActionBarVisible(bool visible);

    // ---- The start of its turn.
    void countCooldownsDown();
    bool canUseExceptionalSkill() const;
    void greyOutActions(bool grey);
    void checkEffectForShadowWar();
    void checkUseIntelligenceClass();
    void reduceCooldownToHeavyAttackClass();

    // ---- What effects do to its cooldowns.
    void rewindCooldown(int turns, bool skills = true, bool talents = false);
    void reduceRandomSkillCoolDown(int turns);
    void increaseSkillTypeCds(int turns, int element);
    void viceRapidCooldown(int turns, const QString& text);
    void setCooldown(int turns, const QString& skillId);
    void rapidGenjutusuCooldown(int turns);
    void reduceElementSkillsCD(int turns, int type);
    void randomOblivion(int turns, const QString& text);
    void setCooldownFromEffect(int turns, const QString& text);
    void setSingleCooldownFromEffect(int turns, const QString& text);

    // They count down by `step`; with 0 they only show what has been changed.
    void updateSkillsCooldownDisplay(int step);
    void updateTalentSkillsCooldownDisplay(int step);
    void updateSenjutsuSkillsCooldownDisplay(int step);

private:
    void addEquippedSkill(const QString& id);
    void addTalent(const Passive& learned, Art art);
    void addClassSkill(Art art);
    void addSenjutsu(const Passive& learned, Art art);
    std::vector<Passive> senjutsuToLoad() const;
    QString freeSlot(const Skills& skills, const QString& prefix, int first, int count) const;

    bool refuse(Trigger trigger, const QString& reason);
    std::optional<QString> talentRefusal(const Skill& talent, Trigger trigger) const;
    bool isSealedByRevive(const QString& talentId) const;
    bool isBloodlineSealed() const;
    bool isHeavyAttackCoolingDown() const;
    bool isBlocked(const Skill& skill) const;
    bool lacksChakra(Trigger trigger);
    int taijutsuCost() const;
    void payChakra(const Value& record, const Cause& cause);
    void play(const std::shared_ptr<Skill>& skill, const QString& name, Trigger trigger);
    void endChoice(Trigger trigger);
    void showCooldownChange(const QString& text, bool petAware = true);

    CharacterModel& model;
    Fight& fight;
    bool greyedOut = false;
    bool intelligence_class_used = false;
    bool shadow_war_effect_applied = false;
};

// A talent without a cooldown only ever acts by itself, unless it is the one that revives teammates.
bool talentPassive(const QString& talentId, const Value& levelRecord);

// A talent's cost and damage are given for each level of the character. This is its record with both multiplied.
Value talentAtLevel(const Value& levelRecord, int characterLevel);

int talentNumberOf(Key talentId); // 29 for "skill_1029"
bool isOfEyeOfMirror(Key talentId);

} // namespace combat
