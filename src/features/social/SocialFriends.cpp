// The list of friends: its rows and their options, unfriending, and taking a friend into a battle on either side.
#include "Combat/BattleManager.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "features/social/Social.h"
#include "features/social/Team.h"
#include "platform/data/Bytes.h"

#include <QLinearGradient>

namespace {

// `challenge` turns away anyone below this level. Its message spells the number out for itself, so
// the two have to change together.
constexpr int levelToChallenge = 10;

void showTick(const Clip& checkbox, bool isTicked)
{
    checkbox.gotoAndStop(isTicked ? "selected" : "normal");
}

// A friend who has a name colour has it on the border too, and washed over the background.
void tintByNameColor(const Clip& row, const Value& id)
{
    // The wash is named after its row, so a later call for the same row finds the old one and
    // takes it off. Otherwise washes would pile up, and a friend without a colour would keep the
    // one drawn before.
    const QString layerName = row.name() + "_gradient";
    row.find(layerName).removeFromParent();
    row["border"].setColorTransform({});
    // "#ff8000" loses its "#" and is read as hexadecimal. Text that is missing or can't be read
    // gives 0, which counts as having no colour, and so does plain black, "#000000".
    const QRgb rgb = Character.rgb_data[id.toString()].toString().remove(u'#').toUInt(nullptr, 16);
    if (rgb == 0)
        return;

    QColor color = QColor::fromRgb(rgb);
    row["border"].tint(color);
    const Clip background = row["bg"];
    const QRectF bounds = background.boundsIn(row);
    QLinearGradient gradient(bounds.topLeft(), bounds.topRight());
    // The wash runs from fully clear at the left edge to 0.4 opaque at the right. The border has
    // its tint by now, so changing the alpha of `color` here doesn't touch it.
    for (const float end : {0.f, 1.f}) {
        color.setAlphaF(0.4f * end);
        gradient.setColorAt(end, color);
    }
    // One place above the background, so the wash covers that and stays beneath whatever lay over
    // it.
    const Clip layer = row.addAt(Clip::container(layerName), row.indexOf(background) + 1);
    // The gradient is drawn as a plain rectangle, and a second instance of the background masks it
    // to the right outline. That instance needs the background's matrix to lie exactly over the
    // original.
    const Clip wash = layer.add(Clip::container()), shape = layer.add(background.another());
    shape.setMatrix(background.matrix());
    wash.drawRect(bounds, gradient);
    wash.setMask(shape);
}

} // namespace

void Social::wireFriends()
{
    icons.showDynamicTooltip(friendMC["recruitHint"], "Allow your friend to recruit this character");
    icons.showDynamicTooltip(friendMC["btn_clearSearch"], "Clear search");
    onClick(friendMC["btn_search"], &Social::search);
    onClick(friendMC["btn_clearSearch"], &Social::clearSearch);
    onClick(friendMC["recruitableTick"], &Social::toggleRecruitable);
    onClick(friendMC["btn_removeRecruit"], &Social::removeRecruits);
    onClick(friendMC["overlay"], &Social::closeOptions);

    friends.onRowClick("btn_recruit", std::bind_front(&Social::recruitFriend, this));
    friends.onRowClick("btn_option", std::bind_front(&Social::openOptions, this));
    friends.onRowClick("optionMC.btn_challenge", std::bind_front(&Social::challenge, this));
    friends.onRowClick("optionMC.btn_profile", [this](const Row& row) { openProfile(row.entry["id"], false); });
    friends.onRowClick("optionMC.btn_favorite", [this](const Row& row) {
        change("FriendService.setFavorite", asPlayer(row.entry["id"]), &Social::tellResult).orLookAgain();
    });
    friends.onRowClick("optionMC.btn_unfavorite",
                       [this](const Row& row) { decide("FriendService.removeFavorite", row.entry["id"]); });
    friends.onRowClick("optionMC.btn_unfriend", [this](const Row& row) {
        // The same id goes into the request and into `team::losing`, so a friend who was hired
        // leaves the team along with the friendship.
        const Value id = row.entry["id"];
        change("FriendService.removeFriend", asPlayer(id), team::losing(id), &Social::tellAndReload).orLookAgain();
    });
}

void Social::showFriends(const Value& reply)
{
    // A raised row has to go back to its old depth before the rows are filled with other friends.
    closeOptions();
    // A reply that doesn't carry the field leaves the last known setting standing.
    isRecruitable = reply["recruitable"].orElse(isRecruitable).toBool();
    friendMC["totalTxt"].setText(QString("Friend(s) : %1/%2").arg(reply["total"].toInt()).arg(reply["limit"].toInt()));
    for (const char* button : {"btn_unfriend", "btn_addFriend"})
        friendMC[button].setVisible(!selectMode);
    for (const char* button : {"btn_cancel", "btn_unfriendAll", "btn_unfriendSelected", "pageTick"})
        friendMC[button].setVisible(selectMode);
    showTeamControls();
    showPage(friendMC, friends, reply, reply["friends"]);
    // Comes after `showPage`, because the ticks are worked out from the rows and entries that are
    // now on the page.
    showSelection();
}

