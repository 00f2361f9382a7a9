/*
 * Opens the voice library at run time and exchanges protobuf messages with it. Ask returns the
 * immediate response; later results reach Receive on the library's threads and queue under a lock
 * until OnFrame delivers them, room events to OnRoomEvent and answers to the callback left with
 * Await. Sound skips the queue and goes straight to the VoiceOutput of its stream. Load has to
 * finish before the first Ask, because it fills in the library's functions.
 */
#include "voice/LiveKitLibrary.h"

#include <dlfcn.h>

#include <cstdlib>
#include <mutex>

#include "engine/Assets.h"
#include "engine/Worker.h"

#if __has_feature(address_sanitizer)
// The library leaves things behind at the program's end, which are not the game's.
extern "C" const char* __lsan_default_suppressions() { return "leak:livekit.node"; }
#endif

namespace {

struct {
    uint64_t (*request)(const uint8_t* bytes, size_t size, const uint8_t** response, size_t* responseSize);
    bool (*drop)(uint64_t handle);
} library;

// What the library's threads touch. It is never destroyed, for they outlive everything.
struct Arrivals {
    std::mutex lock;
    std::vector<livekit::Event> events;
    // Weak, so that a stream does not keep its output alive.
    std::map<uint64_t, std::weak_ptr<VoiceOutput>> outputs;  // by stream
};
Arrivals& arrivals = *new Arrivals;

// With RUST_LOG=trace in the player's environment the library would print his token. This is said before there are
// threads that might just be reading the environment.
[[maybe_unused]] const int quiet = setenv("RUST_LOG", "error", 1);

void Play(const livekit::AudioStreamEvent& event) {
    const livekit::OwnedAudioFrame& frame = event.frame_received().frame();
    // Holds the frame's memory until the end of this function, so Hear can still read the samples.
    // At the end of a stream there is no frame, and protobuf's default message has an id of 0,
    // which is not dropped.
    const LiveKitHandle samples(frame.handle());
    std::shared_ptr<VoiceOutput> output;
    {
        const std::lock_guard guard(arrivals.lock);
        if (event.has_eos()) {
            arrivals.outputs.erase(event.stream_handle());
        } else if (const auto known = arrivals.outputs.find(event.stream_handle()); known != arrivals.outputs.end()) {
            // The strong reference keeps the output alive through Hear, which runs after the lock
            // is released.
            output = known->second.lock();
        }
    }
    const auto* first = reinterpret_cast<const int16_t*>(frame.info().data_ptr());
    if (output) output->Hear({first, frame.info().samples_per_channel()});
}

void Receive(const uint8_t* bytes, size_t size) {
    livekit::Event event;
    // Parsing copies, so the queued event does not depend on the library's buffer.
    event.ParseFromArray(bytes, int(size));
    if (event.has_audio_stream_event()) return Play(event.audio_stream_event());
    if (event.message_case() == livekit::Event::MESSAGE_NOT_SET) return;  // the game has no use for it
    const std::lock_guard guard(arrivals.lock);
    arrivals.events.push_back(std::move(event));
}

template <class Function>
void Find(void* file, const char* name, Function*& function) {
    function = reinterpret_cast<Function*>(dlsym(file, name));
    if (!function) throw std::runtime_error(dlerror());
}

void Open(const std::string& path) {
    // Must stay open: the functions found in it are called until the program ends.
    void* file = dlopen(path.c_str(), RTLD_LAZY | RTLD_LOCAL);
    if (!file) throw std::runtime_error(dlerror());
    void (*initialize)(void (*receive)(const uint8_t*, size_t), bool captureLogs, const char* sdk, const char* version);
    Find(file, "livekit_ffi_initialize", initialize);
    Find(file, "livekit_ffi_drop_handle", library.drop);
    // Looked up last, because Load takes it as the sign that the library is open: if a lookup
    // fails it stays null, and the next Load tries again.
    Find(file, "livekit_ffi_request", library.request);
    initialize(Receive, false, "cpp", "1");
}

}  // namespace

Task<> LiveKitLibrary::Load() {
    // Opening the library happens on a worker, so it does not hold up the frame.
    co_await OnWorker([path = Assets::Brought("voice/livekit.node")] {
        if (!library.request) Open(path);
        return true;
    });
    if (!Instance) Loop::Kept().AddChild("LiveKitLibrary").Add<LiveKitLibrary>();
}

livekit::Response LiveKitLibrary::Ask(const livekit::Request& request) {
    const std::string bytes = request.SerializeAsString();
    const uint8_t* answer = nullptr;
    size_t size = 0;
    livekit::Response response;
    const uint64_t handle =
        library.request(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), &answer, &size);
    if (handle == 0) return response;
    // The answer lies in the library's memory until its handle is dropped, so it must be parsed
    // first.
    response.ParseFromArray(answer, int(size));
    library.drop(handle);
    return response;
}

void LiveKitLibrary::Hear(uint64_t stream, const std::shared_ptr<VoiceOutput>& output) {
    const std::lock_guard guard(arrivals.lock);
    arrivals.outputs[stream] = output;
}

void LiveKitLibrary::Await(const livekit::Promise& promise, Take take) {
    // An id of 0, as in the empty response of a failed Ask, means that no event will follow: the
    // callback gets an empty one at once, still inside this call.
    if (!promise.async_id()) return take(livekit::Event());
    // Has to happen before the OnFrame that delivers the answer, since Deliver drops an answer
    // that nobody awaits.
    if (Instance) Instance->_awaited[promise.async_id()] = std::move(take);
}

void LiveKitLibrary::OnFrame() {
    std::vector<livekit::Event> events;
    {
        const std::lock_guard guard(arrivals.lock);
        // Swapping keeps the lock short and lets callbacks run without it. They may then call
        // Hear, which takes the same lock and would otherwise block for good.
        events.swap(arrivals.events);
    }
    for (const livekit::Event& event : events) Deliver(event);
}

void LiveKitLibrary::Deliver(const livekit::Event& event) {
    if (event.has_room_event()) return OnRoomEvent(event.room_event());
    if (event.has_panic()) return Log::Error("[LiveKitLibrary] " + event.panic().message());
    // An event of yet another kind falls through to disconnect's default id of 0, under which
    // Await stores nothing, so it is ignored.
    const uint64_t promise = event.has_connect()         ? event.connect().async_id()
                             : event.has_publish_track() ? event.publish_track().async_id()
                                                         : event.disconnect().async_id();
    // Taken out of the map before it is called, so a callback runs once and may itself call Await.
    if (auto awaited = _awaited.extract(promise)) awaited.mapped()(event);
}

LiveKitHandle::~LiveKitHandle() {
    if (_id) library.drop(_id);
}
