#include "Combat/BattleManager.h"

#include "Combat/Battle.h"
#include "Combat/BattleStates.h"
#include "Combat/Hooks.h"
#include "Storage/Character.h"

namespace {

QStringList& recruitsFor(const QString& mode)
{
    const bool areTemporary = mode == combat::BattleVars::CREW_MATCH || !Character.temp_recruit_ids.isEmpty();
    return areTemporary ? Character.temp_recruit_ids : Character.character_recruit_ids;
}

// In the independence event one of the player's own comes along, behind the event's hero.
void bringOwnRecruit(QStringList& recruits)
{
    if (!Character.is_independence_event || Character.character_recruit_ids.isEmpty())
        return;
    const QString own = Character.character_recruit_ids.first();
    if (recruits.size() > 1)
        recruits[1] = own;
    else
        recruits << own;
}

bool isFoughtAlone(const LauncherState& exam, const QString& mode)
{
    return exam.is_exam_stage3 || exam.is_jounin_exam_stage2 || Character.is_clan_war || Character.is_ramadhan_event ||
           Character.is_hanami_event || mode == combat::BattleVars::SHADOWWAR_MATCH || isKagesDuel();
}

} // namespace

bool isKagesDuel()
{
    const KageFields& kage = KageState;
    return kage.ACTIVE && kage.CODE.toString() == Character.battle_code.toString();
}

void BattleSession::init(Main& main, QStringView mode, const QString& background, const QString& element)
{
    main.combat = main.loadPanel("Combat.Battle", true);
    battle = std::dynamic_pointer_cast<Battle>(main.combat);
    lineup = {mode.toString(), background, element};
}

void BattleSession::addPlayerToTeam(combat::Team team, const QString& id)
{
    const bool isEnemy = team == combat::Team::Enemy;
    QStringList& ids = isEnemy ? lineup.enemies : lineup.players;
    if (ids.size() < combat::slotsPerTeam)
        ids << (isEnemy ? SenjutsuInfo::gsEnemy(id) : id);
}

void BattleSession::startBattle()
{
    Battle* scene = getBattle();
    if (!scene)
        return;
    scene->main.loading(true);

    QStringList& recruits = recruitsFor(lineup.mode);
    bringOwnRecruit(recruits);
    if (!isFoughtAlone(scene->main.exam, lineup.mode))
        for (const QString& id : recruits)
            addPlayerToTeam(combat::Team::Player, id);
    scene->setupView(lineup);
}

Battle* BattleSession::getBattle() const
{
    const auto live = battle.lock();
    return live && !live->isClosed() ? live.get() : nullptr;
}
