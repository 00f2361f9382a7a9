// Feeds the MessagePack reader with damaged frames. `frames/` holds what a real server sent.
//
//     ninja -C build/debug fuzz
//     build/debug/fuzz /tmp/found tests/fuzz/frames -max_total_time=60 -max_len=65536 -malloc_limit_mb=8

#include <cstdlib>

#include "engine/Value.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::string_view frame(reinterpret_cast<const char*>(data), size);
    try {
        while (!frame.empty()) {
            std::string once, twice;
            MessagePack::Write(MessagePack::Read(frame), once);
            std::string_view rest = once;
            MessagePack::Write(MessagePack::Read(rest), twice);
            if (once != twice || !rest.empty()) std::abort();  // what was understood can be said again
        }
    } catch (const BadValue&) {
    }
    return 0;
}
