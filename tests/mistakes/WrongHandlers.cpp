// Must not compile: each of the three mistakes gives one line of error. tests/program/MistakesTest.cpp tries it.
#include "app/Screen.h"

class Clumsy : public Screen {
public:
    explicit Clumsy(Main& main) : Screen(main, "Clumsy")
    {
        onClick(clip, &Clumsy::pick);
        atFrame(
            clip, 2, [] {}, "too much");
        ask("Shrine.bow", {}, &Clumsy::pick);
    }

    void pick(int) {}
    void close() {}
};