// In select mode the tick takes the place of the recruit and option buttons. Whether it is ticked
// is left to `showSelection`.
void Social::showFriend(const Row& row)
{
    showEntry(row);
    tintByNameColor(row.slot, row.entry["id"]);
    row.slot["optionMC"].hide();
    row.slot["btn_recruit"].setVisible(!selectMode);
    showWhetherHired(row);
    row.slot["btn_option"].setVisible(!selectMode);
    row.slot["tick"].setVisible(selectMode);
}

void Social::showWhetherHired(const Row& row)
{
    const Clip button = row.slot["btn_recruit"];
    // The team list holds prefixed ids: friend 123 is looked for as "char_123".
    const bool isHired = Character.character_recruit_ids.contains("char_" + row.entry["id"].toString());
    button["txt"].setText(isHired ? "Hired" : "Recruit");
    enableButton(button, !isHired);
}

void Social::search()
{
    const QString words = friendMC["txt_search"].text();
    if (words.isEmpty())
        return main.showMessage("Type Friend ID or Name!");
    // The results come back through `showFriends`, so they replace the list and are paged and
    // selected in the same way.
    ask("FriendService.search", asPlayer(words), &Social::showFriends);
}

void Social::clearSearch()
{
    friendMC["txt_search"].setText("");
    loadList();
}

void Social::openOptions(const Row& row)
{
    // Puts back a row that is still raised. Without this, `raisedRow` and `formerDepth` would be
    // overwritten and the earlier row would stay on top.
    closeOptions();
    raisedRow = row.slot;
    // Has to be read before `add` moves the row, since `closeOptions` uses it to put the row back
    // where it was.
    formerDepth = friendMC.indexOf(raisedRow);
    friendMC["overlay"].show();
    // Adding the row again brings it to the top, above the overlay. The overlay then lies over the
    // other rows, and a click on it closes the options.
    friendMC.add(raisedRow);
    const Clip options = raisedRow["optionMC"];
    options.show();
    // A friend can be made a favourite from the full list and dropped from the favourites. On
    // another tab neither button shows.
    options["btn_favorite"].setVisible(tabs.current() == AllFriends);
    options["btn_unfavorite"].setVisible(tabs.current() == Favorites);
}

void Social::closeOptions()
{
    friendMC["overlay"].hide();
    // The exchange empties `raisedRow` as it is read, so a second call finds no row and just hides
    // the overlay again. That lets `showFriends` and `openOptions` call this without asking
    // whether anything is open.
    if (const Clip row = std::exchange(raisedRow, {})) {
        row["optionMC"].hide();
        friendMC.addAt(row, formerDepth);
    }
}

void Social::wireSelection()
{
    onClick(friendMC["btn_unfriend"], &Social::setSelectMode, true);
    onClick(friendMC["btn_cancel"], &Social::setSelectMode, false);
    onClick(friendMC["pageTick"], &Social::togglePage);
    onClick(friendMC["btn_unfriendSelected"], &Social::unfriendSelected);
    onClick(friendMC["btn_unfriendAll"], [this] { unfriendAllMC.show(); });
    onClick(unfriendAllMC["btn_confirm"], &Social::unfriendAll);
    onClick(unfriendAllMC["btn_close"], &Social::closeUnfriendAll);
    friends.onRowClick("tick", [this](const Row& row) {
        // A click turns the tick over: an id that isn't selected yet is added, and one that is
        // gets removed.
        select(row.entry["id"], !selectedIdArray.contains(row.entry["id"]));
        showSelection();
    });
}

void Social::setSelectMode(bool isOn)
{
    selectMode = isOn;
    // Entering and leaving select mode both start from an empty selection, so ids picked earlier
    // can't slip into a later unfriending.
    selectedIdArray.clear();
    loadList();
}

bool Social::isPageSelected() const
{
    const Value page = friends.entries();
    // `all_of` is true for an empty range, so without the first test a page with no friends would
    // show as fully ticked. Selected ids that aren't on this page play no part.
    return !page.isEmpty() &&
           std::ranges::all_of(page, [this](const Value& entry) { return selectedIdArray.contains(entry["id"]); });
}

void Social::select(const Value& id, bool isSelected)
{
    // Removing the id first keeps it from being listed twice when `togglePage` selects a page that
    // was partly selected.
    selectedIdArray.removeAll(id);
    if (isSelected)
        selectedIdArray << id;
}

