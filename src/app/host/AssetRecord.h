#pragma once

#include "app/Runtime.h"

// Says which of the server's assets are stored on the device. While it exists, the start-up keeps them as they are on
// the server.
inline QString assetRecord(const Settings& settings)
{
    return settings.storageFolder() + "/_assets/state.txt";
}
