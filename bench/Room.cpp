// Messages from the real room server to their handlers: 10,000 a second for ten seconds, in order, none lost.

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "ServerProcess.h"
#include "engine/Loop.h"
#include "session/Room.h"

namespace {
constexpr int PerSecond = 10000, Seconds = 10;

// The second number in statm is the resident memory in pages. With pages of 4,096 bytes, 25,000 of
// them give 102.4. If the file cannot be read, resident stays 0 and so does the result.
double MemoryMegabytes() {
    long total = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return double(resident * sysconf(_SC_PAGESIZE)) / 1e6;
}

struct Stream {
    std::shared_ptr<Room> room;
    int received = 0, outOfOrder = 0;

    // The address is taken by value, since the coroutine may still need it after the caller's
    // string is gone. The handler keeps this, so the Stream must outlive its use.
    Task<> Begin(std::string address) {
        room = co_await RoomClient(address).JoinOrCreate("my_room", Value::Map({{"token", "good"}}));
        // Set before "stream" is sent, so that the first number already finds its handler.
        room->On("number", [this](const Value& message) {
            // The count so far is also the number expected next. If 5 is lost, 6 arrives at a
            // count of 5, and it and the later ones all count as out of order.
            if (message["number"].Whole() != received) ++outOfOrder;
            ++received;
        });
        room->Send("stream", Value::Map({{"perSecond", PerSecond}, {"seconds", Seconds}}));
    }
};

void RoomStream(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const ServerProcess server({"tests/session/room-server.mjs"});
    Loop loop;
    Stream stream;
    for (auto _ : state) {
        const auto run = std::make_shared<TaskRun>(stream.Begin(server.Address()));
        run->Start();
        double memoryEarly = 0;
        Clock::duration busy{};
        // Three seconds of grace; after that the loop ends even if messages are missing, and
        // "lost" tells how many.
        const auto end = Clock::now() + std::chrono::seconds(Seconds + 3);
        while (stream.received < PerSecond * Seconds && Clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
            const auto start = Clock::now();
            // Only these two calls count as busy, not the sleep. At 10,000 a second, 16 ms bring
            // about 160 messages to deliver at once.
            loop.BeginFrame();
            loop.DeliverInbox();
            busy += Clock::now() - start;
            // Taken once, after the first 10,000 messages, so that memory used for starting up
            // does not pass for growth.
            if (memoryEarly == 0 && stream.received > PerSecond) memoryEarly = MemoryMegabytes();
        }
        state.counters["lost"] = PerSecond * Seconds - stream.received;
        state.counters["out_of_order"] = stream.outOfOrder;
        state.counters["memory_growth_MB"] = MemoryMegabytes() - memoryEarly;
        state.counters["main_loop_us_each"] = std::chrono::duration<double, std::micro>(busy).count() / stream.received;
    }
    if (stream.received != PerSecond * Seconds || stream.outOfOrder)
        state.SkipWithError("messages were lost or mixed up");
}
// One iteration only: the stream's counts live outside the loop and would not start from 0 again.
BENCHMARK(RoomStream)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);
}  // namespace
