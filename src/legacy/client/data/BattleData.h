/*
 * Gives names to the strings and numbers that the battle code and the game data share, and
 * declares two functions that turn a hit or an effect into words. It has no per-object state, so
 * nobody needs an instance. The groups sort the keys by when and on whom an effect acts, but to
 * the compiler they are one flat set of strings, and a few strings occur under two names. The
 * functions know only some of the keys: the rest read as a dash in the hit text and as nothing in
 * the fading text.
 */
#pragma once

#include "platform/display/Clip.h"

namespace legacy {

// Declared only, since a reference parameter needs no more; code that uses its members must
// include its own header.
class Context;

// The words and numbers of the battle. An effect's key is its `type` wherever effects stand: in the records of skills,
// gear and consumables, among a fighter's buffs and debuffs, in an action and in a round. The game data spells the keys
// exactly like this, odd ones included, and who reads a key decides what it does: "restore_cp" is one thing to a skill
// and another to a consumable.
struct BattleData {
    using Text = const char*;

    // These tell kinds of action apart, not effects. As Text is a bare pointer, two of them
    // compared with == compare addresses; one side must be a QString to compare the characters.
    static constexpr Text WEAPON_ATTACK = "weapon_attack", ACTION_SKILL = "skill", ACTION_CLASS_SKILL = "class_skill";

    // With a maximum of 1000 CP, the first share is 50 and the second 250.
    static constexpr double CHAKRA_NATURAL_REGENERATION = 0.05, CHAKRA_RECOVER_CHARGE = 0.25; // of the maximum
    // A fraction from 0 to 1, not a percentage, unlike the amounts that the hit texts print before
    // a percent sign.
    static constexpr double BATTLE_RUN_CHANGE = 0.5;                                          // the chance to get away
    // Unsigned, so subtracting a larger count wraps round: 5 minus 6 gives 4294967295 with a
    // 32-bit unsigned, not -1. Compare before subtracting.
    static constexpr unsigned CONSUMABLE_LIMIT = 5;                                           // in a network battle
    // The battle takes these from `CoreData`.
    static constexpr double BASE_CRITICAL_CHANCE = 0.05, BASE_DODGE_CHANCE = 0.05, BASE_CRITICAL_MULTIPLIER = 1.5;
    // Comparing these with a negative int converts it to unsigned first, so -1 counts as greater
    // than 4000. Check the sign beforehand where a value can fall below zero.
    static constexpr unsigned DAMAGE_LIMIT = 4000, PVP_TURN_TIME = 20;

    // They start at 1, so a zeroed variable names neither side.
    static constexpr unsigned SIDE_FRIENDLY = 1, SIDE_HOSTILE = 2;
    // Zero is the normal kind, so a zeroed variable means an ordinary battle. The numbers follow
    // each other without gaps from 0 to 6.
    static constexpr unsigned SUBTYPE_NORMAL = 0, SUBTYPE_CLAN = 1, SUBTYPE_BOSS = 2, SUBTYPE_RANDOM = 3,
                              SUBTYPE_CHALLENGEFRIEND = 4, SUBTYPE_FRIENDBATTLE = 5, SUBTYPE_SGRADEMISSION = 6;
    // Zero takes in everything, so a value left at zero reduces the widest set of cooldowns, not
    // none.
    static constexpr int REDUCETYPE_ALL = 0, REDUCETYPE_SKILL = 1, REDUCETYPE_TALENT = 2; // whose cooldowns shrink

    // They take a fighter's turn, or replace what it does.
    static constexpr Text EFFECT_STUN = "stun";
    // For this key displaySpecialText fills only the effect field, while for a stun it tells the
    // damage as well.
    static constexpr Text EFFECT_SLEEP = "sleep";
    static constexpr Text EFFECT_FEAR = "fear";
    static constexpr Text EFFECT_PET_FREEZE = "pet_freeze";
    // Here the string itself begins with "effect_", which the string of EFFECT_FEAR does not. A
    // key therefore cannot be derived from its constant's name by rule.
    static constexpr Text EFFECT_PETRIFICATION = "effect_petrification";
    // Not to be confused with the plain "bundle": lookups match whole strings, so this one does
    // not get the restriction text of that key.
    static constexpr Text EFFECT_SILVER_CHAIN_BUNDLE = "silver_chain_bundle";
    static constexpr Text EFFECT_CHAOS = "chaos";
    static constexpr Text EFFECT_DISMANTLE = "dismantle";

    // They bar commands or make them dearer.
    static constexpr Text EFFECT_BUNDLE = "bundle";
    // Its hit text has no placeholder for turns, so the duration is not told, whatever the record
    // holds.
    static constexpr Text EFFECT_MERIDIANS_SEAL = "meridians_seal";
    static constexpr Text EFFECT_ECSTATIC_SOUND = "ecstatic_sound";
    static constexpr Text EFFECT_RESTRICT_CHARGE = "restrict_charge";
    // One of the keys without a row in the hit texts: it reads as a dash, followed by the damage
    // in its own field.
    static constexpr Text EFFECT_CUBE_ILLUSION = "cube_illusion";

