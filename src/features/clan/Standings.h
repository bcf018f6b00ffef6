// Who has won, and who is winning.
#pragma once

#include "app/kit/lists/PagedList.h"
#include "features/groups/GroupScreen.h"
#include "net/socket/SocketClient.h"

// The banners of the past seasons' winners.
class WallOfFame : public GroupScreen {
public:
    explicit WallOfFame(Main& main);

private:
    void onHistories(const Value& reply);
    void showWinner(const PagedList::Row& row);
    void dropCrests();
    void onDestroy() override { dropCrests(); }

    LoadQueue crests;
    Scope placing;
    PagedList cards;
};

// The live board: the first fifteen clans, each figure in the colour of the way it has gone.
class ClanWarLeaderboard : public Screen {
public:
    explicit ClanWarLeaderboard(Main& main);

private:
    void onPush(const Value& push);
    void showClan(int rank, const Value& push);
    void tellOfLoss();
    void onDestroy() override { socket.reset(); }

    struct Standing {
        double reputation = 0, gap = 0;
    };

    const Clip panelMC = clip["panelMC"];
    std::optional<SocketClient> socket;
    std::map<QString, Standing> oldR; // by clan id, as last drawn
    bool lossIsTold = false;
};
