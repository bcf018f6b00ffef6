#pragma once

#include <QString>

namespace server {

// For whatever enters itself before `main` begins. If another file has the name, the program ends at its first start
// and says which two they are.
void claimName(const char* kind, const QString& name, const char* file);

} // namespace server
