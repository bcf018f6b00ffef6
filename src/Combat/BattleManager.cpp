/*
 * Brings a battle about in a fixed order: init opens the scene and starts a fresh lineup,
 * addPlayerToTeam fills it slot by slot, and startBattle hands it to the scene. The session holds
 * the scene weakly and so doesn't keep it alive.
 */
#include "Combat/BattleManager.h"

#include "Combat/Battle.h"
#include "Storage/Character.h"

void fightAgainst(Main& main, player::BattleKind kind, const QStringList& enemies, const QString& background,
                  const QString& element)
{
    // Read before init, which takes the kind away by move. A company that is given but empty stays
    // empty; the recruits step in where none is given.
    const QStringList company = kind.company.value_or(Character.character_recruit_ids);
    BattleManager.init(main, std::move(kind), background, element);
    // The player goes first and so gets slot 0, which leaves two places for the company.
    BattleManager.addPlayerToTeam(combat::Team::Player, Character.fighterId());
    for (const QString& id : company)
        BattleManager.addPlayerToTeam(combat::Team::Player, id);
    for (const QString& id : enemies)
        BattleManager.addPlayerToTeam(combat::Team::Enemy, id);
    BattleManager.startBattle();
}

void BattleSession::init(Main& main, player::BattleKind kind, const QString& background, const QString& element)
{
    Character.battle = std::move(kind);
    main.combat = main.loadPanel("Combat.Battle", true);
    battle = std::dynamic_pointer_cast<Battle>(main.combat);
    lineup = {background, element};
}

void BattleSession::addPlayerToTeam(combat::Team team, const QString& id)
{
    QStringList& ids = team == combat::Team::Enemy ? lineup.enemies : lineup.players;
    if (ids.size() < combat::slotsPerTeam)
        ids << id;
}

void BattleSession::startBattle()
{
    Battle* scene = getBattle();
    if (!scene)
        return;
    scene->main.loading(true);
    scene->setupView(lineup);
}

Battle* BattleSession::getBattle() const
{
    // A closed scene counts as none, even while something still holds it.
    const auto live = battle.lock();
    return live && !live->isClosed() ? live.get() : nullptr;
}
