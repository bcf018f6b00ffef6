// Must not compile: each of the three mistakes gives one line of error. CMakeLists.txt has the test.
#include "app/Screen.h"

class Clumsy : public Screen {
public:
    explicit Clumsy(Main& main) : Screen(main, "Clumsy")
    {
        onClick(clip, &Clumsy::pick);
        atFrame(
            clip, 2, [] {}, "too much");
        call("Shrine.bow", {}, &Clumsy::close);
    }

    void pick(int) {}
    void close() {}
};
