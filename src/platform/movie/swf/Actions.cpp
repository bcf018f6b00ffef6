// The older kind of script: a row of actions in the frame itself.
#include "platform/movie/swf/Scripts.h"

namespace swf {
namespace {

enum Action {
    End = 0x00,
    Play = 0x06,
    Stop = 0x07,
    AimAtValue = 0x20, // what follows is told to another clip
    GoToFrame = 0x81,
    Aim = 0x8b,
    GoToLabel = 0x8c,
    DefineNewFunction = 0x8e,
    Try = 0x8f,
    With = 0x94,
    Jump = 0x99,
    DefineFunction = 0x9b,
    JumpIf = 0x9d,
    GoToValue = 0x9f,
};
constexpr int firstWithBody = 0x80;

int lastWord(QByteArrayView body)
{
    return body.size() < 2 ? 0 : qFromLittleEndian<quint16>(body.data() + body.size() - 2);
}

struct Walk {
    std::optional<bool> stopped;

    void through(QByteArrayView all)
    {
        bool isOwn = true;
        qsizetype certainFrom = 0; // whatever stands before this may be skipped
        for (Input in(all); !in.atEnd();) {
            const qsizetype at = all.size() - in.left();
            const int action = in.u8();
            const QByteArrayView body = action < firstWithBody ? QByteArrayView() : in.bytes(in.u16());
            const bool counts = isOwn && at >= certainFrom;
            switch (action) {
            case End: return;
            case Stop: stopped = counts ? true : stopped; break;
            case Play:
            case GoToFrame:
            case GoToLabel:
            case GoToValue: stopped = counts ? false : stopped; break;
            case AimAtValue: isOwn = false; break;
            case Aim: isOwn = body.size() <= 1; break;
            case DefineFunction:
            case DefineNewFunction:
            case With: in.skip(lastWord(body)); break;
            case Try: return; // what it does is uncertain
            case Jump:
            case JumpIf: certainFrom = std::max(certainFrom, all.size() - in.left() + qint16(lastWord(body))); break;
            default: break;
            }
        }
    }
};

} // namespace

std::optional<bool> stopIn(Input actions)
{
    Walk walk;
    try {
        walk.through(actions.rest());
    } catch (const Refusal&) { // what came before the damage holds
    }
    return walk.stopped;
}

} // namespace swf
