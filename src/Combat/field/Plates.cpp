#include "Combat/field/Plates.h"

#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "app/kit/EventHandler.h"

namespace {

const QStringList partsOfPlate{"wood", "nameTxt", "txtmc", "rankMC", "hpBar", "hpText", "statusInfoBtn"};

double shareOfPool(double amount, double maximum)
{
    return maximum > 0 ? std::clamp(amount / maximum, 0.0, 1.0) : 0;
}

QString amountOfPool(qint64 amount, qint64 maximum)
{
    return QString::number(amount) + '/' + QString::number(maximum);
}

QString nameLineOf(const Value& level, const QString& nameAsHtml)
{
    return "Lv." + level.toString().toHtmlEscaped() + ' ' + nameAsHtml;
}

void fillCharacterInfo(const Clip& holder, const Value& info)
{
    const QString name = info["character_name"].toString();
    const bool isOwn = info["character_id"].toString() == Value(Character.char_id).toString();
    const QString plain = "Lv." + info["character_level"].toString() + ' ' + name;
    holder["nameTxt"].setHtml(isOwn ? plain.toHtmlEscaped() : Character.colorifyText(info["character_id"], plain));
    if (!info["character_rank"].isNone())
        holder["rankMC"].gotoAndStop(info["character_rank"].toInt());
}

void movePlate(const Clip& holder, QPointF move)
{
    for (const QString& name : partsOfPlate + QStringList{"targetArrow"})
        if (const Clip part = holder.find(name))
            part.moveTo(part.x() + std::round(move.x()), part.y() + std::round(move.y()));
}

} // namespace

void fillPlayerInfo(const Clip& holder, combat::Fighter& fighter)
{
    holder.show();
    if (const combat::CharacterModel* character = fighter.asCharacter())
        return fillCharacterInfo(holder, character->character_info);

    const Value& info = static_cast<combat::Creature&>(fighter).info;
    const QString prefix = fighter.isPet() ? "pet_" : fighter.isNpc() ? "npc_" : "enemy_";
    holder[fighter.isPet() ? "txtmc.nameTxt" : "nameTxt"].setHtml(
        nameLineOf(info[prefix + "level"], info[prefix + "name"].toString().toHtmlEscaped()));
    if (fighter.isNpc())
        holder["rankMC"].gotoAndStop(info["npc_rank"].toInt());
    else if (fighter.isEnemy())
        holder["rankMC"].hide();
}

void showLife(const Clip& holder, double hp, double maxHp)
{
    constexpr double lowLife = 0.3;
    const double share = shareOfPool(hp, maxHp);
    const Clip bar = holder["hpBar"], text = holder["hpText"];
    bar.setScaleX(share);
    bar.gotoAndStop(share < lowLife ? "low" : "sound");
    text.setVisible(Plates.SHOW_HP_TEXT && bar.isVisible());
    text.setText(amountOfPool(qint64(hp), qint64(maxHp)));
}

void updateHealthBar(const Clip& holder, const combat::Fighter& fighter)
{
    showLife(holder, fighter.health_manager.current_hp, fighter.health_manager.max_hp);
}

void showPlate(const Clip& holder, const combat::Fighter& fighter, bool shown)
{
    for (const QString& part : partsOfPlate)
        holder.find(part).setVisible(shown && !(part == u"rankMC" && fighter.isEnemy()));
    updateHealthBar(holder, fighter);
}

// It rises as far as the interface lets it, and then covers no more than a hat; the tallest have theirs at their feet.
// The interface reaches lowest above the outermost slots, and lower in the right corner than in the middle.
void movePlateClearOfFigure(const Clip& holder, int slot)
{
    constexpr double overlap = 6, heightOfAHat = 50, belowTheFeet = 2, underTheBar = 146;
    constexpr QPointF corner(1460, 250);
    const QRectF plate = holder["wood"].boundsIn(holder), onStage = plate.translated(holder.position());
    QPointF move(0, std::min(0.0, holder["charMc"].boundsIn(holder).top() + overlap - plate.bottom()));
    const auto above = [&](double ceiling) { return ceiling - onStage.top() - move.y(); };

    // The last slot's plate has no room to step aside from the corner. The second's does so only for a giant, whose
    // feet are behind the others.
    double ceiling = slot == 2 ? 345 : underTheBar;
    if (slot == 1 && onStage.right() > corner.x() && above(corner.y()) <= heightOfAHat)
        ceiling = corner.y();
    if (const double tooHigh = above(ceiling); tooHigh > 0)
        move.setY(tooHigh <= heightOfAHat || slot == 1 ? move.y() + tooHigh : belowTheFeet - plate.top());
    if (onStage.top() + move.y() < corner.y())
        move.setX(std::min(0.0, corner.x() - onStage.right()));
    movePlate(holder, move);
    if (const Clip arrow = holder["targetArrow"]; holder.y() + arrow.y() < underTheBar)
        arrow.moveTo(plate.left() + move.x() - 64, plate.top() + move.y() + 8);

    // Two tall ones have theirs side by side. The first of a team stands nearer to the middle.
    const Clip front = slot == 1 ? holder.parent().find(holder.name().chopped(1) + '0') : Clip();
    if (const Clip wood = front.find("wood"); wood.isShown() && wood.overlaps(holder["wood"])) {
        const QRectF ahead = wood.boundsIn(front.parent()), behind = onStage.translated(move);
        const bool isOnTheLeft = behind.left() < ahead.left();
        movePlate(front, {isOnTheLeft ? behind.right() - ahead.left() : behind.left() - ahead.right(), 0});
    }
}

void showPool(const Clip& panel, const QString& pool, qint64 amount, qint64 maximum)
{
    panel["txt_" + pool].setText(amountOfPool(amount, maximum));
    panel[pool + "Bar"].setScaleX(shareOfPool(amount, maximum));
}

void hideSageInterface(const Clip& scene)
{
    for (const char* part : {"senjutsuTransition", "actionBar.btn_senjutsu", "actionBar.btn_ninjutsu"})
        scene[part].hide();
    for (const char* part : {"btn_activate_senjutsu", "txt_sp", "spBar", "spBarBg", "spIcon"})
        scene["char_hpcp"][part].hide();
    scene["char_hpcp.black_bg"].setHeight(38.45);
}

// Sage power reads as none until the first change of a pool.
void fillMainHealthBarInfo(const Clip& panel, combat::CharacterModel& character)
{
    const Value& info = character.character_info;
    panel.show();
    disableButton(panel["btn_activate_senjutsu"]);
    panel["txt_name"].setHtml(info["character_name"].toString().toHtmlEscaped());
    panel["txt_lvl"].setText(info["character_level"].toString());
    showPool(panel, "hp", info["character_hp"].toInt(), info["character_max_hp"].toInt());
    showPool(panel, "cp", info["character_cp"].toInt(), info["character_max_cp"].toInt());
    showPool(panel, "sp", 0, info["character_max_sp"].toInt());
    showPool(panel, "xp", info["character_xp"].toInt64(), StatManager.calculate_xp(character.getLevel()));
}

void updateMainHealthBar(const Clip& panel, combat::CharacterModel& character)
{
    const combat::HealthManager& pools = character.health_manager;
    showPool(panel, "hp", pools.current_hp, pools.max_hp);
    showPool(panel, "cp", pools.current_cp, pools.max_cp);
    showPool(panel, "sp", pools.current_sp, pools.max_sp);
    enableButton(panel["btn_activate_senjutsu"], character.actions_manager.canUseSageMode());
}
