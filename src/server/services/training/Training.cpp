// Talents and sage modes: trees of skills whose levels are bought with points. The numbers are in
// world/rules/training.json.
#include "server/CharacterRecord.h"
#include "server/Service.h"

namespace server::trainingService {
namespace {

Value rulesOf(Call& call, const char* subject)
{
    return call.world.rules("training")[subject];
}

void requireStanding(const Player& player, const Value& needs)
{
    // Level comes before rank, so a player who lacks both hears of the level first.
    require(player.level() >= needs["level"].toInt(), "Come back at level " + needs["level"].toString() + ".");
    require(player.rank() >= needs["rank"].toInt(), "Pass the " + needs["exam"].toString() + " Exam first.");
}

// [.., skill, 1 for as many levels as the points pay for]. Answers the points spent.
qint64 raiseSkill(Player& player, Call& call, Value levels, const QStringList& links, const QString& points)
{
    // Entry n is the price of going from level n to n + 1, so the length of the list is also the
    // highest level.
    const Value costs = rulesOf(call, "levelCosts");
    const int linkLevel = rulesOf(call, "linkLevel").toInt();
    const QString skill = call[2].toString();
    // A skill that hasn't been learned has no entry and counts as level 0.
    const int from = levels[skill].toInt();
    // Keeps the index into the costs within the list in the loop below.
    require(from < costs.size(), "This skill is at its highest level.");
    // Every linked skill must have reached the level, not just one of them.
    for (const QString& link : links)
        require(levels[link].toInt() >= linkLevel, QString("%1 must be at level %2 first.")
                                                       .arg(call.world.table("skills")[link]["name"].toString())
                                                       .arg(linkLevel));

    // Either to the top or one level up. The loop may stop earlier if the points run out.
    const int goal = call[3].toInt() == 1 ? costs.size() : from + 1;
    int level = from;
    qint64 price = 0;
    // With costs 1, 2, 3, 4, a skill at level 1 and 6 points, it adds 2 and 3. The next 4 would
    // make 9, so it stops at level 3 for a price of 5.
    while (level < goal && price + costs[level].toInt() <= player.amountOf(points))
        price += costs[level++].toInt();
    // No step was affordable. Without this check the call would succeed and change nothing.
    require(level > from, "You don't have enough " + points.toUpper() + ".");
    player.pay(points + u'_' + QString::number(price));
    // The levels passed in are the player's own record, so this is what saves the new level.
    levels.set(skill, level);
    return price;
}

// [.., the pack's index]
Value buyPack(Player& player, Call& call, const char* subject, const QString& points)
{
    // The game sends only the index. What the pack costs and holds comes from the rules, and the
    // same record is returned for the caller's answer.
    const Value pack = rulesOf(call, subject)["packs"][call[2].toString()];
    require(pack.isRecord(), "There is no such pack.");
    player.pay("tokens_" + pack["tokens"].toString());
    player.grant(points + u'_' + pack["points"].toString());
    return pack;
}

// ---- Talents.

Value screenData(Call& call, const char* key)
{
    return call.world.table("gamedata")[key]["data"];
}

// The descriptions of all skills of the player's talents, each with its talent.
std::vector<std::pair<QString, Value>> talentSkillsOpenTo(const Player& player, Call& call)
{
    const Value descriptions = screenData(call, "talent_description");
    std::vector<std::pair<QString, Value>> skills;
    for (const QString& talent : player.state["talents"].toStringList()) {
        const QString key = "talent_" + talent + "_skill_";
        // Descriptions are numbered from 1 and the first missing number ends the talent, so a gap
        // would hide all that follow it.
        for (int place = 1; descriptions.has(key + QString::number(place)); ++place)
            skills.emplace_back(talent, descriptions[key + QString::number(place)]);
    }
    return skills;
}

Value getTalentSkills(Player& player, Call& call)
{
    Value learned = Value::list();
    for (const auto& [talent, skill] : talentSkillsOpenTo(player, call)) {
        const QString id = skill["talent_skill_id"].toString();
        // Skills still at level 0 are left out, so the answer holds only what has been learned.
        if (const int level = player.state["talent_skills"][id].toInt(); level > 0)
            learned.push(Value::record({{"item_id", id}, {"item_level", level}, {"talent_type", talent}}));
    }
    return success({{"data", learned}});
}

Value upgradeTalentSkill(Player& player, Call& call)
{
    // Only the player's own talents are searched, so a skill of any other talent ends in the
    // refusal below.
    for (const auto& [talent, skill] : talentSkillsOpenTo(player, call)) {
        if (skill["talent_skill_id"] != call[2])
            continue;
        QStringList links{skill["talent_link_skill_id"].toString(), skill["talent_link_skill_id2"].toString()};
        // A skill may have two links, one or none. An empty id left in would ask for a level in a
        // skill that doesn't exist, and the upgrade would be refused.
        links.removeAll("");
        raiseSkill(player, call, player.state["talent_skills"], links, "tp");
        return success({{"current_tp", player.amountOf("tp")}});
    }
    refuse("None of your talents has this skill.");
}

Value buyPackageTP(Player& player, Call& call)
{
    const Value pack = buyPack(player, call, "talents", "tp");
    return success({{"price", pack["tokens"]}, {"add", pack["points"]}});
}

// [.., "Extreme" or "Secret", talent]
Value discoverTalent(Player& player, Call& call)
{
    // The game writes the kind with a capital, the shop's keys are in lower case.
    const QString kind = call[2].toString().toLower(), talent = call[3].toString();
    const Value onSale = screenData(call, "talent_shop")[kind];
    // Also guards the kind: a name that the shop doesn't know has no wares, and would otherwise be
    // treated as secret further down.
    require(std::ranges::any_of(onSale, [&](const Value& ware) { return ware["id"] == talent; }),
            "This talent isn't for sale.");

    Value talents = player.state["talents"];
    require(!talents.contains(talent), "You have this talent already.");
    // Place 0 is for the extreme talent, 1 and 2 for the secret ones. A second secret talent finds
    // 1 taken and goes to 2; a third is also sent to 2 and refused by the next check.
    const int place = kind == "extreme" ? 0 : talents[1].toBool() ? 2 : 1;
    require(!talents[place].toBool(), "You have no room for another " + kind + " talent. Reset one first.");
    // Each place has its own needs, so the second secret talent can ask for more than the first.
    requireStanding(player, rulesOf(call, "talents")["places"][place]);

    const Value info = screenData(call, "talent_info")[talent];
    require(!info["is_emblem"].toBool() || player.isPremium(), "This talent is for premium accounts.");
    // Gold and tokens are handed over as one price, not as a choice between the two.
    player.pay({"gold_" + info["price_gold"].toString(), "tokens_" + info["price_token"].toString()});
    talents.setAt(place, talent);
    // The game counts the places from 1, so the extreme talent is reported as 1.
    return success({{"newt", place + 1}, {"tokens", player.amountOf("tokens")}, {"golds", player.amountOf("gold")}});
}

// ---- Sage modes.

// In the order of the tree.
QStringList sageSkillsOf(Call& call, const QString& type)
{
    QStringList ids;
    // The table has a record for each level of a skill, so taking level 1 alone lists every skill
    // once. The order of the table must be kept: the links between skills are given as positions
    // in this list.
    for (const auto& [key, skill] : call.world.table("senjutsu").fields())
        if (skill["level"] == 1 && skill["type"] == type)
            ids << skill["skill_id"].toString();
    return ids;
}

Value sageSkillAt(Call& call, const QString& id, const Value& level)
{
    // Records are keyed by skill and level together, as in "id:3".
    return call.world.table("senjutsu")[id + u':' + level.toString()];
}

Value getSenjutsuSkills(Player& player, Call& call)
{
    Value learned = Value::list();
    for (const auto& [id, level] : player.state["senjutsu_skills"].fields())
        learned.push(Value::record({{"id", id}, {"level", level}, {"type", sageSkillAt(call, id, level)["type"]}}));
    return success({{"ss", player.amountOf("ss")}, {"data", learned}});
}

int sageSkillsAllowed(const Player& player, Call& call)
{
    const Value rules = rulesOf(call, "sages"), inUse = rules["inUse"];
    const int above = player.level() - rules["needs"]["level"].toInt();
    // With needs at level 60, first 2, every 5 and most 4, level 72 allows 2 + 12 / 5 = 4, and
    // level 80 is held at 4. Below 60 the answer must be set to 0 explicitly: at 59, -1 / 5 rounds
    // to 0 and would allow 2.
    return above < 0 ? 0 : std::min(inUse["first"].toInt() + above / inUse["every"].toInt(), inUse["most"].toInt());
}

// [.., a list of skills]. The screen closes only by this call, so what is equipped already may always stay.
Value equipSkill(Player& player, Call& call)
{
    QStringList wanted = call[2].toStringList();
    // removeDuplicates tells how many it took out, so anything above 0 means a repeated skill.
    require(wanted.removeDuplicates() == 0, "A skill can be equipped only once.");
    for (const QString& id : wanted) {
        // Skips the limit below as well, so a set made only of skills already equipped passes even
        // if it is larger than the level allows. One new skill puts the whole set under the limit.
        if (player.state["equipped_senjutsu_skills"].contains(id))
            continue;
        // For a skill that hasn't been learned there is no level, so the key matches no record.
        const Value skill = sageSkillAt(call, id, player.state["senjutsu_skills"][id]);
        require(skill.isRecord(), "You haven't learned this sage skill.");
        // A cooldown of 0 marks a passive skill.
        require(skill["cooldown"].toInt() > 0, "A passive skill works without being equipped.");
        require(wanted.size() <= sageSkillsAllowed(player, call), "Your level doesn't allow so many sage skills.");
    }
    player.state.set("equipped_senjutsu_skills", wanted);
    return success({{"skills", wanted.join(u',')}});
}

Value upgradeSageSkill(Player& player, Call& call)
{
    const QString mode = player.state["senjutsu"].toString();
    const QStringList tree = sageSkillsOf(call, mode);
    const qsizetype place = tree.indexOf(call[2].toString());
    // The tree holds only the skills of the player's mode, so those of other modes and the common
    // ones can't be raised here.
    require(place >= 0, "Your sage mode doesn't have this skill.");

    const Value shapes = rulesOf(call, "sages")["links"];
    // A mode may have its own shape of tree, otherwise the usual one applies. The entry at this
    // place lists the positions that have to be raised first.
    const Value places = shapes[mode].orElse(shapes["usual"])[place];
    QStringList links;
    for (const Value& link : places)
        links << tree.value(link.toInt() - 1);
    const qint64 spent = raiseSkill(player, call, player.state["senjutsu_skills"], links, "ss");
    return success({{"ss", player.amountOf("ss")}, {"spent_ss", spent}});
}

Value buyPackageSS(Player& player, Call& call)
{
    const Value pack = buyPack(player, call, "sages", "ss");
    return success({{"tokens", player.amountOf("tokens")},
                    {"ss", player.amountOf("ss")},
                    {"result", "You have bought " + pack["points"].toString() + " SS."}});
}

QString sageSkillsText(Player& player, Call& call)
{
    // Taken from the full character record, so the game gets the text in the same form as there.
    // It has to be read after the levels have been changed.
    return characterRecord(call, player)["character_inventory"]["char_senjutsu_skills"].toString();
}

// [.., type]
Value discoverSenjutsu(Player& player, Call& call)
{
    const QString mode = call[2].toString();
    // The common skills have the type "other", which would look like a mode with a tree of its
    // own.
    require(mode != "other" && !sageSkillsOf(call, mode).isEmpty(), "Nobody teaches this sage mode.");
    require(!player.state["senjutsu"].toBool(), "You have a sage mode already. Reset it first.");
    requireStanding(player, rulesOf(call, "sages")["needs"]);
    player.pay(rulesOf(call, "sages")["price"]);

    player.state.set("senjutsu", mode);
    Value levels = player.state["senjutsu_skills"];
    // Skills that the player has already keep their level, for example a common one that was
    // bought at a higher level. Only the missing ones start at 1.
    for (const QString& id : rulesOf(call, "sages")["comesWithMode"].toStringList())
        levels.set(id, levels[id].orElse(1));
    return success({{"type", mode},
                    {"senjutsu_skills", sageSkillsText(player, call)},
                    {"result", "You have learned a Sage Mode. Its tree is yours to grow."}});
}

// ---- The common sage skills, which belong to no mode and outlast a reset. Whoever has a small one may buy it grown.

Value getSkillShop(Player&, Call& call)
{
    const Value shop = rulesOf(call, "skillShop");
    // The same level and skillLevel are applied when buying, so the screen shows the terms that
    // buyCommonSkill enforces.
    return success({{"level", shop["level"]}, {"skill_level", shop["skillLevel"]}, {"skills", shop["skills"]}});
}

// [.., skill]
Value buyCommonSkill(Player& player, Call& call)
{
    const Value shop = rulesOf(call, "skillShop"), wares = shop["skills"];
    // The wares are kept in a variable of their own because the iterator points into them and is
    // used again for the price.
    const auto ware = std::ranges::find(wares, call[2], [](const Value& each) { return each["id"]; });
    require(ware != wares.end(), "The pedlar has no such jar.");
    requireStanding(player, shop);
    const QString id = call[2].toString();
    Value levels = player.state["senjutsu_skills"];
    // Anything below the shop's level may be bought, also a skill that the player doesn't have
    // yet.
    require(levels[id].toInt() < shop["skillLevel"].toInt(), "You know this skill already.");
    player.pay("tokens_" + (*ware)["tokens"].toString());
    // Goes straight to the shop's level. The price is the same whatever level the player had
    // before.
    levels.set(id, shop["skillLevel"]);
    return success({{"senjutsu_skills", sageSkillsText(player, call)}});
}

// Both this service and the next have an upgradeSkill. Each leads to its own function, and both
// end in raiseSkill, with "tp" here and "ss" there.
const Service talentService("TalentService", {{"getTalentSkills", getTalentSkills},
                                              {"upgradeSkill", upgradeTalentSkill},
                                              {"buyPackageTP", buyPackageTP},
                                              {"discoverTalent", discoverTalent}});

const Service sageService("SenjutsuService", {{"getSenjutsuSkills", getSenjutsuSkills},
                                              {"equipSkill", equipSkill},
                                              {"upgradeSkill", upgradeSageSkill},
                                              {"buyPackageSS", buyPackageSS},
                                              {"discoverSenjutsu", discoverSenjutsu}});

// A separate service, but it writes to the same record of sage skills as the one above.
const Service skillShop("SenjutsuSkillShop", {{"getData", getSkillShop}, {"buy", buyCommonSkill}});

} // namespace
} // namespace server::trainingService
