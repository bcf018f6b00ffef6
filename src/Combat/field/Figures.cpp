/*
 * Keeps a figure for each fighter and carries the wishes of the rules to figures, plates and
 * texts. Fighters enter first, then loadMovies fetches their movies and gives the creatures their
 * figures, and lineUp arranges the scene once all stand in place. After that, poses are passed on
 * to whichever figure exists, while attacks, charges and skills need a figure of the right kind
 * and hand it callbacks into the rules. Skill movies can also be fetched later, for follow-ups and
 * revivals.
 */
#include "Combat/field/Figures.h"

#include "Combat/Battle.h"
#include "Combat/field/BattleMovies.h"
#include "Combat/field/CharacterFigure.h"
#include "Combat/field/CreatureFigure.h"
#include "Combat/field/Faces.h"
#include "Combat/field/FloatingTexts.h"
#include "Combat/field/Plates.h"
#include "Combat/field/StatusInfo.h"
#include "Combat/rules/Tables.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Combat/rules/flow/SkillHits.h"

using combat::Fighter;

namespace {

const QString skillsFolder = "skills";

// It is played where the fighter stands, and strikes nobody.
Value reviveRecordOf(const Value& skill, const QString& skillId)
{
    // Only the effects on the screen are carried over. The list of hits is left out, which fits an
    // act that announces none.
    const Value anims = skill["anims"];
    return Value::record({{"skill_id", skillId},
                          {"anims", Value::record({{"fullscreen", anims["fullscreen"]}, {"splash", anims["splash"]}})},
                          {"attack_hit_position", "startpos"}});
}

} // namespace

Figures::Figures(Battle& battle)
    : battle(battle), movies(std::make_unique<BattleMovies>()), texts(std::make_unique<FloatingTexts>(battle)),
      statusInfo(std::make_unique<StatusInfo>(battle))
{
}

Figures::~Figures() = default;

// ---- Loading.

void Figures::enter(Fighter& fighter)
{
    fighters.push_back(&fighter);
    texts->addFighter();
    statusInfo->wire(holderOf(fighter)["statusInfoBtn"], fighter);
    combat::CharacterModel* character = fighter.asCharacter();
    // A creature has to wait for its movie, while a character is dressed from the shared queue and
    // gets its figure at once.
    if (!character)
        return;
    figures[&fighter] = std::make_unique<CharacterFigure>(battle, *character, movies->queue);
    // The head is made by the figure, so this has to follow its creation.
    if (fighter.place == combat::mainPlayer)
        battle.clip["char_hpcp.portrait.head"].add(getHead(fighter));
}

void Figures::loadMovies(std::function<void(bool)> done)
{
    for (Fighter* fighter : fighters) {
        // A character needs the movies of its skills, a creature the one movie that is itself.
        if (const combat::CharacterModel* character = fighter->asCharacter())
            for (const QString& id : character->actions_manager.skillsToLoad())
                movies->request(skillsFolder, id);
        else
            movies->request(CreatureFigure::folderOf(*fighter), fighter->player_identification);
    }
    movies->whenLoaded([this, done = std::move(done)] {
        // The first creature without a clip ends the pass, and done gets false; those after it are
        // left without a figure.
        done(std::ranges::all_of(fighters, [this](Fighter* fighter) { return placeFigure(*fighter); }));
    });
}

// False if it has none.
bool Figures::placeFigure(Fighter& fighter)
{
    // Characters have had their figures since enter, so they count as placed.
    if (!fighter.isCharacter()) {
        const QString& id = fighter.player_identification;
        const Clip clip = movies->make(CreatureFigure::folderOf(fighter), id, id);
        if (!clip)
            return false;
        figures[&fighter] =
            std::make_unique<CreatureFigure>(battle, static_cast<combat::Creature&>(fighter), clip, *movies);
    }
    return true;
}

