#pragma once

#include "app/kit/EventHandler.h"
#include "multiplayer/battle/SkillBoard.h"
#include "pvp/battle/PvPBattleTooltip.h"

namespace pvp {

// What the player acts with: each choice goes to the server, which refuses what can't be done. The bar hides until the
// next turn, or until a refusal brings it back.
class PvPActionBar {
public:
    explicit PvPActionBar(Fighter& fighter);

    const Clip clip;

    void showActionBar();
    void hideActionBar(); // and the turn's seconds

    void addSkill(int slot, const QString& id, const Clip& icon);
    void addTalent(const QString& id, const Clip& icon, bool isSecret);
    void addSenjutsu(const QString& id, const Clip& icon);
    void addClassSkill(const QString& id, const Clip& icon);
    void addPassive(const QString& id, const Clip& icon, PvPBattleTooltip::Kind kind);

    void showCooldowns();
    void updateSageModeButton();
    void updateScrollsDisplay();

private:
    void addButtonListeners();
    void onClick(const Clip& button, Scope::Action handler);
    void addToRow(const QString& prefix, int first, int count, const QString& id, const Clip& icon,
                  PvPBattleTooltip::Kind kind);
    void fill(const QString& slot, const QString& id, const Clip& icon, PvPBattleTooltip::Kind kind);
    void showCooldown(const QString& id);

    void choose(const QString& action, const Value& fields = Value::record());
    void onUseSkill(const QString& skillId);
    void onDodgeTurn();
    void onRun();
    void useSageMode();

    Fighter& fighter;
    const Clip gearButton, sageButton;
    EventHandler eventHandler;
    SkillBoard board;
    QHash<QString, QString> slotOf; // by the skill's id
    Scope scope;
};

} // namespace pvp
