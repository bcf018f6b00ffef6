/*
 * Teaches skills by subject: a tab picks a list of ids, the lessons show them, and a pressed row
 * fills the info pane and sets selected_skill_id, on which the preview and the purchase work.
 * askToLearn asks first if an element would be bound, then learnSkill sends the request. On
 * success takeLearnedSkill brings Character up to date and onLearned redraws from it. The pane,
 * the question and the refusal notice all take their word on elements from whatLearningBinds.
 */
#include "features/skills/Academy.h"

#include "Storage/Character.h"
#include "Storage/Elements.h"
#include "Storage/GameData.h"
#include "Storage/Lists.h"
#include "Storage/SkillLibrary.h"
#include "features/skills/SkillFacts.h"
#include "net/AmfManager.h"

namespace {

// The order is that of the tabs, so btn_element_0 opens "wind", and each name is also a key into
// the academy's data.
constexpr std::array academySubjects{"wind", "fire", "thunder", "earth", "water", "taijutsu", "genjutsu"};

QString nameOfSkill(const QString& id)
{
    return SkillLibrary.getSkillInfo(id)["skill_name"].toString();
}

// Gold goes first, and tokens are shown whenever the gold price isn't above zero. Each currency
// has its own frame and its own text field.
void showTuition(const Clip& priceMC, const Value& skill)
{
    const bool isGold = skill["skill_price_gold"].toNumber() > 0;
    priceMC.gotoAndStop(isGold ? "gold" : "token");
    priceMC[isGold ? "txt_gold" : "txt_token"].setText(
        skill[isGold ? "skill_price_gold" : "skill_price_tokens"].toInt64());
}

// What the first skill of an element takes with it. Any other binds nothing.
struct Binding {
    QString element;
    // How many elements the player has already, and how many the account may hold.
    int taken = 0, places = 3;

    bool hasPlace() const { return taken < places; }
    // Counts from the elements already taken: with one taken, the new one is the "second". Past
    // the third the text is empty.
    QString ordinal() const { return QStringList{"first", "second", "third"}.value(taken); }
    // What remains after this element too: with one of three places taken, 3 - 1 - 1 = 1 gives
    // "one more". Without a place the index is -1 and the text empty.
    QString roomLeft() const { return QStringList{"no other", "one more", "two more"}.value(places - taken - 1); }
};

std::optional<Binding> whatLearningBinds(const QString& skill)
{
    const int type = SkillLibrary.getSkillInfo(skill)["skill_type"].toInt();
    const std::array own = characterElements();
    // Types outside 1 to the size of elementNames are no elements, and one that the player has
    // already costs no further place.
    if (type < 1 || type > int(elementNames.size()) || std::ranges::count(own, type) > 0)
        return {};
    // A 0 among the player's elements is a free place, so {2, 0, 0} gives 3 - 2 = 1 taken. An
    // account of type 0 has two places, so with {2, 4, 0} it has none left although a 0 remains.
    return Binding{.element = elementNames[size_t(type - 1)].name,
                   .taken = 3 - int(std::ranges::count(own, 0)),
                   .places = Character.account_type == 0 ? 2 : 3};
}

QString describe(const Binding& binding)
{
    if (!binding.hasPlace())
        return QString("You have no place left for %1.").arg(binding.element);
    return QString("Makes %1 your %2 element, until you reset it.").arg(binding.element, binding.ordinal());
}

// Begins with a line break, as it is appended to a notice, and is empty unless a lack of places is
// what closes the element.
QString whyElementIsClosed(const QString& skill)
{
    const auto binding = whatLearningBinds(skill);
    return binding && !binding->hasPlace() ? '\n' + describe(*binding) : QString();
}

// The first skill of an element brings that element with it.
void takeLearnedSkill(const QString& id, const Value& reply)
{
    // Balances and elements are taken over from the reply, not worked out here. The skill is added
    // to the comma-separated list only if it isn't there yet, so it can't appear twice.
    const Value data = reply["data"];
    Character.character_gold = data["character_gold"].toString();
    Character.account_tokens = data["account_tokens"].toInt64();
    Character.character_element_1 = data["character_element_1"].toString();
    Character.character_element_2 = data["character_element_2"].toString();
    Character.character_element_3 = data["character_element_3"].toString();
    if (!Character.hasSkill(id))
        Character.character_skills = (lists::split(Character.character_skills) << id).join(',');
}

} // namespace

Academy::Academy(Main& main)
    : Screen(main, "Academy"), lessons(*this, {.slots = numberedClips(clip, "skill_", 7),
                                               .controls = {clip},
                                               .movie = [](const Value& id) { return moviePathOf(id.toString()); },
                                               .show = std::bind_front(&Academy::showLesson, this),
                                               .waiting = PagedList::Waiting::Arrows,
                                               .emptyHasNoPages = true,
                                               .separator = " / "}),
      tabs(*this, {.tabs = numberedClips(clip, "btn_element_", int(academySubjects.size())),
                   .chosen = std::bind_front(&Academy::loadElement, this),
                   .isBusy = [this] { return lessons.isFilling(); }})
{
    coverHub();
    onClick(clip["btn_close"], &Academy::destroy);
    onClick(clip["btn_ResetSkill"], &Academy::openReset);
    onClick(skillInfoMC["btn_preview"], [this] { preview.open(selected_skill_id); });
    onClick(skillInfoMC["btn_learn"], &Academy::askToLearn);
    lessons.onRowClick("", std::bind_front(&Academy::openSkillInfo, this));
    reloadWith(&Academy::showWhatIsOwned);
    skillInfoMC.hide();
    // Comes last, when the handlers are wired and the info pane is hidden, because choosing a tab
    // has loadElement fill the lessons.
    tabs.choose(0);
}

