// What a screen's file can name: the components, colours and text styles of the kit, of the files that it uses and of
// its own; and the elements that another may be like.
#pragma once

#include "moviec/Job.h"
#include "moviec/screens/Xml.h"

namespace moviec::screens {

class Vocabulary {
public:
    Vocabulary(Workbench& bench, const QString& screenFile);

    // The elements at the top of the screen's own file.
    const std::vector<Node>& clips() const { return ownClips; }

    const Node* component(const QString& tag) const;
    const Node* style(const QString& id) const;
    // "jade", "#3f7f6b" or "jade/60" (per cent of opacity); invalid if it is none.
    QColor color(const QString& name) const;

    // An element with `like`, written out: the original with the changes made.
    Node withChanges(Node copy, int depth = 0) const;

    // Where a file that an element names lies below art/: beside the screen, beside a used file, or at art/ itself.
    QString locate(const QString& name, const Node& where) const;

private:
    std::vector<Node> load(const QString& file);
    void declare(std::map<QString, Node>& table, const QString& key, Node declaration) const;
    const Node& original(const Node& copy) const;

    Workbench& bench;
    QStringList files;
    std::map<QString, Node> components, styles, colors;
    std::vector<Node> ownClips, usedClips;
};

} // namespace moviec::screens
