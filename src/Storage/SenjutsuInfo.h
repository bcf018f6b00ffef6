// The catalogue of sage modes: what they are called, and what they cost.
#pragma once

#include "platform/data/Value.h"

namespace SenjutsuInfo {

// A new record {name, description, premium, token, gold}, for the five newer modes with `released` and `skills`; false
// for an unknown type. The type "other" stands for the skills that are common to all modes.
Value getSenjutsuInfo(const QString& type);

QString displayName(const QString& type); // made up from the type if the catalogue lacks it
bool released(const QString& type);
bool isSenjutsuType(const QString& type); // "other" is none

} // namespace SenjutsuInfo
