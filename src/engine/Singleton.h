#pragma once
// Components of which there is one: `class InventoryController : public MonoSingleton<InventoryController>`, then
// `if (const auto bag = InventoryController::Instance) …`. A second one never replaces the first: it destroys its whole
// node.

#include <string>

#include "engine/Log.h"
#include "engine/Loop.h"
#include "engine/Node.h"

// Lives in one scene.
template <class T>
class MonoSingleton : public Component {
public:
    constinit static inline Ref<T> Instance;  // null while there is none

    void OnCreate() override {
        if (BecomeInstance("singleton")) OnSingletonAwake();
    }

protected:
    virtual void OnSingletonAwake() {}

    bool BecomeInstance(const std::string& kind) {
        if (Instance) {
            Log::Warning("[" + Name() + "] Duplicate " + kind + " destroyed on '" + node.name + "'.");
            Destroy(node);
            return false;
        }
        Instance = static_cast<T*>(this);
        return true;
    }

private:
    static std::string Name() {
        const std::string function = __PRETTY_FUNCTION__;  // "… [T = Name]"
        const size_t start = function.rfind("T = ") + 4;
        return function.substr(start, function.size() - 1 - start);
    }
};

// Survives scene changes.
template <class T>
class PersistentSingleton : public MonoSingleton<T> {
public:
    void OnCreate() override {
        if (!this->BecomeInstance("persistent singleton")) return;
        this->node.SetParent(Loop::Kept());
        this->OnSingletonAwake();
    }
};
