/*
 * Stores what the server sends by id, each object with its chunk, and has _show and _hide change
 * the map. Objects already shown are updated at once, while others wait in _queue until ShowQueued
 * takes them. An id in the queue is only a hint and is looked up again when its turn comes.
 */
#include "world/StreamedObjects.h"

#include <set>

#include "engine/Log.h"
#include "engine/Utf8.h"

// ---- what the server sends

// A chunk that comes again, after a lost connection, tells how everything in it is now.
void StreamedObjects::Receive(const ChunkDataMessage& message) {
    const std::set<std::string_view> gone(message.unloadChunks.begin(), message.unloadChunks.end());
    if (!gone.empty()) ForgetAll([&gone](const Stored& stored) { return gone.contains(stored.chunk); });

    std::set<std::string_view> come;
    for (const Chunk& chunk : message.chunks) come.insert(chunk.key);
    // Everything in a chunk that came again is first marked as not sent. Store sets the mark back
    // for what the message names, and the last loop takes the rest off the map but keeps its
    // entry.
    for (auto& [id, stored] : _objects)
        if (come.contains(stored.chunk)) stored.isSent = false;
    for (const Chunk& chunk : message.chunks)
        for (const FarmObject& object : chunk.objects) Store(object, chunk.key);
    for (auto& [id, stored] : _objects)
        if (!stored.isSent) TakeOff(stored);
}

void StreamedObjects::Store(const FarmObject& object, const std::string& chunk) {
    // At the limit only new ids are turned away; known ones are still updated.
    if (_objects.size() >= MostObjects && !_objects.contains(object.id))
        return Log::Warning("[StreamedObjects] one object too many: " + object.id);
    Stored& stored = _objects[object.id];
    stored.object = object;
    stored.chunk = chunk;
    stored.isSent = true;
    if (stored.shown)
        ShowNow(stored);
    else
        ShowSoon(object.id);
}

void StreamedObjects::DropOtherMaps(const std::string& mapId) {
    ForgetAll([&](const Stored& stored) { return !Utf8::EqualsIgnoringCase(stored.object.mapId, mapId); });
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
    // This goes before the erase, as the entry's Ref is what leads to the scenery to hide.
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
    // Only what really appears counts towards most, so ids that are outdated or refused use up
    // none of it. The pop stands in the loop's header so that continue removes the id as well.
    for (int shown = 0; shown < most && !_queue.empty(); _queue.pop_front()) {
        Stored* stored = Find(_queue.front());
        if (!stored || stored->shown || !stored->isSent) continue;
        ShowNow(*stored);
        if (stored->shown) ++shown;
    }
}

void StreamedObjects::ShowAgain() {
    for (auto& [id, stored] : _objects)
        if (stored.shown) ShowNow(stored);
}

void StreamedObjects::ShowNow(Stored& stored) {
    Scenery* shown = _show(stored.object, stored.shown.Get());
    // The old scenery must be hidden before its Ref is overwritten, or _hide would never be given
    // it.
    if (!shown) TakeOff(stored);
    stored.shown = shown;
}

void StreamedObjects::TakeOff(Stored& stored) {
    if (stored.shown) _hide(*stored.shown);
    // With the Ref cleared, taking it off a second time does nothing.
    stored.shown = nullptr;
}
