/*
 * Drives the windows over the tree: seeds and their preview, rules, bonuses, milestones and the
 * leaderboard. wirePopups hides them all and ties up their buttons; after that each is filled anew
 * when it opens, from record, from state or from a reply. Without a served tree, planting is not
 * offered, and milestones and leaderboard are asked of other services.
 */
#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/RewardSlot.h"
#include "features/events/DivineTree.h"

namespace {

// treeKinds is the number of packets wired in the art, and the record may list fewer trees.
// treeLevels has to agree with ripeTreeLevel in DivineTree.cpp.
constexpr int treeKinds = 6, treeLevels = 3;

void showTreeOfKind(const Clip& picture, int kind, int level)
{
    // Kinds count from 0 and need turning into a frame, while levels count from 1 and serve as
    // frames directly.
    picture.gotoAndStop(frameOfIndex(kind));
    picture["levelMC"].gotoAndStop(level);
}

// As the reply says, or else by the rows that it has; 0 if the player has none.
int ownHarvestRank(const Value& reply)
{
    // The loop is skipped when the reply names a rank, even 0. Otherwise the player's id in the
    // third row, data[2], gives rank 3, and no match falls through to the absent field, which
    // reads as 0.
    for (int rank = 1; !reply.has("player_rank") && rank <= reply["data"].size(); ++rank)
        if (reply["data"][rank - 1]["char_id"].toInt() == Character.char_id.toInt())
            return rank;
    return reply["player_rank"].toInt();
}

} // namespace

void DivineTree::wirePopups()
{
    for (const Clip& popup : {treeListMC, treePreviewMC, rulesMC, buffMC, milestoneMC, leaderboardMC}) {
        popup.hide();
        // The clip is copied into the handler, since the loop's reference is gone by the time of a
        // click.
        onClick(popup["btn_close"], [popup] { popup.hide(); });
    }
    const std::tuple<const char*, const char*, void (DivineTree::*)()> openers[]{
        {"btn_milestone", "Harvest Milestone", &DivineTree::openMilestone},
        {"btn_leaderboard", "Harvest Leaderboard", &DivineTree::openLeaderboard},
        {"btn_rules", "Divine Tree Rules", &DivineTree::openRules},
        {"btn_open", "XP & Gold Bonus", &DivineTree::openBuff},
    };
    for (const auto& [button, tooltip, open] : openers) {
        onClick(panelMC[button], open);
        // Escaped because the tooltip takes HTML and one of these texts holds an ampersand.
        icons.showDynamicTooltip(panelMC[button], QString(tooltip).toHtmlEscaped());
    }
    onClick(panelMC["btn_seed"], &DivineTree::openTreeList);
    for (int kind = 0; kind < treeKinds; ++kind) {
        // The kind is bound to each button, so one method serves all six packets.
        onClick(treeListMC.numbered("tree_", kind)["btn_preview"], &DivineTree::openTreePreview, kind);
        onClick(treeListMC.numbered("tree_", kind)["btn_plant"], &DivineTree::plant, kind);
    }
}

void DivineTree::openTreeList()
{
    treeListMC.show();
    for (int kind = 0; kind < treeKinds; ++kind) {
        const Clip packet = treeListMC.numbered("tree_", kind);
        // Packets beyond the end of the record's list are hidden, so their buttons cannot pass a
        // kind that does not exist.
        packet.setVisible(kind < record["trees"].size());
        packet["txt_name"].setText(record["trees"][kind]["name"].toString());
        packet["btn_plant"].setVisible(isServed);
        showTreeOfKind(packet["treeMC"], kind, treeLevels);
    }
}

void DivineTree::openTreePreview(int kind)
{
    treePreviewMC.show();
    treePreviewMC["txt_name"].setText(record["trees"][kind]["name"].toString());
    // Shows the first reward of the kind and no others.
    showReward(icons, treePreviewMC["iconMc"], record["trees"][kind]["rewards"][0].toString());
    for (int level = 1; level <= treeLevels; ++level) {
        const Clip stage = treePreviewMC.numbered("level_", level);
        stage["txt_level"].setText(QString("Level %1").arg(level));
        showTreeOfKind(stage["treeMC"], kind, level);
    }
}

