#pragma once

#include "app/kit/Countdown.h"
#include "app/kit/MoneyRow.h"

namespace pvp {

// A pyramid of barrels, a row for each league. A barrel is opened for points, once a season.
class PvpLeagueShop : public Screen {
public:
    PvpLeagueShop(Main& main, Clip content);

private:
    struct Barrel {
        Clip art;
        int league, place;
        QString ware;
        int price = 0;
    };

    void getWares();
    void stack(const Value& reply);
    void showBarrels();
    void choose(int barrel);
    void buy();
    void onBought(const Value& reply);
    QString stateOf(const Barrel& barrel) const; // "open", "locked" or "empty"

    std::vector<Barrel> barrels;
    Value leagues, emptied;
    int ownLeague = 0, chosen = 0;
    const Clip wareMC = clip["wareMC"];
    Countdown seasonsEnd{scope};
    MoneyRow money{*this, {{"pvp", clip["txt_points"], {}}}};
};

} // namespace pvp
