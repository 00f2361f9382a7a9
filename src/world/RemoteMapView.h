#pragma once
// Another map as a clan pet sees it that was left there: what the server tells of its surroundings, built up far
// outside every map, where only the pet's camera looks. Nobody can touch it.

#include <string>

#include "engine/Singleton.h"

class Camera;
struct Chunk;
struct RemoteMapChunkMessage;

class RemoteMapView : public MonoSingleton<RemoteMapView> {
public:
    static constexpr Vec2 REMOTE_WORLD_OFFSET{4000, 4000};  // where that map's middle lies

    static void BindPetCamera(Camera& camera);  // lets it see what no other camera does
    void Clear();

protected:
    void OnSingletonAwake() override;

private:
    void HandleChunk(const RemoteMapChunkMessage& message);
    void RebuildBackground();
    int SpawnGroup(const std::vector<Chunk>& chunks, bool isFarm);

    std::string _mapId;
    Ref<Node> _objects, _background;
};
