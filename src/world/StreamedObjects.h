#pragma once
// The farm tiles, or the decorations, that the server has sent for the land round the player, and which of them stand
// on the map. The server says what comes and goes, by chunks; new ones appear a few a frame.

#include <deque>
#include <functional>
#include <string>
#include <unordered_map>

#include "protocol/World.h"
#include "world/Scenery.h"

class StreamedObjects {
public:
    struct Stored {
        FarmObject object;
        std::string chunk;
        Ref<Scenery> shown;
        bool isSent = false;  // its chunk named it when it last came; if not, only its return brings it back
    };

    // Puts an object on the map, or makes what stands there already look like it. Null: it is not to be seen.
    using Show = std::function<Scenery*(const FarmObject& object, Scenery* shown)>;
    using Hide = std::function<void(Scenery& shown)>;

    StreamedObjects(Show show, Hide hide) : _show(std::move(show)), _hide(std::move(hide)) {}

    void Receive(const ChunkDataMessage& message);
    void DropOtherMaps(const std::string& mapId);
    void ShowAgain();  // what decides on their looks has changed
    void ShowQueued(int most);

    bool IsEmpty() const { return _objects.empty(); }
    Stored* Find(const std::string& id);  // null when the server never sent it
    void ShowNow(Stored& stored);
    void ShowSoon(const std::string& id) { _queue.push_back(id); }
    void TakeOff(Stored& stored);
    void Forget(const std::string& id);

private:
    static constexpr size_t MostObjects = 20000;  // a map has a tenth of it

    void Store(const FarmObject& object, const std::string& chunk);
    void ForgetAll(const std::function<bool(const Stored&)>& which);

    const Show _show;
    const Hide _hide;
    std::unordered_map<std::string, Stored> _objects;  // by id
    std::deque<std::string> _queue;                    // ids that may be new on the map
};