    // They cost HP or CP at the start of each round: first by amount, then as a share of the maximum.
    static constexpr Text EFFECT_BURN = "burn";
    // A key of its own beside "burn". It does not fall back to that key's text, which states 3%
    // and would not suit a fixed number.
    static constexpr Text EFFECT_BURN_FIX_NUM = "burn_fix_num";
    static constexpr Text EFFECT_DAMAGE_HP_FIX_NUM = "damage_hp_fix_num";
    // The constant says CHAINS, the string "chain"; search the game data for the string.
    static constexpr Text EFFECT_SOUL_CHAINS_BUNDLE = "soul_chain_bundle";
    static constexpr Text EFFECT_POISON = "poison";
    static constexpr Text EFFECT_PARASITE = "parasite";
    // Differs from "burn" by its ending only, yet it is a separate effect. The hit texts know
    // "burn" and show a dash for this one.
    static constexpr Text EFFECT_BURNING = "burning";
    static constexpr Text EFFECT_PET_BURN = "pet_burn";
    static constexpr Text EFFECT_DOT_HP = "dot_hp";
    // This and the next two strings begin with "clearbuff", the whole of EFFECT_CLEARBUFF, so a
    // test for that prefix would catch them too.
    static constexpr Text EFFECT_CLEARBUFF_REDUCE_HP = "clearbuff_reduce_hp";
    static constexpr Text EFFECT_CLEARBUFF_REDUCE_CP = "clearbuff_reduce_cp"; // of CP
    static constexpr Text EFFECT_COLLIDING_WAVE = "colliding_wave"; // HP and CP, like the next two; this one stuns, too
    static constexpr Text EFFECT_REDUCE_HP_CP = "reduce_hp_cp";
    static constexpr Text EFFECT_CLEARBUFF_REDUCE_HP_CP = "clearbuff_reduce_hp_cp";

    // Other debuffs.
    static constexpr Text EFFECT_BLEEDING = "bleeding";
    // Code that treats every bleeding alike must name this key besides "bleeding" and
    // "pet_bleeding", since equality with one misses the others.
    static constexpr Text EFFECT_BLEEDING_FIX_NUM = "bleeding_fix_num";
    // The hit text states 70% as a fixed part; an amount in the record does not change what is
    // read.
    static constexpr Text EFFECT_BLIND = "blind";
    static constexpr Text EFFECT_PET_BLIND = "pet_blind";
    static constexpr Text EFFECT_ALL_CP_BLIND = "all_cp_blind";
    // Starts with the whole of EFFECT_FEAR, which takes the turn while this one does not. Match by
    // equality, never by prefix.
    static constexpr Text EFFECT_FEAR_WEAKEN = "fear_weaken";
    static constexpr Text EFFECT_PET_FEAR_WEAKEN = "pet_fear_weaken";
    static constexpr Text EFFECT_PET_BLEEDING = "pet_bleeding";
    static constexpr Text EFFECT_PET_WEAKEN = "pet_weaken";
    static constexpr Text EFFECT_PET_WEAKEN_FIX_NUM = "pet_weaken_fix_num";
    static constexpr Text EFFECT_DARK_CURSE = "dark_curse";
    // The prefix is part of the string here as well; "darkness" alone matches nothing.
    static constexpr Text EFFECT_DARKNESS = "effect_darkness";
    static constexpr Text EFFECT_BLOOD_DRINKER = "blood_drinker";
    static constexpr Text EFFECT_DODGE_REDUCTION = "dodge_reduction";
    // The string runs "dodgereduction" together, while EFFECT_DODGE_REDUCTION separates the words.
    // The next key is joined in the same way.
    static constexpr Text EFFECT_CLEARBUFF_DODGEREDUCTION = "clearbuff_dodgereduction";
    static constexpr Text EFFECT_CLEARBUFF_DAMAGEREDUCTION = "clearbuff_damagereduction";
    // The first of four has no number, so a key built from a level needs a special case: 1 gives
    // "lighting_bundle", 2 gives "lighting_bundle_2". No list gathers them, unlike the wind peace
    // keys.
    static constexpr Text EFFECT_LIGHTING_BUNDLE = "lighting_bundle";
    static constexpr Text EFFECT_LIGHTING_BUNDLE_2 = "lighting_bundle_2";
    static constexpr Text EFFECT_LIGHTING_BUNDLE_3 = "lighting_bundle_3";
    static constexpr Text EFFECT_LIGHTING_BUNDLE_4 = "lighting_bundle_4";
    static constexpr Text EFFECT_DISTRACT = "distract";
    static constexpr Text EFFECT_HAMSTRING = "hamstring";
    // Spelled as the data has it; correcting the letters would stop the key from matching.
    static constexpr Text EFFECT_LIGHT_IMPLUSE = "light_impluse";
    static constexpr Text EFFECT_DECREASE_CRITICAL_CHANCE = "effect_decrease_critical_chance";
    static constexpr Text EFFECT_PET_DISORIENTED = "pet_disoriented";
    static constexpr Text EFFECT_PET_REDUCE_CHARGE = "pet_reduce_charge";
    static constexpr Text EFFECT_REDUCE_PURIFY_CHANCE = "reduce_purify_chance";
    // Handled before the table of hit texts is searched, and worded in Chinese only. In English
    // and Spanish it reads as a dash with the damage.
    static constexpr Text EFFECT_TRANSFORM = "transform";
    // Its string begins with "battle_", but the random and bleeding forms further down begin with
    // "internal_injury".
    static constexpr Text EFFECT_INTERNAL_INJURY = "battle_internal_injury";
    // The string ends in "fear", without the WEAKEN of the constant.
    static constexpr Text EFFECT_INTERNAL_INJURY_FEAR_WEAKEN = "battle_internal_injury_fear";
    // Written "internalinjury" in one word, so a search for "internal_injury" passes over it.
    static constexpr Text EFFECT_INTERNAL_INJURY_DARKNESS = "battle_internalinjury_darkness";
    // The debuff to the buff "damage_delay" below; the shorter string is a prefix of this one, so
    // only equality tells them apart.
    static constexpr Text EFFECT_DAMAGE_DELAY_INJURY = "damage_delay_injury";

