#pragma once

#include "legacy/client/base/CharacterDisplay.h"

#include <span>

namespace legacy {

struct EffectWords;

// What a new round does to a fighter, and the words that say so over its figure. All fighters are built on this.
//
// In a local battle the rules have made every change already, and a fighter only tells of it. In a network battle the
// server has worked the round out, and the fighter makes the changes itself.
class CharacterBattle : public CharacterDisplay {
public:
    using CharacterDisplay::CharacterDisplay;

    // {purify {restoreHp, purify}, buff [effects], debuff [effects], restore {hp, cp, arr [{type, hp, cp, skill}]}}.
    // Any of it may be missing.
    virtual void nextRound(const Value& roundObj);
    virtual void nextBattleRound(); // the words of the running effects; those that have ended are cleared

    void setBattleBuff(const Value& effect) override;
    bool setBattleDebuff(const Value& effect) override; // whether it took

protected:
    // A debuff that makes a fighter pass, and the text that says so; 0 for none.
    struct Bond {
        const char* debuff;
        int text = 0;
    };
    bool isBound(std::initializer_list<Bond> bonds); // by the first that is active

private:
    // What the effects of a round add up to.
    struct Totals {
        int hp = 0, cp = 0;
    };

    void purify(const Value& purified);
    void restoreByGear(const Value& restored);
    void restoreByEffect(const Value& restored, Totals& totals);
    void showDamageDelay(Totals& totals);

    void passBuff(const QString& key, const Value& buff);
    void passDebuff(const QString& key, const Value& debuff);
    bool speaksNow(const QString& key, const Value& buff) const;
    void takeChance(const QString& kind, const QString& skill, double amount);
    void showBloodlineWord(const QString& kind, const Value& effect, bool isBuff);
    QString kindOf(const QString& key) const;

    bool isNetworkBattle() const;
    QString text(int entry) const; // of the language library
    void showWord(const QString& word);
    void showWords(const char* words, const Value& effect);
    void showWords(std::span<const EffectWords> table, const QString& key, const Value& effect);
    void showChange(double amount, const QString& unit, const QString& cause = {});
    void showBloodlineHp(double amount, const QString& skill);
    void redraw();
};

} // namespace legacy
