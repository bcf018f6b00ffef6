/*
 * Writes fighters' names, ranks and pools into the clips of their holders and of the main panel,
 * and moves the plates to where they can be read. Nothing is remembered here but the option for
 * life in figures; the rest is read from the fighter or measured on the clips at each call. Plates
 * are therefore arranged from what is visible at that moment, and a changed option shows once the
 * bars are redrawn.
 */
#include "Combat/field/Plates.h"

#include "Combat/field/Faces.h"
#include "Combat/field/PlateLayout.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Creature.h"
#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "app/kit/EventHandler.h"

namespace {

const QStringList partsOfPlate{"wood", "nameTxt", "txtmc", "rankMC", "hpBar", "hpText", "statusInfoBtn"};

double shareOfPool(double amount, double maximum)
{
    // An empty pool without a maximum gives an empty bar instead of a division by zero, and 150 of
    // 100 still gives just a full one.
    return maximum > 0 ? std::clamp(amount / maximum, 0.0, 1.0) : 0;
}

QString amountOfPool(qint64 amount, qint64 maximum)
{
    return QString::number(amount) + '/' + QString::number(maximum);
}

QString nameLineOf(const Value& level, const QString& nameAsHtml)
{
    // Only the level is escaped here; the name must come as HTML already.
    return "Lv." + level.toString().toHtmlEscaped() + ' ' + nameAsHtml;
}

void fillCharacterInfo(const Clip& holder, const Value& info)
{
    const QString name = info["character_name"].toString();
    // Compared as text, so an id kept as a number still matches one kept as a string.
    const bool isOwn = info["character_id"].toString() == Value(Character.char_id).toString();
    const QString plain = "Lv." + info["character_level"].toString() + ' ' + name;
    holder["nameTxt"].setHtml(isOwn ? plain.toHtmlEscaped() : Character.colorifyText(info["character_id"], plain));
    if (!info["character_rank"].isNone())
        holder["rankMC"].gotoAndStop(info["character_rank"].toInt());
}

// Its name, badge and bar, in the space of the scene.
QRectF plateOf(const Clip& holder)
{
    const Clip badge = holder.find("rankMC"), scene = holder.parent();
    const QRectF wood = holder["wood"].boundsIn(scene);
    // A hidden badge doesn't widen the plate, so badges must be shown or hidden before the plates
    // are arranged.
    return badge.isVisible() ? wood | badge.boundsIn(scene) : wood;
}

plates::Bearer bearerOf(const Clip& holder)
{
    // A mirrored figure has the other side to its right, hence 1, which keeps its plate from lying
    // wholly in the right half.
    return {partsOf(holder), headOf(holder), faceOf(holder), plateOf(holder).size(),
            holder["charMc"].scaleX() < 0 ? 1 : -1};
}

void movePlate(const Clip& holder, const plates::Spot& spot)
{
    constexpr double heightOfTheArrow = 61;
    // The way from where the plate is now, so arranging again doesn't add up. All parts move by
    // the same rounded step and keep their places to each other.
    const QPointF move = spot.plate.topLeft() - plateOf(holder).topLeft();
    for (const QString& name : partsOfPlate)
        if (const Clip part = holder.find(name))
            part.moveTo(part.x() + std::round(move.x()), part.y() + std::round(move.y()));
    // The spot is in the scene's space, while the arrow is moved within its holder.
    const QRectF arrow = spot.arrow.translated(-holder.position());
    holder["targetArrow"].moveTo(std::round(arrow.center().x()), std::round(arrow.bottom()) - heightOfTheArrow);
}

} // namespace

void fillPlayerInfo(const Clip& holder, combat::Fighter& fighter)
{
    holder.show();
    if (const combat::CharacterModel* character = fighter.asCharacter())
        return fillCharacterInfo(holder, character->character_info);

    // Whoever is not a character must be a creature, as the cast is unchecked. The kind then picks
    // the keys, such as `pet_level` or `npc_name`.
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
    // Strictly below: 29 of 100 is low, 30 is not.
    bar.gotoAndStop(share < lowLife ? "low" : "sound");
    // The figures follow the bar, so the bar's visibility has to be settled before this.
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
    // Comes last, because the loop has just shown the text of the bar whatever the option says.
    updateHealthBar(holder, fighter);
}

void arrangePlates(const Clip& scene)
{
    // Grows as plates are placed: the interface comes first, then the enemies' plates, and the
    // player's team has to make do with the room left.
    std::vector<QRectF> taken = interfaceOf(scene);
    for (const char* team : {"enemyMc_", "charMc_"}) {
        std::vector<Clip> holders;
        std::vector<plates::Bearer> bearers;
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (const Clip holder = scene.find(team + QString::number(slot)); holder.isVisible()) {
                holders.push_back(holder);
                bearers.push_back(bearerOf(holder));
            }
        const std::vector<plates::Spot> spots = plates::layOut(bearers, taken);
        // Without room for all there are no spots, and this side's plates stay where they were.
        // Otherwise the spots come in the order of the holders.
        for (size_t index = 0; index < spots.size(); ++index) {
            movePlate(holders[index], spots[index]);
            taken.push_back(spots[index].plate);
        }
    }
}

void showPool(const Clip& panel, const QString& pool, qint64 amount, qint64 maximum)
{
    // The pool's name makes the clips' names: "hp" leads to `txt_hp` and `hpBar`.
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
    // These come from the character's record, whereas updateMainHealthBar() reads the running
    // pools of the fight.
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
    // The only place here that can turn the button on, after fillMainHealthBarInfo() has turned it
    // off.
    enableButton(panel["btn_activate_senjutsu"], character.actions_manager.canUseSageMode());
}