    // What lands of these is another entry.
    static constexpr Text EFFECT_STUN_RANDOM = "stun_random";
    // The words stand in the opposite order to "stun_random", so neither a common prefix nor a
    // common suffix finds both.
    static constexpr Text EFFECT_RANDOM_SLEEP = "random_sleep";
    static constexpr Text EFFECT_INTERNAL_INJURY_RANDOM = "internal_injury_random";
    static constexpr Text EFFECT_INTERNAL_INJURY_BLEEDING = "internal_injury_bleeding";
    // Not equal to "stun", so code that asks a skill's record whether it can stun has to test this
    // key as well.
    static constexpr Text EFFECT_CLEARBUFF_STUN = "clearbuff_stun";
    static constexpr Text EFFECT_CLEARBUFF = "clearbuff"; // another rule than EFFECT_CLEAR_BUFF

    // Buffs.
    static constexpr Text EFFECT_DAMAGE_BONUS = "damage_bonus";
    // The hit text supplies the minus sign, so the amount is meant as a positive number: 20 with a
    // duration of 3 reads "Damage(-20%)(2 turns)".
    static constexpr Text EFFECT_DAMAGE_REDUCTION = "damage_reduction";
    // Shortened to "dmgbonus" in the string, so it shares no prefix with "damage_bonus".
    static constexpr Text EFFECT_DAMAGE_BONUS_FIX_NUM = "dmgbonus_fix_num";
    static constexpr Text EFFECT_HALFHP_DAMAGE_REDUCTION = "halfhp_damage_reduction";
    static constexpr Text EFFECT_AGILITY_BONUS = "agility_bonus";
    static constexpr Text EFFECT_DODGE_BONUS = "dodge_bonus";
    // Has its own row in the hit texts with the same words as "dodge_bonus"; a change of wording
    // must be made in both.
    static constexpr Text EFFECT_PET_DODGE_BONUS = "pet_dodge_bonus";
    static constexpr Text EFFECT_ALL_CP_DODGE_BONUS = "all_cp_dodge_bonus";
    static constexpr Text EFFECT_CRITICAL_CHANCE_BONUS = "critical_chance_bonus";
    static constexpr Text EFFECT_CRIT_CHANCE_DMG = "crit_chance_dmg";
    static constexpr Text EFFECT_ACCURATE = "effect_accurate";
    // Named after chakra here, but told to the player as CP.
    static constexpr Text EFFECT_REGENERATE_CHAKRA = "regen_chakra";
    static constexpr Text EFFECT_REGENERATE_HP = "regen_hp";
    // The string writes "overtime" as one word, and so do the NPC and fixed-number forms; the
    // darkness form has "over_time".
    static constexpr Text EFFECT_HEAL_OVER_TIME = "heal_overtime";
    static constexpr Text EFFECT_HEAL_OVER_TIME_NPC = "effect_heal_overtime_npc";
    static constexpr Text EFFECT_HEAL_OVER_TIME_FIX_NUM = "heal_overtime_fix_num";
    // The constant says FIX_NUM, but the string has no trace of it and begins with "battle_".
    static constexpr Text EFFECT_HEAL_OVER_TIME_FIX_NUM_DARKNESS = "battle_heal_over_time_darkness";
    static constexpr Text EFFECT_HEAL_HP_N_DMG_BONUS = "heal_hp_n_dmg_bonus";
    static constexpr Text EFFECT_HEAL_HP_N_DMG_BONUS_UPGRADE = "heal_hp_n_dmg_bonus_upgrade";
    static constexpr Text EFFECT_EXTRA_CP_RECOVER = "effect_extra_cp_recover";
    static constexpr Text EFFECT_REACTIVE_FORCE = "reactive_force";
    // The one key for which getFadeText returns words. It has no row among the hit texts, so there
    // it reads as a dash.
    static constexpr Text EFFECT_REACTIVE_DEBUFF = "reactive_debuff";
    static constexpr Text EFFECT_GATE_OPENING = "gate_opening";
    static constexpr Text EFFECT_FRENZY = "frenzy";
    static constexpr Text EFFECT_MANA_SHIELD = "mana_shield";
    static constexpr Text EFFECT_BERSERKER_MODE = "berserker_mode"; // a debuff, too
    static constexpr Text EFFECT_THUNDERSTORM_MODE = "thunderstorm_mode";
    // The four are also gathered in WIND_PEACE_ARR. Another level must be added there too, or code
    // that goes through the list will miss it.
    static constexpr Text EFFECT_WIND_PEACE = "wind_peace";
    static constexpr Text EFFECT_WIND_PEACE_2 = "wind_peace_2";
    static constexpr Text EFFECT_WIND_PEACE_3 = "wind_peace_3";
    static constexpr Text EFFECT_WIND_PEACE_4 = "wind_peace_4";
    static constexpr Text EFFECT_FIRE_ENERGY_EXCITATION = "fire_energy_excitation"; // lands as the next two
    static constexpr Text EFFECT_EXCITATION_CP = "excitation_cp";
    static constexpr Text EFFECT_EXCITATION_CHARGE = "excitation_charge";
    static constexpr Text EFFECT_AMONG_ROCKS = "among_rocks";
    static constexpr Text EFFECT_SERENE_MIND = "serene_mind";
    static constexpr Text EFFECT_GUARD = "guard";
    static constexpr Text EFFECT_COMPLETE_GUARD = "complete_guard";
    static constexpr Text EFFECT_ALL_CP_GUARD_RESIST = "all_cp_guard_resist";
    static constexpr Text EFFECT_ALL_CP_DRAIN_HP = "all_cp_drain_hp";
    static constexpr Text EFFECT_BLOOD_FEED = "blood_feed";
    static constexpr Text EFFECT_CATALYTIC_MATTER = "catalytic_matter";
    static constexpr Text EFFECT_BUNNY_FRENZY = "bunny_frenzy";
    // Contains the whole of "bunny_frenzy", so a search for a substring would take one for the
    // other.
    static constexpr Text EFFECT_BATTLE_BUNNY_FRENZY = "battle_bunny_frenzy";
    static constexpr Text EFFECT_ATTACK_MODE = "attack_mode";
    static constexpr Text EFFECT_DEFENCE_MODE = "defence_mode";
    // Its debuff counterpart is "damage_delay_injury", among the debuffs above.
    static constexpr Text EFFECT_DAMAGE_DELAY = "damage_delay";
    static constexpr Text EFFECT_PUMPKIN_POWER = "effect_pumpkin_power";
    // The hit text fills its percentage from the hit's damage, not from the effect's amount, and
    // the damage field is left alone.
    static constexpr Text EFFECT_COMBUSTION = "combustion";