// Who has come dead from the battle before lies down only now: the plate is for when they stand again.
void Figures::lineUp()
{
    // This moves holders, so whatever is laid out around the fighters has to come afterwards.
    showFaces(battle.clip);
    arrangePlates(battle.clip);
    for (Fighter* fighter : fighters) {
        texts->keepFaceFree(holderOf(*fighter));
        if (fighter->isDead())
            playAnimation(*fighter, "dead");
    }
}

combat::ActionsManager::Art Figures::artOf(const QString& skillId) const
{
    using enum combat::ActionsManager::Art;
    if (!movies->has(skillsFolder, skillId))
        return Missing;
    // A movie that has loaded may still lack the skill's own clip, and then it serves for the icon
    // alone. One is made here just to find out.
    return movies->make(skillsFolder, skillId, skillId) ? Animated : IconOnly;
}

Clip Figures::iconOf(const QString& skillId) const
{
    const Clip icon = movies->make(skillsFolder, skillId, "icon");
    icon.stopAll();
    return icon;
}

Clip Figures::getHead(Fighter& fighter)
{
    FighterFigure* figure = figureOf(fighter);
    // A creature has no figure until its movie is loaded, and its head is an empty clip until
    // then.
    return figure ? figure->makeHead() : Clip();
}

void Figures::loadFollowUp(const QString& skillId, std::function<void(bool)> loaded)
{
    movies->request(skillsFolder, skillId);
    // A movie that holds just an icon is reported as false, like one that is missing.
    movies->whenLoaded([=, this] { loaded(artOf(skillId) == combat::ActionsManager::Art::Animated); });
}

FighterFigure* Figures::figureOf(const Fighter& fighter) const
{
    const auto found = figures.find(&fighter);
    return found == figures.end() ? nullptr : found->second.get();
}

Clip Figures::holderOf(const Fighter& fighter) const
{
    return battle.getObjectHolder(fighter.place);
}

// ---- Plates and texts.

void Figures::poolsFilled(Fighter& fighter)
{
    fillPlayerInfo(holderOf(fighter), fighter);
    updateHealthBar(holderOf(fighter), fighter);
    // The large bar belongs to the main player's place, and is filled only if a character stands
    // there.
    if (fighter.place == combat::mainPlayer && fighter.isCharacter())
        fillMainHealthBarInfo(battle.clip["char_hpcp"], *fighter.asCharacter());
}

void Figures::poolsChanged(Fighter& fighter)
{
    updateHealthBar(holderOf(fighter), fighter);
    statusInfo->refresh(fighter);
    if (fighter.place == combat::mainPlayer && fighter.isCharacter())
        updateMainHealthBar(battle.clip["char_hpcp"], *fighter.asCharacter());
}

void Figures::toggleHpText()
{
    Plates.SHOW_HP_TEXT = !Plates.SHOW_HP_TEXT;
    battle.showMessage(QString("HP Text: ") + (Plates.SHOW_HP_TEXT ? "ON" : "OFF"));
    // The setting is shared by all plates, so each fighter's bars are updated now and not at the
    // next change of its pools.
    for (Fighter* fighter : fighters)
        poolsChanged(*fighter);
}

void Figures::showPlates(bool shown)
{
    for (const Fighter* fighter : fighters)
        showPlate(holderOf(*fighter), *fighter, shown);
}

bool Figures::hasFallen(const Clip& holder) const
{
    // The figure must have been told to lie down and the fighter must be dead. One whose life is
    // gone but who hasn't fallen yet still gets its words.
    return std::ranges::any_of(
        figures, [&](const auto& entry) { return entry.second->holder == holder && entry.second->hasFallen(); });
}

// While a pet attacks, words rise from the pets' places, whether or not one stands there. An effect on a whole side
// reaches the fallen, too, but nobody is told.
void Figures::showText(combat::Place place, const QString& text)
{
    const Clip holder = battle.getObjectHolder(place);
    if (battle.fight().at(place.master()) && !hasFallen(holder))
        texts->showMcAndPlay(holder, text);
}

