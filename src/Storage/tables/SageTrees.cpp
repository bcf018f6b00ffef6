/*
 * Lays out nine sage skill trees as constant data. Each tree pairs a list of skills with a list of
 * links by position: the skill in row n stands at place n, and row n of the links names the places
 * that it hangs from. Inserting, removing or moving a row therefore shifts places, and the links
 * must be changed to match. The lists are built from top to bottom, and sageTrees copies them at
 * the end, so it has to stay below them.
 */
#include "Storage/tables/SageTrees.h"

namespace {

// Goes with toadLinks. Marsh Diet is the only root; Puffed Up at place 8 hangs from Lamp Oil and
// Repossession, Full Weight at 9 from Cornered Toad and Evening Concert, and Royal Visit from both
// of these. The id skill_3001 is also the key of the HP percentages in TalentSteps.cpp, so the two
// must change together.
const std::vector<SageSkill> toad = {
    {"skill_3001", "Marsh Diet", "Raises your maximum HP and your damage."},
    {"skill_3002", "Rent Collection", "Strikes one enemy and drains its CP."},
    {"skill_3003", "Wet Landing", "Strikes all enemies with a heavy leap."},
    {"skill_3004", "Lamp Oil", "Slows one enemy and burns it for 3 turns."},
    {"skill_3005", "Repossession", "Uses one of a ninja's skills and puts it on cooldown."},
    {"skill_3006", "Cornered Toad", "Raises your critical chance and accuracy at low HP."},
    {"skill_3007", "Evening Concert", "Weakens all enemies, and may put them to sleep."},
    {"skill_3008", "Puffed Up", "You deal more damage and take less for 3 turns."},
    {"skill_3009", "Full Weight", "A strong blow that grows with your maximum HP."},
    {"skill_3010", "Royal Visit", "Crushes all enemies, and may stun them."},
};

// Goes with snakeLinks. Cold Blood and Two Small Holes are both roots, and Long Hug at place 3
// hangs from the two of them. Nothing hangs from Wrong Basket and Last Year's Skin, so these end
// their branches.
const std::vector<SageSkill> snake = {
    {"skill_3101", "Cold Blood", "Your skills cost less CP and are ready sooner."},
    {"skill_3102", "Two Small Holes", "Bites one enemy and poisons it for 4 turns."},
    {"skill_3103", "Long Hug", "Stuns one enemy and wears down its HP for 3 turns."},
    {"skill_3104", "From the Grass", "A strong blow that is hard to dodge."},
    {"skill_3105", "Unblinking", "Restricts one enemy and lowers its dodge for 2 turns."},
    {"skill_3106", "Wrong Basket", "Whoever attacks your team is poisoned. Lasts 3 turns."},
    {"skill_3107", "Last Year's Skin", "With enough SP, you may shed a hit unharmed."},
    {"skill_3108", "Forked Tongue", "Makes one enemy's skills cost more CP for 3 turns."},
    {"skill_3109", "Old Venom", "A poison that can't be purified. Lasts 4 turns."},
    {"skill_3110", "Swallowed Whole", "A huge blow that drains the enemy's HP."},
};

// The first of the six trees that share usualLinks. All Foot at place 8 hangs from Close to the
// Ground at 4, while Slug for Everyone at 7 hangs from Lettuce Raid at 5: these rows can't be
// swapped without changing what they hang from.
const std::vector<SageSkill> slug = {
    {"skill_3201", "No Hurry", "Raises your maximum HP and heals you for 5 turns."},
    {"skill_3202", "Slow Recovery", "You recover HP in each of the next 4 turns."},
    {"skill_3203", "Shiny Trail", "Lays one enemy's defence open for 3 turns."},
    {"skill_3204", "Close to the Ground", "Earth and sage skills hit harder, and you may hit back."},
    {"skill_3205", "Lettuce Raid", "One enemy loses CP in each of the next 3 turns."},
    {"skill_3206", "Pinch of Salt", "Turns one enemy's healing into damage."},
    {"skill_3207", "Slug for Everyone", "Heals your team and purifies you."},
    {"skill_3208", "All Foot", "Raises your maximum HP and your maximum CP."},
    {"skill_3209", "Sticky Situation", "For 3 turns, enemies pay for their attacks with HP."},
    {"skill_3210", "After the Rain", "Floods all enemies and slows them for 3 turns."},
};

// The ids rise by ten from place to place, from 801601 at place 1 to 801691 at place 10. The links
// don't use them, though: they go by the row alone, so a new id leaves the shape of the tree as it
// is.
const std::vector<SageSkill> monkey = {
    {"sen_801601", "Monkey Business", "For 5 turns you have more HP and CP and take less damage."},
    {"sen_801611", "Third Hit Free", "Three blows, each making a critical hit likelier."},
    {"sen_801621", "Passing Through", "Strikes one enemy and takes one of its buffs."},
    {"sen_801631", "Loose Limbs", "Raises your dodge and your agility."},
    {"sen_801641", "Loud Confidence", "Your team deals more damage for 3 turns."},
    {"sen_801651", "Nut from Above", "Strikes one enemy, and may stun it."},
    {"sen_801661", "Climbing Frame", "Reflects part of the damage that you take for 3 turns."},
    {"sen_801671", "Monkey See", "Raises your critical chance and your accuracy."},
    {"sen_801681", "Longer Staff", "Sweeps all enemies and lowers their dodge for 2 turns."},
    {"sen_801691", "The Whole Troop", "Brings a huge blow down on one enemy."},
};

// By usualLinks, One Drop hangs from Fin in the Grass and Undertow from Deep End. Both are ends;
// only Spare Teeth at place 4 leads on, by way of Healthy Appetite, to the last two skills.
const std::vector<SageSkill> shark = {
    {"sen_801401", "Keep Swimming", "Raises your maximum CP and restores CP for 5 turns."},
    {"sen_801411", "Loan Shark", "One enemy loses HP in each of the next 3 turns."},
    {"sen_801421", "Fin in the Grass", "A light blow; your team hits critically more often."},
    {"sen_801431", "Spare Teeth", "Your critical hits deal more damage."},
    {"sen_801441", "Deep End", "You take less damage for 3 turns."},
    {"sen_801451", "One Drop", "Strikes one enemy and leaves it bleeding for 3 turns."},
    {"sen_801461", "Undertow", "Drains one enemy's CP, and its charging then costs CP."},
    {"sen_801471", "Healthy Appetite", "Part of the damage that you deal heals you."},
    {"sen_801481", "Share of the Catch", "A heavy blow that finishes an enemy at low HP."},
    {"sen_801491", "Feeding Time", "Tears at all enemies and leaves them bleeding."},
};

// The id at place 2 breaks the run of the others, so an id can't be worked out from a place, nor
// the order of the rows from the ids. Sorted by number, Grandmother's Grip would come first and
// become the root.
const std::vector<SageSkill> wood = {
    {"sen_801501", "Taking Root", "Raises your maximum HP, and restores HP and SP for 5 turns."},
    {"sen_111511_v2", "Grandmother's Grip", "Holds one enemy fast and feeds on it for 2 turns."},
    {"sen_801521", "Behind the Oak", "Your team takes less damage for 2 turns."},
    {"sen_801531", "Tree Rings", "Raises your maximum HP."},
    {"sen_801541", "Fast Growth", "Strikes all enemies and leaves them bleeding for 3 turns."},
    {"sen_801551", "Quiet Shade", "Your team recovers HP and CP for 3 turns."},
    {"sen_801561", "Splinter", "Keeps one enemy from recovering HP."},
    {"sen_801571", "Rising Sap", "You recover HP in every turn."},
    {"sen_801581", "Thousand Branches", "You take less damage and deal more for 3 turns."},
    {"sen_801591", "Timber", "Brings a huge blow down on all enemies."},
};

// Here it is place 9 whose id is out of the run. Nine Names still hangs from Bark in the Night at
// place 8 and carries Tail Count at 10, because only its row counts.
const std::vector<SageSkill> kyubi = {
    {"sen_801301", "Borrowed Tail", "Raises your maximum HP and heals you for 5 turns."},
    {"sen_801311", "Wrong Way Home", "Burns and blinds one enemy for 3 turns."},
    {"sen_801321", "Henhouse Visit", "A strong blow that makes the enemy's debuffs last longer."},
    {"sen_801331", "Sly", "Raises all the damage that you deal."},
    {"sen_801341", "Winter Coat", "You take less damage for 3 turns. Can't be dispersed."},
    {"sen_801351", "Bark in the Night", "Blinds all enemies for 3 turns. Can't be purified."},
    {"sen_801361", "Other Exit", "Raises your chance to dodge."},
    {"sen_801371", "Share of the Hens", "For 3 turns, one enemy pays you HP whenever it attacks."},
    {"sen_111381_v2", "Nine Names", "Raises your dodge, critical, damage and defence for 3 turns."},
    {"sen_801391", "Tail Count", "Lashes all enemies with a huge blow."},
};

// The longest way through usualLinks, read off this tree: Pilot Light, Tell-Tale, Warm Heart,
// Eternal Flame, Hot Temper, Midsummer Bonfire. The numbers of turns in the descriptions are plain
// text, so they have to be kept in step with the effects by hand.
const std::vector<SageSkill> fire = {
    {"sen_801701", "Pilot Light", "For 5 turns you have more HP, and your blows heal you."},
    {"sen_801711", "Tell-Tale", "Strikes one enemy and burns it for 4 turns."},
    {"sen_801721", "Round Dance", "Burns one enemy and keeps it from healing for 3 turns."},
    {"sen_801731", "Warm Heart", "Raises all the damage that you deal."},
    {"sen_801741", "Night Light", "Your team resists debuffs for 2 turns."},
    {"sen_801751", "Bellows", "Strikes one enemy and doubles its burn."},
    {"sen_801761", "Banked Embers", "You recover CP in every turn."},
    {"sen_801771", "Eternal Flame", "Burns an enemy's HP and CP for 3 turns. Can't be purified."},
    {"sen_801781", "Hot Temper", "A heavy blow that strengthens you for 2 turns."},
    {"sen_801791", "Midsummer Bonfire", "Engulfs all enemies and burns them for 3 turns."},
};

// Skills that hang from nothing, so rows can be added here without touching any links. The order
// is still that of the places, not of the ids: skill_3000 stands second, behind skill_3500.
const std::vector<SageSkill> other = {
    {"skill_3500", "Sit Down First", "Purifies you and restores CP, but slows you for a turn."},
    {"skill_3000", "The Whole Moor", "Spends all your SP to enter sage mode for 5 turns."},
    {"skill_3501", "Reed Whisper", "Strikes one enemy, and may throw it into chaos."},
    {"skill_3502", "Peat Fire", "Strikes one enemy and burns it for 5 turns."},
    {"skill_3503", "Heat Lightning", "Strikes one enemy with a strong bolt."},
    {"skill_3504", "Soft Ground", "Strikes all enemies and slows them for 2 turns."},
    {"skill_3505", "Black Water", "A strong blow that leaves an enemy in darkness for 2 turns."},
    {"skill_3506", "Heron's Patience", "Sharpens your attention and your aim for 3 turns."},
    {"skill_3507", "Morning Mist", "Your team dodges more easily for 2 turns."},
    {"skill_3508", "Cotton Grass", "Blinds all enemies for 2 turns."},
    {"skill_3509", "Bog Myrtle", "Purifies you and lets you resist debuffs."},
    {"skill_3510", "Midges", "Strikes all enemies and distracts them for 2 turns."},
    {"skill_3511", "Old Causeway", "Raises your agility for 3 turns."},
    {"skill_3512", "Bittern's Boom", "Strikes all enemies, and may stun them."},
    {"skill_3513", "Sundew", "Strikes one enemy and feeds on it for 3 turns."},
    {"skill_3514", "Standing Stone", "Raises a shield that absorbs damage."},
    {"skill_3515", "Marsh Gas", "Poisons all enemies for 3 turns."},
    {"skill_3516", "Spring Tide", "For 2 turns, part of each blow goes back to the attacker."},
    {"skill_3517", "Frogspawn", "Your team recovers HP in each of the next 4 turns."},
    {"skill_3518", "Hard Frost", "A strong blow that freezes one enemy for a turn."},
    {"skill_3519", "Starlings", "A whole flock falls on one enemy at once."},
    {"skill_3520", "Lost Boot", "Disarms and slows one enemy for 2 turns."},
    {"skill_3521", "Dawn Chorus", "Shortens your team's cooldowns."},
    {"skill_3522", "Deep Breath", "Restores some of your SP at once."},
    {"skill_60217", "Moonrise", "Strikes all enemies hard and weakens them for 2 turns."},
    {"skill_60218", "High Water Mark", "Brings a huge wave down on all enemies."},
};

// Two branches that meet again: 2 and 3 hang from 1, 4 and 5 from 2, 6 and 7 from 3. Then 8 joins
// 4 and 5, 9 joins 6 and 7, and 10 joins 8 and 9.
const std::vector<SageLinks> toadLinks = {{}, {1}, {1}, {2}, {2}, {3}, {3}, {4, 5}, {6, 7}, {8, 9}};
// Two roots, at places 1 and 2, which 3 joins. It splits into 4 and 5, which carry 6 and 7 and
// meet again in 8; from there 9 and 10 follow in a single line.
const std::vector<SageLinks> snakeLinks = {{}, {}, {1, 2}, {3}, {3}, {4}, {5}, {4, 5}, {8}, {9}};
// One root and one skill behind it, from which 3, 4 and 5 branch off. The outer branches end at
// once, 3 in 6 and 5 in 7; the middle one runs on from 4 to 8, 9 and 10. A change here reshapes
// all six trees that use it.
const std::vector<SageLinks> usualLinks = {{}, {1}, {2}, {2}, {2}, {3}, {5}, {4}, {8}, {9}};

} // namespace

// The header's extern declaration is what makes this constant visible to other files, so the
// include is needed for more than the types. For "other" the links are made to the length of its
// list, all of them 0, and so grow with it.
const std::vector<SageTree> sageTrees = {
    {"toad", toad, toadLinks},
    {"snake", snake, snakeLinks},
    {"slug", slug, usualLinks},
    {"monkey", monkey, usualLinks},
    {"shark", shark, usualLinks},
    {"wood", wood, usualLinks},
    {"kyubi", kyubi, usualLinks},
    {"fire", fire, usualLinks},
    {"other", other, std::vector<SageLinks>(other.size())},
};
