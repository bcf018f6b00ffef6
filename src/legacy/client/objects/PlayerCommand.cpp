// The command that a character is given for its turn. Only what can be known beforehand is checked: the cost is paid,
// and the outcome worked out, once it is played.
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/BloodlineData.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/data/SkillData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Toolbox.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

#include <span>

namespace legacy {

namespace {

// Somebody wants to use a skill, which costs its `cp` or `sp`.
struct SkillAttempt {
    const CharacterBattle& user;
    const Value& skill;
    // Compared word for word with the plain names in the obstacle table, such as "water", so a
    // background with another name stands in no skill's way.
    const QString stage; // what the battle's background is named after

    bool isCoolingDown() const { return user.isBattleSkillCooldown(skill["id"].toString()); }
    bool suffers(const char* debuff) const { return user.isBattleDebuffActive(debuff); }
    // Four debuffs in `skillObstacles` stop just the types on this list; a skill of another type
    // passes those rows even while its user suffers from them.
    bool isElemental() const { return SkillData::ALL_NINJUTSU_TYPES.contains(skill["type"].toString()); }
    bool meets(const char* background, const char* type) const { return stage == background && skill["type"] == type; }

    double cost() const { return skill["cp"].toNumber(); }
    // The cost with the debuff's percentage added: 200 CP with an amount of 25 gives 250. Dividing
    // by 100.0 rather than 100 keeps the fraction, as an integer division would turn 25 percent
    // into 0.
    double raisedCost() const
    {
        const int percent = user.getBattleDebuff()[BattleData::SKILL_341]["amount"].toInt();
        return double(roundHalfUp(cost() * (1 + percent / 100.0)));
    }
    // Enough CP for the full cost, or an active EFFECT_EXCITATION_CP, settles it at once.
    // Otherwise an active relief lowers what the user must have to `amount` percent of the cost:
    // at a cost of 200 and an amount of 60, 120 CP will do and 119 won't.
    bool lacksCP() const
    {
        if (user.cp() >= cost() || user.isBattleBuffActive(BattleData::EFFECT_EXCITATION_CP))
            return false;
        const Value relief = user.getBattleBuff()[BattleData::EFFECT_REDUCE_CP_REQUIRE];
        return !CharacterBase::isActive(relief) || user.cp() < roundHalfUp(cost() * relief["amount"].toInt() / 100.0);
    }
};

// What stands in its way, and the entry of the language library that says so; of a list there, one of its texts.
struct Obstacle {
    // A plain function pointer: the lambdas in the tables capture nothing and so convert to it,
    // which lets the tables be constexpr.
    bool (*isThere)(const SkillAttempt& attempt);
    // An item of -1 means that the entry is itself the text; from 0 on it is the place in a list
    // of texts.
    int text, item = -1;
};
using Attempt = const SkillAttempt&;

// The first that is there is told.
constexpr Obstacle skillObstacles[] = {
    {[](Attempt a) { return a.isCoolingDown(); }, 384},
    {[](Attempt a) { return a.suffers(BattleData::EFFECT_CUBE_ILLUSION) && a.user.cp() < a.cost() * 1.4; }, 680},
    {[](Attempt a) { return a.suffers(BattleData::SKILL_341) && a.user.cp() < a.raisedCost(); }, 385},
    {[](Attempt a) { return a.lacksCP(); }, 385},
    {[](Attempt a) { return a.isElemental() && a.suffers(BattleData::EFFECT_BUNDLE); }, 386},
    {[](Attempt a) { return a.isElemental() && a.suffers(BattleData::SKILL_377); }, 386},
    {[](Attempt a) { return a.isElemental() && a.suffers(BattleData::EFFECT_MERIDIANS_SEAL); }, 526},
    {[](Attempt a) { return a.isElemental() && a.suffers(BattleData::EFFECT_ECSTATIC_SOUND); }, 610},
    {[](Attempt a) { return a.meets("water", SkillData::TYPE_FIRE); }, 1842, 0},
    {[](Attempt a) { return a.meets("fire", SkillData::TYPE_WIND); }, 1842, 1},
    {[](Attempt a) { return a.meets("wind", SkillData::TYPE_LIGHTNING); }, 1842, 2},
    {[](Attempt a) { return a.meets("lightning", SkillData::TYPE_EARTH); }, 1842, 3},
    {[](Attempt a) { return a.meets("earth", SkillData::TYPE_WATER); }, 1842, 4},
    {[](Attempt a) { return a.suffers(BloodlineData::EFFECT_MERIDIAN_BLOCK); }, 798},
    {[](Attempt a) { return a.user.isBattleBuffActive(BloodlineData::EFFECT_SKIP_DEAD_CLEAR_DEBUFF); }, 798},
};
// Talents meet no elemental or background rows. The two CP rows with a debuff compare with the
// plain cost: at 100 CP, 100 is enough here, where `skillObstacles` asks for 140 under
// EFFECT_CUBE_ILLUSION. As they stand before `lacksCP`, a buff that waives or lowers the cost
// doesn't help against them.
constexpr Obstacle talentObstacles[] = {
    {[](Attempt a) { return a.isCoolingDown(); }, 384},
    {[](Attempt a) { return a.suffers(BattleData::EFFECT_CUBE_ILLUSION) && a.user.cp() < a.cost(); }, 680},
    {[](Attempt a) { return a.suffers(BattleData::SKILL_341) && a.user.cp() < a.cost(); }, 385},
    {[](Attempt a) { return a.lacksCP(); }, 385},
    {[](Attempt a) { return a.suffers(BloodlineData::EFFECT_MERIDIAN_BLOCK); }, 798},
    {[](Attempt a) { return a.suffers(SenjutsuData::EFFECT_SS_BUNDLE_TALENT); }, 2001, 7},
};
// Paid in SP, so the buffs and debuffs that change what CP is needed play no part.
constexpr Obstacle sageSkillObstacles[] = {
    {[](Attempt a) { return a.isCoolingDown(); }, 384},
    {[](Attempt a) { return a.user.sp() < a.skill["sp"].toNumber(); }, 1862, 1},
};

// Answers the battle action for a command, or none if it is refused, which the player is told.
class PlayerCommand : Member {
public:
    PlayerCommand(Context& context, const FighterPtr& user) : Member(context), user(user) {}

