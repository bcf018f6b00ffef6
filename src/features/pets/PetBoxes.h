// The boxes that open over the pen. They show and ask; the screen makes the calls.
#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/SupplyBox.h"
#include "app/kit/lists/PagedList.h"

// A skill is learned for gold and materials ("mc1") or for tokens ("mc2").
class PetLessonBox : public ScreenPart {
public:
    using Learn = std::function<void(int skill, const QString& way)>;

    PetLessonBox(Screen& screen, const Clip& art, Learn learn);

    void open(int skill);
    void close() const { art.hide(); }

    static void payFor(int skill, const QString& way);

private:
    const Clip art;
    int pet_bskill = 0;
};

class PetRenameBox : public ScreenPart {
public:
    static constexpr auto badge = "essential_01";

    // With `dismissed`, its own close button and that of the badges' box do that instead; and one badge is the least.
    PetRenameBox(Screen& screen, const Clip& art, std::function<void(const QString& name)> rename,
                 const Main::Action& dismissed = {});

    void open(const Value& pet);
    void close() const;
    void forgetName() const { art["txt_name"].setText(""); }

private:
    const Clip art;
    MoneyRow badgeCount;
    SupplyBox badgeShop;
};

class PetFeeder : public ScreenPart {
public:
    PetFeeder(Screen& screen, const Clip& art, std::function<void(const QString& food)> feed);

    void open();
    void close() const { art.hide(); }
    void recount() { ownedFood.refresh(); } // a food that has run out keeps its tile until the next opening

private:
    void showFoodIcon(const PagedList::Row& row);

    const Clip art;
    PagedList ownedFood;
};
