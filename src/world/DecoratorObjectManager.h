#pragma once
// What decorates the map: houses, paths, ponds, trees that nobody fells, grass. The server names them by the ids of
// assets/data/decorations.json.

#include <map>
#include <optional>
#include <string>

#include "engine/Registry.h"
#include "engine/Singleton.h"
#include "protocol/World.h"
#include "world/Pool.h"
#include "world/Scenery.h"

struct DecoratorTemplate {
    static constexpr const char* File = "decorations";

    struct Movement {
        std::string pictures;  // "fx/smoke": one is shown after the other
        float perSecond = 0, x = 0, y = 0;
        void Read(const Row& in);
    };

    std::string id;
    std::string sprite;
    std::map<std::string, std::string> seasonSprites;  // in place of the other
    int shadow = 0;
    Scenery::Stands stands = Scenery::Stands::Upright;
    std::vector<Movement> moves;
    std::string light;  // "lamp": the pictures light/lamp/
    bool sways = false;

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
