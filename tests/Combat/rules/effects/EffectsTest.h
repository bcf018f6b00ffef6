/*
 * Gives the effect tests a fixture that puts effects on a fighter and turns the outcome into short
 * strings. There are two ways in: buff and debuff go through the manager's own rules, which may
 * lengthen, convert or use up an effect, whereas holdsOnly sets up an exact starting state.
 */
#pragma once

#include "Combat/rules/FightTest.h"

namespace combat {

class EffectsTest : public FightTest {
protected:
    // Each as "key:duration".
    static QString listed(const EffectList& effects)
    {
        // Entries keep the order of the list, so a comparison also checks order.
        QStringList entries;
        for (const Effect& effect : effects)
            entries << effect.key() + ':' + effect.text("duration");
        return entries.join(' ');
    }
    static QString buffsOf(const Fighter& fighter) { return listed(fighter.effects_manager.dataBuff); }
    static QString debuffsOf(const Fighter& fighter) { return listed(fighter.effects_manager.dataDebuff); }

    // "current/maximum" of life, then of chakra.
    static QString poolsOf(const Fighter& fighter)
    {
        const HealthManager& health = fighter.health_manager;
        return QString("%1/%2 %3/%4")
            .arg(health.current_hp)
            .arg(health.max_hp)
            .arg(health.current_cp)
            .arg(health.max_cp);
    }

    static void setPools(Fighter& fighter, int hp, int cp)
    {
        // Writes the current values directly; the maximums stay as they are, and nothing is shown.
        fighter.health_manager.current_hp = hp;
        fighter.health_manager.current_cp = cp;
    }

    static void buff(Fighter& fighter, const QString& json)
    {
        // The type is set here, so the JSON need not name it.
        fighter.effects_manager.addBuff(effectOf(json).set("type", "Buff"));
    }
    static void debuff(Fighter& fighter, const QString& json)
    {
        fighter.effects_manager.addDebuff(effectOf(json).set("type", "Debuff"));
    }

    // The fighter holds nothing but these: "stun:2 bless:0".
    void holdsOnly(Fighter& fighter, const QString& entries)
    {
        fighter.effects_manager.clearAllEffect();
        // Skipping empty parts lets "" mean a fighter that holds nothing.
        for (const QString& entry : entries.split(' ', Qt::SkipEmptyParts))
            holds(fighter,
                  QString("{'effect': '%1', 'duration': %2}").arg(entry.section(':', 0, 0), entry.section(':', 1)));
    }

    // The texts since the last call.
    QString shown() { return texts().join(" | "); }
};

} // namespace combat
