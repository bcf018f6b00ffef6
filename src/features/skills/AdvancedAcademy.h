#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/lists/Tabs.h"
#include "features/skills/SkillChains.h"

// Where a skill is given up for its next rank, for tokens.
class AdvancedAcademy : public Screen {
public:
    explicit AdvancedAcademy(Main& main);

private:
    void showSkills();
    void showChain(const Clip& slot, const SkillChain& chain);
    void showDetail(bool isShown) const;
    void onUpgradeSkill(const Clip& slot, const SkillChain* chain);
    void onUpgradeSkillAmf();
    void onUpgradeResponse(const Value& reply);

    const std::vector<Clip> chainSlots;
    const SkillChain* chosen = nullptr;
    MoneyRow money{*this, MoneyRow::goldAndTokens(clip)};
    Tabs tabs;
};
