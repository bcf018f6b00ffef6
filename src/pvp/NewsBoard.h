#pragma once

#include "app/kit/ScreenPart.h"
#include "platform/widgets/ScrollPane.h"

namespace pvp {

// What has changed in the ring, on a board of its own.
class NewsBoard : public ScreenPart {
public:
    explicit NewsBoard(Screen& screen);

    void write(const QString& version, const QString& html);
    void show();
    void hide();

private:
    const Clip announcementMC = screen.clip["announcementMC"];
    const Clip words = announcementMC["txt"];
    std::optional<ScrollPane> pane;
};

} // namespace pvp
