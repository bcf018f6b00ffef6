#pragma once

#include <QString>

#include <functional>

// A step of an animation has happened, or the item panel has accepted an item: for whoever follows a battle that is
// decided elsewhere.
struct BattleAnimationEvent {
    static constexpr QStringView DODGE_FINISHED = u"dodge", CHARGE_FINISHED = u"charge", WEAPON_FINISHED = u"weapon",
                                 SKILL_FINISHED = u"skill", ITEM_FINISHED = u"item", ITEM_USE = u"item_use",
                                 HIT = u"hit";

    using Listener = std::function<void(const BattleAnimationEvent&)>;

    QStringView type;
    QString id; // of the item that is used
};
