#pragma once

#include <typeinfo>

// The tests link, and mostly run, before all of the old client's classes are written. Those that need one that isn't
// there yet ask here, and are skipped. Goes with the option of the linker that allows it.
template <class Unwritten>
bool isWritten()
{
    const std::type_info* volatile type = &typeid(Unwritten);
    return type != nullptr;
}
