#pragma once

#include "Combat/rules/ai/EffectKinds.h"

namespace combat {
class Fighter;
}

namespace combat::ai {

enum class Tag { Damage, Finisher, Aoe, Setup, Healing, Buff, Debuff, Dot, Control, Disperse, Purify };

struct SkillEffect {
    Effect record;
    QString key;
    EffectKinds kinds;

    QString target() const { return record.text("target"); }
};

// One attack of an enemy's record, digested once for all that score it.
struct SkillMetadata {
    SkillMetadata(int index, const Value& attack);

    int index;
    Value attack;
    double damage; // before the level; 0 for a skill on oneself
    int cooldown;
    int next_skill; // its follow-up, or -1
    bool is_self_skill;
    bool is_aoe;
    std::vector<SkillEffect> effects;
    EffectKinds kinds;     // of all its effects
    std::vector<Tag> tags; // in the order in which they were found

    bool has(std::same_as<Tag> auto... anyOf) const { return (... || (std::ranges::find(tags, anyOf) != tags.end())); }
    bool isDefensive() const { return kinds.has(Kind::Defensive); }
    bool prepares() const { return has(Tag::Setup, Tag::Buff, Tag::Debuff); }
    bool hasEffect(Key key) const;
    bool isActiveOn(const Fighter& fighter) const; // any of its effects
    QStringList tagNames() const;

    bool isFriendlyAction() const;
    bool targetsSelf() const;
    bool targetsTeam() const;

    int longestDuration() const; // at least 1
    double durationFactor() const;
    double chanceFactor() const;
    // The share of its next blow that an enemy expects to gain by the skill's buffs; by its debuffs.
    double buffDamageMultiplier() const;
    double debuffExploitMultiplier() const;

private:
    void addTag(bool applies, Tag tag);
};

using Repertoire = std::vector<SkillMetadata>; // by the index in `attacks`

// These read an attack of a creature as well as a skill of a character.
double estimateCandidateDamage(const Value& skill);
int getSkillCooldown(const Value& skill);
double getSkillCPCost(const Value& skill);

// The first of these fields that the record has, whatever its value.
Value firstPresent(const Value& record, std::initializer_list<const char*> fields);

} // namespace combat::ai
