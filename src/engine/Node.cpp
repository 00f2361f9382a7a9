/*
 * Keeps the tree of nodes and leads components through their lives. A change to a switch or a
 * parent runs down the tree as UpdateActive and reaches each component as UpdateWorking, which
 * alone decides between Enable and Disable; these enter it in the loop's lists or take it out.
 * Destroying goes in passes: switch off, tell the end, make references null, then hand the memory
 * to the loop. Handlers run in the middle of most of this and may change the tree, so flags are
 * set before they are called and looked at again afterwards.
 */
#include "engine/Node.h"

#include <algorithm>

#include "engine/Element.h"
#include "engine/Log.h"
#include "engine/Loop.h"

// Takes one out of the list that owns it.
template <class T>
static std::unique_ptr<T> TakeOut(std::vector<std::unique_ptr<T>>& owned, const T& wanted) {
    // The wanted one must be in the list; its place is used without a test for the end.
    const auto at = std::find_if(owned.begin(), owned.end(), [&](auto& one) { return one.get() == &wanted; });
    auto taken = std::move(*at);
    owned.erase(at);
    return taken;
}

// ---- components

Component::Component() : node(*Node::_building) {}

// What was added to a node that had gone already was never told its end.
Component::~Component() {
    for (auto& listener : _listening) listener->End();
}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    UpdateWorking();
}

void Component::UpdateWorking() {
    // All three must hold. The comparison with _working makes this harmless to call after any
    // change, and OnEnable and OnDisable take turns.
    const bool working = _mayWork && _enabled && node._active;
    if (working == _working) return;
    if (working)
        Enable();
    else
        Disable();
}

void Component::Enable() {
    // Set before OnEnable, because Start refuses tasks while this is false.
    _working = true;
    Loop& loop = *Loop::_current;
    if (!_started) loop._toStart.push_back(*this);
    // The bits come from Node::Add: a class with its own OnStep and OnLateFrame has 1 + 4 = 5 and
    // is never called for OnFrame.
    if (_overrides & 1) loop._steps.Add(*this);
    if (_overrides & 2) loop._frames.Add(*this);
    if (_overrides & 4) loop._lateFrames.Add(*this);
    // While this is set, Listen puts new listeners into the list that Disable ends.
    _enabling = true;
    Loop::Guard(node.name, [this] { OnEnable(); });
    _enabling = false;
    if (_working) return;
    // It switched itself off and then began to listen.
    for (auto& listener : std::exchange(_listeningWhileEnabled, {})) listener->End();
}

// Whoever hears of it may switch it on again at once: what begins then must not end here.
void Component::Disable() {
    _working = false;
    Loop& loop = *Loop::_current;
    if (_overrides & 1) loop._steps.Remove(*this);
    if (_overrides & 2) loop._frames.Remove(*this);
    if (_overrides & 4) loop._lateFrames.Remove(*this);
    const auto listening = std::exchange(_listeningWhileEnabled, {});
    const auto runs = std::exchange(_runs, {});
    Loop::Guard(node.name, [this] { OnDisable(); });
    for (auto& listener : listening) listener->End();
    for (auto& named : runs) named.run->Cancel();
}

void Component::End() {
    // The flag is set before OnDestroy runs, so a Destroy called from there finds it and OnDestroy
    // comes only once.
    if (std::exchange(_ended, true)) return;
    _mayWork = false;
    Loop::Guard(node.name, [this] { OnDestroy(); });
    // Emptied after OnDestroy, so whatever that began to listen to ends too.
    for (auto& listener : std::exchange(_listening, {})) listener->End();
}

void Component::Run(Task<> task) { Start({}, std::move(task)); }

void Component::Start(std::string name, Task<> task) {
    // The task is dropped without having started.
    if (!_working) return;
    // Finished runs leave the list only here, so it can hold some until the next start.
    std::erase_if(_runs, [](auto& named) { return named.run->HasEnded(); });
    const auto run = std::make_shared<TaskRun>(std::move(task));
    _runs.push_back({std::move(name), run});
    run->Start();
}

