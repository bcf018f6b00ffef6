// A mission whose script a test writes.
#pragma once

#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/State.h"
#include "legacy/shell/ShellTest.h"

// Gives the tests a mission with a script and a dialogue box that write what happens to the shared
// log. A test lists the steps, begins, and compares the log.
struct MissionTest : ShellTest {
    // It notes for what it is asked, and that its functions are called. One named "broken" fails.
    struct Script : legacy::MissionClip {
        explicit Script(MissionTest& test) : MissionClip(movie()), test(test)
        {
            type = legacy::MissionData::TYPE_NORMAL;
            setting = Value::record();
        }
        // Static, because it supplies the base class before the script itself exists.
        static movie::MoviePtr movie()
        {
            // Both maps and the cinematic share this shape, so each has an exit and one link.
            const auto ways = sketch::sprite({.tracks = {sketch::track("toTheWell", sketch::plate())}});
            auto movie = std::make_shared<movie::Movie>();
            for (const char* name : {"Arrival", "Map_1", "Map_2"})
                movie->classes[name] = sketch::sprite(
                    {.tracks = {sketch::track("exitMc", sketch::plate()), sketch::track("linkAreaMc", ways)},
                     .className = name});
            return movie;
        }

        Value getData(unsigned step, const QString& event) override
        {
            test.tell(QString("step %1").arg(step), event.isEmpty() ? QStringList() : QStringList(event));
            // Past the last step this yields an empty value instead of failing, which tells the
            // mission that the script is finished.
            return steps.value(int(step));
        }
        void call(const QString& function, const Clip& cinematic) override
        {
            // Throws before anything is noted, so a broken function leaves no entry in the log.
            if (function == "broken")
                throw std::runtime_error("it is broken");
            test.tell(function, cinematic ? QStringList(cinematic.className()) : QStringList());
        }
        void enemiesKilled() override { test.tell("enemiesKilled", {}); }
        using MissionClip::mapData, MissionClip::mapEnemies, MissionClip::setting;

        MissionTest& test;
        QList<Value> steps;
    };
    struct Dialogue : legacy::DialogueMovie {
        explicit Dialogue(MissionTest& test) : test(test) {}
        // Notes just the text of the event it is opened at, even if more follow.
        void show(const Value& events, unsigned step) override
        {
            test.tell("dialogue", {events[int(step)]["text"].toString()});
        }
        MissionTest& test;
    };

    MissionTest() { the<legacy::Outside>().dialogue = std::make_shared<Dialogue>(*this); }

    static Value event(const char* type, std::initializer_list<Value::Field> fields = {})
    {
        Value event = Value::record(fields);
        // Set last, so the type given wins over one among the fields.
        event.set("type", type);
        return event;
    }
    void begin(const QString& id, const QList<Value>& steps)
    {
        // The steps must be in place first, since the dispatch below asks for step 0 at once.
        script->steps = steps;
        mission.setMission(id, script);
        mission.dispatchGameEvent();
    }
    QString screen() const { return document.currentLabel(); }

    legacy::Mission& mission = the<legacy::Mission>();
    const std::shared_ptr<Script> script = std::make_shared<Script>(*this);
};
