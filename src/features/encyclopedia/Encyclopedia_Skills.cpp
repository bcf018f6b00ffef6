/*
 * Lists the skills chapter by chapter, shows the facts and a preview of the chosen one, and lets
 * the player learn it. A tab or a search fills the paged list, and a click on a row stores
 * selectedSkill, from which the preview button later works. For a skill not yet owned, the click
 * also counts towards the gesture that leads to learnSkillRequest. Its reply changes Character
 * first, and the marks on the page are then redrawn from there.
 */
#include "features/encyclopedia/Encyclopedia_Skills.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"
#include "features/encyclopedia/SkillSearch.h"
#include "features/skills/SkillFacts.h"
#include "platform/data/Numbers.h"

namespace {

// The two types have rules of their own below. The page size also bounds the loop that redraws the
// learned marks.
constexpr int talentSkillType = 9, classSkillType = 10, listedSkillsPerPage = 7;

// A tab's number is the place in this table, not the type: type 8 is absent, so place 7 is type 9.
// The type must be looked up here and not counted from the tab.
constexpr struct SkillChapter {
    int type;
    const char *name, *title;
} skillChapters[]{
    {1, "Wind", "Encyclopedia - Wind Jutsu"},
    {2, "Fire", "Encyclopedia - Fire Jutsu"},
    {3, "Lightning", "Encyclopedia - Lightning Jutsu"},
    {4, "Earth", "Encyclopedia - Earth Jutsu"},
    {5, "Water", "Encyclopedia - Water Jutsu"},
    {6, "Taijutsu", "Encyclopedia - Taijutsu"},
    {7, "Genjutsu", "Encyclopedia - Genjutsu"},
    {talentSkillType, "Talent", "Encyclopedia - Talent"},
    {classSkillType, "Special Class", "Encyclopedia - Special Class"},
    {11, "Senjutsu", "Encyclopedia - Senjutsu"},
};

Value searchAllChapters(const QString& query)
{
    // A query of nothing but spaces finds nothing, and does not list the whole library.
    if (query.trimmed().isEmpty())
        return {};
    QStringList ids;
    // The ids are joined in the order of the table, so a search can bring up skills from outside
    // the open tab.
    for (const SkillChapter& chapter : skillChapters)
        ids << SkillLibrary.getEncyIds(chapter.type);
    return skillsMatching(ids, query);
}

// A talent's damage and cost are given for each level of its owner.
qint64 amountAtOwnLevel(const Value& skill, const char* field)
{
    if (skill["skill_type"].toInt() != talentSkillType)
        return skill[field].toInt();
    // A talent with 2.5 a level gives 37 at level 15, since 37.5 is rounded down. The value is
    // already whole when it is turned into an integer.
    return cutTowardZero(std::floor(skill[field].toNumber() * Character.level()));
}

// What has no cooldown is always on, and has nothing to show; but for a few.
bool hasMoveToShow(const Value& skill)
{
    static const QStringList few{"skill_1023", "skill_1050", "skill_3000", "skill_3006", "skill_3107"};
    // One of the three is enough: a class skill can be previewed whatever its cooldown, while a
    // talent without one must be among the few.
    return skill["skill_cooldown"].toNumber() > 0 || skill["skill_type"].toInt() == classSkillType ||
           few.contains(skill["skill_id"].toString());
}

void showListedSkill(const PagedList::Row& row)
{
    const Value skill = SkillLibrary.getSkillInfo(row.entry.toString());
    placeIcon(row.movie, iconHolderOf(row.slot));
    row.slot["txt_name"].setText(skill["skill_name"].toString());
    row.slot["txt_level"].setText(skill["skill_level"].toInt());
    row.slot["txt_learned"].setVisible(Character.hasSkill(row.entry.toString()));
    row.slot["emblemMC"].setVisible(skill["skill_premium"].toBool());
}

QString listedSkillTooltip(const Value& id)
{
    // A copy, because the amounts written into it hold only for this character's present level.
    Value skill = SkillLibrary.getCopy(id.toString());
    for (const char* field : {"skill_damage", "skill_cp_cost"})
        skill.set(field, amountAtOwnLevel(skill, field));
    return skillTooltip(skill);
}

// The first skill of an element brings that element with it.
void addCharacterSkill(const QString& id, const Value& reply)
{
    // Keeps an id from standing twice in the comma-separated list.
    if (!Character.hasSkill(id))
        Character.character_skills = (lists::split(Character.character_skills) << id).join(',');
    const auto take = [&](const char* field, QString& element) {
        // An element that the reply leaves out keeps its old value, so a reply with only the
        // second element changes just that one.
        element = reply["data"][field].orElse(element).toString();
    };
    take("character_element_1", Character.character_element_1);
    take("character_element_2", Character.character_element_2);
    take("character_element_3", Character.character_element_3);
}

} // namespace

