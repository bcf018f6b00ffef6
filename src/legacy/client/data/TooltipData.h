#pragma once

#include "legacy/client/Context.h"
#include "platform/data/Value.h"

namespace legacy {

class Character;
class CharacterBase;

// What a thing's tooltip says, in the markup of text fields.
class TooltipData : Member {
public:
    using Text = const char*;

    static constexpr Text TOOLTIP_TYPE_HAIR = "hair", TOOLTIP_TYPE_CLOTHING = "set", TOOLTIP_TYPE_WEAPON = "wpn",
                          TOOLTIP_TYPE_BACKITEM = "backitem", TOOLTIP_TYPE_ACCESSORY = "accessory",
                          TOOLTIP_TYPE_ITEM = "item", TOOLTIP_TYPE_ESSENCE = "essence",
                          TOOLTIP_TYPE_MATERIAL = "material", TOOLTIP_TYPE_CURRENCY = "currency",
                          TOOLTIP_TYPE_SKILL = "skill", TOOLTIP_TYPE_SENJUTSU = "senjutsu",
                          TOOLTIP_TYPE_SKILL_CLASS = "skill_class", TOOLTIP_TYPE_PET = "pet";

    explicit TooltipData(Context& context) : Member(context) {}

    // "" for a kind or an id that doesn't exist; null for a record that may not be used yet. An extra text takes the
    // place of all that follows the name.
    QString getItemTooltip(const QString& kind, const QString& id, const QString& extraText = {}) const;

    // What a skill costs that fighter, as things stand.
    static double shownCp(const Value& skill, const CharacterBase& fighter);

private:
    struct Kind;

    Value recordOf(const Kind& kind, const QString& id) const;
    QString extra(const Kind& kind, const Value& record, const QString& extraText) const;
    QString hair(const Value& record) const;
    QString thing(const Kind& kind, const Value& record) const;
    QString effectLines(const Value& effects) const; // in a test run
    QString getEffectDescription(const Value& effect) const;

    QString skill(const Value& record) const;
    QString getSkillTypeName(const QString& type) const;
    QString senjutsu(const QString& id, const Value& record) const;
    QString classSkill(const QString& id, const Value& record) const;

    static constexpr Text red = "#FF0000", green = "#00FF00", blue = "#0000FF", orange = "#FF5300", gold = "#CC9900";
    static QString inColor(Text color, const QString& words);
    static QString nameOf(const Value& record);
    static QString described(const QString& description); // nothing, for an empty one
    QString title(Text key) const;
    std::shared_ptr<Character> player() const;
};

} // namespace legacy
