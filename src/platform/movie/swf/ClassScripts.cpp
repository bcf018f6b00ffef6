/*
 * Finds the frames at which a class's timeline stops, by reading its compiled scripts without
 * running them. A Reader unpacks each added script into a Program of constants, names, classes and
 * method bodies. To answer for a class, a Walk goes through its constructor, which speaks for
 * frame 1 and registers methods for other frames; each of those methods then gets a Walk of its
 * own. Methods are tied to bodies by number, and names are compared by their index among the
 * strings. Both stages draw on the caller's budget for scripts.
 */
#include "platform/movie/swf/Scripts.h"

namespace swf {
namespace {

// Numbers of up to 32 bits, seven to a byte.
quint32 readNumber(Input& in)
{
    // The lowest seven bits come first, and a set high bit says that another byte follows: 0xac
    // 0x02 gives 44 + (2 << 7) = 300. Reading ends after the fifth byte even if its high bit is
    // set.
    quint32 number = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        const int byte = in.u8();
        number |= quint32(byte & 0x7f) << shift;
        if (byte < 0x80)
            break;
    }
    return number;
}

void skipNumbers(Input& in, qint64 count)
{
    // The count is wider than a number in the file, so that callers can multiply one without
    // overflow.
    for (; count > 0; --count)
        readNumber(in);
}

int readOffset(Input& in)
{
    // The low word has to be read in a statement of its own, since C++ doesn't fix which side of a
    // + is evaluated first. The top byte carries the sign: fd ff ff gives -65536 + 65533 = -3.
    const int low = in.u16();
    return qint8(in.u8()) * 0x10000 + low;
}

// Instructions that the walk acts on, or whose operands aren't a plain row of numbers. Everything
// from FirstBranch to LastBranch is a branch with one offset.
enum Code {
    PushByte = 0x24,
    PushShort = 0x25,
    PushInteger = 0x2d,
    FirstBranch = 0x0c,
    Branch = 0x10,
    LastBranch = 0x1a,
    BranchByNumber = 0x1b,
    CallProperty = 0x46,
    ReturnNothing = 0x47,
    ReturnValue = 0x48,
    CallPlainly = 0x4c,
    CallForNothing = 0x4f,
    FindStrictly = 0x5d,
    Find = 0x5e,
    GetByName = 0x60,
    GetScope = 0x65,
    GetProperty = 0x66,
    GetThis = 0xd0,
    Debug = 0xef,
    DebugLine = 0xf0,
    DebugFile = 0xf1,
};

// How many numbers follow an instruction that isn't among those above.
int operandsOf(int code)
{
    // A code in neither list counts as having no operands. If one were missing here, its operands
    // would be taken for instructions and the walk would lose its step.
    constexpr std::array one{0x04, 0x05, 0x06, 0x08, 0x2c, 0x2e, 0x2f, 0x31, 0x40, 0x41, 0x42, 0x49, 0x53,
                             0x55, 0x56, 0x58, 0x59, 0x5a, 0x5f, 0x61, 0x62, 0x63, 0x67, 0x68, 0x6a, 0x6c,
                             0x6d, 0x6e, 0x6f, 0x80, 0x86, 0x92, 0x94, 0xb2, 0xc2, 0xc3, 0xf2};
    constexpr std::array two{0x32, 0x43, 0x44, 0x45, 0x4a, 0x4e};
    return std::ranges::count(one, code) ? 1 : std::ranges::count(two, code) ? 2 : 0;
}

} // namespace

class ClassScripts::Reader {
public:
    Reader(Input in, Budget& budget, Program& program) : in(in), budget(budget), program(program) {}