    // Buffs that pets give.
    static constexpr Text EFFECT_PET_ATTENTION = "pet_attention";
    static constexpr Text EFFECT_PET_DAMAGE_BONUS = "pet_damage_bonus";
    // No row of the hit texts covers it, although "pet_dodge_bonus" has one; the pet keys do not
    // inherit the texts of their plain forms.
    static constexpr Text EFFECT_PET_DAMAGE_REDUCTION = "pet_damage_reduction";
    static constexpr Text EFFECT_PET_DAMAGE_TO_CP = "pet_damage_to_cp";
    static constexpr Text EFFECT_PET_SAVE_CP = "pet_save_cp";
    static constexpr Text EFFECT_PET_LIGHTNING = "pet_lightning";
    // Stays on the fighter as a buff, whereas "pet_drain_hp", its prefix, is listed with the
    // effects that act once.
    static constexpr Text EFFECT_PET_DRAIN_HP_KEKKAI = "pet_drain_hp_kekkai";
    static constexpr Text EFFECT_PET_DEBUFF_RESIST = "pet_debuff_resist";
    static constexpr Text EFFECT_PET_HEAL = "pet_heal";
    static constexpr Text EFFECT_PET_REFLECT_ATTACK = "pet_reflect_attack";
    static constexpr Text EFFECT_PET_ENERGIZE = "pet_energize";
    // The string ends before the MASTER of the constant.
    static constexpr Text EFFECT_PET_PERSEVERANCE_MASTER = "pet_perseverance";

    // They act once, when the skill lands, and leave no entry.
    static constexpr Text EFFECT_HEAL = "heal";
    static constexpr Text EFFECT_HEAL_MEMBER = "heal_member";
    static constexpr Text EFFECT_ALL_CP_HEAL = "all_cp_heal";
    // The text has no placeholders and the damage field is not written, so nothing from the record
    // shows.
    static constexpr Text EFFECT_PURIFY = "purify";
    static constexpr Text EFFECT_RESTORE_CP = "restore_cp"; // also ITEM_RESTORE_CP
    // The 15% is written into the hit text, as it is for the next key. Changing the amount in the
    // data leaves the words as they are.
    static constexpr Text EFFECT_DRAIN_HP = "drain_hp";
    static constexpr Text EFFECT_DRAIN_CHAKRA = "drain_chakra";
    static constexpr Text EFFECT_DRAIN_HP_CP = "drain_hp_cp";
    static constexpr Text EFFECT_CHAKRA_SUCKER = "chakra_sucker";
    // Acts once and on CP; the plain "burn" costs something at the start of each round.
    static constexpr Text EFFECT_BURN_CP = "burn_cp";
    static constexpr Text EFFECT_BURN_CP_FIX_NUM = "burn_cp_fix_num";
    static constexpr Text EFFECT_BURN_HP = "burn_hp";
    static constexpr Text EFFECT_BURN_CP_HP = "burn_cp_hp";
    static constexpr Text EFFECT_BURN_CP_CLEAR_BUFF = "burn_cp_clear_buff";
    static constexpr Text EFFECT_BURN_CP_CLEAR_BUFF_WEAK = "burn_cp_clear_buff_weak";
    static constexpr Text EFFECT_FLAME_EATER = "flame_eater";
    // Only an underscore separates it from "clearbuff", and a slip between the two compiles
    // without complaint.
    static constexpr Text EFFECT_CLEAR_BUFF = "clear_buff";
    static constexpr Text EFFECT_CLEAR_BUFF_NO_RANDOM = "clear_buff_no_random";
    static constexpr Text EFFECT_CALM_TARGET = "calm_target";
    // Shortened to "def_buff" in the string.
    static constexpr Text EFFECT_CLEAR_SELF_DEBUFF_DEFENDER_BUFF = "clear_self_debuff_def_buff";
    static constexpr Text EFFECT_COOLDOWN_REDUCTION = "cooldown_reduction";
    static constexpr Text EFFECT_ADD_COOLDOWN = "add_cooldown";
    static constexpr Text EFFECT_ADD_ALL_COOLDOWN = "add_all_cooldown";
    static constexpr Text EFFECT_PROFUSION_OF_GHOSTS = "profusion_of_ghosts";
    static constexpr Text EFFECT_BLOODLUST_DEDICATION = "bloodlust_dedication";
    // Leaves nothing behind, so looking for it among a fighter's buffs cannot show that it has
    // happened.
    static constexpr Text EFFECT_WAKE_UP = "wake_up";
    static constexpr Text EFFECT_PET_DRAIN_HP = "pet_drain_hp";
    static constexpr Text EFFECT_PET_DRAIN_CP = "pet_drain_cp";
    static constexpr Text MONSTER_HP1 = "monster_hp1";
    static constexpr Text INSTANT_KILL = "instant_kill";
    // The string lacks the "instant" that the constant has.
    static constexpr Text INSTANT_CUT_HALF_HP = "cut_half_hp";
    static constexpr Text EFFECT_FINAL_ATTACK = "final_attack";
    static constexpr Text EFFECT_HUNDRED_PERCENT_ATTACK = "hundred_percent_attack";

