#pragma once

#include "app/Screen.h"

// A sheet over the options on which the player lays out the order of auto battle. Every change is saved at once.
class AutoOrderEditor : public Screen {
public:
    explicit AutoOrderEditor(Main& main);

    struct Entry {
        QString key; // its step in an order
        QString label;
        QString name;
    };

private:
    void add(const QString& key);
    void remove(int step);
    void clear();
    void save();
    void autoRefreshPanel();
    void layOut(const Clip& tray, const std::vector<Entry>& chips, const std::function<void(int place)>& onChip);

    const Clip editor;
    const std::vector<Entry> available;
    QStringList order;
    EventHandler chipEvents;
};