    // The sections follow one another without an index or lengths, so even those of no interest
    // must be read through exactly to reach the next one.
    void read()
    {
        in.skip(4); // when it would start
        in.string();
        in.skip(4); // the version
        readConstants();
        readMethods();
        for (quint32 left = count(); left > 0; --left) { // notes to the compiler
            readNumber(in);
            skipNumbers(in, 2 * qint64(readNumber(in)));
        }
        const quint32 classes = count();
        // The file gives the number of classes once, for two lists: first what belongs to their
        // instances, then what belongs to the classes themselves.
        for (quint32 left = classes; left > 0; --left)
            readClass();
        for (quint32 left = classes; left > 0; --left)
            skipStart();
        for (quint32 left = count(); left > 0; --left)
            skipStart();
        for (quint32 left = count(); left > 0; --left)
            readBody();
    }

private:
    quint32 count()
    {
        const quint32 number = readNumber(in);
        // Paid before anything is read, so that a few bytes that announce billions of entries are
        // refused at once.
        budget.code.spend(number);
        return number;
    }

    // Lists of constants leave out their first entry, which is the same everywhere.
    void forEachConstant(auto read)
    {
        // The stored count includes the entry left out: 3 means that two follow, while 0 and 1
        // both mean none.
        for (quint32 left = count(); left > 1; --left)
            read();
    }

    void readConstants()
    {
        // The order is fixed: signed integers, unsigned ones, doubles, strings, spaces, sets of
        // spaces, names. Names refer to strings and spaces by index.
        forEachConstant([&] { program.integers.push_back(qint32(readNumber(in))); });
        forEachConstant([&] { readNumber(in); });
        forEachConstant([&] { in.skip(8); });
        forEachConstant([&] { program.strings.push_back(in.bytes(readNumber(in))); });
        forEachConstant([&] {
            in.skip(1);
            spaces.push_back(readNumber(in));
        });
        forEachConstant([&] { skipNumbers(in, readNumber(in)); });
        forEachConstant([&] { readName(); });
    }

    void readName()
    {
        enum Kind { Plain = 0x07, PlainAttribute = 0x0d, Late = 0x0f, LateAttribute = 0x10, Latest = 0x11 };
        enum { LatestAttribute = 0x12, Several = 0x09, SeveralAttribute = 0x0e, OfType = 0x1d };
        size_t space = 0, name = 0;
        switch (in.u8()) {
        case Plain:
        case PlainAttribute:
            space = readNumber(in);
            name = readNumber(in);
            break;
        case Late:
        case LateAttribute: name = readNumber(in); break;
        case Latest:
        case LatestAttribute: break;
        case Several:
        case SeveralAttribute:
            name = readNumber(in);
            readNumber(in);
            break;
        case OfType:
            readNumber(in);
            skipNumbers(in, readNumber(in));
            break;
        default: readNumber(in);
        }
        // Every kind adds an entry to both lists, with 0 for what it doesn't give, so that later
        // indexes still fit.
        program.names.push_back(name);
        spaceOfName.push_back(space);
    }

    void readMethods()
    {
        constexpr int hasDefaults = 0x08, hasNames = 0x80;
        for (quint32 left = count(); left > 0; --left) {
            const quint32 parameters = readNumber(in);
            // The result's type, one type for each parameter, and the method's own name.
            skipNumbers(in, 2 + qint64(parameters));
            const int flags = in.u8();
            for (quint32 values = flags & hasDefaults ? readNumber(in) : 0; values > 0; --values) {
                readNumber(in);
                in.skip(1);
            }
            skipNumbers(in, flags & hasNames ? parameters : 0);
        }
    }

    void readClass()
    {
        constexpr int hasSpace = 0x08;
        const quint32 name = readNumber(in);
        readNumber(in); // its base
        skipNumbers(in, in.u8() & hasSpace ? 1 : 0);
        skipNumbers(in, readNumber(in)); // interfaces
        Program::Class one{readNumber(in)};
        readMembers(&one);
        // Of two classes with the same full name in one script, the first holds.
        if (name < program.names.size())
            program.classes.try_emplace(fullName(name), std::move(one));
    }

    QString fullName(size_t name) const
    {
        const auto text = [&](size_t at) {
            return at < program.strings.size() ? QString::fromUtf8(program.strings[at]) : QString();
        };
        // The name must be a valid index into the names. Package "ui" and name "Menu" give
        // "ui.Menu"; a string index out of range reads as empty, and an empty package leaves the
        // name alone.
        const size_t space = spaceOfName[name];
        const QString package = text(space < spaces.size() ? spaces[space] : 0), own = text(program.names[name]);
        return package.isEmpty() ? own : package + u'.' + own;
    }

