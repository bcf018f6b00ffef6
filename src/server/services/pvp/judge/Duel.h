// The fight of a match, by the rules of every other battle. It knows no client: it goes on until it needs somebody, and
// says for what.
#pragma once

#include "Combat/rules/Fight.h"
#include "Combat/rules/actions/ActionsManager.h"

#include <deque>

namespace server::judge {

class Duel final : combat::Field, combat::Controls, combat::Scene {
public:
    struct Side {
        int id;
        Value record;
    };
    Duel(const combat::Tables& tables, const QString& background, const Side& host, const Side& enemy,
         combat::Dice& dice);

    enum class Need {
        Race,     // somebody's turn: `beginTurn`
        Choice,   // of `chooser`
        Audience, // for `deed`, which is to be seen before it goes on
        Nothing,  // it has ended
    };
    Need goOn();

    // Answers what has taken the turn away, if it is lost at once; "" if that has no name.
    std::optional<QString> beginTurn(int id);

    // What the chooser may do. An answer is the reason why it can't, and leaves it its turn.
    QString strike();
    QString charge();
    QString useSkill(const QString& id); // of any kind, and the sage mode
    void useItem(const Value& effects);
    void pass();
    void loseTurn(); // nobody sees that

    // What all clients play, with all that it has changed.
    struct Deed {
        QString kind; // "weapon", "skill", "charge", "dodge" or "scroll"
        int by;
        QString skillId = {}, skillName = {};
        bool isOnBar = true;   // a skill that isn't can be played only as a copy
        QString reaction = {}; // of the other one: "hit", "dodge" or none
    };
    const Deed& deed() const { return *shown; }

    struct Text {
        int over;
        QString text;
        std::optional<bool> isBuff = {}; // of the name of an effect
    };
    // Those that have risen since last asked; with an id, only over that fighter.
    std::vector<Text> takeTexts(std::optional<int> over = {});

    combat::CharacterModel& fighter(int id) const;
    combat::CharacterModel& other(int id) const;
    combat::CharacterModel* chooser() const { return offered; }
    bool hasEnded() const { return winnerId.has_value(); }
    int winner() const { return *winnerId; }
    QString background() const { return fight.vars.BATTLE_BACKGROUND; }

private:
    using Next = combat::Next;
    using Place = combat::Place;
    using CharacterModel = combat::CharacterModel;

    QString attempt(const std::function<void(combat::ActionsManager&)>& action);
    void show(Deed deed, Next hits, Next end);
    void showSkill(const CharacterModel& caster, const QString& id, Next hits, Next end);
    int idAt(Place place) const { return ids[int(place.team)]; }

    void showText(Place place, const QString& text) override { texts.push_back({idAt(place), text}); }
    void showEffectName(Place place, const QString& name, bool isBuff) override
    {
        texts.push_back({idAt(place), name, isBuff});
    }
    void playAnimation(combat::Fighter& fighter, const QString& name) override;
    void playAttack(combat::Creature&, const Value&, int) override {}
    void playWeaponAttack(CharacterModel& character, const QString& label, int targetSlot) override;
    void playCharge(CharacterModel& character) override;
    void playTheSkillAnimation(CharacterModel& caster, const std::shared_ptr<combat::Skill>& skill) override;
    void loadFollowUp(const QString& skillId, std::function<void(bool)> loaded) override;
    void playRevive(combat::Fighter& fighter, const QString& skillId, Next done) override;
    void offerTurn(CharacterModel& character, bool) override { offered = &character; }
    void after(int, combat::Next next) override { waiting.push_back(std::move(next)); }
    void showMessage(const QString& message) override { refusal = message; }
    void announce(const QString& name) override { announced = name; }
    void moveHeads() override { isTurnOver = true; }
    void endBattle(bool hostWon) override;

    combat::Fight fight;
    const std::array<int, 2> ids; // host, enemy

    std::deque<Next> waiting;
    std::optional<Deed> shown;
    CharacterModel* offered = nullptr;
    bool isTurnOver = false;
    std::optional<int> winnerId;

    std::vector<Text> texts;
    QString refusal, announced;
    std::array<QString, 2> reactions; // of the host and the enemy, to the deed in progress
};

} // namespace server::judge
