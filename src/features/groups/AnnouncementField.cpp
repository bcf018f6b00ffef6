/*
 * Fills the field and keeps in `shown` what it held then, so that later typing can be told from
 * loaded text.
 */
#include "features/groups/AnnouncementField.h"

#include "app/popups/Notices.h"

AnnouncementField::AnnouncementField(Screen& screen, Clip field) : ScreenPart(screen), field(std::move(field)) {}

void AnnouncementField::show(const QString& saved, bool mayWrite)
{
    // Words equal to `saved` go on, so that `shown` catches up after a save.
    if (mayWrite && isUnsaved() && field.text() != saved)
        return;
    field.setText(saved);
    // Read back from the field, which may hold the text differently from `saved`.
    shown = field.text();
}

void AnnouncementField::leave(const Main::Action& leaving)
{
    if (!isUnsaved())
        return leaving();
    showScreen<Confirmation>(screen.clip, main, "Leave without saving the announcement?", scope.guard(leaving));
}
