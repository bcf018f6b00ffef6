/*
 * Looks the id up in the "device" store, and makes and flushes one if none is there.
 */
#include "boot/DeviceId.h"

#include <QRandomGenerator>

QString deviceId(Runtime& runtime)
{
    Value device = runtime.stores.open("device");
    if (device["id"].toString().isEmpty()) {
        // Padding keeps the length: abc becomes 0000000000000abc.
        device.set("id", QString::number(QRandomGenerator::system()->generate64(), 16).rightJustified(16, '0'));
        runtime.stores.flush("device");
    }
    return device["id"].toString();
}
