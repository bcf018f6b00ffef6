#pragma once

#include "Storage/Character.h"
#include "platform/display/Clip.h"

// The text in which a chat's next line is written. The line leaves it when it is sent, and comes back if it has not
// been let through: a server may refuse whoever writes too fast.
class ChatField {
public:
    explicit ChatField(Clip text) : text(std::move(text)) {}

    QString take()
    {
        sent = text.text();
        text.setText("");
        return sent;
    }

    // Anybody's line, as the server passes it on.
    void hear(const Value& message)
    {
        if (message["character"]["id"] == Character.char_id)
            sent.clear();
    }

    // Nothing happens if it has been heard, or if the next one has been begun.
    void giveBack()
    {
        const QString line = std::exchange(sent, {});
        if (text.text().isEmpty())
            text.setText(line);
    }

private:
    const Clip text;
    QString sent;
};