void DivineTree::plant(int kind)
{
    change("DivineTree.plant", asPlayer(record["trees"][kind]["id"]), [this](const Value& reply) {
        // The list closes in the reply's handler and not at the click, so it stays open while the
        // request is under way.
        treeListMC.hide();
        showState(reply);
    });
}

void DivineTree::openRules()
{
    rulesMC.show();
    rulesMC["txt_rules"].setHtml(record["rules"].toString());
}

void DivineTree::openBuff()
{
    const Value buffs = record["buffs"];
    const int harvests = state["total_harvest"].toInt();
    buffMC.show();
    // The art sets the number of rounds: the loop ends at the first buff_ number it lacks, and
    // rows without a matching record are hidden.
    for (int index = 0; const Clip row = buffMC.find("buff_" + QString::number(index)); ++index) {
        const Value buff = buffs[index];
        row.setVisible(buff.isRecord());
        row["txt_reward"].setText(buff["rewards"].toString());
        row["txt_required"].setText(buff["harvest_requirement"].toString() + " Harvest");
        // A bonus opens on reaching its number exactly: with 20 required, 19 harvests keep the
        // lock and 20 remove it.
        row["lock"].setVisible(harvests < buff["harvest_requirement"].toInt());
        icons.showDynamicTooltip(row, buff["description"].toString());
    }
    // The last bonus stands for a full bar, so the record has to list them in rising order. With
    // 50 required there, 17 harvests scale the bar to 0.34.
    const int full = std::max(1, buffs[buffs.size() - 1]["harvest_requirement"].toInt());
    const QString total = QString("Total Harvest: %1").arg(harvests);
    buffMC["barMC.bar"].setScaleX(std::clamp(double(harvests) / full, 0.0, 1.0));
    buffMC["txt_total"].setText(total);
    icons.showDynamicTooltip(buffMC["barMC"], total);
}

QString DivineTree::milestoneService() const
{
    return isServed ? "DivineTree" : "ConfrontingDeathEvent2025";
}

void DivineTree::openMilestone()
{
    milestoneMC.show();
    // The rows are filled before asking, so they can be read while the progress is still on its
    // way.
    milestones.fill(Milestone::listOf(record["milestone"]));
    ask(milestoneService() + ".getBonusRewards", asPlayer(), [this](const Value& reply) {
        milestoneMC["txt_total"].setText("Harvest " + reply["milestone"].toString());
        milestones.showProgress(reply["milestone"].toInt64(), reply["rewards"]);
    });
}

void DivineTree::onClaimBonusRequest(int index)
{
    // A claim ends by opening the window again, which fetches the progress afresh instead of
    // adjusting it here.
    change(milestoneService() + ".claimBonusRewards", asPlayer(index), claiming(main), &DivineTree::openMilestone)
        .withoutOverlay();
}

void DivineTree::openLeaderboard()
{
    // Both services answer to the same handler, so their replies need the same field names.
    if (isServed)
        ask("DivineTree.getLeaderboard", asPlayer(), &DivineTree::leaderboardResponse);
    else
        ask("LeaderboardService.getData", asPlayer(nullptr), &DivineTree::leaderboardResponse);
}

void DivineTree::leaderboardResponse(const Value& reply)
{
    const Outfit worn = Outfit::ofCharacter();
    const Value sets = Value::record({{"hair_style", worn.hair},
                                      {"face", worn.face},
                                      {"hair_color", worn.hair_colors},
                                      {"skin_color", worn.skin_colors}});
    // The player's own row is put together here in the shape of the listed rows, so showGardener
    // can draw both. The looks are those worn now, and a missing player_kill counts as 0.
    const Value own = Value::record({{"char_id", Character.char_id},
                                     {"name", Character.character_name},
                                     {"kill", reply["player_kill"].toInt()},
                                     {"sets", sets}});
    leaderboardMC.show();
    showGardener(leaderboardMC["playerRankInfoMc"], own, ownHarvestRank(reply));
    gardeners.show(reply["data"]);
}

void DivineTree::showGardener(const Clip& row, const Value& entry, int rank)
{
    row["txt_rank"].setText(rank > 0 ? QString::number(rank) : "-");
    // Set as HTML because colorifyText may add markup to the name.
    row["txt_name"].setHtml(Character.colorifyText(entry["char_id"], entry["name"].toString()));
    row["txt_total"].setText(entry["kill"].toString() + " Total Harvest");
    showHead(main, row["headHolder"], entry["sets"]);
}
