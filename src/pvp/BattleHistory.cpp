/*
 * Fills a paged list of past matches and, when a row is clicked, a detail panel for that one
 * match. open() shows an empty list and asks the server; the reply goes to the PagedList, which
 * hands each row it displays to showMatch(). A click sends the entry's id back, and that answer
 * runs through showDetail(), showFighter() and fillSlots(). Both panels are hidden and reused, so
 * each pass must overwrite what the last match left in the art.
 */
#include "pvp/BattleHistory.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/PlayerArt.h"

namespace pvp {
namespace {

constexpr int skillSlots = 8, talentBadges = 3;
constexpr const char* shownGear[]{"clothing", "accessory", "back_item", "weapon"};

QString outcomeOf(const Value& match)
{
    // Whatever does not compare equal to true reads as a defeat.
    return match["won"] == true ? "VICTORY" : "DEFEAT";
}

QString inNameColour(const Value& fighter)
{
    return Character.colorifyText(fighter["id"], fighter["name"].toString());
}

} // namespace

BattleHistory::BattleHistory(Main& main, Clip art)
    : Screen(main, std::move(art)), matches(*this, {.slots = numberedClips(clip, "activityMC", 4),
                                                    .controls = {.art = clip, .page = "pageTxt"},
                                                    .show = std::bind_front(&BattleHistory::showMatch, this)})
{
    failures = {.refusal = FailureStyle::Notice, .errorScreen = false};
    onClick(clip["btn_close"], [this] { clip.hide(); });
    onClick(battleDetailMC["bg_close"], [this] { battleDetailMC.hide(); });
    matches.onRowClick("", [this](const PagedList::Row& row) {
        ask("PvPService.getDetailBattle", asPlayer(row.entry["id"]), &BattleHistory::showDetail);
    });
    clip.hide();
}

void BattleHistory::open()
{
    clip.show();
    battleDetailMC.hide();
    // Emptied before asking, so that rows of an earlier visit don't stand there while the request
    // is on its way.
    matches.show(Value::list());
    clip["emptyMC"].hide(); // until the server has said so
    ask("PvPService.getBattleActivity", asPlayer(), [this](const Value& reply) { matches.show(reply["battles"]); });
}

void BattleHistory::showMatch(const PagedList::Row& row) const
{
    const Value& match = row.entry;
    const QString kind = match["type"].toString();
    // A won match of type "ranked" reads "VICTORY    —    ranked"; without a type the dash goes
    // too.
    row.slot["winLoseTxt"].setText(outcomeOf(match) + (kind.isEmpty() ? QString() : "    \u2014    " + kind));
    row.slot["winLoseTrophyTxt"].setText(match["trophy"].toString());
    row.slot["dateTxt"].setText(match["date"].toString());
    for (const auto& [content, fighter] : {std::pair("playerContent", "host"), std::pair("enemyContent", "enemy")}) {
        const Clip card = row.slot[content];
        showRank(card["playerRankMC"], match[fighter]["rank"]);
        card["playerNameTxt"].setHtml(inNameColour(match[fighter]));
        card["playerTrophyTxt"].setText(match[fighter]["trophy"].toString());
        card["lvTxt"].setText(match[fighter]["level"].toString());
    }
}

void BattleHistory::showDetail(const Value& match)
{
    battleDetailMC.show();
    battleDetailMC["winLoseTxt"].setText(outcomeOf(match));
    battleDetailMC["winLoseTrophyTxt"].setText(match["trophy"].toString());
    battleDetailMC["dateTxt"].setText(match["date"].toString());
    showFighter("player", match["host"]);
    showFighter("enemy", match["enemy"]);
}

// The side is a prefix of names in the art: "player" leads to "playerNameTxt", "player_head" and
// "player_skill_", so both halves of the panel must be named alike.
void BattleHistory::showFighter(const QString& side, const Value& fighter)
{
    battleDetailMC[side + "NameTxt"].setHtml(inNameColour(fighter));
    battleDetailMC[side + "TrophyTxt"].setText(fighter["trophy"].toString());
    battleDetailMC[side + "LvTxt"].setText(fighter["level"].toString());
    showHead(main, battleDetailMC[side + "_head"], fighter["set"]);
    showClass(battleDetailMC[side + "_classMC"], fighter["special_class"]);
    for (int place = 0; place < talentBadges; ++place)
        showTalent(main, battleDetailMC.numbered(side + "_talent_", place), fighter["talents"][place]);

    QStringList gear;
    // The order of shownGear decides the slot: clothing goes to place 0, the weapon to place 3.
    // Each kind adds an entry even if it is empty, so the later ones keep their places.
    for (const char* kind : shownGear)
        gear << fighter["set"][kind].toString();
    fillSlots(side + "_skill_", skillSlots, fighter["skills"].toStringList());
    fillSlots(side + "_item_", int(std::size(shownGear)), gear);
}

void BattleHistory::fillSlots(const QString& prefix, int count, const QStringList& ids)
{
    for (int place = 0; place < count; ++place) {
        const Clip slot = battleDetailMC.numbered(prefix, place);
        // value() gives an empty string past the end of the list, so three skills for eight slots
        // leave the last five hidden.
        const QString id = ids.value(place);
        // An id ending in "_00" is treated like an empty one. This is set for each slot, which
        // also brings back those that the last fighter left hidden.
        slot.setVisible(!id.isEmpty() && !id.endsWith("_00"));
        if (slot.isVisible())
            icons.loadItemIcon(slot, id);
    }
}

} // namespace pvp
