#pragma once

#include "app/kit/lists/PagedList.h"

// The booth at which tickets become money, materials, a pet or the seven dragon balls of one colour.
class RedeemTicket : public Screen {
public:
    RedeemTicket(Main& main, Clip content);

private:
    // What is about to be asked for.
    struct Order {
        Value exchange;
        QString name; // of the reward, with "(s)"
        int tickets = 1;
        int colour = -1;

        bool isFor(const char* code) const { return exchange["code"] == code; }
        QString reward() const; // "300 Gold(s)"
    };

    void getData();
    void onData(const Value& reply);
    void showTickets(const Value& count);
    Clip showPrize(const Clip& entry, const Value& exchange);
    void showExchange(const PagedList::Row& row);
    void select(const PagedList::Row& row);

    void openDialog();
    void openColours();
    void chooseColour(int colour);
    void openQuantity();
    void showPet(const Clip& card);
    void changeTickets(int step);
    void closeDialogs();

    void askToExchange();
    void exchange(const Order& sent);
    void onExchanged(const Order& sent, const Value& reply);

    static constexpr int perPage = 5;
    const Clip panelMC = clip["panelMC"];
    const Clip qtyMC = panelMC["qtyMC"];
    const Clip dbSelectMC = panelMC["dbSelectMC"];
    PagedList exchanges;
    Order order;
    int ownedTickets = 0;
};
