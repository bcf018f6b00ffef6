#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/SupplyBox.h"

// A new name for rename badges, and badges for tokens.
class Rename : public Screen {
public:
    explicit Rename(Main& main);

private:
    void onBadgesBought(int amount, const Value& reply);
    void showConfirmation();
    void onRenameCharacterAMF(const QString& name);
    void renameResponse(const Value& reply);

    MoneyRow owned;
    SupplyBox badges;
};
