/*
 * Unpacks a map of chunks, each a map of objects by id, into vectors. An absent or nil map gives
 * no chunks, any other value that is no map rejects the message, and a single bad object costs
 * only itself.
 */
#include "protocol/World.h"

std::vector<Chunk> ReadChunks(const Fields& in, std::string_view key) {
    std::vector<Chunk> chunks;
    const Value* byKey = in.Find(key);
    if (!byKey || byKey->IsNil()) return chunks;
    if (!byKey->IsMap()) throw UnreadableMessage("\"" + std::string(key) + "\" is no map of chunks");
    chunks.reserve(byKey->Size());
    for (const auto& [chunkKey, byId] : byKey->Entries()) {
        Chunk& chunk = chunks.emplace_back();
        chunk.key = chunkKey.Text();
        chunk.objects.reserve(byId.Size());
        for (const auto& [id, object] : byId.Entries()) {
            if (!object.IsMap()) continue;
            try {
                chunk.objects.emplace_back().Read(Fields(object));
                // Set after Read, so that the map's key wins over an id inside the object.
                chunk.objects.back().id = id.Text();
            } catch (const SkippedRecord&) {
                // The object was added before it was read, so a half-read one has to be taken out
                // again.
                chunk.objects.pop_back();
            }
        }
    }
    return chunks;
}
