#pragma once

#include "legacy/client/objects/Character.h"

namespace legacy {

// A character that the computer plays: a recruited friend, or a challenged one.
class AICharacter : public Character {
public:
    AICharacter(Context& context, const DBCharacter& record);

    void skillCheck() override; // one skill beyond the player's level costs it all that it has equipped
    void aiAction();            // chooses its command

    // What it leaves behind.
    unsigned rewardGold() const;
    unsigned rewardXP() const;
    Value rewardConsumable() const; // drawn; none for a much stronger player
    Value rewardItem() const { return {}; }

    bool friendly = false; // on the player's side

private:
    // ---- The ways to act. Each answers whether it was taken.
    bool attackBound();
    bool passSealed();
    bool useBloodline();
    bool useSecret();
    bool useSageSkill();
    bool useSkill();
    bool charge();

    bool isWilling(const QString& skillId, unsigned pool, double cost) const;
    bool useTalent(const Value& learned, const std::function<bool(const QString& number)>& isTimely);
    Value talentRecord(const Value& skill, const Value& level) const;
    int shareOfLevel(const Value& percent) const;
    bool isForbiddenHere(const Value& skill) const;
    FighterPtr hurtTeammate() const;
};

} // namespace legacy
