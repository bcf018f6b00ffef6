#pragma once

#include "platform/display/Clip.h"

// Fills a profile's `txt_hp`, `txt_cp`, `txt_agility`, `txt_crit`, `txt_dodge`, `txt_purify` and `txt_accuracy` from
// whatever answers `calculate_stats_with_data`.
template <class Calculator>
void showStats(const Clip& sheet, Calculator&& calculator)
{
    const auto stat = [&](const QString& kind) { return calculator.calculate_stats_with_data(kind).toString(); };
    for (const QString pool : {"hp", "cp"})
        sheet["txt_" + pool].setText(stat(pool) + " / " + stat(pool));
    sheet["txt_agility"].setText(stat("agility"));
    sheet["txt_crit"].setText(stat("critical") + "%");
    for (const QString chance : {"dodge", "purify", "accuracy"})
        sheet["txt_" + chance].setText(stat(chance) + "%");
}