    // What `data` means hangs on the action: a slot among the equipped skills for "skill", the
    // place of a talent or sage skill, whose record comes in `skill`, and otherwise the item or
    // class skill that is to be used.
    Value decide(const QString& action, const Value& data, const Value& skill) const
    {
        if (action == "skill")
            return useSkill(user->getSkillListArr()[data.toInt()].toString());
        if (action == "bloodline")
            return useTalent(data, skill);
        if (action == "senjutsu")
            return useSageSkill(data, skill);
        return unchecked(action, data);
    }

private:
    // No cost, cooldown or debuff is looked at here. An action with a name that isn't known gives
    // none, which `setPlayerCommand` takes as a refusal.
    static Value unchecked(const QString& action, const Value& data)
    {
        Value command = Value::record({{"action", action}});
        if (action == "charge")
            return command.set("animation", action);
        if (action == "item")
            return command.set("item", data);
        if (action == "class_skill")
            return command.set("skillId", data);
        // These need nothing beside their name.
        static const QStringList plain{"weapon_attack", "pass", "dodge", "event_action"};
        return plain.contains(action) ? command : Value();
    }

    Value useSkill(const QString& id) const
    {
        const Value skill = the<GameTables>().SKILL_DATA[id];
        if (skill.isNone())
            return refuse(CoreData::SKILL_DATA_ERROR);
        // All that follows changes something outside the command, so it has to wait for this
        // check: a refused skill isn't counted, isn't tracked and leaves the defender as it was.
        if (!announce(skill, skillObstacles))
            return {};
        if (!the<Party>().isNewChar && user->isMainChar())
            the<Achievement>().updateBattleStat(AchievementData::USE_SKILL, 1);
        track(skill["type"].toString(), skill["id"].toString());
        // Done as soon as the command is given, ahead of its playing, so that a skill for oneself
        // doesn't keep the defender chosen before.
        if (skill["target"].toInt() == SkillData::TARGET_SELF)
            the<Battle>().setDefender(user);
        // `skillId` is the skill's own id, by which `playSkill` finds the clip. Talents and sage
        // skills put their place under the same key.
        return Value::record({{"action", "skill"}, {"skillId", skill["id"]}});
    }