void Component::StopTasks() {
    const auto runs = std::exchange(_runs, {});
    for (auto& named : runs) named.run->Cancel();
}

Task<> Component::CallLater(double seconds, std::function<void()> call) {
    co_await Wait(seconds);
    call();
}

// The old call must be cancelled first; afterwards the new one would bear the same name and be
// cancelled with it.
void Component::Later(std::string name, double seconds, std::function<void()> call) {
    CancelLater(name);
    Start(std::move(name), CallLater(seconds, std::move(call)));
}

// There may be two: a call that replaced itself stands in the list until the next task starts.
void Component::CancelLater(std::string_view name) {
    // Goes by index and holds its own pointer to the run, so the loop stays valid if cancelling
    // changes the list.
    for (size_t i = 0; i < _runs.size(); ++i) {
        const auto run = _runs[i].run;
        // Tasks from Run have no name, and an empty name must not cancel them all.
        if (!name.empty() && _runs[i].name == name) run->Cancel();
    }
}

// ---- the tree

Node::~Node() = default;

Node& Node::AddChild(std::string childName, bool active) {
    _children.push_back(std::unique_ptr<Node>(new Node(this, std::move(childName))));
    Node& child = *_children.back();
    child.layer = layer;
    child._activeSelf = active;
    // Set directly, without UpdateActive: the new node has no components or children to tell.
    child._active = active && _active;
    return child;
}

void Node::Adopt(std::unique_ptr<Component> owned, uint8_t overrides) {
    Component& component = *owned;
    component._overrides = overrides;
    // Owned by the node before OnCreate, so Get finds it there. As _mayWork is still false,
    // nothing that OnCreate switches can start it early.
    _components.push_back(std::move(owned));
    const Ref<Component> alive(component);
    component.OnCreate();
    // OnCreate may have destroyed the component or its node; then it must not begin to work.
    if (!alive) return;
    component._mayWork = true;
    component.UpdateWorking();
}

Node* Node::Find(std::string_view childName) const {
    for (auto& child : _children)
        if (child->name == childName) return child.get();
    return nullptr;
}

void Node::SetParent(Node& parent, bool keepWorldPlace) {
    // Moving below itself would cut a ring off from the tree; IsBelow counts the node itself, so
    // that is refused too.
    if (&parent == _parent || parent.IsBelow(*this) || IsLeaving() || parent.IsLeaving()) return;
    // Read before the move, while the place still follows from the old parent.
    const Vec2 place = Position();
    if (_parent->element) _parent->element->MarkPending();
    parent._children.push_back(TakeOut(_parent->_children, *this));
    _parent = &parent;
    if (_parent->element) _parent->element->MarkPending();
    ++_moves;
    // SetPosition can't replace this: it marks nothing when the local position happens to stay the
    // same.
    MarkStale();
    if (keepWorldPlace) SetPosition(place);
    UpdateActive();
}

int Node::SiblingIndex() const {
    const auto& siblings = _parent->_children;
    const auto at = std::find_if(siblings.begin(), siblings.end(), [this](auto& n) { return n.get() == this; });
    return int(at - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    if (_parent->element) _parent->element->MarkPending();
    auto& siblings = _parent->_children;
    const int from = SiblingIndex();
    index = std::clamp(index, 0, int(siblings.size()) - 1);
    // Only the nodes between the two places shift by one. In A B C D, moving A from 0 to 2 turns
    // the first three and gives B C A D.
    if (index > from)
        std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + index + 1);
    else
        std::rotate(siblings.begin() + index, siblings.begin() + from, siblings.begin() + from + 1);
}

bool Node::IsBelow(const Node& other) const {
    for (const Node* at = this; at; at = at->_parent)
        if (at == &other) return true;
    return false;
}

// Destroy marks only the top node at first; those below learn of it by asking upwards.
bool Node::IsLeaving() const { return _destroyed || (_parent && _parent->IsLeaving()); }

