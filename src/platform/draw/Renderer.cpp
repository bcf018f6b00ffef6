#include "platform/draw/Renderer.h"

#include "platform/draw/Flattener.h"

namespace {

// Tiles are never merged, since Qt's sampling depends on where a row starts, and they stay under 96 rows, from where
// Qt would split each picture over its own threads and wait for them.
constexpr QSize tileSize(480, 45);
// So few are drawn sooner than other threads wake: ten tiles of the village take 0.2 ms alone, and 0.4 ms shared.
constexpr size_t fewTiles = 16;

class Tiles {
public:
    explicit Tiles(const QImage& canvas)
        : canvas(canvas), columns((canvas.width() + tileSize.width() - 1) / tileSize.width()),
          count(columns * ((canvas.height() + tileSize.height() - 1) / tileSize.height()))
    {
    }

    QRect rect(int tile) const
    {
        return QRect({tile % columns * tileSize.width(), tile / columns * tileSize.height()}, tileSize) & canvas.rect();
    }

    std::vector<draw::Hash> hashes(const draw::Stamps& stamps) const
    {
        std::vector<draw::Hash> hashes(count);
        for (const draw::Stamp& stamp : stamps) {
            const QRect& bounds = stamp.bounds;
            for (int row = bounds.top() / tileSize.height(); row <= bounds.bottom() / tileSize.height(); ++row)
                for (int at = bounds.left() / tileSize.width(); at <= bounds.right() / tileSize.width(); ++at)
                    hashes[row * columns + at].add(stamp.hash);
        }
        return hashes;
    }

    void queue(draw::Work& work, int tile, const draw::Stamps& stamps, Qt::GlobalColor background) const
    {
        work.add(0, [this, tile, &stamps, background] {
            QImage pixels = draw::windowOn(canvas, rect(tile));
            pixels.fill(background);
            drawStamps(pixels, rect(tile).topLeft(), stamps);
        });
    }

    const QImage& canvas;
    const int columns, count;
};

} // namespace

Renderer::Renderer() : flattener(std::make_unique<draw::Flattener>()) {}

Renderer::~Renderer() = default;

QRegion Renderer::render(const Clip& root, QSize size, Stage::Quality quality)
{
    if (canvas.size() != size) {
        canvas = draw::newImage(size);
        tileHashes.clear();
    }
    if (canvas.isNull() || !root)
        return {};
    canvas.detach(); // whoever has kept the last picture keeps it as it was

    const Element& top = *root.element();
    const QTransform fit =
        QTransform::fromScale(double(size.width()) / Stage::width, double(size.height()) / Stage::height);
    const draw::Stamps& stamps = flattener->flatten(top, top.matrix, fit, top.color, size, quality);

    const Tiles tiles(canvas);
    const std::vector<draw::Hash> hashes = tiles.hashes(stamps);
    tileHashes.resize(tiles.count);
    draw::Work work;
    QRegion changed;
    for (int tile = 0; tile < tiles.count; ++tile) {
        if (std::exchange(tileHashes[tile], hashes[tile].value()) != hashes[tile].value()) {
            tiles.queue(work, tile, stamps, Qt::black);
            changed += tiles.rect(tile);
        }
    }
    work.run(fewTiles);
    return changed;
}

int Renderer::rastersMade() const
{
    return flattener->rastersMade();
}

qsizetype Renderer::cachedBytes() const
{
    return flattener->cachedBytes();
}

QImage drawClip(const Clip& clip, QSize size, const QTransform& matrix)
{
    QImage canvas = draw::newImage(size);
    if (canvas.isNull() || !clip) {
        canvas.fill(Qt::transparent);
        return canvas;
    }
    draw::Flattener flattener;
    const draw::Stamps& stamps = flattener.flatten(*clip.element(), {}, matrix, {}, size, Stage::Quality::Best);
    const Tiles tiles(canvas);
    draw::Work work;
    for (int tile = 0; tile < tiles.count; ++tile)
        tiles.queue(work, tile, stamps, Qt::transparent);
    work.run();
    return canvas;
}