void Figures::showEffectName(combat::Place place, const QString& name, bool isBuff)
{
    const Clip holder = battle.getObjectHolder(place);
    // Unlike plain text, the name of an effect needs a fighter at that very place; its master's
    // presence isn't enough.
    if (battle.fight().at(place) && !hasFallen(holder))
        texts->displayEffect(holder, name, isBuff);
}

// ---- Poses and acts.

// A pet falls with its master; the rules take its life after this call, and tell nobody.
void Figures::playAnimation(Fighter& fighter, const QString& name)
{
    if (FighterFigure* figure = figureOf(fighter))
        figure->pose(name);
    // A pet has no pet of its own, so the call for it below goes no deeper.
    Fighter* pet = fighter.isPet() ? nullptr : fighter.fight.at(fighter.place.pet());
    // Put off until the rules have finished the present call, since the pet would still count as
    // alive now. Its bars are updated even if it turns out to live.
    if (pet && name == u"dead")
        scope.after(0, [this, pet] {
            poolsChanged(*pet);
            if (pet->isDead())
                playAnimation(*pet, "dead");
        });
}

void Figures::playModeChange(combat::EnemyModel& enemy)
{
    // The mode may change before the enemy has a figure, and then nothing is shown.
    if (auto* figure = static_cast<CreatureFigure*>(figureOf(enemy)))
        figure->changeElement(enemy.mode);
}

void Figures::bringToFront(Fighter& fighter)
{
    battle.handleObjectLayers(fighter.place);
}

// No battle begins before every fighter has its figure.
template <class Kind>
Kind& Figures::actor(const Fighter& fighter) const
{
    // The cast isn't checked, so the caller must name the kind that enter or placeFigure made. A
    // fighter without a figure ends in an exception, not in a null reference.
    return static_cast<Kind&>(*figures.at(&fighter));
}

void Figures::playAttack(combat::Creature& creature, const Value& attack, int targetSlot)
{
    actor<CreatureFigure>(creature).attack(attack, targetSlot);
}

void Figures::playWeaponAttack(combat::CharacterModel& character, const QString& label, int targetSlot)
{
    actor<CharacterFigure>(character).attackWithWeapon(label, targetSlot);
}

void Figures::playCharge(combat::CharacterModel& character)
{
    actor<CharacterFigure>(character).charge();
}

void Figures::playTheSkillAnimation(combat::CharacterModel& caster, const std::shared_ptr<combat::Skill>& skill)
{
    // The callbacks share ownership of the skill, since the act may wait in the queue long after
    // this call returns. The clip is made within the call, so that function may refer to the
    // locals. The cooldown begins as the clip starts to play, not when the skill is asked for.
    actor<FighterFigure>(caster).playSkill(skill->id, skill->skill_info,
                                           [&] { return movies->make(skillsFolder, skill->id, skill->id); },
                                           {.start = [skill] { skill->handleCooldown(); },
                                            .hits = skill->skill_info["anims"]["hit"].size(),
                                            .hit = [&caster, skill] { combat::skillHit(caster, *skill); },
                                            .finish = [&caster, skill] { combat::skillFinished(caster, *skill); }});
}

void Figures::playRevive(Fighter& fighter, const QString& skillId, combat::Next done)
{
    loadFollowUp(skillId, [this, &fighter, skillId, done = std::move(done)](bool isLoaded) {
        // Without an animation nothing is queued, and the revival goes on at once.
        if (!isLoaded)
            return done();
        // The figure keeps one handler per key. The prefix separates this one, built from the
        // reduced record, from the handler of the same skill when the fighter casts it as an
        // attack. Having no hits, the act reports nothing but its end.
        actor<FighterFigure>(fighter).playSkill(
            "revive " + skillId, reviveRecordOf(fighter.fight.tables.SkillLibrary.getSkillInfo(skillId), skillId),
            [&] { return movies->make(skillsFolder, skillId, skillId); }, {.finish = done});
    });
}
