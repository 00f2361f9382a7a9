#pragma once
// What decorates the map: houses, paths, ponds, trees that nobody fells, grass. The server names them by the ids of
// assets/data/decorations.json.

#include <map>
#include <optional>
#include <string>

#include "engine/Singleton.h"
#include "protocol/Registry.h"
#include "protocol/World.h"
#include "world/Pool.h"
#include "world/Scenery.h"

struct DecoratorTemplate {
    static constexpr const char* File = "decorations";

    std::string id;
    std::string sprite;
    std::map<std::string, std::string> seasonSprites;  // in place of the other
    int shadow = 0;
    Scenery::Stands stands = Scenery::Stands::Upright;

    void Read(const Row& in);
    void ShowOn(Scenery& scenery, const std::string& season) const;
};

class StaticObject : public Scenery {};

class DecoratorObjectManager : public MonoSingleton<DecoratorObjectManager> {
public:
    static constexpr size_t initialPoolSize = 200;

    static const DecoratorTemplate* GetTemplate(std::string_view id);  // in any letter case; null when there is none

    StaticObject& GetStaticObject() { return _pool->Take(); }
    void ReturnStaticObject(StaticObject& object) { _pool->Return(object); }

protected:
    void OnSingletonAwake() override;

private:
    std::optional<Pool<StaticObject>> _pool;
};
