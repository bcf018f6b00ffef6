#include "features/chat/WorldChat.h"

#include "Storage/Character.h"
#include "net/GroupStates.h"

namespace {

constexpr int chatSlideTime = 500;

} // namespace

WorldChat::WorldChat(Main& main, QString chatType)
    : RealtimeChat(main, "WorldChat", chatType == "clan" ? "clan " + ClanState.clan_data["id"].toString() : chatType),
      chatType(std::move(chatType)), panelWidth(clip.width())
{
    clip.setX(-panelWidth);
    slideTo(0);
    after(chatSlideTime, [this] { init(); });
}

QString WorldChat::getSocketAddress() const
{
    QString address = Character.chat_socket;
    if (address.isEmpty())
        address = main.runtime.settings.socketServer();
    if (!address.endsWith(u'/'))
        address += u'/';
    return address + (chatType == "clan" ? "clan-chat" : "global-chat");
}

void WorldChat::show()
{
    RealtimeChat::show();
    slideTo(0);
}

void WorldChat::closeChatPanel()
{
    slideTo(-panelWidth, [this] { RealtimeChat::closeChatPanel(); });
}

void WorldChat::slideTo(double x, Scope::Action arrived)
{
    slide.stop();
    slide = scope.tween(clip, {.x = x}, chatSlideTime, Ease::Linear, std::move(arrived));
}