Encyclopedia_Skills::Encyclopedia_Skills(Main& main)
    : Screen(main, "Encyclopedia_Skills"),
      skills(*this, {.slots = numberedClips(clip, "skill_", listedSkillsPerPage),
                     .controls = {clip},
                     .movie = [](const Value& id) { return "skill_icons/" + id.toString() + ".swf"; },
                     .show = showListedSkill,
                     .tooltip = listedSkillTooltip,
                     .search = searchAllChapters,
                     .waiting = PagedList::Waiting::Search}),
      tabs(*this, {.tabs = numberedClips(clip, "btn_element_", int(std::size(skillChapters))),
                   .chosen = std::bind_front(&Encyclopedia_Skills::changeCategory, this),
                   .isBusy = [this] { return skills.isFilling(); }})
{
    onClick(clip["btn_close"], &Encyclopedia_Skills::destroy);
    onClick(skillInfoMC["btn_preview"], &Encyclopedia_Skills::loadSkillAndPreview);
    skills.onRowClick("", std::bind_front(&Encyclopedia_Skills::showSkillDetail, this));
    for (int tab = 0; const SkillChapter& chapter : skillChapters)
        icons.showDynamicTooltip(tabs[tab++], chapter.name);
    // A reload redraws the learned marks alone, leaving the page and the open detail as they are.
    reloadWith(&Encyclopedia_Skills::markLearnedSkills);
    initFilter();
    resetSkillDetail();
    // The first chapter is listed without choosing its tab, so changeCategory does not run and the
    // title is not set here.
    skills.show(SkillLibrary.getEncyIds(skillChapters[0].type));
}

// It tells what the search covers, which is the same whichever mark shows.
void Encyclopedia_Skills::initFilter()
{
    const Clip button = clip["btn_filter"], mark = button["filter_on"];
    mark.hide();
    onClick(button, [mark] { mark.setVisible(!mark.isVisible()); });
    icons.showDynamicTooltip(button, QString("Search name, description & effects (e.g. debuff, stun)").toHtmlEscaped());
}

void Encyclopedia_Skills::changeCategory(int tab)
{
    clip["txt_title"].setText(skillChapters[tab].title);
    // The chosen skill belongs to the list that is about to go, so its detail and preview close
    // first.
    resetSkillDetail();
    skills.show(SkillLibrary.getEncyIds(skillChapters[tab].type));
}

void Encyclopedia_Skills::resetSkillDetail()
{
    // Without a chosen skill, the hint stands where the detail was.
    selectedSkill.clear();
    preview.close();
    skillInfoMC.hide();
    clip["hintMC"].show();
}

void Encyclopedia_Skills::showSkillDetail(const PagedList::Row& row)
{
    selectedSkill = row.entry.toString();
    const Value skill = SkillLibrary.getSkillInfo(selectedSkill);
    skills.mark(row.place);
    clip["hintMC"].hide();
    showSkillFacts(icons, skillInfoMC, selectedSkill);
    // Written after the shared facts, so that a talent shows its amounts at the character's level
    // whatever that call put there.
    skillInfoMC["txt_dmg"].setText(amountAtOwnLevel(skill, "skill_damage"));
    skillInfoMC["txt_cp"].setText(amountAtOwnLevel(skill, "skill_cp_cost"));
    skillInfoMC["emblemMC"].setVisible(skill["skill_premium"].toBool());
    skillInfoMC["btn_preview"].setVisible(hasMoveToShow(skill));

    // An owned skill cannot be claimed, and forgetting also drops the clicks counted on another
    // skill before it.
    if (Character.hasSkill(selectedSkill))
        gesture.forget();
    else
        gesture.count(selectedSkill);
}

// A skill that needs more room says where it stands, in a space in which the usual place is 95, 376.
void Encyclopedia_Skills::loadSkillAndPreview()
{
    const Value anims = SkillLibrary.getSkillInfo(selectedSkill)["anims"];
    // Gives the distance from the usual place: a preview_x of 120 is 25 to the right, and a
    // missing field gives 0.
    const auto shift = [&](const char* field, double usual) { return anims[field].orElse(usual).toNumber() - usual; };
    // Reckoned from the fixed usual place and not from where the clip stands now, so the shifts of
    // successive skills do not add up.
    clip["preview.skillMc"].moveTo(usualPreviewPlace.x() + shift("preview_x", 95),
                                   usualPreviewPlace.y() + shift("preview_y", 376));
    preview.open(selectedSkill);
}

void Encyclopedia_Skills::learnSkillRequest(const QString& id)
{
    // Asked again here, although showSkillDetail counts only skills that are not owned, since the
    // skill may have been learned between the click and this request.
    if (Character.hasSkill(id))
        return;
    change("CharacterService.learnSkill", asPlayer(id), std::bind_front(addCharacterSkill, id),
           [this](const Value& reply) {
               // The row loses its selection mark, and the learned marks are read from Character,
               // which addCharacterSkill has updated by then.
               skills.mark(-1);
               markLearnedSkills();
               tellGrant(main, reply);
           })
        .otherwise(&Encyclopedia_Skills::onLearningFailed);
}

void Encyclopedia_Skills::markLearnedSkills()
{
    for (int place = 0; place < listedSkillsPerPage; ++place)
        if (const PagedList::Row* row = skills.rowAt(place))
            row->slot["txt_learned"].setVisible(Character.hasSkill(row->entry.toString()));
}

// Status 2 is also that of any refusal in words, and of a lost connection.
void Encyclopedia_Skills::onLearningFailed(const Value& reply)
{
    static const QHash<int, QString> notices{{2, "You already own this skill."},
                                             {4, "You cannot learn jutsu from this element."},
                                             {5, "Your level is not high enough for this item."}};
    const int status = reply["status"].toInt();
    // The server's own words count only for a refusal that has some.
    const bool isInWords = isRefusal(reply) && !reply["result"].toString().isEmpty();
    // Status 2 gives way to the server's words, while 4 and 5 show their notice even when words
    // came too. Any other status shows the words if there are some, and otherwise the error.
    if (notices.contains(status) && !(status == 2 && isInWords))
        main.getNotice(notices[status]);
    else if (isInWords)
        tellGrant(main, reply);
    else
        main.getError(reply["error"].toString());
}