void Node::SetActive(bool active) {
    if (_activeSelf == active || _destroyed) return;
    _activeSelf = active;
    UpdateActive();
}

// Handlers may change the tree while a pass goes over it, so a pass goes over what was there at its start and
// skips whatever has gone.
template <class T>
static std::vector<Ref<T>> Present(const std::vector<std::unique_ptr<T>>& list) {
    std::vector<Ref<T>> present;
    present.reserve(list.size());
    for (auto& one : list) present.emplace_back(*one);
    return present;
}

// Switching on goes from parents to children, switching off the other way round.
void Node::UpdateActive() {
    // Relies on the parent's _active being up to date, so a parent sets its own before it goes to
    // its children.
    const bool active = _activeSelf && !_destroyed && (!_parent || _parent->_active);
    if (active == _active) return;
    _active = active;
    const auto components = Present(_components);
    const auto children = Present(_children);
    auto updateComponents = [&] {
        for (auto& component : components)
            if (component && _active == active) component->UpdateWorking();
    };
    if (active) updateComponents();
    // If a handler switched this node back meanwhile, the inner call has already gone over
    // everything, and the rest of this pass steps aside.
    for (auto& child : children)
        if (child && _active == active) child->UpdateActive();
    if (!active) updateComponents();
}

// ---- the place

void Node::SetPosition(Vec2 world) { SetLocalPosition(_parent ? _parent->World().Inverse() * world : world); }

void Node::MarkStale() {
    // May stop here because below a stale node all are stale: UpdateWorld brings the parent up to
    // date before the node itself.
    if (_stale) return;
    _stale = true;
    for (auto& child : _children) child->MarkStale();
}

void Node::UpdateWorld() const {
    // Mirroring is a negative x scale, so it passes down to the children through _world.
    const Vec2 scale{_mirrored ? -_scale.x : _scale.x, _scale.y};
    const Transform own = Transform::Of(_position, _degrees, scale);
    _world = _parent ? _parent->World() * own : own;
    // A mirrored parent makes a negative; a and c change sign together, so -2 becomes 2. Nodes
    // below build on the corrected result.
    if (_unturned && _world.a < 0) _world.a = -_world.a, _world.c = -_world.c;
    _stale = false;
}

// ---- the end

// Off before anyone is told: nothing that is added meanwhile may begin to work.
void Node::DisableAll() {
    _active = false;
    for (auto& child : Present(_children))
        if (child) child->DisableAll();
    for (auto& component : Present(_components))
        if (component) component->UpdateWorking();
}

void Node::EndAll() {
    for (auto& child : Present(_children))
        if (child) child->EndAll();
    for (auto& component : Present(_components))
        if (component) component->End();
}

// Runs only after EndAll has been through the whole branch, so every OnDestroy can still use
// references to its neighbours.
void Node::ForgetAll() {
    for (auto& child : _children) child->ForgetAll();
    for (auto& component : _components) component->Forget();
    _destroyed = true;
    Forget();
}

void Destroy(Node& node) {
    if (node._destroyed) return;  // it is on its way already
    // Set first: from here on a second Destroy returns at once and SetParent refuses to move
    // anything in this branch.
    node._destroyed = true;
    node.DisableAll();
    node.EndAll();
    node.ForgetAll();
    // Moving it to the loop keeps the memory until the frame's end, as a handler of this very node
    // may be running. A node without a parent has no list to be taken from.
    if (node._parent) Loop::_current->_deadNodes.push_back(TakeOut(node._parent->_children, node));
}

void Destroy(Component& component) {
    if (component._ended || component.node._destroyed) return;  // it is on its way already
    // If OnDisable destroys the component again, that inner call does all the work. End then does
    // nothing out here, and the null reference prevents a second TakeOut from a list that no
    // longer has it.
    const Ref<Component> alive(component);
    component._mayWork = false;
    component.UpdateWorking();
    component.End();
    if (!alive) return;  // it asked for its own end, or its node's, on the way
    component.Forget();
    Loop::_current->_deadComponents.push_back(TakeOut(component.node._components, component));
}
