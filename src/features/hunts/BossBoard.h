#pragma once

#include "app/kit/lists/PagedList.h"

// Bosses five to a page, each with so many tries, which tokens bring back: the garden, and the older hunting house.
class BossBoard : public Screen {
protected:
    // `bosses` is a list of {id: [enemies], num, name, desc, lvl, rank, xp, gold, rewards, bg}.
    BossBoard(Main& main, Clip content, QString service, const Value& bosses);

    virtual int priceOfTries() const = 0; // in tokens
    virtual void onTries() {}             // they have come, and the page is drawn
    virtual void onSelected() = 0;        // shows the drops
    virtual bool mayStart() { return true; }
    virtual void onStarted(const Value& reply) = 0;

    void getData();
    int triesOfSelected() const { return triesAt(selectedPlace); }
    Value selected() const { return bosses[selectedPlace]; }
    static bool isOpen(const Value& boss);

    const Value bosses;

private:
    void onData(const Value& reply);
    void showTries(const Value& reply);
    static QString errorCodeOf(const Value& reply);
    void reportBoardFailure(const Value& reply);
    int triesAt(int place) const { return tries.value(place).toInt(); }
    void showBoss(const PagedList::Row& row);
    void selectBoss(const PagedList::Row& row);
    void selectOnPage();
    void openPop();
    void resetTries();
    void buyResponse(const Value& reply);
    void startBattle();

    const QString service;
    const Clip popup;
    PagedList list;
    QStringList tries;
    int selectedPlace = 0;
};
