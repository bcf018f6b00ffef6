#pragma once

#include "features/hunts/BossBoard.h"

// The hunting house as it was, with eight fixed bosses. No screen opens it.
class OldHuntingHouse : public BossBoard {
public:
    explicit OldHuntingHouse(Main& main);

private:
    int priceOfTries() const override { return 50; }
    void onSelected() override;
    void onStarted(const Value& reply) override;
    void explainDrop(const Clip& slot, int index);

    const std::vector<Clip> dropSlots;
};
