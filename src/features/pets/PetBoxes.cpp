/*
 * Implements three boxes: one for learning a skill, one for renaming a pet and one for feeding it.
 * The lesson, rename and feed buttons only pass the player's choice to a callback given at
 * construction, and the boxes do not send it themselves. Each box hides itself at the end of its
 * constructor and fills its contents in open(). The amounts owned are read from Character at the
 * time of drawing, so a box has to be redrawn to show a change.
 */
#include "features/pets/PetBoxes.h"

#include "Storage/Character.h"
#include "Storage/LearnRequirements.h"
#include "Storage/Library.h"
#include "app/kit/RewardSlot.h"
#include "features/pets/PetArt.h"

namespace {

const QStringList lessonMaterials{"material_01", "material_02", "material_03", "material_04", "material_05"};

} // namespace

PetLessonBox::PetLessonBox(Screen& screen, const Clip& art, Learn learn) : ScreenPart(screen), art(art)
{
    onClick(art["btn_close"], [this] { close(); });
    // The skill is read from the member at the click, so both buttons act on the one given to the
    // latest open().
    onClick(art["btn_learn_1"], [this, learn] { learn(pet_bskill, "mc1"); });
    onClick(art["btn_learn_2"], [this, learn] { learn(pet_bskill, "mc2"); });
    close();
}

void PetLessonBox::open(int skill)
{
    pet_bskill = skill;
    const Value price = PetLearnRequirements.getSkillRequirements(skill);
    // One number serves both columns: for material_03, "level_3" on the box shows the amount owned
    // and "level_3" inside mc1 shows the amount needed. It may only advance at its last use in the
    // loop.
    for (int number = 1; const QString& material : lessonMaterials) {
        icons.loadItemIcon(art.numbered("material_", number)["iconHolder"], material, "icon");
        art.numbered("level_", number).setText(Character.getMaterialAmount(material));
        art["mc1"].numbered("level_", number++).setText(price[material].toInt());
    }
    art["mc1.goldTxt"].setText(price["golds"].toInt());
    art["mc2.tokenTxt"].setText(price["tokens"].toInt());
    art.show();
}

// Takes the price off the local balances, from the same table that open() displays. "mc2" costs
// tokens alone and returns early; any other way costs the gold and all five materials. Being
// static, it works without an open box.
void PetLessonBox::payFor(int skill, const QString& way)
{
    const Value price = PetLearnRequirements.getSkillRequirements(skill);
    if (way == "mc2")
        return pay({"token", price["tokens"].toInt()});
    pay({"gold", price["golds"].toInt()});
    for (const QString& material : lessonMaterials)
        pay({material, price[material].toInt()});
}

PetRenameBox::PetRenameBox(Screen& screen, const Clip& art, std::function<void(const QString&)> rename,
                           const Main::Action& dismissed)
    : ScreenPart(screen), art(art), badgeCount(screen, {{badge, art["txt_badges"]}}),
      badgeShop(screen, {.art = art["buyItemMC"],
                         .bought =
                             [this](int amount, const Value&) {
                                 main.showMessage(QString::number(amount) + " Rename Badge Successfully Bought!");
                             },
                         .tellsErrorCodes = true,
                         .goesDownToNone = !dismissed})
{
    // Without a handler from the owner, dismissing the badge shop just starts it afresh and the
    // rename box stays open.
    badgeShop.dismissed = dismissed ? dismissed : [this] { badgeShop.beginAgain(); };
    onClick(
        art["btn_close"], dismissed ? dismissed : [this] { close(); });
    onClick(art["btn_getBadge"], [this] { badgeShop.open(); });
    // The field is read at the click, and an empty one never reaches the rename callback.
    onClick(art["btn_rename"], [this, rename, field = art["txt_name"]] {
        field.text().isEmpty() ? main.showMessage("Name cannot be empty!") : rename(field.text());
    });
    close();
}

void PetRenameBox::open(const Value& pet)
{
    loadPetBody(icons, pet, art["charHolder"]);
    art.show();
}

void PetRenameBox::close() const
{
    // The badge shop is closed too, so it is not still open when the rename box is shown again.
    badgeShop.close();
    art.hide();
}

PetFeeder::PetFeeder(Screen& screen, const Clip& art, std::function<void(const QString&)> feed)
    : ScreenPart(screen), art(art), ownedFood(screen, {.slots = numberedClips(art, "feed_", 10),
                                                       .controls = {art},
                                                       .show = std::bind_front(&PetFeeder::showFoodIcon, this),
                                                       .emptyHasNoPages = true})
{
    onClick(art["btn_close"], [this] { close(); });
    ownedFood.onRowClick("btn_feed", [feed](const PagedList::Row& row) { feed(row.entry.toString()); });
    close();
}

void PetFeeder::open()
{
    const QStringList usableFood = Library.getFoodIds();
    QStringList owned;
    // The part before the colon is the id, so an entry such as "food_01:5" yields "food_01".
    // Materials that the library does not list as food are passed over, and the order of the
    // player's materials is kept.
    for (const QString& entry : Character.getMaterialsAsArray())
        if (const QString id = entry.section(':', 0, 0); usableFood.contains(id))
            owned << id;
    // The current page is handed over with the new list, so reopening need not start again from
    // the first page.
    ownedFood.show(owned, ownedFood.page());
    art["emptyTxt"].setVisible(owned.isEmpty());
    art.show();
}

void PetFeeder::showFoodIcon(const PagedList::Row& row)
{
    const QString food = row.entry.toString();
    icons.loadItemIcon(row.slot["icon"], food);
    // The amount is looked up at each drawing and not stored with the list, which is why a refresh
    // is enough to update it after a feeding.
    setTagText(row.slot["icon.amtTxt"], "x" + QString::number(Character.getMaterialAmount(food)));
}