    // They bring a list, `EffectArray`, of which one is picked.
    static constexpr Text EFFECT_PET_RANDOM_EFFECT_ON_DEFENDER = "pet_random_effect_on_defender";
    // The key tells nothing about the outcome; that depends on the entry picked from the list.
    static constexpr Text EFFECT_PET_RANDOM_EFFECT_ON_MASTER = "pet_random_effect_on_master";

    // Of one skill each: buffs, debuffs, and three that act once.
    static constexpr Text SKILL_234 = "skill_234", SKILL_251 = "skill_251", SKILL_268 = "skill_268",
                          SKILL_268_2 = "skill_268_2", SKILL_285 = "skill_285", SKILL_302 = "skill_302",
                          SKILL_307 = "skill_307", SKILL_310 = "skill_310", SKILL_335 = "skill_335",
                          SKILL_369 = "skill_369", SKILL_501 = "skill_501";
    // The numbers have gaps, so do not build a key from any skill's number and expect it to be
    // known here.
    static constexpr Text SKILL_236 = "skill_236", SKILL_253 = "skill_253", SKILL_270 = "skill_270",
                          SKILL_287 = "skill_287", SKILL_304 = "skill_304", SKILL_311 = "skill_311",
                          SKILL_312 = "skill_312", SKILL_341 = "skill_341", SKILL_342 = "skill_342",
                          SKILL_359 = "skill_359", SKILL_377 = "skill_377";
    // These are the three that act once, so they must not be sought among stored entries.
    static constexpr Text SKILL_336 = "skill_336", SKILL_345 = "skill_345", SKILL_368 = "skill_368";
    // Of class skills.
    static constexpr Text SKILL_2000 = "skill_2000", SKILL_2001 = "skill_2001", SKILL_2002 = "skill_2002",
                          SKILL_2003 = "skill_2003", SKILL_2004 = "skill_2004";

    // Of gear, rolled at the start of its wearer's turn; what succeeds is stored as a buff.
    static constexpr Text EFFECT_DAMAGE_BONUS_WEAPON = "damage_bonus_weapon";
    static constexpr Text EFFECT_CRITICAL_CHANCE_BONUS_WEAPON = "critical_chance_bonus_weapon";
    static constexpr Text EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON = "critical_damage_bonus_weapon";
    // The bare "accurate" belongs to gear, and the buff is "effect_accurate". Exchanging the two
    // constants compiles but matches nothing in the other's records.
    static constexpr Text EFFECT_ACCURATE_WEAPON = "accurate";
    static constexpr Text EFFECT_REWIND = "rewind";
    // The string has "seninjutsu" where the constant has SENJUTSU; the string decides what
    // matches.
    static constexpr Text EFFECT_WEAPON_SENJUTSU_DMG_BONUS = "seninjutsu_damage_bonus";
    static constexpr Text EFFECT_LOW_HP_CRITICAL_BONUS =
        "low_hp_critical_bonus"; // its chance is the HP, in percent, below which it comes
    // A different string from "combustion", which is the buff.
    static constexpr Text EFFECT_ADD_COMBUSTION_CHANCE = "add_combustion_chance";

    // Of gear, for each round: what it restores, and how it purifies.
    static constexpr Text EFFECT_ADD_HP_AMOUNT = "add_hp_amount";
    static constexpr Text EFFECT_ADD_CP_AMOUNT = "add_cp_amount";
    // A separate key from "add_hp_amount", not a variant that equality would also accept; gear may
    // be read for both.
    static constexpr Text EFFECT_ADD_HP_AMOUNT_PRESENT = "add_hp_amount_present";
    static constexpr Text EFFECT_ADD_CP_AMOUNT_PRESENT = "add_cp_amount_present";
    static constexpr Text EFFECT_ADD_CP_BELOW_CP = "add_cp_below_cp";
    // Its string follows the pattern of the HP and CP keys above with "sp" in their place; the
    // constant does not show this.
    static constexpr Text EFFECT_BACKITEM_RECOVER_TURN_SP = "add_sp_amount_present";
    static constexpr Text EFFECT_ADD_PURIFY_CHANCE = "add_purify_chance";
    static constexpr Text EFFECT_PURIFY_RESTORE_HP = "purify_restore_hp";

    // Of gear, for the size of the pools.
    static constexpr Text EFFECT_MAX_HP = "effect_max_hp";
    // The pool keys keep "effect_" in their strings, unlike the "add_" keys of the group before.
    static constexpr Text EFFECT_MAX_CP = "effect_max_cp";
    static constexpr Text EFFECT_MAX_HP_PRESENT = "effect_max_hp_present";
    static constexpr Text EFFECT_MAX_CP_PRESENT = "effect_max_cp_present";

