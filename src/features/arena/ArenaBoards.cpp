#include "features/arena/ArenaBoards.h"

#include "Storage/Character.h"
#include "app/kit/FriendProfile.h"
#include "features/arena/Arena.h"

namespace {

constexpr int squadsOnThePodium = 5;

PagedList::Setup contenderRows(const Clip& art, int count)
{
    return {.slots = numberedClips(art, "rankInfoMc_", count),
            .controls = {art},
            .show = [](const PagedList::Row& row) { showContender(row.slot, row.entry, row.index); },
            .emptyHasNoPages = true,
            .looks = {.selected = 0}};
}

void leadToProfiles(PagedList& players, Main& main)
{
    players.onRowClick({}, [&main](const PagedList::Row& row) { openFriendProfile(main, row.entry["id"], true); });
}

} // namespace

SquadBoard::SquadBoard(Main& main, Clip art, Main::Action refused)
    : Screen(main, std::move(art)), refused(std::move(refused)), players(*this, contenderRows(clip, 8))
{
    onClick(clip["btn_close"], [this] { clip.hide(); });
    leadToProfiles(players, main);
    clip.hide();
}

void SquadBoard::openSquadInfo(int squad, const QString& header)
{
    clip.show();
    clip["txt_squad_name"].setText(header);
    showSquad(clip["squadMc"], squad);
    clip["txt_battlefield_desc"].setHtml(describeSquadEffects(squad));
    if (const int standing = standingOf(squad))
        clip["rankMc.numberTxt"].setText(standing);
    players.show(Value::list());
    ask(arenaService, arenaAction("squadLeaderboard", squad), [this](const Value& reply) {
        players.show(reply["players"]);
    }).otherwise([this](const Value& reply) {
        reportFailure(main, reply);
        if (isRefusal(reply))
            refused();
    });
}

ArenaLeaderboard::ArenaLeaderboard(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]),
      squadPictures(*this, {.tabs = numberedClips(panelMC, "squadMc_", squadsOnThePodium),
                            .chosen = std::bind_front(&ArenaLeaderboard::updateEffectData, this)}),
      players(*this, contenderRows(panelMC, 5))
{
    onClick(panelMC["btn_close"], &ArenaLeaderboard::destroy);
    leadToProfiles(players, main);
    for (int position = 0; position < squadsOnThePodium; ++position)
        squadPictures[position].hide();
    ask(arenaService, arenaAction("globalLeaderboard"), &ArenaLeaderboard::leaderboardResponse).orClose();
}

// A step of the podium for which there is no squad stays empty.
void ArenaLeaderboard::leaderboardResponse(const Value& reply)
{
    squads = reply["squads"];
    for (int position = 0; position < std::min(squadsOnThePodium, squads.size()); ++position) {
        const Value squad = squads[position]["squad"];
        const Clip picture = squadPictures[position];
        panelMC.numbered("rankMc_", position)["numberTxt"].setText(position + 1);
        panelMC.numbered("squadScore_", position).setText(squads[position]["trophy"].toInt());
        picture.show();
        showSquad(picture["badge"], squad);
        icons.showDynamicTooltip(picture, Character.getSquadFullName(squad.toInt()).toUpper());
    }
    if (!squads.isEmpty())
        squadPictures.choose(0);
    players.show(reply["players"]);
}

void ArenaLeaderboard::updateEffectData(int position)
{
    panelMC["txt_squad_desc"].setHtml(describeSquadEffects(squads[position]["squad"]));
}
