/*
 * Changes scenes in steps. Define keeps plans by name, Prepare points `next` at one, and each
 * Advance runs one piece of its loading. Once all pieces have run and Release was called, a
 * further Advance replaces the old root, builds the new scene and announces it.
 */
#include "engine/Scene.h"

#include <map>

#include "engine/Log.h"
#include "engine/Loop.h"

namespace {

std::map<std::string, Scenes::Plan, std::less<>> plans;
std::string current;
Ref<Node> root;

// The one scene that is being prepared.
struct Next {
    const Scenes::Plan* plan = nullptr;
    size_t loaded = 0;
    bool released = false;

    bool IsLoaded() const { return plan && loaded == plan->loading.size(); }
} next;

}  // namespace

void Scenes::Define(Plan plan) {
    const std::string name = plan.name;
    plans.insert_or_assign(name, std::move(plan));
}

const std::string& Scenes::Current() { return current; }
Node& Scenes::Root() { return *root; }

void Scenes::Enter(std::string_view name) {
    Prepare(name);
    Release();
}

void Scenes::Prepare(std::string_view name) {
    if (next.plan && next.plan->name == name) return;
    const auto plan = plans.find(name);
    // Starts a fresh record, which forgets an earlier Release; so Enter has to prepare first and
    // release afterwards.
    next = {plan == plans.end() ? nullptr : &plan->second};
    if (!next.plan) Log::Error("[Scenes] there is no scene '" + std::string(name) + "'");
}

bool Scenes::IsPrepared(std::string_view name) { return next.IsLoaded() && next.plan->name == name; }

float Scenes::Progress() {
    if (!next.plan) return 0;
    // One piece of four gives 0.25. A plan without pieces counts as loaded, so nothing is divided
    // by zero.
    return next.IsLoaded() ? 1 : float(next.loaded) / float(next.plan->loading.size());
}

void Scenes::Release() { next.released = next.plan != nullptr; }

bool Scenes::Advance() {
    if (!next.plan) return false;
    if (!next.IsLoaded()) {
        Loop::Guard(next.plan->name, next.plan->loading[next.loaded++]);
        return false;
    }
    if (!next.released) return false;
    const Plan& plan = *next.plan;
    // Cleared before the build, so that a scene asked for by build or by a listener of OnEntered
    // is not wiped out afterwards.
    next = {};
    if (root) Destroy(*root);
    Node& fresh = Loop::Root().AddChild(plan.name, false);
    root = fresh;
    current = plan.name;
    Loop::Guard(plan.name, [&] { plan.build(fresh); });
    fresh.SetActive(true);
    OnEntered(current);
    return true;
}

void Scenes::Close() {
    // `next` points into `plans`, so it goes first.
    next = {};
    plans.clear();
    current.clear();
    root = nullptr;
}
