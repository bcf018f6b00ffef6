#pragma once

#include "app/kit/TryOnFigure.h"

// The player and up to two recruits, as they stand in the mission room.
class MissionSquad : public ScreenPart {
public:
    MissionSquad(Screen& screen, const Clip& recruitPanel);

    // The `recruit` entries of the room's data, beside the player.
    void show(const Value& recruits);
    void resetRecruitUI(); // the recruits' places are free again

private:
    static constexpr int places = 3;

    void loadPlayerCharacter(int place, const Value& info, const Outfit& outfit);
    void loadNpcCharacter(int place, const QString& npcId);
    void showCard(int place, const Value& info);
    Clip slot(int place) const { return recruitPanel.numbered("recruit", place); }

    const Clip recruitPanel;
    std::array<std::optional<TryOnFigure>, places> figures;
};
