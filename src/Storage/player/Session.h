// What the start-up and the log-in have learnt, and the player's options.
#pragma once

#include "platform/data/Value.h"
#include "platform/time/Deadline.h"

#include <optional>

namespace player {

struct Session {
    QString build_num = "1.1.10";

    // From the version check.
    Value _;    // its decimal text is the vector of the password cipher
    QString __; // the key of the password cipher
    QString cdn;
    QString pvp_socket = "";  // empty: the default address
    QString chat_socket = ""; // likewise
    bool storage_delete = false;

    bool web = false;
    bool pvp_debug = false;

    QString account_username, account_id, sessionkey;
    int account_type = 0;     // 0 free, 1 premium
    int emblem_duration = -1; // of an emblem that runs out
    qint64 account_tokens = 0;
    QStringList hide_event; // despite its name, the optional features whose buttons are shown
    Value banners = Value::list();
    Value clan_season_number, crew_season_number, sw_season_number;
    std::optional<Deadline> day_end; // the player's own midnight, if the server tells it
    int welcome_status = 0;          // 1: the welcome bonus is used up
    bool has_notification = false;
    QStringList features;

    Value rgb_data = Value::record(); // "#rrggbb" by character id
    quint32 name_color = 0xEBCF34;

    bool play_items_animation = true;
    bool intel_class_animation = true;
    bool senjutsu_animation = true;
    bool is_stickman = false;
};

} // namespace player
