/*
 * Takes a battle from its bare screen to the first turn, and puts it back to the start for another
 * round. initBattle stores the screen, clears what the last battle left and admits the player; it
 * has to precede addEnemy, addParty and addPet, because it empties the lists they fill. Those
 * three announce the newcomer to the battle client and pass it through join, which ties its
 * callbacks to the battle. onBattleStart prepares the surroundings, and startBattle binds figures
 * to clips and sets the agility bar going.
 */
#include "legacy/client/battle/ActionFinish.h"
#include "legacy/client/battle/AgilityBar.h"
#include "legacy/client/battle/HitPlayback.h"
#include "legacy/client/battle/Mission135.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/shell/VillageMap.h"
#include "legacy/data/GameEvents.h"

namespace legacy {

// How a battle begins.

void Battle::initBattle(const BattleDocPtr& screen)
{
    // Has to be stored first: changeBg, called further down, does nothing without a screen.
    battleMc = screen;
    the<MapMenu>().hideMenu();
    the<MapMenu>().disableMenu();
    the<VillageMap>().invisibleMapSideBtn();
    codeOf<VillageMovie>(the<Umbravel>().mapMc)->showMapCoin(false);

    // Each of these assignments resets just one base part of the battle to its defaults. Members
    // declared elsewhere keep their values, which is why the lists and the animation flag are
    // cleared by hand.
    static_cast<RematchFlags&>(*this) = {};
    static_cast<BattleCounters&>(*this) = {};
    isPlayingSkillAnimation = false;
    battleBgDefault = the<Movies>().getLib("BattleBG");
    battleBgDefault.setName("");
    changeBg(getBattleBackground());

    const auto player = the<Party>().getMainChar();
    isTriggerSkill2002 = player->getClassSkillListArr().contains("skill2002");
    enemyArr.clear();
    partyArr.clear();
    petArr.clear();
    // The player opens this list, and enemies and party members are added behind. Pets are kept in
    // petArr only, so a walk over characterArr does not meet them.
    characterArr = {player};
    join(player, BattleData::SIDE_FRIENDLY);
    if (subType == BattleData::SUBTYPE_CLAN)
        the<MapMenu>().updateMenu();
    // Without a mission, the flag may still be set from an earlier one.
    if (the<Mission>().curMissionID.isNull())
        the<Mission>().isSpecialActionOfEnemy = false;
}

// ---- Who fights. The battle client hears of everyone but the player.

static Value announcementOf(const CharacterDisplay& fighter, const Value& id)
{
    // The id is handed in because its form differs: enemies and party members send theirs as text,
    // a pet sends the value as it is stored.
    return Value::record({{"name", fighter.getName()}, {"id", id}, {"agility", fighter.agility()}});
}

void Battle::addEnemy(const FighterPtr& enemy)
{
    the<Outside>().battleClient->addEnemy(announcementOf(*enemy, enemy->getData(DBCharacterData::ID).toString()));
    // Set before join, which is given this side and chooses the clan bonuses by it.
    enemy->side = BattleData::SIDE_HOSTILE;
    join(enemy, enemy->side);
    enemyArr.push_back(enemy);
    characterArr.push_back(enemy);
}

void Battle::addParty(const FighterPtr& member)
{
    the<Outside>().battleClient->addParty(announcementOf(*member, member->getData(DBCharacterData::ID).toString()));
    join(member, BattleData::SIDE_FRIENDLY);
    partyArr.push_back(member);
    characterArr.push_back(member);
}

void Battle::addPet(const PetPtr& pet)
{
    the<Outside>().battleClient->addPet(announcementOf(*pet, pet->getData(DBCharacterData::ID)));
    pet->resetSkillCooldown();
    // The pet's side is taken as it stands, so whoever adds a pet must have set it by now.
    join(pet, pet->side);
    petArr.push_back(pet);
}

void Battle::join(const FighterPtr& fighter, unsigned clanSide)
{
    fighter->setBattleActionCB([this] { the<ActionFinish>().actionFinish_CB(); });
    fighter->setBattleAttackHitCB([this] { the<HitPlayback>().attackHit_CB(); });
    fighter->resetBattleData();
    // The subtype must be known before anyone joins, as the bonuses are handed out here and not at
    // the start of the fight.
    if (subType == BattleData::SUBTYPE_CLAN) {
        fighter->clanEffect(clanBonuses(clanSide));
        fighter->restoreOriginalStatus();
    }
    // A fighter may join before it has a figure. For enemies, startBattle sets the clip and
    // updates the frame later.
    if (fighter->charMc)
        fighter->updateBattleFrame();
}

// What the buildings of its clan do for a fighter.
Value Battle::clanBonuses(unsigned clanSide) const
{
    const Clan& clans = the<Clan>();
    Value bonuses = Value::record();
    for (const char* kind : {ClanData::CLAN_HP_BONUS, ClanData::CLAN_CP_BONUS, ClanData::CLAN_DAMAGE_BONUS}) {
        // The friendly side counts as the attacker and the hostile one as the defender; a fighter
        // on neither side gets 0.
        const int bonus = clanSide == BattleData::SIDE_FRIENDLY  ? clans.getAttackerBonus(kind)
                          : clanSide == BattleData::SIDE_HOSTILE ? clans.getDefenderBonus(kind)
                                                                 : 0;
        // A bonus of 0 leaves no entry at all: with 10 for HP, 0 for CP and 5 for damage, the
        // record holds two.
        if (bonus > 0)
            bonuses.set(kind, Value::record({{"amount", bonus}}));
    }
    return bonuses;
}

// ---- What else is on the screen.

void Battle::onBattleStart()
{
    battleMc->clip["autoBattleBtn"].hide();
    startMusic();
    the<AgilityBar>().fill();
    prepareChat();
    if (isNetwork()) {
        // Consumables are counted in network battles alone. Their slots are numbered from 1 up to
        // and including the limit, and each goes back to its first frame.
        const Clip scrolls = scrollDisplay(the<PvpState>().PvpBattleType);
        for (unsigned slot = 1; slot <= BattleData::CONSUMABLE_LIMIT; ++slot)
            scrolls.find("scroll_" + QString::number(slot)).gotoAndStop(1);
        start_battle_time = int(getTimeStamp());
    }
    const BattleFlags& flags = the<BattleFlags>();
    if (!flags.isOldHunting.toBool())
        the<Sequences>().logHuntingMission(true);
    if (flags.senjutsuFeature) {
        flags.senninModeBtn.show();
        // The button can be seen but not pressed at the start, and the filter makes that visible.
        flags.senninModeBtn.setPointerEnabled(false);
        flags.senninModeBtn.setFilters({the<Shell>().dimFilter});
    }
}

// Where it is seen how many consumables the player has left. Battles against the computer have none.
Clip Battle::scrollDisplay(const QString& kind) const
{
    const PvpState& pvp = the<PvpState>();
    // 0 means no display. In a private battle the place is the player's position in whichever team
    // holds him: second in either team gives 2.
    int place = 0;
    if (kind == "quickMatch" || kind == "tournament")
        place = 1;
    else if (kind == "private")
        for (int member = 0; member < pvp.PvpPVMode; ++member)
            for (const Value& team : {pvp.PvpTeamA, pvp.PvpTeamB})
                if (team[member].toString() == the<Party>().getMainChar()->getData(DBCharacterData::ID).toString())
                    place = member + 1;
    return place ? battleMc->clip.numbered("scrollDisplayMc_", place) : Clip();
}

void Battle::startBattle()
{
    const auto player = the<Party>().getMainChar();
    // From here on, PvpResult no longer takes a player's leaving for a refused rematch.
    if (isNetwork())
        bWaitingToStartRematch = false;
    // A network battle names the frame in which the player stands; elsewhere it is the first one.
    const QString frame = isNetwork() ? the<PvpState>().PvpMainCharMc : "playerMc_1";
    player->setCharMc(battleMc->clip[frame]["charMc"]);
    the<MapMenu>().updateMenu();
    // The bar is started here only if the event's dispatch answers false.
    if (!the<Movies>().dispatchGameEvent(GameEvents::BATTLE_START))
        the<AgilityBar>().startATB();
    the<Mission135>().Mission135_SpecialAction();

    for (const FighterPtr& fighter : characterArr) {
        fighter->SetBloodlinePassiveSkill();
        fighter->SetSenjutsuPassiveSkill();
    }
    // The list counts from 0 and the clips from 1, so the first enemy stands in enemyMc_1.
    for (size_t place = 0; place < enemyArr.size(); ++place) {
        enemyArr[place]->setCharMc(battleMc->clip.numbered("enemyMc_", int(place) + 1)["charMc"]);
        enemyArr[place]->updateBattleFrame();
    }
    // prepareSealing reads the level of the first enemy, so it needs at least one.
    if (the<BattleFlags>().battleModeSpecial && !enemyArr.empty())
        prepareSealing();
}

// The last battle has emptied the record, and whoever began this one may have filled in something.
void Battle::prepareSealing()
{
    // Only missing keys are filled, so a value set beforehand survives.
    for (const auto& [key, value] : sealingBar().fields())
        if (!specialHpData.has(key))
            specialHpData.set(key, value);
    const Value rule = the<GameTables>().battleRuleArr[0];
    // Unlike the defaults above, these are written over whatever is there.
    for (const auto& [key, value] : std::initializer_list<Value::Field>{{"textRangeLess", rule["amount_less"].toInt()},
                                                                        {"textRangeOver", rule["amount_over"].toInt()},
                                                                        {"showGlowBackground", false},
                                                                        {"showConfirm", false},
                                                                        {"canClick", true},
                                                                        {"display", true},
                                                                        {"lv", enemyArr.front()->getLevel()}})
        specialHpData.set(key, value);
}

// ---- Once more.

void Battle::resetBattleSetting()
{
    guarded("resetBattle :: ", [this] {
        // Only the counters start again. The rematch flags and the lists of fighters are left
        // alone, for the same fighters go on.
        static_cast<BattleCounters&>(*this) = {};
        the<AgilityBar>().backToStart();
        for (const FighterPtr& fighter : everyone()) {
            fighter->isDead = false;
            fighter->playStandby();
            fighter->resetBattleData();
            fighter->restoreOriginalStatus();
            // The cast gives null for anyone who is not a pet, so only pets have their cooldowns
            // reset here.
            if (const auto pet = std::dynamic_pointer_cast<Pet>(fighter))
                pet->resetSkillCooldown();
        }
        const auto player = the<Party>().getMainChar();
        player->SetBloodlinePassiveSkill();
        player->SetSenjutsuPassiveSkill();
        // A second walk, so that frames are updated only after everybody has been reset and the
        // player's passive skills are set.
        for (const FighterPtr& fighter : everyone())
            fighter->updateBattleFrame();
        the<MapMenu>().updateMenu();
    });
}

} // namespace legacy
