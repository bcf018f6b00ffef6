#pragma once

#include "app/Runtime.h"

// What tells this device from others: sixteen random hexadecimal digits, made once and kept with the saved options.
QString deviceId(Runtime& runtime);
