#include "app/kit/ToolTip.h"

#include "build/Theme.h"
#include "platform/display/Stage.h"

namespace {

constexpr double labelMargin = 10;
constexpr QMarginsF aroundLabel(16, 14, 16, 14);

// The texts name pure colours, which can't be read on ink.
QString inOurInks(QString html)
{
    static const std::pair<QString, QString> inks[]{{"#ff0000", "#ff8a76"},
                                                    {"#0000ff", "#9dbcec"},
                                                    {"#00cc00", "#8fd6b0"},
                                                    {"#ffcc00", theme::goldLight},
                                                    {"#666666", "#c9c0b8"}};
    for (const auto& [pure, ours] : inks)
        html.replace(pure, ours, Qt::CaseInsensitive);
    return html;
}

QString withTitle(QString html)
{
    const qsizetype end = html.contains('\n') ? html.indexOf('\n') : html.size();
    return html.insert(end, "</font>")
        .prepend(QString(R"(<font face="Kaushan Script" size="34" color="%1">)").arg(theme::goldLight));
}

} // namespace

ToolTip::ToolTip(Clip art) : clip(std::move(art))
{
    clip.setPointerEnabled(false);
}

void ToolTip::show(const QString& html, const Layout& layout, const Clip& subject)
{
    hide();
    if (html.isEmpty())
        return;

    const Clip label = clip["label_txt"];
    label.changeText([&](movie::Text& text) {
        text.box = QRectF(0, 0, std::max(50.0, layout.fixedWidth), 0);
        text.multiline = text.autoSize = true;
        text.wrap = layout.fixedWidth > 0;
    });
    label.setHtml(inOurInks(layout.isTitled ? withTitle(html) : html));
    label.moveTo(labelMargin, 0);
    size = label.textSize();
    if (layout.fixedWidth > 0)
        size.setWidth(std::max(50.0, layout.fixedWidth));

    const Clip plate = clip["bg_mc"];
    plate.clearDrawing();
    const QRectF area = QRectF(QPointF(labelMargin, 0), size) + aroundLabel;
    plate.drawRect(area, QColor(theme::edge), 16);
    plate.drawRect(area.adjusted(2, 2, -2, -2), QColor(theme::ink), 14);
    Stage::current().root.add(clip);

    const auto follow = [this, layout, subject] {
        if (subject && !subject.isShown())
            return hide();
        moveBeside(layout.place + (layout.followMouse ? Stage::current().pointer() : QPointF()));
    };
    scope.every(20, follow);
    if (subject)
        scope.on(subject, Event::RollOut, [this](Event&) { hide(); });
    follow();
}

void ToolTip::hide()
{
    scope.clear();
    clip.removeFromParent();
}

// It opens up and to the right, unless the stage ends there. What counts is the text, not the plate around it; only at
// the stage's edges the plate keeps inside.
void ToolTip::moveBeside(QPointF anchor)
{
    const double left = anchor.x() + size.width() > Stage::width ? anchor.x() - size.width() : anchor.x();
    const double top = anchor.y() < size.height() ? anchor.y() : anchor.y() - size.height();
    const double lowest = Stage::height - size.height() - aroundLabel.bottom();
    clip.moveTo(std::round(std::max(left, aroundLabel.left() - labelMargin)),
                std::round(std::max(std::min(top, lowest), aroundLabel.top())));
}