void Social::togglePage()
{
    // Read once before the loop, because each `select` can change the answer. With 5, 6 and 7 on
    // the page and just 6 selected, the first click selects all three and the second clears them.
    const bool selectsAll = !isPageSelected();
    for (const Value& entry : friends.entries())
        select(entry["id"], selectsAll);
    showSelection();
}

void Social::showSelection()
{
    showTick(friendMC["pageTick"], isPageSelected());
    // `rowAt` gives null past the last row, which ends the loop.
    for (int place = 0; const Row* row = friends.rowAt(place); ++place)
        showTick(row->slot["tick"], selectedIdArray.contains(row->entry["id"]));
}

void Social::unfriendSelected()
{
    if (selectedIdArray.isEmpty())
        return main.showMessage("Please select at least one friend to unfriend");
    // One request covers the whole selection. `team::losing` gets the same list and takes its text
    // apart at the commas.
    const Value ids = Value::list({selectedIdArray.begin(), selectedIdArray.end()});
    change("FriendService.removeFriend", asPlayer(ids), team::losing(ids), &Social::tellAndReload).orLookAgain();
}

void Social::unfriendAll()
{
    // The comparison is exact, so "unfriend all" is refused. The dialog then stays open with the
    // text still in it.
    if (unfriendAllMC["inputTxt"].text() != "UNFRIEND ALL")
        return main.getNotice("Wrong Input! Must Type UNFRIEND ALL in Uppercase");
    // Closing also empties the field, so the words have to be typed again the next time.
    closeUnfriendAll();
    change("FriendService.unfriendAll", asPlayer(), team::loseAllFriends, &Social::tellAndReload);
}

void Social::closeUnfriendAll()
{
    unfriendAllMC.hide();
    unfriendAllMC["inputTxt"].setText("");
}

void Social::toggleRecruitable()
{
    // The tick doesn't turn on the click itself. It follows the setting that the reply brings.
    change("FriendService.recruitable", asPlayer(), [this](const Value& reply) {
        isRecruitable = reply["recruitable"].toBool();
        showTeamControls();
    });
}

void Social::recruitFriend(const Row& row)
{
    // A disabled button is checked for here as well, so a click on "Hired" asks for nothing.
    if (!isEnabled(row.slot["btn_recruit"]))
        return;
    // `hiring` has no price here, so a friend costs nothing. It replaces the whole team list,
    // which is why all rows are refreshed afterwards and not just the clicked one.
    change("FriendService.recruitFriend", asPlayer(row.entry["id"]), team::hiring(), [this](const Value& reply) {
        team::tellHired(main, reply, "Friend Recruited");
        showTeamControls();
    });
}

void Social::removeRecruits()
{
    // Empties the whole team, whereas `team::loseAllFriends` takes out just the ids that begin
    // with "char_".
    const auto dismiss = [](const Value&) { Character.character_recruit_ids.clear(); };
    change("CharacterService.removeRecruitments", asPlayer(), dismiss, [this](const Value& reply) {
        tellResult(reply);
        showTeamControls();
    });
}

void Social::showTeamControls()
{
    showTick(friendMC["recruitableTick"], isRecruitable);
    // The button shows while somebody is hired, and gives way to the selection buttons in select
    // mode.
    friendMC["btn_removeRecruit"].setVisible(!selectMode && !Character.character_recruit_ids.isEmpty());
    for (int place = 0; const Row* row = friends.rowAt(place); ++place)
        showWhetherHired(*row);
}

void Social::challenge(const Row& row)
{
    if (Character.level() < levelToChallenge)
        return main.showMessage("You must be at least Lv. 10 to Challenge your friend");
    const QString rival = row.entry["id"].toString();
    // The three texts are joined in this order with nothing between them: player 12 against friend
    // 345 gives "12345" followed by the session key. The arguments below repeat the same values,
    // so a change to one place needs the same change in the other.
    const QString digest = bytes::sha256((Character.char_id.toString() + rival + Character.sessionkey).toUtf8());
    change("FriendService.startBerantem", {Character.char_id, rival, digest, Character.sessionkey},
           &Social::startChallenge)
        .startsBattle()
        .orLookAgain();
}

void Social::startChallenge(const Value& reply)
{
    const QString background = MissionLibrary.getMissionInfo("temen_berantem")["msn_bg"].toString();
    // The other side is a single fighter, the friend, named by the prefixed id from the reply. The
    // reply's battle code travels with the battle kind.
    fightAgainst(main,
                 {.mode = combat::BattleVars::FRIENDLY_MATCH,
                  .code = reply["battle_code"],
                  .finish = "FriendService.endBerantem",
                  .arguments = "id code digest key report"},
                 {"char_" + reply["friend_id"].toString()}, background);
    // Comes last, because the fight is set up through this screen's own `main`.
    destroy();
}