    // In a network battle the id is the label and the type is joined to the value's prefix.
    // Without either of them there is nothing useful to record.
    void track(const QString& type, const QString& id) const
    {
        if (type.isEmpty() || id.isEmpty())
            return;
        TrackingSystem& tracking = the<TrackingSystem>();
        if (the<Battle>().isNetwork())
            tracking.generalTrack(TrackingSystem::TRACK_PVP,
                                  {.label = id, .value = TrackingSystem::TRACK_PVP_SKILL_USED + type});
        else
            tracking.trackSkillUsed(type, id);
    }

    // The skill's id travels as BLSKILLID, since `skillId` holds the place. The cost goes along
    // because it is paid later.
    Value useTalent(const Value& place, const Value& skill) const
    {
        return perform(skill, talentObstacles,
                       Value::record({{"action", "bloodline"},
                                      {"skillId", place},
                                      {"cp", skill["cp"]},
                                      {"BLSKILLID", skill["id"]},
                                      {"BLTYPE", skill["bloodline_type"]}}));
    }

    Value useSageSkill(const Value& place, const Value& skill) const
    {
        return perform(
            skill, sageSkillObstacles,
            Value::record(
                {{"action", "senjutsu"}, {"skillId", place}, {"sp", skill["sp"]}, {"SENSKILLID", skill["id"]}}));
    }

    // Unlike those of other skills, the cooldown begins at once.
    Value perform(const Value& skill, std::span<const Obstacle> obstacles, Value command) const
    {
        // Looked at before `announce`, so a record without its effect is logged and brings up
        // neither the skill's name nor a reason.
        if (!skill["effect"].isRecord())
            return refuse(CoreData::SKILL_EFFECT_ERROR);
        if (!announce(skill, obstacles))
            return {};
        command.set("posType", skill["posType"]);
        command.set("effect", skill["effect"]);
        // With a damage of 0 the command has no "dmg" at all, so a reader must allow for the
        // missing key.
        if (const unsigned damage = the<Toolbox>().calcSkillDamage(user, skill); damage != 0)
            command.set("dmg", damage);
        // This must stay behind `announce`: begun earlier, the cooldown would be the first
        // obstacle found, and the skill would refuse itself.
        user->setBattleSkillCooldown(skill["id"].toString(), skill["cooldown"].toNumber());
        return command;
    }

    Value refuse(int error) const // the game's data don't fit together
    {
        Out::error(user->getName(), QString("setPlayerCommand :: Error >> %1").arg(error));
        return {};
    }

    // Tells the player the skill's name, or why it can't be used.
    bool announce(const Value& skill, std::span<const Obstacle> obstacles) const
    {
        // The attempt holds references to the user and the skill; that is enough, as it doesn't
        // outlive this call.
        const SkillAttempt attempt{*user, skill, the<Battle>().getBattleBackground().name()};
        // The search ends at the first hit, so the order of the rows decides what the player
        // reads: a skill that is cooling down and also lacks CP is reported as cooling down.
        const auto obstacle =
            std::ranges::find_if(obstacles, [&](const Obstacle& one) { return one.isThere(attempt); });
        const bool isPossible = obstacle == obstacles.end();
        the<Popups>().showInfo(isPossible ? skill["name"].toString() : reason(*obstacle, skill));
        return isPossible;
    }

    // The name and the turns are put in whichever obstacle it is, so a text may use both, one or
    // neither. The placeholders are found by their exact spelling, which has to stay that of the
    // language library.
    QString reason(const Obstacle& obstacle, const Value& skill) const
    {
        const Value text = the<Shell>().text(obstacle.text);
        const QString words = (obstacle.item < 0 ? text : text[obstacle.item]).toString();
        const int turns = user->getBattleSkillCooldown(skill["id"].toString());
        return replaceFirst(replaceFirst(words, "[valskillname]", skill["name"].toString()), "[valcooldoen]",
                            QString::number(turns));
    }

    const FighterPtr user;
};

} // namespace

bool Character::setPlayerCommand(const QString& action, const Value& data, const Value& skill)
{
    // Kept before the decision; `battleAction` itself changes further down, once a command has
    // been accepted, so a refusal leaves it standing.
    lastBattleAction = battleAction;
    const Value command = PlayerCommand(context, self()).decide(action, data, skill);
    if (command.isNone())
        return false;
    battleAction = command;
    return true;
}

} // namespace legacy
