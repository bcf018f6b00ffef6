#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"

// The pedlar who sells the moor in jars: the common sage skills, fully grown. They outlast a reset of the mode.
class SenjutsuSkillShop : public Screen {
public:
    SenjutsuSkillShop(Main& main, Clip content);

private:
    void getData();
    void onData(const Value& reply);
    bool isOwned(const Value& ware) const;
    void showSale(const Clip& jar, const Value& ware);
    void showChosen();
    void askToBuy();
    void buy();

    const Clip panelMC = clip["panelMC"];
    Value terms;  // {level: from which the pedlar sells, skill_level: at which the skills come}
    Value chosen; // a ware, {id, tokens}
    MoneyRow money{*this, {{"token", clip["txt_token"], clip["buyTokens"]}}};
    SkillPreview preview{*this, clip["previewMC"]};
    PagedList jars;
};
