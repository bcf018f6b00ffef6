#include "app/kit/Grants.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"

namespace {

bool reachesNextLevel(const Value& reply)
{
    return reply["level_up"].toBool();
}

// A new level begins with the experience that the server names, not with the sum.
void grantList(const Value& reply, const Value& rewards)
{
    Character.addRewards(rewards);
    if (reachesNextLevel(reply))
        grantExperience(reply);
}

} // namespace

void grantReward(const Value& reply)
{
    grantList(reply, reply["reward"]);
}

void grantRewards(const Value& reply)
{
    grantList(reply, reply["rewards"]);
}

void takeExperience(const Value& reply)
{
    Character.character_xp = reply["xp"].orElse(Character.character_xp).toString();
    Character.reachLevel(reply["level"]);
}

void grantExperience(const Value& reply)
{
    Character.character_xp = reply["xp"].orElse(Character.character_xp).toString();
    if (reachesNextLevel(reply))
        Character.reachLevel(Character.level() + 1);
}

Main::OnReply learning(const QString& skill, const QString& predecessor)
{
    return [skill, predecessor](const Value&) {
        Character.updateSkills(skill);
        if (predecessor.isEmpty())
            return;
        Character.updateSkills(predecessor, false);
        for (QString* set : {&Character.character_skill_set, &Character.character_equipped_skills}) {
            QStringList ids = lists::split(*set);
            std::ranges::replace(ids, predecessor, skill);
            *set = ids.join(',');
        }
    };
}

void showGranted(Main& main, const Value& reply, const Value& rewards, const QString& background)
{
    main.giveReward(Main::Gift::Got, rewards, background);
    if (reachesNextLevel(reply))
        main.levelUp(); // on top: it plays at once, while the rewards can wait
}

Main::OnReply claiming(Main& main, const QString& background)
{
    return [&main, background](const Value& reply) {
        grantReward(reply);
        showGranted(main, reply, reply["reward"], background);
    };
}
