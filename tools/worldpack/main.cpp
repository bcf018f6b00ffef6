// worldpack WORLD ART SERVER: packs the folder WORLD into the folder SERVER.
#include "worldpack/Pack.h"

int main(int count, char** arguments)
{
    if (count != 4) {
        qCritical("usage: worldpack WORLD ART SERVER");
        return 2;
    }
    const auto pack = worldpack::expand(arguments[1], arguments[2]);
    if (!pack) {
        qCritical().noquote() << QString("%1/%2").arg(arguments[1], pack.error());
        return 1;
    }
    if (!worldpack::write(*pack, arguments[3])) {
        qCritical("%s: can't be written", arguments[3]);
        return 1;
    }
    return 0;
}
