/*
 * Opens a text panel beside a clicked button and keeps it up to date while it stands. A click on
 * the same fighter's button closes it, and a click on another's moves it there, since opening
 * begins with closing. The handlers that belong to an open panel live in a scope of their own,
 * which closing clears. Each render reads the fighter anew, and closes the panel itself once the
 * button is out of sight or the match is over.
 */
#include "Combat/field/StatusInfo.h"

#include "Combat/Battle.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/effects/Effects.h"
#include "Combat/rules/fighters/CharacterModel.h"
#include "Combat/rules/fighters/Fighter.h"
#include "platform/display/Stage.h"

namespace {

// The panel is laid out at half the size at which the stage shows it.
constexpr double statusZoom = 2;
// Changes that no call to refresh announces show up at the next fifteenth frame.
constexpr int framesBetweenRenders = 15;

bool isWithinStatusButton(Clip element)
{
    // Climbs from the pressed element, so a press on a part inside the button counts as one on the
    // button.
    while (element && element.name() != u"statusInfoBtn")
        element = element.parent();
    return bool(element);
}

QString statusLine(const char* color, const QString& words)
{
    return QString("<font color=\"%1\">").arg(color) + words.toHtmlEscaped() + "</font><br>";
}

QString statusNameOf(const combat::Effect& effect)
{
    if (!effect.name().isEmpty())
        return effect.name();
    const QString known = combat::Effects::getEffectName(effect.key()).value_or(QString());
    // These two words can arrive as text in place of a name, and count as none.
    if (!known.isEmpty() && known != u"null" && known != u"undefined")
        return known;
    // Last resort, made from the key: "guard_break" becomes "Guard break".
    const QString words = effect.key().replace('_', ' ');
    return words.left(1).toUpper() + words.mid(1);
}

} // namespace

// As the word at the start of its bearer's turn counts them. While the bearer chooses, that has just been said.
int StatusInfo::turnsLeft(const combat::Effect& effect) const
{
    // A TurnLess effect with a duration of 3 reads 3 while its bearer may act and 2 at other
    // times. The lower bound keeps a last turn from reading 0.
    const bool isOneMore = combat::Effects::rowOf(effect.key()).listing == combat::Effects::Listing::TurnLess &&
                           battle.controls().whoMayAct() != shown;
    return std::max(1, effect.duration() - (isOneMore ? 1 : 0));
}

// "Poison (10%) (3 Turn)"
QString StatusInfo::siDescribe(const combat::Effect& effect) const
{
    QString line = statusNameOf(effect);
    if (const double amount = effect.amount(); amount > 0) {
        // An effect that says neither what it is goes by size: 40 reads as 40%, 150 as a plain
        // number. Amounts of 0 or less get no bracket at all.
        const bool isPercent = effect.isPercent() || (!effect.isNumber() && amount <= 100);
        line += " (" + Value(amount).toString() + (isPercent ? "%)" : ")");
    }
    return line + (effect.duration() >= 99 ? " (Permanent)" : " (" + QString::number(turnsLeft(effect)) + " Turn)");
}

void StatusInfo::wire(const Clip& itsButton, combat::Fighter& fighter)
{
    itsButton.setChildrenAnswer(false);
    // Both handlers keep a reference to the fighter, who must therefore outlive them.
    scope.on(itsButton, Event::Click, [this, &fighter](Event& click) {
        click.stop();
        if (shown == &fighter)
            close();
        else
            open(click.current, fighter);
    });
    scope.on(itsButton, Event::RemovedFromStage, [this, &fighter](Event&) {
        if (shown == &fighter)
            close();
    });
}

