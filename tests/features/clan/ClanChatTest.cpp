#include "features/clan/ClanTest.h"

namespace {

using ClanChat = ClanTest;

TEST_F(ClanChat, IsKeptByTheClanVillageWithItsLines)
{
    const QString row = "chatBoxMc.scrollPaneHolder.pane.view.content.chatMC1.chatContents";
    foundAndEnter();
    click("btn_ClanOnlineList"); // before it has connected
    wait(600);
    type("chatBoxMc.chatInputDesktop.chatInputMc", "Anybody home?");
    press(Qt::Key_Return);
    EXPECT_EQ(text("chatBoxMc.pane.view.content.listOnlineUsers"), "[1] Heron");
    click("closeChat");
    wait(600);
    EXPECT_FALSE(shown(row));
    click("btn_ClanOnlineList");
    wait(600);
    EXPECT_EQ(text(row), "Anybody home?");
}

} // namespace
