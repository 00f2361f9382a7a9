#pragma once
// The voice service's own library, loaded when somebody first talks. It takes requests and answers with events; both
// are messages of LiveKit.proto.
//
//     co_await LiveKitLibrary::Load();   // throws where there is none
//     const livekit::Response response = LiveKitLibrary::Ask(request);
//     LiveKitLibrary::Await(response.connect(), [](const livekit::Event& event) { … });

#include <map>

#include "LiveKit.pb.h"
#include "engine/Singleton.h"
#include "voice/VoiceOutput.h"

class LiveKitLibrary : public PersistentSingleton<LiveKitLibrary> {
public:
    static Task<> Load();

    // On any thread. To what it refuses, the library's response is empty.
    static livekit::Response Ask(const livekit::Request& request);

    // The event that keeps a promise, on the main loop. That of an empty response is kept at once, by an empty event.
    using Take = std::function<void(const livekit::Event&)>;
    static void Await(const livekit::Promise& promise, Take take);
    constinit static inline Event<const livekit::RoomEvent&> OnRoomEvent;

    // What comes through a stream goes there as it comes, on the library's threads.
    static void Hear(uint64_t stream, const std::shared_ptr<VoiceOutput>& output);

    void OnFrame() override;

private:
    void Deliver(const livekit::Event& event);

    std::map<uint64_t, Take> _awaited;
};

// Something that the library keeps for the game until this goes.
class LiveKitHandle {
public:
    LiveKitHandle() = default;
    explicit LiveKitHandle(const livekit::Handle& handle) : _id(handle.id()) {}
    LiveKitHandle(LiveKitHandle&& other) noexcept : _id(std::exchange(other._id, 0)) {}
    LiveKitHandle& operator=(LiveKitHandle other) noexcept {
        std::swap(_id, other._id);
        return *this;
    }
    ~LiveKitHandle();

    uint64_t Id() const { return _id; }

private:
    uint64_t _id = 0;
};
