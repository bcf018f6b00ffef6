/*
 * Lets the player choose a stage and settings and asks the server for a room with them. The
 * settings live in the art itself: the arrows write "Yes" or "No" into texts that createRoom()
 * reads back. The stage alone is kept apart, in selectedMission, and open() resets it along with
 * the two answers.
 */
#include "pvp/CreateRoom.h"

#include "pvp/PvPSocket.h"

namespace pvp {
namespace {

std::vector<Clip> stageTiles(const Clip& stageMC)
{
    std::vector<Clip> tiles = numberedClips(stageMC, "bg_", 6);
    // Rows use "bgContent" in place of the tile, so "bgHolder" is looked up inside it.
    for (Clip& tile : tiles)
        tile = tile["bgContent"];
    return tiles;
}

} // namespace

CreateRoom::CreateRoom(Screen& screen)
    : ScreenPart(screen),
      stages(screen, {.slots = stageTiles(createRoomMC["stageMC"]),
                      .controls = {createRoomMC["stageMC"], "btn_prev_bg", "btn_next_bg", "txt_page_bg"},
                      .show = [this](const PagedList::Row& row) {
                          icons.loadIconSWF("mission", row.entry.toString(), row.slot["bgHolder"], "BattleBG");
                      }})
{
    stages.onRowClick("", [this](const PagedList::Row& row) {
        // The entry is remembered rather than its place, so the choice outlasts a turn of the
        // page.
        selectedMission = row.entry.toString();
        stages.mark(row.place);
    });
    for (const char* setting : {"scrolls", "spectate"}) {
        const QString name = setting;
        // Captured by value below, because the click comes long after this loop has ended.
        const Clip text = createRoomMC["txt_allow_" + name];
        onClick(createRoomMC["btn_prev_" + name], [text] { text.setText("No"); });
        onClick(createRoomMC["btn_next_" + name], [text] { text.setText("Yes"); });
    }
    onClick(createRoomMC["btn_close"], [this] { close(); });
    onClick(createRoomMC["btn_create_room"], [this] { createRoom(); });
    close();
}

void CreateRoom::open(const Value& missionIDs)
{
    for (const char* setting : {"txt_allow_scrolls", "txt_allow_spectate"})
        createRoomMC[setting].setText("Yes");
    // createRoom() refuses until a tile has been clicked again.
    selectedMission.clear();
    stages.show(missionIDs);
    createRoomMC.show();
}

void CreateRoom::close()
{
    createRoomMC.hide();
}

void CreateRoom::createRoom()
{
    if (selectedMission.isEmpty())
        return main.showMessage("Please select a stage.");
    const auto reads = [this](const char* text, const char* word) {
        // Looks for the word anywhere and in either case: "Ranked match" gives "ranked", and a
        // text without "rank" gives "casual".
        return createRoomMC[text].text().contains(word, Qt::CaseInsensitive);
    };
    const Value settings = Value::record({{"stage", selectedMission},
                                          {"mode", reads("txt_battle_mode", "rank") ? "ranked" : "casual"},
                                          {"allowPets", false},
                                          {"allowScrolls", reads("txt_allow_scrolls", "Yes")},
                                          {"allowSpectators", reads("txt_allow_spectate", "Yes")}});
    PvPSocket.emit("Room.create",
                   Value::record({{"settings", settings}, {"password", createRoomMC["password"].text()}}));
}

} // namespace pvp