    // Of gear, read when its wearer acts.
    static constexpr Text EFFECT_REDUCE_CP_REQUIRE = "reduce_cp_require";
    static constexpr Text EFFECT_CP_CONSUME_TO_HP = "cp_consume_to_hp";
    static constexpr Text EFFECT_ADD_DODGE_BONUS = "add_dodge_bonus";
    // The constant shortens what the string writes out. The string begins with the whole of
    // "add_dodge_reduction", a key of its own further down.
    static constexpr Text EFFECT_ADD_DODGERE_ABOVE_HP = "add_dodge_reduction_above_hp";
    static constexpr Text EFFECT_ADD_FEEDBACK_CHANCE = "add_feedback_chance";
    // Not the "chaos" that replaces a fighter's turn; a search for that debuff does not find this
    // one.
    static constexpr Text EFFECT_WEAPON_CHAOS_PERCENT = "chaos_percent";
    // In this group the wearer is the one who acts, so "attacker" is the wearer and "defender" the
    // opponent.
    static constexpr Text EFFECT_ATTACKER_RESTORE_HP = "attacker_restore_hp";
    static constexpr Text EFFECT_ATTACKER_RESTORE_CP = "attacker_restore_cp";
    static constexpr Text EFFECT_DEFENDER_DAMAGE_CP = "defender_damage_cp";
    static constexpr Text EFFECT_DEFENDER_BURNING = "defender_burning";
    static constexpr Text EFFECT_DEFENDER_BUNDLE = "defender_bundle";
    static constexpr Text EFFECT_DEFENDER_POISON = "defender_poison";
    static constexpr Text EFFECT_DEFENDER_FREEZE = "defender_freeze";
    static constexpr Text EFFECT_DEFENDER_CLEAR_BUFF = "defender_clear_buff";
    static constexpr Text EFFECT_ATTACKER_DAMAGE_REDUCTION = "attacker_damage_reduction";
    // Equality with this constant misses a key that has numbers after the dots; split at the first
    // dot, then compare. The string says "attack", not "attacker".
    static constexpr Text EFFECT_ATTACKER_REDUCE_COOLDOWN =
        "attack_reduce_cooldown"; // "attack_reduce_cooldown.1.0": of skills, of fire
    static constexpr Text EFFECT_REDUCE_SELF_CP_CONSUME = "reduce_self_cp_consume";
    static constexpr Text EFFECT_ADD_DAMAGE_BONUS = "add_damage_bonus";
    static constexpr Text EFFECT_DAMAGE_BONUS_WEAPON_FIX_NUM = "damage_bonus_weapon_fix_num";
    // The string shortens three words, so it cannot be formed by adding "_fix_num" to the key of
    // the critical damage bonus above.
    static constexpr Text EFFECT_CRITICAL_DAMAGE_BONUS_WEAPON_FIX_NUM = "cri_dmg_bonus_wpn_fix_num";
    static constexpr Text EFFECT_REDUCE_TARGET_CP = "reduce_target_cp";
    static constexpr Text EFFECT_REDUCE_HP_PRESENT = "reduce_hp_present";
    static constexpr Text EFFECT_INSTANT_KILL_BELOW_HP = "instant_kill_below_hp";
    static constexpr Text EFFECT_CRITICAL_SUCCESS_TO_ADD_CHANCE = "critical_success_to_add_chance";
    static constexpr Text EFFECT_ADD_DODGE_RANDOM = "add_dodge_random";
    static constexpr Text EFFECT_ADD_DODGE_REDUCTION = "add_dodge_reduction";
    static constexpr Text EFFECT_ADD_CRITICAL_CHANCE = "add_critical_chance";
    static constexpr Text EFFECT_REDUCE_DODGE_RANDOM = "reduce_dodge_random";
    static constexpr Text EFFECT_ATTACKER_CRITICAL_DAMAGE_BONUS = "attacker_critical_damage_bonus";
    static constexpr Text EFFECT_ATTACKER_DAMAGE_BONUS = "attacker_damage_bonus";
    // Begins with the whole of "attacker_restore_cp"; a prefix test for that key would count this
    // one as well.
    static constexpr Text EFFECT_ATTACKER_RESTORE_CP_PRESENT = "attacker_restore_cp_present";

