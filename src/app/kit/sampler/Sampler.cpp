/*
 * Puts the kit's parts together on two screens with sample data. On the stall, a tab picks a list
 * of ids, the paged list shows it, and a click on a slot goes by the id's prefix to the skill
 * preview, the pet preview or the figure. The shelf has no such flow: its constructor fills
 * numbered clips with rewards and badges once.
 */
#include "app/kit/sampler/Sampler.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/Badges.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/RewardSlot.h"

namespace {

// The records of items, skills and pets name their fields alike: "item_level", "skill_level", "pet_level".
Value sampleField(const Value& ware, const QString& field)
{
    // The prefix of the id picks the library and the prefix of the field alike: "skill_01" with
    // "level" reads "skill_level" from SkillLibrary. An id with neither prefix counts as an item.
    const QString id = ware.toString();
    if (id.startsWith("skill_"))
        return SkillLibrary.getSkillInfo(id)["skill_" + field];
    if (id.startsWith("pet_"))
        return PetInfo.getPetStats(id)["pet_" + field];
    return Library.getItemInfo(id)["item_" + field];
}

} // namespace

SamplerStall::SamplerStall(Main& main) : Screen(main, "SamplerStall")
{
    coverHub();
    onClick(clip["btn_close"], &SamplerStall::destroy);
    onClick(clip["btn_clear"], [this] { figure.clearPreview(); });
    wares.onRowClick({}, std::bind_front(&SamplerStall::chooseWare, this));
    stepper.offer({"token", 30}, 100);
    // Takes the same way as a click, through changeCategory, and so fills the list for the first
    // time. Marking the tab alone would leave the slots without wares.
    tabs.choose(0);
}

PagedList::Setup SamplerStall::wareList()
{
    // This runs while `wares`, the first member, is being initialized. It may use what the base
    // class has set up, such as `clip`, but no other member of the stall.
    return {.slots = numberedClips(clip, "item_", 10),
            .controls = {clip},
            .movie = [](const Value& id) { return moviePathOf(id.toString()); },
            .show =
                [](const PagedList::Row& row) {
                    placeIcon(row.movie, row.slot["iconHolder"]);
                    row.slot["lvlTxt"].setText(sampleField(row.entry, "level").toString());
                },
            .tooltip = [](const Value& id) { return itemTooltip(id.toString()); },
            .searchIn = [](const Value& id) { return sampleField(id, "name").toString(); }};
}

void SamplerStall::changeCategory(int tab)
{
    const int gender = Character.character_gender;
    // In the order of the tabs, since the tab's number is the index: 0 for weapons, 3 for skills,
    // 4 for pets. A sixth tab needs a sixth list here, or the index runs past the end.
    const QStringList lists[]{Library.getItemIds("wpn"), Library.getItemIds("set", gender),
                              Library.getItemIds("hair", gender), SkillLibrary.getEncyIds(2), PetInfo.getEncyIds()};
    wares.show(lists[tab]);
}

void SamplerStall::chooseWare(const PagedList::Row& row)
{
    const QString id = row.entry.toString();
    wares.mark(row.place);
    if (id.startsWith("skill_"))
        skillPreview.open(id);
    else if (id.startsWith("pet_"))
        petPreview.open("pets", id, PetInfo.getPetStats(id));
    else
        figure.tryOn(id);
}

SamplerShelf::SamplerShelf(Main& main) : Screen(main, "SamplerShelf")
{
    coverHub();
    showRewards();
    showBadges();
}

void SamplerShelf::showRewards()
{
    // One entry for each clip from "reward_0" to "reward_7". Some carry an amount after a colon,
    // some after the underscore, and some none.
    const QStringList rewards{"material_01:120", "wpn_01",    "skill_01",  "gold_12500",
                              "item_01:1",       "item_02:3", "tokens_20", "item_01:25"};
    for (int place = 0; place < rewards.size(); ++place) {
        const Clip slot = clip.numbered("reward_", place);
        showReward(icons, slot, rewards[place]);
        preview.offer(slot["btn_preview"], rewards[place]);
    }
}

void SamplerShelf::showBadges()
{
    for (int rank = 1; rank <= 9; ++rank)
        showRank(clip.numbered("rank_", rank), rank);
    for (int element = 0; element <= 5; ++element)
        showElement(clip.numbered("element_", element), element);
    // The last two talents are both empty and differ only in the flag, which is true for place 3
    // alone.
    for (int place = 0; const char* talent : {"allotment", "backbone", "", ""}) {
        showTalent(main, clip.numbered("talent_", place), talent, place == 3);
        ++place;
    }
    // After the class skills come two more cases: no skill at all, and a skill given here by its
    // plain id.
    for (int place = 0; const QString& id : SpecialClass::CLASS_SKILL_ARR + QStringList{"", "skill_01"})
        showClass(clip.numbered("class_", place++), id);
}
