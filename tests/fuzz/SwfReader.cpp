/* Feeds the movie reader with libFuzzer. Not part of the build; from the top of the checkout:

     clang++ -std=c++20 -O1 -g -fPIC -fsanitize=fuzzer,address,undefined -fno-sanitize-recover=all -Isrc -Itests \
         tests/fuzz/SwfReader.cpp $(find src/platform/movie -name '*.cpp') src/platform/{data/Bytes,io/Files}.cpp \
         $(pkg-config --cflags --libs Qt6Gui zlib liblzma libcrypto) -o build/fuzz-swf
     build/fuzz-swf -max_total_time=600 -timeout=10 SEEDS

   SEEDS is a folder of small uncompressed movies ("FWS"): a change to a compressed one only breaks its checksum. */
#include "platform/movie/Soundness.h"
#include "platform/movie/Swf.h"

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    qInstallMessageHandler([](auto, const auto&, const auto&) {}); // the picture decoders complain a lot
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    const auto read = swf::read(QByteArray::fromRawData(data, qsizetype(size)), "input");
    if (read ? !isSound(**read) : !read.error().startsWith("input"))
        std::abort();
    return 0;
}