    // Of gear, read when its wearer is struck or dodges.
    static constexpr Text EFFECT_DODGE_SUCCESS_DAMAGE_BONUS = "dodge_success_damage_bonus";
    static constexpr Text EFFECT_DEFENDER_CRITICAL_CHANCE = "defender_critical_chance";
    static constexpr Text EFFECT_DEFENDER_RESTORE_HP_PRESENT = "defender_restore_hp_present";
    // Here the wearer is the one struck, so "attacker" means the opponent, the reverse of the
    // group above.
    static constexpr Text EFFECT_ATTACKER_BLEEDING = "attacker_bleeding";
    static constexpr Text EFFECT_RECEIVED_DAMAGE_BURN_TARGET = "received_damage_burn_target";
    // This key and the next shorten damage to "dmg", while the one before writes it out.
    static constexpr Text EFFECT_RECEIVED_DMG_PARRY = "received_dmg_parry";
    static constexpr Text EFFECT_RECEIVED_DMG_RESTORE_HP = "received_dmg_restore_hp";
    static constexpr Text EFFECT_ATTACKER_BLIND = "attacker_blind";
    static constexpr Text EFFECT_WEAPON_MANA_SHIELD = "weapon_mana_shield";
    static constexpr Text EFFECT_GUARD_BELOW_DAMAGE = "guard_below_damage";
    static constexpr Text EFFECT_WEAPON_FULL_GUARD = "weapon_full_guard";
    static constexpr Text EFFECT_REDUCE_DAMAGE_BONUS = "reduce_damage_bonus";
    static constexpr Text EFFECT_REDUCE_DAMAGE_BONUS_PRESENT = "reduce_damage_bonus_present";
    static constexpr Text EFFECT_REDUCE_DAMAGE_AMOUNT = "reduce_damage_amount";
    // The string has "recieve", with the letters as the data has them, though other keys of this
    // group have "received".
    static constexpr Text EFFECT_RECIEVE_DAMAGE_CP = "recieve_damage_cp";
    static constexpr Text EFFECT_ATTACKER_FREEZE = "attacker_freeze";
    // The constant says ATTACK, the string "attacker".
    static constexpr Text EFFECT_ATTACK_BUNDLE = "attacker_bundle";
    static constexpr Text EFFECT_ABSORB_ATTACKER_HP_PRESENT = "absorb_attacker_hp_present";
    static constexpr Text EFFECT_BURN_PROTECTION = "burn_protection";
    static constexpr Text EFFECT_CONVERT_FULLDMG_TO_HP = "convert_fulldmg_to_hp";

    // Of gear, read when its wearer receives a debuff or a buff.
    static constexpr Text EFFECT_DEBUFF_RESTORE_HP_PRESENT = "debuff_restore_hp_present";
    static constexpr Text EFFECT_DEBUFF_RESTORE_CP_PRESENT = "debuff_restore_cp_present";
    // Spelled "recieve" as well; one key answers for HP and CP together.
    static constexpr Text EFFECT_ADD_HP_CP_RECIEVE_BUFF = "add_hp_cp_recieve_buff";

    // Of gear, for charging and consumables.
    static constexpr Text EFFECT_CHARGE_CP_BONUS = "charge_cp_bonus";
    static constexpr Text EFFECT_CHARGE_RECOVER_HP = "charge_recover_hp";
    static constexpr Text EFFECT_ITEM_RESTORE_BONUS = "item_restore_bonus";
    static constexpr Text EFFECT_ITEM_RESTORE_BONUS_PRESENT = "item_restore_bonus_present";
    // "cp" stands in the middle of the string, so this is not "item_restore_bonus_present" with an
    // ending, and neither matches the other.
    static constexpr Text EFFECT_ITEM_RESTORE_CP_BONUS_PRESENT = "item_restore_cp_bonus_present";

    // Of consumables, which may bear keys of buffs, too.
    static constexpr Text ITEM_SMOKE = "smoke";
    static constexpr Text ITEM_RESTORE_HP = "restore_hp";
    static constexpr Text ITEM_RESTORE_CP = "restore_cp";
    static constexpr Text ITEM_SPECIAL_RUNE_SCROLL = "special_rune_scroll";
    static constexpr Text ITEM_PERCENT_HP = "restore_percent_hp";
    static constexpr Text ITEM_PERCENT_CP = "restore_percent_cp";
    // Both pools under one key, written "hpcp" without an underscore; a test for the two keys
    // above does not cover it.
    static constexpr Text ITEM_PERCENT_HPCP = "restore_percent_hpcp";
    static constexpr Text ITEM_RESTORE_PET_CP_PRESENT = "restore_pet_cp_present";
    // One key stands for two effects joined by "_n_". A lookup for "damage_bonus" or
    // "damage_reduction" does not find it, so its reader must handle both halves.
    static constexpr Text ITEM_DAMAGE_BONUS_N_REDUCTION = "damage_bonus_n_reduction";
    static constexpr Text ITEM_DODGE_BONUS_N_CRITICAL_CHANCE = "dodge_bonus_n_critical_chance";
    static constexpr Text ITEM_DODGE_BONUS_N_PURIFY_CHANCE = "dodge_bonus_n_purify_chance";
    static constexpr Text ITEM_CRITICAL_CHANCE_N_PURIFY_CHANCE = "critical_chance_n_purify_chance";
    static constexpr Text ITEM_DAMAGE_BONUS_N_ACCURATE = "damage_bonus_n_accurate";
    // The constant says DEBUFF, the string "clearbuff".
    static constexpr Text ITEM_CLEARDEBUFF_RESIST = "clearbuff_resist";
    static constexpr Text ITEM_STRENGTHEN_N_BLEEDING = "strengthen_n_bleeding";
    static constexpr Text ITEM_BOTH_DAMAGE_REDUCTION = "both_damage_reduction";
    static constexpr Text ITEM_EFFECT_SEAL_GAN = "seal_gan";
    static constexpr Text ITEM_EFFECT_SPY_CP = "spy_cp";

    // Of sage-mode skills, beside those of `SenjutsuData`.
    static constexpr Text EFFECT_REDUCE_AGILITY = "reduce_agility"; // a debuff
    // The string says "restore", not RECOVER.
    static constexpr Text EFFECT_SENJUTSU_RECOVER_HP_CP = "senjutsu_restore_hp_cp";
    static constexpr Text EFFECT_LOSS_HP_DMG_BONUS = "loss_hp_dmg_bonus";
    static constexpr Text EFFECT_DAMAGE_SHIELD = "damage_shield";
    static constexpr Text EFFECT_DRAIN_MAX_SP = "drain_max_sp";
    static constexpr Text EFFECT_DAMAGE_BONUS_BY_SP = "damage_bonus_by_sp"; // a buff

