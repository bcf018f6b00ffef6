#pragma once

#include "features/crew/CrewPlace.h"

class CastleView;
class CrewVillage;

// The sea with the seven castles. It keeps their list, asks for it every five seconds, and opens a castle's view by
// the phase and the owner.
class CrewBattle : public CrewPlace {
public:
    enum Role { Defender = 1, Attacker = 2 };

    CrewBattle(Main& main, const std::shared_ptr<CrewVillage>& village, Clip content);

    void initStatusDisplay() override;

    // For its views.
    int selectedCastle = -1; // a position, from 0
    Value castle() const { return castles[selectedCastle]; }
    QString castleName() const { return crew::gameData()["castle"][selectedCastle].toString(); }
    static bool isOurs(const Value& castle);
    static int role() { return CrewState.crew_char_data["role"].toInt(); }
    void refreshCastle();
    void refreshWar(); // after a lost reply
    void askForDefenders(bool withOverlay);
    void attack();
    void startBossBattle(const Value& recruitedFriend);

private:
    void updateTimeleft() override;
    void askForCastles();
    void onInitCastle(const Value& reply);
    void updateCastleOwner();
    void updateNotification(const QString& text);
    void slideNotification(double x);

    void checkBattlePopup(int position);
    void onDefenders(const Value& reply);
    void openStamina();
    void askForLastSeason();
    void closePanel();
    void onDestroy() override;

    // BossCastle.cpp
    void beginBossBattle(const Value& boss, const Value& start);

    // Siege.cpp
    void wireAttackAnimation();
    void showBesideAttack(bool shown) const;
    void sendAttack();
    void onAttacked(const Value& result);
    void onAttackRefused(const Value& refusal);

    const std::weak_ptr<CrewVillage> village;
    const Clip views = panelMC["views"];
    std::weak_ptr<CastleView> castleView;
    Value castles = Value::list();
    Value besieged; // the crew at which a broadside is fired
    Running retry, sliding;
    bool hasRetried = false;
};
