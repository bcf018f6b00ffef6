#pragma once

#include "app/kit/ScreenPart.h"
#include "platform/widgets/ScrollPane.h"

// The log of a clan or a crew, the newest entry first. Its art has `room`, `btn_prev` and `btn_next` beside the text.
class HistoryPane : public ScreenPart {
public:
    HistoryPane(Screen& screen, const Clip& words);

    void show(const Value& histories);

private:
    void scroll(int lines);

    const Clip words;
    ScrollPane pane;
};
