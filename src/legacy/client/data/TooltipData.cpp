/*
 * Turns a record of the game's tables into the markup of its tooltip. getItemTooltip is the way
 * in: it picks the row of the kind, has recordOf fetch the record, lets Requests filter it, and
 * passes it to the builder for that kind. Kinds without a builder of their own end in thing(),
 * which follows the row's label and `tells`. The wording comes from the language in Outside, and
 * nothing is kept between calls.
 */
#include "legacy/client/data/TooltipData.h"

#include "legacy/client/data/ButtonData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/utils/Texts.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/GF.h"

namespace legacy {

// Many things have a level, and some tell in place of what they are what they do.
struct TooltipData::Kind {
    Text name;
    // A pointer to a member lets the list of kinds be constexpr, while the table itself is read
    // from the context's GameTables at each call.
    Value GameTables::*table;
    Text label = nullptr;
    // After the name and label, Words gives just the description. LevelAndWords puts the level
    // before it, and LevelAndEffect puts the level and then the description under the title of an
    // effect.
    enum { Words, LevelAndWords, LevelAndEffect } tells = Words;
};

QString TooltipData::getItemTooltip(const QString& kind, const QString& id, const QString& extraText) const
{
    static constexpr Kind kinds[] = {
        {TOOLTIP_TYPE_HAIR, &GameTables::HAIR_DATA},
        {TOOLTIP_TYPE_CLOTHING, &GameTables::BODY_SET_BOY, TitleData::CLOTHING_TOOLTIP, Kind::LevelAndWords},
        {TOOLTIP_TYPE_WEAPON, &GameTables::WEAPON_DATA, TitleData::WEAPON, Kind::LevelAndWords},
        {TOOLTIP_TYPE_BACKITEM, &GameTables::BACK_ITEM_DATA, ButtonData::BACK_ITEM, Kind::LevelAndEffect},
        {TOOLTIP_TYPE_ACCESSORY, &GameTables::ACCESSORY_DATA, TitleData::ACCESSORY, Kind::LevelAndEffect},
        {TOOLTIP_TYPE_ITEM, &GameTables::ITEM_DATA, TitleData::ITEM, Kind::LevelAndWords},
        {TOOLTIP_TYPE_ESSENCE, &GameTables::ESSENCE_DATA, TitleData::DIDUV_ESSENCE},
        {TOOLTIP_TYPE_MATERIAL, &GameTables::MATERIAL_DATA, TitleData::MATERIAL},
        {TOOLTIP_TYPE_CURRENCY, &GameTables::CURRENCY_DATA},
        {TOOLTIP_TYPE_SKILL, &GameTables::SKILL_DATA},
        {TOOLTIP_TYPE_SENJUTSU, &GameTables::SENJUTSU_SKILL_DATA},
        {TOOLTIP_TYPE_SKILL_CLASS, &GameTables::SKILL_DATA},
        {TOOLTIP_TYPE_PET, &GameTables::PET_DATA, TitleData::PET},
    };
    const auto row = std::ranges::find_if(kinds, [&](const Kind& one) { return kind == one.name; });
    // An unknown kind becomes an empty Value here, so it leaves by the same return as an unknown
    // id.
    const Value record = row == std::end(kinds) ? Value() : recordOf(*row, id);
    if (record.isNone())
        return "";
    // `{}` is a null QString and "" is not, though isEmpty() holds for both. A caller has to ask
    // isNull() to tell the two answers apart.
    if (!the<Requests>().dataFilter(record))
        return {};

    // Hair is settled before the extra text is looked at, so an extra text has no effect on it.
    if (kind == TOOLTIP_TYPE_HAIR)
        return hair(record);
    // This has to come before the builders for skills, which are not given the extra text.
    if (!extraText.isEmpty())
        return extra(*row, record, extraText);
    if (kind == TOOLTIP_TYPE_SKILL)
        return skill(record);
    if (kind == TOOLTIP_TYPE_SENJUTSU)
        return senjutsu(id, record);
    if (kind == TOOLTIP_TYPE_SKILL_CLASS)
        return classSkill(id, record);
    return thing(*row, record);
}

Value TooltipData::recordOf(const Kind& kind, const QString& id) const
{
    const auto& tables = the<GameTables>();
    // The row of clothing names the boys' table, which therefore also serves while there is no
    // player.
    if (kind.name == TOOLTIP_TYPE_CLOTHING && player() && player()->getGender() != 0)
        return tables.BODY_SET_GIRL[id];
    const Value table = tables.*kind.table;
    if (kind.name != TOOLTIP_TYPE_PET)
        return table[id];
    // A pet is found by the `id` inside its record and not by its key, so the table is walked and
    // the first match wins.
    for (const auto& [key, pet] : table.fields()) {
        if (pet["id"].toString() == id)
            return pet;
    }
    return {};
}

QString TooltipData::extra(const Kind& kind, const Value& record, const QString& extraText) const
{
    const QString start = nameOf(record) + "<br><br><font color='#00FF99'>";
    const Value labels = the<Outside>().language->txt(1605);
    // For a pet the extra text only decides that this method is called. What is shown is label 5
    // of text 1605.
    if (kind.name == TOOLTIP_TYPE_PET)
        return start + labels[5].toString();
    if (kind.name == TOOLTIP_TYPE_SKILL || kind.name == TOOLTIP_TYPE_SENJUTSU)
        return start + extraText;
    return start + labels[0].toString() + "<br>" + extraText + "</font>";
}

QString TooltipData::hair(const Value& record) const
{
    const QString description = record["description"].toString();
    if (description.isEmpty())
        return "";
    // The title stands in brackets with no value after it, so its colon goes: a title "Hairstyle:"
    // would show as "(Hairstyle)".
    return "<b>" + description + "</b><br>(" + replaceFirst(title(TitleData::HAIRSTYLE), ":", "") + ')';
}

QString TooltipData::thing(const Kind& kind, const Value& record) const
{
    const bool isBackItem = kind.name == TOOLTIP_TYPE_BACKITEM, isWeapon = kind.name == TOOLTIP_TYPE_WEAPON;
    QString text = nameOf(record);
    // The label of a back item is a key of ButtonData, so it needs btnTxt; the other labels are
    // keys of TitleData. A currency has no label and gets no such line.
    if (kind.label)
        text += "<br>(" + (isBackItem ? the<Outside>().language->btnTxt(kind.label) : title(kind.label)) + ')';
    if (kind.tells != Kind::Words)
        text += "<br><br>" + title(TitleData::LEVEL) + ": " + record["level"].toString();
    if (isWeapon)
        text += "<br>" + inColor(red, title(TitleData::DAMAGE) + ": " + record["damage"].toString());
    const QString description = record["description"].toString();
    if (kind.tells == Kind::LevelAndEffect)
        text += "<br><br>" + title(TitleData::EFFECT) + ": " + (description.isEmpty() ? "-" : description);
    else
        text += described(description);
    return isWeapon || isBackItem ? text + effectLines(record["effect"]) : text;
}

QString TooltipData::effectLines(const Value& effects) const
{
    // An empty list gives no text at all, so that the leading break below doesn't leave a gap.
    if (!the<Umbravel>().isTestMode || effects.isEmpty())
        return "";
    QString lines = "<br>";
    for (const Value& effect : effects)
        lines += "<br>" + getEffectDescription(effect);
    return lines;
}

// Fills the places in the language's text for this type of effect. With an amount of -20, a text
// "[increase] by [amount]%" first becomes "[decrease] by [amount]%" and then, in English,
// "decrease by 20%" in red.
QString TooltipData::getEffectDescription(const Value& effect) const
{
    QString text = the<Outside>().language->effectDataTxt(effect["type"].toString());
    // A type without a text is shown as its raw fields in square brackets.
    if (text.isEmpty())
        return '[' + GF::objectToString(effect) + ']';

    const double amount = effect["amount"].toNumber();
    // Swaps two places by way of a string holding one null character. Without that third value,
    // the second replacement could hit the place which the first had just written.
    const auto exchange = [&text](const QString& one, const QString& other) {
        const QString meanwhile(QChar::Null);
        text = replaceFirst(replaceFirst(replaceFirst(text, one, meanwhile), other, one), meanwhile, other);
    };
    if (amount < 0) {
        exchange("[increase]", "[decrease]");
        exchange("[up]", "[down]");
    }
    const bool isChinese = AppData::lang == AppData::ZH;
    // The sign has already gone into the swap, so amounts are shown without it: -20 gives 20 for
    // [amount] and 80 for [100-amount]. A duration is shown as one less than in the record, 3 as
    // 2. Outside Chinese, [up] and [down] are replaced by nothing.
    for (const auto& [place, words] : std::initializer_list<std::pair<const char*, QString>>{
             {"[chance]", effect["chance"].toString()},
             {"[amount]", Value(std::abs(amount)).toString()},
             {"[100-amount]", Value(100 - std::abs(amount)).toString()},
             {"[duration]", Value(effect["duration"].toNumber() - 1).toString()},
             {"[increase]", isChinese ? "增加" : "increase"},
             {"[decrease]", isChinese ? "減少" : "decrease"},
             {"[up]", isChinese ? "上升" : ""},
             {"[down]", isChinese ? "下降" : ""}})
        text = replaceFirst(text, place, words);
    // An amount of 0 counts with the positive ones and is blue.
    return inColor(amount < 0 ? red : blue, text);
}

QString TooltipData::inColor(Text color, const QString& words)
{
    // The words are joined on after arg() has run, so a "%1" within them stays as it is.
    return QString("<font color='%1'>").arg(color) + words + "</font>";
}

QString TooltipData::nameOf(const Value& record)
{
    return "<b>" + record["name"].toString() + "</b>";
}

QString TooltipData::described(const QString& description)
{
    return description.isEmpty() ? "" : "<br><br>" + description;
}

QString TooltipData::title(Text key) const
{
    return the<Outside>().language->titleTxt(key);
}

std::shared_ptr<Character> TooltipData::player() const
{
    return the<Party>().getMainChar();
}

} // namespace legacy
