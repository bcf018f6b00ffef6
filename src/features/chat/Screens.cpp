#include "Combat/Rehearsal.h"
#include "Storage/Character.h"
#include "app/Registry.h"
#include "features/chat/WorldChat.h"

#include <list>

namespace {

// The ready characters have a word each, every one over a connection of their own.
void seeChatInUse(Tour& tour)
{
    const std::pair<const char*, const char*> talk[]{
        {"Stint", "Who comes hunting? I have badges for two zones and nobody to carry me home afterwards."},
        {"Avocet", "Me, after the exam."},
        {"Crake", "You said that last spring."},
        {"Godwit", "Has anybody lost a toad? It is sitting on my bedroll, it is the size of a rice barrel, and it is "
                   "looking at me. I have offered it tea. It took the tea, and it is still looking at me."},
        {"Bittern", "Mine. Don't look back at it."},
    };
    tour.enterVillage();
    std::list<SocketClient> others;
    for (const auto& [name, line] : talk) {
        SocketClient& other = others.emplace_back(Character.chat_socket + "/global-chat", SocketClient::Settings{});
        other.send("auth",
                   Value::record({{"character_id", tour.characterId(name)}, {"session_key", Character.sessionkey}}));
        other.send("sendMessage", line);
        other.connect();
        tour.wait(0);
    }
    tour.open("Panels.WorldChat");
    tour.type("chatBoxMc.chatInputDesktop.chatInputMc", "I'll come, if grade C counts as experience.");
    tour.press(Qt::Key_Return);
    tour.wait(100);
}

void seeChatOffline(Tour& tour)
{
    tour.enterVillage();
    Character.chat_socket += "/closed";
    tour.open("Panels.WorldChat");
    tour.wait(500);
}

void seeChatInBattle(Tour& tour)
{
    rehearsal::beginMission(tour, "msn_21");
    rehearsal::waitForTurn(tour);
    tour.click("btn_WorldChat");
    tour.wait(1000); // the cursor blinks
}

void addChat(Registry& registry)
{
    registry.add<WorldChat>("Panels.WorldChat");
    registry.view("Panels.WorldChat-talk", seeChatInUse);
    registry.view("Panels.WorldChat-battle", seeChatInBattle);
    registry.view("Panels.WorldChat-offline", seeChatOffline);
}

const Screens chatScreens{addChat};

} // namespace
