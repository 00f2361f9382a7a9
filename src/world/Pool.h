/*
 * Hands out idle things, the last one returned first, and makes a new one when none is waiting.
 */
#pragma once
// Things that left the map wait here, switched off, to come back as others.

#include <string>
#include <vector>

#include "engine/Node.h"

template <class Thing>
class Pool {
public:
    Pool(Node& parent, size_t madeAhead, size_t mostIdle) : _parent(parent), _mostIdle(mostIdle) {
        while (_idle.size() < madeAhead) _idle.emplace_back(Make());
    }

    Thing& Take() {
        if (_idle.empty()) return Make();
        Thing& thing = *_idle.back();
        _idle.pop_back();
        // It is still switched off; whoever takes it has to activate its node.
        return thing;
    }
    void Return(Thing& thing) {
        thing.node.SetActive(false);
        // The limit counts waiting things, not those in use: with mostIdle 2, a third return in a
        // row is destroyed.
        if (_idle.size() < _mostIdle) {
            _idle.emplace_back(thing);
        } else {
            Destroy(thing.node);
        }
    }

private:
    Thing& Make() { return _parent.AddChild("Pooled", false).template Add<Thing>(); }

    Node& _parent;
    const size_t _mostIdle;
    std::vector<Ref<Thing>> _idle;
};
