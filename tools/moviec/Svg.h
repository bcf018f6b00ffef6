// The part of SVG that the art uses: paths and basic shapes, groups with transforms, gradients, texts.
#pragma once

#include "platform/movie/Movie.h"

#include <QHash>
#include <QStringList>

#include <stdexcept>

namespace moviec {

// A mistake in the art. `what()` reads "file:line: message".
class Error : public std::runtime_error {
public:
    Error(const QString& file, int line, const QString& message)
        : std::runtime_error(QString("%1:%2: %3").arg(file).arg(line).arg(message).toStdString())
    {
    }

    // The same, ending with what was being made.
    Error within(const QString& subject) const { return Error(what() + (" (for " + subject + ')').toStdString()); }

private:
    explicit Error(const std::string& text) : std::runtime_error(text) {}
};

struct SvgNode {
    enum class Kind { Group, Path, Text };

    Kind kind = Kind::Group;
    int line = 0;
    QString id;
    QStringList classes;
    QHash<QString, QString> data; // the data-… attributes, without that prefix
    QString comment;              // the one that stands before it, or before the group that only places it
    QTransform transform;
    double opacity = 1;

    std::vector<SvgNode> children; // of a group
    movie::Path path;              // of a path, with the fill and stroke that it inherits
    QString text;                  // of a text, which stands with its baseline at `anchor`
    movie::TextFormat format;
    QPointF anchor;

    const SvgNode* find(const QString& id) const; // at any depth

    // All paths within it as one flat list, with transforms and opacities worked in; its own transform is left out.
    // Texts become outlines.
    std::vector<movie::Path> flatten() const;

    // Fills the paths of that class, and all paths within groups of that class.
    void recolor(const QString& className, QColor color);
};

// What is shown for a colour that a drawing is painted with. The others stay.
using Paints = QHash<QRgb, QRgb>;

struct Svg {
    QString file;
    QSizeF size;
    SvgNode root;

    static Svg read(const QString& file, const Paints& paints = {}); // throws Error
};

} // namespace moviec
