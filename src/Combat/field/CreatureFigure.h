#pragma once

#include "Combat/field/FighterFigure.h"
#include "multiplayer/battle/FullScreenLayer.h"
#include "multiplayer/battle/PetModelBase.h"

class BattleMovies;

// An enemy, a recruited NPC or a pet: the clip of its own movie.
class CreatureFigure final : public FighterFigure, private PetModelBase {
public:
    static QString folderOf(const combat::Fighter& creature); // of its movie

    // The clip is the movie's, and the movies outlive it.
    CreatureFigure(Battle& battle, combat::Creature& creature, const Clip& clip, const BattleMovies& movies);

    void attack(const Value& attack, int targetSlot);
    void changeElement(const QString& element);

    Clip makeHead() override;

private:
    struct Kind;
    static const Kind& kindOf(const combat::Fighter& creature);

    bool showPose(const QString& name) override;
    int firstFoeStanding() const;
    QPointF attackPosition(const Value& attack, int targetSlot) const;
    void showElement();

    void attackHit() override { strike(); }
    void attackFinish() override;
    void deadFrame() override;
    void addFullScreen() override;
    void removeFullScreen() override { fullScreen.remove(); }

    combat::Creature& creature;
    const Kind& kind;
    const BattleMovies& movies;
    FullScreenLayer fullScreen;
    QString element;
    bool isAttacking = false;
};
