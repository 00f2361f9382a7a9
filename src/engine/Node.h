#pragma once
// The tree that everything in the game stands in: a Node has a name, a place and children; its Components
// say what it is and does.
//
// Life of a component: OnCreate at once when it is added, on switched-off nodes too. OnEnable when its node
// and all parents are on, parents first. OnStart once, before its first step or frame. OnDisable and
// OnDestroy at the end, children first, while references still work. Memory goes at the end of the frame, so
// a handler may destroy the very object it belongs to.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Event.h"
#include "engine/Geometry.h"
#include "engine/Ref.h"
#include "engine/Task.h"

class Element;
class Node;

class Component : public Tracked {
public:
    virtual ~Component();

    Node& node;  // the node it sits on

    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnStep() {}  // 120 times a second of game time
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after every OnFrame
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    // A component can be switched off alone; it works while it and its node are on.
    void SetEnabled(bool enabled);
    bool IsWorking() const { return _working; }

    // Listens until OnDisable when called from OnEnable, else until OnDestroy. The handler is a lambda or a
    // member function of the caller.
    template <class... Args, class Handler>
    void Listen(Event<Args...>& event, Handler handler) {
        if constexpr (std::is_member_function_pointer_v<Handler>)
            ListenTo(event, MemberHandler<Args...>(handler));
        else
            ListenTo(event, typename Event<Args...>::Handler(std::move(handler)));
    }

    // Starts a task that belongs to this component. Switched off, a component runs none.
    void Run(Task<> task);
    void StopTasks();

    // Calls back after some seconds of game time. The same name again replaces the call.
    void Later(std::string name, double seconds, std::function<void()> call);
    void CancelLater(std::string_view name);

protected:
    Component();

private:
    friend class Node;
    friend class Loop;
    friend void Destroy(Component& component);

    struct NamedRun {
        std::string name;
        std::shared_ptr<TaskRun> run;
    };

    template <class... Args, class Owner, class... Taken>
    auto MemberHandler(void (Owner::*method)(Taken...)) {
        return typename Event<Args...>::Handler(
            [self = static_cast<Owner*>(this), method](Args... args) { (self->*method)(args...); });
    }
    template <class... Args>
    void ListenTo(Event<Args...>& event, typename Event<Args...>::Handler handler) {
        auto& list = _enabling ? _listeningWhileEnabled : _listening;
        std::erase_if(list, [](auto& listener) { return listener->HasEnded(); });
        list.push_back(event.Subscribe(std::move(handler)));
    }
    void UpdateWorking();
    void Enable();
    void Disable();
    void End();
    void Start(std::string name, Task<> task);
    static Task<> CallLater(double seconds, std::function<void()> call);

    std::vector<std::shared_ptr<Listener>> _listening, _listeningWhileEnabled;
    std::vector<NamedRun> _runs;
    uint8_t _overrides = 0;  // which of OnStep, OnFrame, OnLateFrame its class has
    bool _mayWork = false;   // between its creation and its end
    bool _enabled = true, _working = false, _enabling = false, _started = false, _ended = false;
};

// What kind of thing a node is: cameras choose by it what they show, and blows what they can strike.
enum class Layer : uint8_t { Default, Npc, ObstacleCheck, PlayerPreview, RemoteMap };

class Node final : public Tracked {
public:
    ~Node();

    std::string name;
    std::string tag;
    Layer layer = Layer::Default;
    Element* element = nullptr;  // its rectangle, when it lies on a canvas

    // ---- the tree

