#pragma once

#include "features/hunts/BossBoard.h"

// The hunting house as it was, with eight fixed bosses. No screen opens it.
class Hunting_House : public BossBoard {
public:
    explicit Hunting_House(Main& main);

private:
    int priceOfTries() const override { return 50; }
    void onSelected() override;
    void onStarted(const Value& reply) override;
    void explainDrop(const Clip& slot, int index);

    const std::vector<Clip> dropSlots;
};
