#include <QGuiApplication>
#include <gmock/gmock.h>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

// Qt, fontconfig and the sound libraries keep a few things until the process ends.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libdbus\nleak:libSDL2\n";
}

extern "C" const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Freed memory is set aside for a while, to tell who still uses it. The 256 MB that are usual make a game much slower.
// Of the memory that libraries have for each thread, the sanitizer would keep a list of its own. That goes wrong now
// and then, and the search for leaks crashes on it: "Tracer caught signal 11".
extern "C" const char* __asan_default_options()
{
    return "quarantine_size_mb=64:intercept_tls_get_addr=0";
}

int main(int argc, char** argv)
{
    testing::InitGoogleMock(&argc, argv);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("SDL_AUDIODRIVER", "dummy");
    QGuiApplication application(argc, argv);
    const int result = RUN_ALL_TESTS();
#ifdef __SANITIZE_ADDRESS__
    // Not only when the process ends: by then OpenSSL no longer clears up after a thread that is still on its way out.
    __lsan_do_leak_check();
#endif
    return result;
}
