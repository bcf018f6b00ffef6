/*
 * Loads a fighter's skill movies, reports readiness to the server and plays skills by id. As each
 * movie arrives, place() makes a handler for what can be played and, for the player's own fighter,
 * puts the icon on the action bar. Readiness is sent when loading completes or when the watchdog
 * loses patience, whichever is first. playSkill() then looks up a handler, dresses it if need be
 * and swaps it in for the figure; a copied skill is loaded on demand and takes the same path. At
 * most one handler is playing, and showCharacterMc() is what ends it.
 */
#include "pvp/battle/PvPActionManager.h"

#include "Combat/field/BattleMovies.h"
#include "Combat/rules/actions/ActionsManager.h"
#include "Combat/rules/flow/FollowUps.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "app/Log.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/Fighter.h"
#include "pvp/battle/PvPActionBar.h"
#include "pvp/battle/PvPBattleHandler.h"

namespace pvp {
namespace {

constexpr auto CAP = "pvp2";
// The first three are in milliseconds; the last limits how many failures one ready message lists.
constexpr int READY_FALLBACK_MS = 15'000, COPY_TIMEOUT_MS = 10'000, timeToDress = 250, mostFailuresTold = 12;

} // namespace

PvPActionManager::PvPActionManager(Fighter& fighter) : fighter(fighter)
{
    // If some movie hangs, the server still hears after 15 seconds, together with what is pending.
    watchdog = scope.after(READY_FALLBACK_MS, [this] { sendReady(movies.pending()); });
    // The bar must exist before loading starts, since place() hands it the icons.
    if (!fighter.battle.isSpectator && fighter.character_manager.getID() == fighter.battle.ownId)
        actionBar = std::make_unique<PvPActionBar>(fighter);
    movies.place = [this](const SkillMovies::Item& item) { place(item); };
    movies.complete = [this] {
        // After the watchdog has spoken, a late completion sends nothing more.
        if (!readySent)
            sendReady();
    };
    queueMovies();
    movies.load();
}

// Defined here because the header only declares PvPActionBar, and its unique_ptr needs the whole
// type to delete it.
PvPActionManager::~PvPActionManager() = default;

// ---- Loading.

void PvPActionManager::queueMovies()
{
    const CharacterManager& manager = fighter.character_manager;
    const QStringList equipped = manager.getEquippedSkills(); // an empty entry is a gap
    // The index is passed on as the slot, so gaps are kept: of "a", "", "b", the last goes to slot
    // 2. Talents and senjutsu pass -1, as their places are found on the bar.
    for (int slot = 0; slot < equipped.size(); ++slot)
        movies.add(SkillMovies::Skill, equipped[slot], slot);
    for (const auto& [id, level] : manager.getTalentsSkills())
        movies.add(SkillMovies::Talent, id, -1, level);
    movies.add(SkillMovies::Class, manager.getSpecialClass());
    for (const auto& [id, level] : manager.getSenjutsuSkills())
        movies.add(SkillMovies::Senjutsu, id, -1, level);
}

void PvPActionManager::place(const SkillMovies::Item& item)
{
    // A failed movie is noted for the ready message, but the item still goes on, so that its
    // icon's slot and its record are set up.
    if (!item.error.isEmpty())
        failed << item.name() + '(' + item.error + ')';
    const Clip animation = BattleMovies::memberOf(item.movie, item.id);
    const Clip icon = BattleMovies::memberOf(item.movie, "icon");
    icon.stopAll();
    switch (item.kind) {
    case SkillMovies::Talent: return placeTalent(item, animation, icon);
    case SkillMovies::Senjutsu: return placeSenjutsu(item, animation, icon);
    case SkillMovies::Skill:
    case SkillMovies::Class: break;
    }
    addHandler(animation, SkillLibrary.getCopy(item.id), item.id);
    if (!actionBar)
        return;
    if (item.kind == SkillMovies::Class)
        actionBar->addClassSkill(item.id, icon);
    else
        actionBar->addSkill(item.slot, item.id, icon);
}

// That of the fighter's level, or else of the first. Where the table has neither, the library knows the skill.
Value PvPActionManager::levelRecord(LevelTable& table, const SkillMovies::Item& item)
{
    // For a talent at level 7 the record of level 7 is tried, then that of level 1.
    for (const int level : {item.level, 1})
        if (const Value record = table.getCopy(item.id, level); !record.isEmpty())
            return record;
    // The gap in the table joins the failed movies, and so reaches the server with a ready message
    // sent after it.
    failed << item.name().replace(u':', "-data:") + ':' + QString::number(item.level);
    return SkillLibrary.getCopy(item.id);
}

// One whose movie has nothing to play only ever acts by itself.
void PvPActionManager::placeTalent(const SkillMovies::Item& item, const Clip& animation, const Clip& icon)
{
    const Value record = levelRecord(TalentSkillLevel, item);
    // A missing animation counts only if the movie itself is there. A talent whose movie failed to
    // load isn't taken for passive on that account, and keeps its place among those that can be
    // chosen.
    const bool isPassive = (item.movie && !animation) || item.id == combat::EYE_OF_MIRROR ||
                           item.id == combat::UNYIELDING_SAINT || combat::talentPassive(item.id, record);
    if (!isPassive)
        addHandler(animation, record, item.id);
    if (actionBar && isPassive)
        actionBar->addPassive(item.id, icon, PvPBattleTooltip::PassiveTalent);
    else if (actionBar)
        actionBar->addTalent(item.id, icon, record["type"] == "secret");
}

void PvPActionManager::placeSenjutsu(const SkillMovies::Item& item, const Clip& animation, const Clip& icon)
{
    const Value record = levelRecord(SenjutsuSkillLevel, item);
    // No cooldown under either name reads as 0, and so as passive.
    const bool isPassive = record["cooldown"].orElse(record["skill_cooldown"]).toInt() == 0;
    if (!isPassive)
        addHandler(animation, record, item.id);
    if (actionBar && isPassive)
        actionBar->addPassive(item.id, icon, PvPBattleTooltip::Sage);
    else if (actionBar)
        actionBar->addSenjutsu(item.id, icon);
}

void PvPActionManager::addHandler(const Clip& animation, Value record, const QString& skillId)
{
    // Without an animation no handler is stored, and playSkill() returns false for this id.
    if (animation)
        handlers[skillId] = std::make_unique<PvPSkillHandler>(animation, fighter, record.set("skill_id", skillId));
}

// ---- Readiness.

void PvPActionManager::sendReady(const QString& stuck)
{
    // The watchdog is stopped first, so that it can't send the message a second time.
    watchdog.stop();
    readySent = true;
    Value ready = Value::record({{"char_id", fighter.character_manager.getID()},
                                 {"team", combat::Place{fighter.team}.teamName()},
                                 {"num", 0},
                                 {"cap", CAP}});
    if (!stuck.isEmpty())
        ready.set("stuck", stuck);
    if (!failed.isEmpty())
        ready.set("failed", failed.mid(0, mostFailuresTold).join(','));
    fighter.battle.send("Battle.readyToFight", ready);
}

void PvPActionManager::resendReady()
{
    // Before the first report there is nothing to repeat: the loader or the watchdog will still
    // send it.
    if (readySent)
        sendReady(movies.pending());
}

// ---- Cooldowns.

void PvPActionManager::updateSkillsCooldownDisplay(const Value& cooldowns)
{
    // Kept even without a bar, and also for skills still loading, whose slots ask for it when they
    // are filled.
    cooldown_info = cooldowns;
    if (actionBar)
        actionBar->showCooldowns();
}

// ---- Playing.

bool PvPActionManager::playSkill(const QString& skillId)
{
    const auto found = handlers.find(skillId);
    // A copied skill goes before the fighter's own handler of the same id.
    PvPSkillHandler* handler = copied && copied->skill_info["skill_id"] == skillId ? copied.get()
                               : found == handlers.end()                           ? nullptr
                                                                                   : found->second.get();
    if (!handler) {
        Log::warning("PvPActionManager", "No animation of " + skillId);
        return false;
    }
    // This has to come before playing is set, because it abandons whatever is playing and clears
    // the pointer. It also stops a skill that is still waiting to be dressed.
    showCharacterMc();
    playing = handler;
    if (handler->isOutfitFilled()) {
        showSkill(*handler);
    } else {
        handler->dress();
        // Dressing gets 250 ms before the skill appears. The wait is held in dressing, so
        // showCharacterMc() can call it off while the handler still exists.
        dressing = scope.after(timeToDress, [this, handler] { showSkill(*handler); });
    }
    return true;
}

void PvPActionManager::showSkill(PvPSkillHandler& handler)
{
    fighter.model.showSkill(handler.skill_mc);
    handler.start();
}

void PvPActionManager::showCharacterMc()
{
    dressing.stop();
    // The pointer is cleared before abandon() runs, so a call back into this class finds nothing
    // playing.
    if (PvPSkillHandler* shown = std::exchange(playing, nullptr))
        shown->abandon();
    fighter.model.showSkill({});
}

void PvPActionManager::playCopySkill(const QString& skillId)
{
    copyLoader = std::make_unique<LoadQueue>(1);
    copyPatience.stop();
    // The timer covers the whole load; a new copy replaces the timer of the one before.
    copyPatience = scope.after(COPY_TIMEOUT_MS, [this, skillId] { failCopy(skillId); });
    copyLoader->add({"skills/" + skillId + ".swf"}, [this, skillId](const Loaded& loaded) {
        copySkillSWFLoaded(skillId, BattleMovies::memberOf(loaded.movie, skillId));
    });
}

void PvPActionManager::copySkillSWFLoaded(const QString& skillId, const Clip& animation)
{
    copyPatience.stop();
    if (!animation)
        return failCopy(skillId);
    // The old copied handler may be playing or waiting to be shown. It has to be let go before the
    // next line destroys it, or playing and the dressing timer would point to a deleted object.
    showCharacterMc();
    copied = std::make_unique<PvPSkillHandler>(animation, fighter, copiedRecord(skillId).set("skill_id", skillId));
    playSkill(skillId);
}

void PvPActionManager::failCopy(const QString& skillId)
{
    // Reached from the timeout as well as from a movie without the skill. The timer and the queue
    // are both ended before the handler is told, so that one copy doesn't report twice.
    copyPatience.stop();
    copyLoader->clear();
    fighter.battle.handler().onSkillAnimationFailed(skillId, fighter.character_manager.getID());
}

// Talents and sage skills are described by their level, if the fighter has learned them.
Value PvPActionManager::copiedRecord(const QString& skillId) const
{
    const CharacterManager& manager = fighter.character_manager;
    const Value plain = SkillLibrary.getCopy(skillId);
    const QString type = plain["skill_type"].toString();
    // Type 9 is looked up among the talents and type 11 among the senjutsu, at the fighter's own
    // level. An empty result leaves the library's plain record.
    const Value levelled = type == u"9"    ? TalentSkillLevel.getCopy(skillId, manager.getTalentLevel(skillId))
                           : type == u"11" ? SenjutsuSkillLevel.getCopy(skillId, manager.getSenjutsuLevel(skillId))
                                           : Value();
    return levelled.isEmpty() ? plain : levelled;
}

} // namespace pvp