    void readMembers(Program::Class* owner)
    {
        enum Kind { Slot, Method, Getter, Setter, Class, Function, Constant };
        constexpr int kindBits = 0x0f, hasNotes = 0x40;
        for (quint32 left = count(); left > 0; --left) {
            const quint32 name = readNumber(in);
            const int header = in.u8(), kind = header & kindBits;
            readNumber(in);
            const quint32 value = readNumber(in);
            // The value is an index, followed by a byte for its kind only if the index isn't 0.
            if (kind == Slot || kind == Constant)
                in.skip(readNumber(in) ? 1 : 0);
            // Keyed by the string's index, not the name's, so that a call finds the method even if
            // it names it through another space. Without an owner, members are only read past.
            if (kind == Method && owner && name < program.names.size())
                owner->methods.try_emplace(program.names[name], value);
            if (header & hasNotes)
                skipNumbers(in, readNumber(in));
        }
    }

    void skipStart()
    {
        readNumber(in);
        readMembers(nullptr);
    }

    void readBody()
    {
        // The same number that classes hold for their constructor and methods; it is how the walk
        // finds this body.
        const quint32 method = readNumber(in);
        skipNumbers(in, 4); // the room that it takes
        program.bodies.try_emplace(method, in.bytes(readNumber(in)));
        skipNumbers(in, 5 * qint64(readNumber(in))); // what it catches
        readMembers(nullptr);
    }

    Input in;
    Budget& budget;
    Program& program;
    std::vector<size_t> spaces{0}, spaceOfName{0}; // the first are the names of packages
};

// Follows a method from its first instruction to its last.
class ClassScripts::Walk {
public:
    Walk(const Program& program, Budget& budget) : program(program), budget(budget) {}

    void through(size_t method)
    {
        const auto body = program.bodies.find(method);
        if (body == program.bodies.end())
            return;
        const QByteArrayView all = body->second;
        // Code before this offset may be jumped over, so calls in it decide nothing. It only ever
        // moves forward, which is why branches backwards have no effect on it.
        qsizetype certainFrom = 0;
        for (Input in(all); !in.atEnd();) {
            budget.code.spend();
            const qsizetype at = all.size() - in.left();
            const int code = in.u8();
            const bool isCertain = at >= certainFrom;
            if (code >= FirstBranch && code <= LastBranch) {
                const int offset = readOffset(in);
                // The offset counts from the end of the branch. One at 10 takes four bytes, so an
                // offset of 6 leads to 20, and what stands from 14 to 19 is uncertain.
                certainFrom = std::max(certainFrom, all.size() - in.left() + offset);
            } else if (code == BranchByNumber) {
                // Here offsets count from the start of the instruction. First comes the default,
                // then one more case than the number says.
                certainFrom = std::max(certainFrom, at + readOffset(in));
                for (qint64 left = qint64(readNumber(in)) + 1; left > 0; --left)
                    certainFrom = std::max(certainFrom, at + readOffset(in));
            } else if ((code == ReturnNothing || code == ReturnValue) && isCertain) {
                // A return that may be jumped over doesn't end the walk, as the method can go on
                // behind it.
                return;
            } else {
                follow(code, in, isCertain);
            }
        }
    }

