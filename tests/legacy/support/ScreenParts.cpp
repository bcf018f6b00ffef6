#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/BattleResults.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/battle/Mission135.h"
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/client/battle/PvpResult.h"
#include "legacy/client/objects/Character.h"

// What the turns of a battle call on the screen's other parts, until those are there: they go before these.
namespace legacy {

[[gnu::weak]] void ActionFinish::actionFinish_CB()
{
    if (std::ranges::none_of(battle.everyone(), &CharacterBattle::isPlayingAnimation))
        battle.tellClient("action_finish");
}
[[gnu::weak]] void CommandBar::onPlayerCommand()
{
    battle.battleMc->actionBar->show();
}
[[gnu::weak]] void CommandBar::disablePartySelection() {}
[[gnu::weak]] void CommandBar::disableTargetSelection() {}
[[gnu::weak]] void CommandBar::triggerSkill2002()
{
    battle.isPlayingSkillAnimation = true;
}
[[gnu::weak]] void Character::initSkill2003Lv() {}
[[gnu::weak]] void Character::updateSkill2003Lv() {}
[[gnu::weak]] void Character::setBattleBuff(const Value& effect)
{
    CharacterBattle::setBattleBuff(effect);
}
[[gnu::weak]] void Mission135::Mission135_SpecialAction() {}

[[gnu::weak]] void PlaybackServices::playAttack(const FighterPtr& fighter, const Value& action,
                                                const TargetPoint& point)
{
    fighter->playAttack(action, point);
}
[[gnu::weak]] void PlaybackServices::playBattleAction(const FighterPtr& fighter, const Value& action,
                                                      const TargetPoint& point)
{
    fighter->playBattleAction(action, point);
}

[[gnu::weak]] void PlaybackServices::playSkill(const FighterPtr&, const Value&, const TargetPoint&) {}

[[gnu::weak]] void BattleResults::showBattleWin()
{
    battle.battleMc->gotoResult("gotoWin");
}
[[gnu::weak]] void BattleResults::battleLose()
{
    battle.battleMc = nullptr;
}
[[gnu::weak]] void BattleResults::gotClanBattleResult(const Value&) {}
[[gnu::weak]] void BattleResults::getBossRewardResponse02(const Value&) {}
[[gnu::weak]] void PvpResult::showPvPBattleWin()
{
    battle.battleMc->gotoResult("gotoPvPWin");
}
[[gnu::weak]] void PvpResult::showPvPBattleLose()
{
    battle.battleMc->gotoResult("gotoPvPLose");
}

} // namespace legacy
