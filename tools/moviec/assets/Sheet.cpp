/*
 * Draws up to 200 compiled assets into a grid of captioned cells. The list is thinned evenly to
 * the number of cells, and each chosen movie is read back from the content folder and drawn by its
 * icon or, without one, by its battle background. A movie that can't be read ends the whole sheet
 * with an Error.
 */
#include "moviec/assets/Sheet.h"

#include "moviec/assets/Catalog.h"
#include "platform/draw/Renderer.h"
#include "platform/movie/Swf.h"

#include <QPainter>

namespace moviec {
namespace {

constexpr int columns = 20, rows = 10;
constexpr int side = 100, margin = 8, captionHeight = 20;
constexpr QSize cell(side + 2 * margin, side + margin + captionHeight);

QImage pictureOf(const QString& path)
{
    const Result<movie::MoviePtr> movie = swf::readFile(path);
    if (!movie)
        throw Error(path, 0, movie.error());
    if (const Clip icon = Clip::of(**movie, "icon"))
        return drawClip(icon, {side, side});
    // Scales 1080 units to the 100 pixels of a side and cuts off 420 units at the left, so x from
    // 420 to 1500 is seen.
    constexpr double shrunk = side / 1080.0;
    return drawClip(Clip::of(**movie, "BattleBG"), {side, side}, QTransform(shrunk, 0, 0, shrunk, -420 * shrunk, 0));
}

} // namespace

QImage contactSheet(const QString& content)
{
    std::vector<Asset> assets = listAssets(content);
    std::erase_if(assets, [](const Asset& asset) { return asset.path.contains("/skill_icons/"); }); // as in skills/

    QImage sheet(cell.width() * columns, cell.height() * rows, QImage::Format_RGB32);
    sheet.fill(QColor(0xf2e6cf));
    QPainter painter(&sheet);
    QFont font("Lato");
    font.setPixelSize(13);
    painter.setFont(font);
    const int count = std::min(columns * rows, int(assets.size()));
    for (int i = 0; i < count; ++i) {
        // Of 500 assets for 200 cells, cell 1 takes asset 2 and cell 199 asset 497. Without assets
        // the count is 0, and this division is never reached.
        const Asset& asset = assets[i * assets.size() / count];
        const QRect box({i % columns * cell.width(), i / columns * cell.height()}, cell);
        painter.drawImage(box.topLeft() + QPoint(margin, margin), pictureOf(content + '/' + asset.path));
        painter.drawText(box, Qt::AlignHCenter | Qt::AlignBottom, asset.record["id"].toString());
    }
    return sheet;
}

} // namespace moviec