void Academy::loadElement(int tab)
{
    lessons.show(GameData.get("academy")[academySubjects[size_t(tab)]]);
}

void Academy::showLesson(const PagedList::Row& row) const
{
    const Value skill = SkillLibrary.getSkillInfo(row.entry.toString());
    placeIcon(row.movie, iconHolderOf(row.slot));
    row.slot["txt_name"].setText(skill["skill_name"].toString());
    row.slot["txt_level"].setText(skill["skill_level"].toInt());
    row.slot["emblemMC"].setVisible(skill["skill_premium"].toBool());
    // A skill that the player has shows the "owned" frame in place of its price.
    if (Character.hasSkill(row.entry.toString()))
        row.slot["priceMC"].gotoAndStop("owned");
    else
        showTuition(row.slot["priceMC"], skill);
}

void Academy::openSkillInfo(const PagedList::Row& row)
{
    // Stored before offerToLearn is called, which takes no argument and reads this field.
    selected_skill_id = row.entry.toString();
    const Value skill = SkillLibrary.getSkillInfo(selected_skill_id);
    lessons.mark(row.place);
    clip["hintMC"].hide();
    showSkillFacts(icons, skillInfoMC, selected_skill_id);
    showTuition(skillInfoMC["priceMC"], skill);
    skillInfoMC["txt_lvl"].setText(skill["skill_level"].toInt());
    skillInfoMC["emblemMC"].setVisible(skill["skill_premium"].toBool());
    offerToLearn();
}

// Runs again after a purchase. The button then goes, and so does the text about the element, which
// whatLearningBinds now finds among the player's own.
void Academy::offerToLearn() const
{
    skillInfoMC["btn_learn"].setVisible(!Character.hasSkill(selected_skill_id));
    const auto binding = whatLearningBinds(selected_skill_id);
    skillInfoMC["elementTxt"].setText(binding ? describe(*binding) : QString());
}

// An element is bound for long, and there is no place for many.
void Academy::askToLearn()
{
    const auto binding = whatLearningBinds(selected_skill_id);
    // Nothing is asked if no element would be bound. With no place left the request is sent all
    // the same, and onLearningFailed adds the reason if it is refused with status 4.
    if (!binding || !binding->hasPlace())
        return learnSkill();
    const QString question = "Do you want to learn %1?\n"
                             "It makes %2 your %3 element, until you reset it, and leaves room for %4.";
    // For a player with one element and three places this reads "your second element" and "leaves
    // room for one more".
    confirm(question.arg(nameOfSkill(selected_skill_id), binding->element, binding->ordinal(), binding->roomLeft()),
            &Academy::learnSkill);
}

// The id and the name are bound now, so a success is booked on the skill that was asked for, even
// if another row has been selected since.
void Academy::learnSkill()
{
    change("CharacterService.buySkill", asPlayerKeyFirst(selected_skill_id),
           std::bind_front(takeLearnedSkill, selected_skill_id), &Academy::onLearned, nameOfSkill(selected_skill_id))
        .otherwise(&Academy::onLearningFailed);
}

void Academy::onLearned(const QString& skill, const Value&)
{
    main.showMessage(skill + " is yours. Put it on your fan under Skills!");
    showWhatIsOwned();
}

void Academy::showWhatIsOwned()
{
    offerToLearn();
    // While the list is filling no refresh is needed: showLesson looks up ownership for each row
    // as it is shown.
    if (!lessons.isFilling())
        lessons.refresh();
}

// A lost connection is looked for before the status counts. Statuses 2 to 5 have their own
// notices, 6 and 7 stay silent, and the others report the reply's error text.
void Academy::onLearningFailed(const Value& reply)
{
    static const QHash<int, QString> notices{{2, "You already own this skill."},
                                             {3, "You don't have enough resources to learn this skill."},
                                             {4, "You cannot learn jutsu from this element."},
                                             {5, "Your level is not high enough for this item."}};
    const int status = reply["status"].toInt();
    const bool needsPremium = status == 6 || status == 7; // which the skill's mark has said already
    if (AmfManager::isConnectionLost(reply))
        main.getNotice(reply["result"].toString());
    else if (notices.contains(status))
        main.getNotice(notices[status] + (status == 4 ? whyElementIsClosed(selected_skill_id) : QString()));
    else if (!needsPremium)
        main.getError(reply["error"].toString());
}

void Academy::openReset()
{
    main.loadExternalSwfPanel("ResetSkill");
    destroy();
}
