#include "world/StreamedObjects.h"

#include <algorithm>

// ---- what the server sends

void StreamedObjects::Receive(const ChunkDataMessage& message) {
    ForgetAll([&](const Stored& stored) {
        return std::ranges::find(message.unloadChunks, stored.chunk) != message.unloadChunks.end();
    });
    for (const Chunk& chunk : message.chunks) ReceiveChunk(chunk);
}

// A chunk that comes again, after a lost connection, tells how everything in it is now.
void StreamedObjects::ReceiveChunk(const Chunk& chunk) {
    for (auto& [id, stored] : _objects)
        if (stored.chunk == chunk.key) stored.isSent = false;
    for (const FarmObject& object : chunk.objects) {
        Stored& stored = _objects[object.id];
        stored.object = object;
        stored.chunk = chunk.key;
        stored.isSent = true;
        if (stored.shown)
            ShowNow(stored);
        else
            _queue.push_back(object.id);
    }
    for (auto& [id, stored] : _objects)
        if (!stored.isSent) TakeOff(stored);
}

void StreamedObjects::DropOtherMaps(const std::string& mapId) {
    ForgetAll([&](const Stored& stored) { return !EqualsIgnoringCase(stored.object.mapId, mapId); });
    // What came before its map was known has not been shown yet.
    _queue.clear();
    for (const auto& [id, stored] : _objects)
        if (!stored.shown) _queue.push_back(id);
}

StreamedObjects::Stored* StreamedObjects::Find(const std::string& id) {
    const auto found = _objects.find(id);
    return found == _objects.end() ? nullptr : &found->second;
}

void StreamedObjects::Forget(const std::string& id) {
    if (Stored* stored = Find(id)) TakeOff(*stored);
    _objects.erase(id);
}

void StreamedObjects::ForgetAll(const std::function<bool(const Stored&)>& which) {
    for (auto entry = _objects.begin(); entry != _objects.end();) {
        if (!which(entry->second)) {
            ++entry;
            continue;
        }
        TakeOff(entry->second);
        entry = _objects.erase(entry);
    }
}

// ---- what stands on the map

void StreamedObjects::ShowQueued(int most) {
    for (int shown = 0; shown < most && !_queue.empty(); _queue.pop_front()) {
        Stored* stored = Find(_queue.front());
        if (!stored || stored->shown || !stored->isSent) continue;
        ShowNow(*stored);
        if (stored->shown) ++shown;
    }
}

void StreamedObjects::ShowNow(Stored& stored) {
    Scenery* shown = _show(stored.object, stored.shown.Get());
    if (!shown) TakeOff(stored);
    stored.shown = shown;
}

void StreamedObjects::TakeOff(Stored& stored) {
    if (stored.shown) _hide(*stored.shown);
    stored.shown = nullptr;
}