void StatusInfo::open(const Clip& itsButton, combat::Fighter& fighter)
{
    close();
    button = itsButton;
    shown = &fighter;
    const Clip stage = Stage::current().root;
    panel = stage.add(Clip::container("statusInfo"));
    panel.setPointerEnabled(false);
    panel.setScale(statusZoom);
    panel.setFilters({DropShadow{.color = QColor(0, 0, 0, 153), .distance = 2 * statusZoom}});
    text = panel.add(Clip::textField({.format = {.weight = 700, .size = 12, .color = Qt::black},
                                      .html = true,
                                      .multiline = true,
                                      .autoSize = true}));
    text.moveTo(6, 4);
    whileOpen.on(stage, Event::Press, [this](Event& press) {
        // A press on a status button is left to the click that follows. If it closed the panel
        // here, that click would find nobody shown and open the panel again.
        if (!isWithinStatusButton(press.target))
            close();
    });
    whileOpen.eachFrame([this, frames = 0]() mutable {
        if (++frames % framesBetweenRenders == 0)
            render();
    });
    render();
}

// Does no harm when nothing is open, which open and the destructor rely on. The html has to be
// emptied, or reopening on an unchanged fighter would find the same text and leave the new panel
// blank.
void StatusInfo::close()
{
    whileOpen.clear();
    panel.removeFromParent();
    panel = text = button = {};
    shown = nullptr;
    html.clear();
}

void StatusInfo::refresh(const combat::Fighter& fighter)
{
    if (shown == &fighter)
        render();
}

QString StatusInfo::lines() const
{
    const combat::HealthManager& pools = shown->health_manager;
    QString all = statusLine("#E8102A", QString("%1 / %2 HP").arg(pools.current_hp).arg(pools.getMaxHP())) +
                  statusLine("#1E7BE0", QString("%1 / %2 CP").arg(pools.current_cp).arg(pools.max_cp));
    if (pools.max_sp > 0)
        all += statusLine("#D9A300", QString("%1 / %2 SP").arg(pools.current_sp).arg(pools.max_sp));

    QString effects;
    const auto list = [&](const combat::EffectList& held, const char* color) {
        for (const combat::Effect& effect : held)
            if (effect.duration() > 0)
                effects += statusLine(color, siDescribe(effect));
    };
    list(shown->effects_manager.dataDebuff, "#D0021B");
    list(shown->effects_manager.dataBuff, "#1C8C2E");
    all += effects.isEmpty() ? statusLine("#777777", "No active status") : effects;
    // Each line ends in a break, so the last one is cut off.
    return all.chopped(QStringView(u"<br>").size());
}

// To the right of its button if there is room, and else to the left.
void StatusInfo::render()
{
    if (!button.isShown() || !shown->fight.vars.MATCH_RUNNING)
        return close();
    // Text and frame are redrawn only on a change, but the place below is worked out each time, as
    // the button may move. The 12 and 8 are twice the text's inset of 6 and 4.
    if (const QString now = lines(); std::exchange(html, now) != now) {
        text.setHtml(html);
        const QRectF box(0, 0, text.width() + 12, text.height() + 8);
        QPainterPath outline;
        outline.addRect(box);
        panel.clearDrawing();
        panel.draw({outline, QColor(255, 255, 255, 242), movie::Stroke{QColor(0x5a4a2a), 1}});
    }

    constexpr double gap = 14 * statusZoom, margin = 4;
    const double width = (text.width() + 12) * statusZoom, height = (text.height() + 8) * statusZoom;
    const QPointF origin = button.toStage({});
    // On a stage 1000 wide, a text of 188 makes a panel of 400. Beside a button at 600 it would
    // end at 1028, past 996, so it goes to 600 - 28 - 400 = 172.
    const double x = origin.x() + gap + width > Stage::width - margin ? origin.x() - gap - width : origin.x() + gap;
    const double y = std::min(origin.y() - height / 2, Stage::height - height - margin);
    // The near margin is applied last and wins: a panel too large for the stage starts at the
    // margin and runs over the far edge.
    panel.moveTo(std::round(std::max(x, margin)), std::round(std::max(y, margin)));
}
