#pragma once

#include "Storage/FeatureState.h"
#include "platform/data/Value.h"

// The running events, as the start-up fetched them, and where the player left their hub.
struct EventHubFields {
    Value event_data = Value::record();
    int event_current_page = 1;
    QString event_current_tab = "seasonal";
};

inline FeatureState<EventHubFields, Lasts::ForTheRun> EventHubState;
