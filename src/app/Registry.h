#pragma once

#include "app/Screen.h"
#include "app/Tour.h"

#include <QHash>

#include <map>

// Every screen that can be opened by name, and every picture that the tour takes. A name that is entered twice is
// logged as an error, with the files that enter it.
class Registry {
public:
    // With everything that has entered itself through `Screens`.
    static Registry whole();

    struct Entry {
        // `content` is an external panel's movie; `arguments` say what the screen is opened for.
        std::function<std::shared_ptr<Screen>(Main&, const Clip& content, const Value& arguments)> make;
        bool isExternal = false;
    };
    using Steps = std::function<void(Tour&)>;
    using OpenStage = std::function<void(Main&, const QString& movie)>;

    // The constructor says what kind of screen it is: (Main&), or, for an external panel, (Main&, Clip content). Either
    // may also take `const Value& arguments`. The tour opens it over the village, unless it is given a view of the same
    // name.
    template <class Kind>
    void add(const QString& name)
    {
        add(name, entryOf<Kind>());
    }
    void add(const QString& name, Entry entry);

    // For a test that wants its own screen or stage under a name.
    template <class Kind>
    void standIn(const QString& name)
    {
        standIn(name, entryOf<Kind>());
    }
    void standIn(const QString& name, Entry entry) { entries[name] = std::move(entry); }
    void standIn(const QString& className, OpenStage open) { stages[className] = std::move(open); }

    // A picture for the tour, taken after these steps in a game that has only just been made.
    void view(const QString& name, Steps steps);

    // A stage by its class, as missions and exams name it: features/stages/StageLoad.h.
    void stage(const QString& className, OpenStage open);

    const Entry* find(const QString& name) const;
    OpenStage findStage(const QString& className) const { return stages.value(className); }
    std::map<QString, Steps> views() const;

private:
    template <class Kind>
    static Entry entryOf()
    {
        constexpr bool isExternal = std::constructible_from<Kind, Main&, Clip>;
        const auto make = [](Main& main, const Clip& content, const Value& arguments) -> std::shared_ptr<Screen> {
            if constexpr (std::constructible_from<Kind, Main&, Clip, const Value&>)
                return makeScreen<Kind>(main, content, arguments);
            else if constexpr (isExternal)
                return makeScreen<Kind>(main, content);
            else if constexpr (std::constructible_from<Kind, Main&, const Value&>)
                return makeScreen<Kind>(main, arguments);
            else
                return makeScreen<Kind>(main);
        };
        return {make, isExternal};
    }

    bool claim(const char* kind, const QString& name);

    const char* file = "a test";           // that is entering its own
    std::map<QString, const char*> claims; // the file, by "screen Panels.Shop"
    std::map<QString, Entry> entries;
    std::map<QString, Steps> tourViews;
    QHash<QString, OpenStage> stages;
};

// How a file enters screens and views, with no mention anywhere else:
//
//     const Screens shrineScreens{addShrine, addOfferings}; // each a `void add…(Registry& registry)`
struct Screens {
    using Adder = void (*)(Registry&);
    Screens(std::initializer_list<Adder> adders, const char* file = __builtin_FILE());
};

// The usual steps of a view. All open the screen over the village. `pressed` then presses these buttons, each time
// waiting for what follows, and `pressedAs` does so as that one of the ready characters; `answered` has this in place
// of the server's reply.
Registry::Steps pressed(const QString& screen, const QStringList& buttons);
Registry::Steps pressedAs(const QString& character, const QString& screen, const QStringList& buttons);
Registry::Steps answered(const QString& screen, const QString& method, const Value& reply);