    Node& AddChild(std::string name, bool active = true);
    Node* Parent() const { return _parent; }
    const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }
    Node* Find(std::string_view name) const;  // a direct child
    void SetParent(Node& parent, bool keepWorldPlace = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsLastSibling() { SetSiblingIndex(int(_parent->_children.size()) - 1); }
    bool IsBelow(const Node& other) const;  // this node itself counts
    // How often any node got another parent: whoever remembers what lies above looks again when this changed.
    static uint32_t Moves() { return _moves; }

    void SetActive(bool active);
    bool IsActive() const { return _active; }  // it and all its parents are on
    bool IsActiveSelf() const { return _activeSelf && !_destroyed; }

    // ---- components

    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    template <class T, class... Args>
    T& Add(Args&&... args) {
        _building = this;
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        T& component = *made;
        constexpr auto overrides = uint8_t((requires { requires IsUnchanged<decltype(&T::OnStep)>; } ? 0 : 1) |
                                           (requires { requires IsUnchanged<decltype(&T::OnFrame)>; } ? 0 : 2) |
                                           (requires { requires IsUnchanged<decltype(&T::OnLateFrame)>; } ? 0 : 4));
        Adopt(std::move(made), overrides);
        return component;
    }

    template <class T>
    T* Get() const {
        for (auto& component : _components)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    // The first in tree order on this node or below; switched-off nodes count unless told otherwise.
    template <class T>
    T* GetBelow(bool onlyActive = false) const {
        if (onlyActive && !_active) return nullptr;
        if (T* found = Get<T>()) return found;
        for (auto& child : _children)
            if (T* found = child->GetBelow<T>(onlyActive)) return found;
        return nullptr;
    }
    template <class T>
    T* GetAbove() const {
        for (const Node* at = this; at; at = at->_parent)
            if (T* found = at->Get<T>()) return found;
        return nullptr;
    }
    template <class T, class Call>
    void Each(Call&& call, bool onlyActive = false) const {
        if (onlyActive && !_active) return;
        for (size_t i = 0; i < _components.size(); ++i)
            if (auto* found = dynamic_cast<T*>(_components[i].get())) call(*found);
        for (size_t i = 0; i < _children.size(); ++i) _children[i]->Each<T>(call, onlyActive);
    }

    // ---- the place

    Vec2 Position() const { return World().Position(); }
    void SetPosition(Vec2 world);
    Vec2 LocalPosition() const { return _position; }
    void SetLocalPosition(Vec2 position) { Change(_position, position); }
    Vec2 Scale() const { return _scale; }
    void SetScale(Vec2 scale) { Change(_scale, scale); }
    void SetRotation(float degrees) { Change(_degrees, degrees); }

    // Art faces left; a mirrored node and all below it face right.
    bool IsMirrored() const { return _mirrored; }
    void SetMirrored(bool mirrored) { Change(_mirrored, mirrored); }
    // Texts and bars over a figure follow it but never turn with it.
    void SetUnturned(bool unturned) { Change(_unturned, unturned); }

    const Transform& World() const {
        if (_stale) UpdateWorld();
        return _world;
    }

private:
    friend class Component;
    friend class Loop;
    friend void Destroy(Node& node);
    friend void Destroy(Component& component);

    Node(Node* parent, std::string name) : name(std::move(name)), _parent(parent) {}

    // The hook is still Component's. A private one can't be looked at from here: it is the class's own.
    template <class Hook>
    static constexpr bool IsUnchanged = std::is_same_v<Hook, void (Component::*)()>;
    template <class T>
    void Change(T& member, T value) {
        if (member == value) return;
        member = value;
        MarkStale();
    }

    void Adopt(std::unique_ptr<Component> component, uint8_t overrides);
    bool IsLeaving() const;  // it, or a parent, is being destroyed: it stays where it is
    void UpdateActive();
    void MarkStale();
    void UpdateWorld() const;
    void DisableAll();
    void EndAll();
    void ForgetAll();

    Node* _parent;
    std::vector<std::unique_ptr<Node>> _children;
    std::vector<std::unique_ptr<Component>> _components;

    Vec2 _position, _scale{1, 1};
    float _degrees = 0;
    bool _mirrored = false, _unturned = false;
    bool _activeSelf = true, _active = false, _destroyed = false;
    mutable bool _stale = true;
    mutable Transform _world;

    static inline Node* _building = nullptr;
    static inline uint32_t _moves = 0;
};

// Everything on and below the node ends; when this returns, references to it are null.
void Destroy(Node& node);
void Destroy(Component& component);

// A callback handed to someone else: it does nothing once its owner is gone.
template <class Call>
auto Bound(Component& owner, Call call) {
    return [owner = Ref<Component>(owner), call = std::move(call)](auto&&... args) {
        if (owner) call(std::forward<decltype(args)>(args)...);
    };
}