    // Empty until a call that is certain to run decides it; after that, the latest such call
    // holds.
    std::optional<bool> stopped;
    std::vector<std::pair<qint64, size_t>> frameMethods; // the frame's index, and the number of the method's name

private:
    // No stack is kept. Calls are recognised by the instructions shortly before them: the last
    // number, the names read since the last call, the last lookup and the last instruction.
    void follow(int code, Input& in, bool isCertain)
    {
        switch (code) {
        case PushByte: number = qint8(in.u8()); break;
        case PushShort: number = qint16(readNumber(in)); break;
        case PushInteger: {
            const quint32 at = readNumber(in);
            // An index out of range becomes -1, which is later dropped as a frame's index.
            number = at < program.integers.size() ? program.integers[at] : -1;
            break;
        }
        case FindStrictly:
        case Find: found = nameAt(readNumber(in)); break;
        case GetByName:
        // A number followed by a name makes a pair: 4, then frame5, gives (4, frame5). The number
        // is used up, so the next name can't take it again. The operand is read in either case.
        case GetProperty:
            if (const size_t name = nameAt(readNumber(in)); number)
                named.emplace_back(*std::exchange(number, {}), name);
            break;
        case CallProperty:
        case CallPlainly:
        case CallForNothing: {
            const size_t name = nameAt(readNumber(in));
            readNumber(in); // how many values it is given
            // The pairs gathered so far are its arguments: 0, frame1, 14, frame15 register methods
            // for frames 1 and 15. Other calls count only if they appear to go to the clip itself,
            // which means that the same name was just looked up or that `this` comes directly
            // before.
            if (const QByteArrayView text = textOf(name); text == QByteArrayView("addFrameScript"))
                frameMethods.insert(frameMethods.end(), named.begin(), named.end());
            else if (isCertain && (found == name || last == GetThis))
                call(text);
            // Cleared after every call, so that the arguments of one aren't taken for those of the
            // next.
            named.clear();
            break;
        }
        case GetScope: in.skip(1); break;
        // The debugging instructions return early and leave `last` alone, so they may stand
        // between `this` and its call.
        case Debug:
            in.skip(1);
            readNumber(in);
            in.skip(1);
            readNumber(in);
            return;
        case DebugLine:
        case DebugFile: readNumber(in); return;
        default: skipNumbers(in, operandsOf(code));
        }
        last = code;
    }

    void call(QByteArrayView name)
    {
        // Here gotoAndStop counts as going on, since the frame it stops at is the one it is given,
        // not necessarily this one.
        constexpr QByteArrayView goingOn[] = {"play", "gotoAndPlay", "gotoAndStop"};
        if (name == QByteArrayView("stop"))
            stopped = true;
        else if (std::ranges::count(goingOn, name))
            stopped = false;
        found.reset();
    }

    size_t nameAt(size_t at) const { return at < program.names.size() ? program.names[at] : 0; }
    QByteArrayView textOf(size_t name) const
    {
        return name < program.strings.size() ? program.strings[name] : QByteArrayView();
    }

    const Program& program;
    Budget& budget;
    std::optional<qint64> number;                 // the last one that was pushed
    std::vector<std::pair<qint64, size_t>> named; // since the last call: such a number, and the name that followed it
    std::optional<size_t> found;                  // the name that was looked up last
    int last = 0;
};

void ClassScripts::add(Input script, Budget& budget)
{
    Program& program = programs.emplace_back();
    try {
        Reader(script, budget, program).read();
    } catch (const Refusal&) {
        // Without classes, a script that was only partly read is never matched by a lookup.
        program.classes.clear();
    }
}

std::set<int> ClassScripts::stopsOf(const QString& className, Budget& budget) const
{
    std::set<int> frames;
    for (const Program& program : programs) {
        const auto found = program.classes.find(className);
        if (found == program.classes.end())
            continue;
        const auto& [constructor, methods] = found->second;
        // A refusal ends the work on this program alone; the frames found until then are kept.
        try {
            Walk start(program, budget);
            start.through(constructor);
            if (start.stopped.value_or(false))
                frames.insert(1);
            for (const auto& [index, name] : start.frameMethods) {
                const auto method = methods.find(name);
                // Indexes count from 0 and frames from 1, so this bound keeps the frame's number
                // within largestWord.
                if (method == methods.end() || index < 0 || index >= largestWord)
                    continue;
                // A new walk for each method, so that neither a decision nor a remembered name
                // carries over from another.
                Walk frame(program, budget);
                frame.through(method->second);
                if (frame.stopped.value_or(false))
                    frames.insert(int(index) + 1);
            }
        } catch (const Refusal&) { // it is damaged, or endless
        }
    }
    return frames;
}

} // namespace swf