    // Nobody uses it yet.
    static constexpr Text EFFECT_RESIST_OVERTIME = "resist_overtime";

    // Later ones, which only the battle screen knows.
    static constexpr Text EFFECT_ABSORB_BUFF = "absorb_buff";
    static constexpr Text EFFECT_ADD_HP_CP_SP_PURIFY = "add_hp_cp_sp_purify";
    static constexpr Text EFFECT_ALL_BUFF = "all_buff";
    static constexpr Text EFFECT_ATTACKER_STUN = "attacker_stun";
    static constexpr Text EFFECT_BLIND_N_POISON = "blind_n_poison";
    static constexpr Text EFFECT_BLOOD_DRINKER_N_RESTORE_HP = "blood_drinker_n_restore_hp";
    static constexpr Text EFFECT_BUFF_NEGATE = "buff_negate";
    static constexpr Text EFFECT_BURN_HP_CLEAR_BUFF = "burn_hp_clear_buff";
    static constexpr Text EFFECT_CHAOS_N_BURN = "chaos_n_burn";
    static constexpr Text EFFECT_CLEAR_BUFF_N_INTERNAL_INJURY = "clear_buff_n_internal_injury";
    static constexpr Text EFFECT_CLEAR_DEBUFF_RST_DMG_HP = "clear_debuff_rst_dmg_hp";
    static constexpr Text EFFECT_CP_LOCK = "cp_lock";
    // Contains "cp_lock" whole; code that asks for the lock must test both keys.
    static constexpr Text EFFECT_CP_LOCK_AND_DEBUFF_RESIST = "cp_lock_and_debuff_resist";
    static constexpr Text EFFECT_DEBUFF_RESIST_EX = "debuff_resist_ex";
    static constexpr Text EFFECT_DEFENDER_PETRIFICATION = "defender_petrification";
    static constexpr Text EFFECT_DEFENDER_STUN = "defender_stun";
    static constexpr Text EFFECT_DMG_BONUS_N_BLEEDING = "dmg_bonus_n_bleeding";
    // Begins with "dmg", whereas the consumable's key begins with "damage": two strings for two
    // readers.
    static constexpr Text EFFECT_DMG_BONUS_N_REDUCTION = "dmg_bonus_n_reduction";
    // Ends in "_fix", not in the "_fix_num" of the older keys, so a test for that ending misses
    // it.
    static constexpr Text EFFECT_DMG_BONUS_N_REDUCTION_FIX = "dmg_bonus_n_reduction_fix";
    static constexpr Text EFFECT_DODGE_BONUS_ALL_FRIENDLY = "dodge_bonus_all_friendly";
    static constexpr Text EFFECT_DRAIN_HP_CP_N_ADD_COOLDOWN = "drain_hp_cp_n_add_cooldown";
    static constexpr Text EFFECT_DRAIN_HP_N_ACCURACY = "drain_hp_n_accuracy";
    // Also the beginning of "flame_eater", an effect that acts once.
    static constexpr Text EFFECT_FLAME = "flame";
    static constexpr Text EFFECT_HIT_SELF = "hit_self";
    static constexpr Text EFFECT_INTERNAL_INJURY_CHAOS = "internal_injury_chaos";
    static constexpr Text EFFECT_MDF_CD_N_ADD_ATTENTION = "mdf_cd_n_add_attention";
    static constexpr Text EFFECT_MODIFY_COOLDOWN = "modify_cooldown";
    static constexpr Text EFFECT_PROTECT_BY_DUMMY = "protect_by_dummy";
    static constexpr Text EFFECT_PROTECT_BY_DUMMY_RECEIVED_BURN = "protect_by_dummy_received_burn";
    static constexpr Text EFFECT_PROTECT_BY_DUMMY_RECEIVED_STUN = "protect_by_dummy_received_stun";
    static constexpr Text EFFECT_SAND_GUARD = "sand_guard";
    static constexpr Text EFFECT_THEFT_HP = "theft_hp";
    static constexpr Text EFFECT_THUNDER_MODE_N_DEBUFF_RESIST = "thunder_mode_n_debuff_resist";

    // Built when the program starts, unlike the constants, so another global object must not read
    // it while it is itself being constructed. Being inline, it is one list for the whole program.
    static inline const QStringList WIND_PEACE_ARR{EFFECT_WIND_PEACE, EFFECT_WIND_PEACE_2, EFFECT_WIND_PEACE_3,
                                                   EFFECT_WIND_PEACE_4};

    // A dummy that takes a hit, and what its fighter then plays.
    static constexpr Text TYPE_DUMMY = "dummy", TYPE_DUMMY_BURN = "dummy_burn", TYPE_DUMMY_STUN = "dummy_stun";
    // The same three strings as the line above under other names. The value cannot tell which
    // sense is meant; the place where it is used must.
    static constexpr Text DUMMY = "dummy", DUMMY_BURN = "dummy_burn", DUMMY_STUN = "dummy_stun";

    // Tells what one hit did, in the client's language: {damage, skill_hit_num, effect: {type, duration, amount}}.
    // A field for which there is nothing to say keeps its text.
    static void displaySpecialText(const Value& hit, const Clip& effectField, const Clip& damageField);
    // What fades over a fighter; empty for most keys.
    static QString getFadeText(Context& context, const QString& effect);
};

} // namespace legacy
