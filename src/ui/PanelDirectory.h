#pragma once
// Joins names to what they open, so that people on the map, menu rows and buttons can open anything.
//
//     PanelDirectory::Add<GiftcodeController>("giftcode");        // once, in the table of app/Panels.cpp
//     PanelDirectory::Open("giftcode");                           // a button, a menu row, "opens" of an NPC
//     PanelDirectory::Get<RemoteInfoPanel>()->SetTarget(player);  // to tell it something first
//
// A name that nobody added opens nothing, and who asks Has() first shows no button for it.

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/PerLogin.h"
#include "ui/UIPanelBase.h"

class PanelDirectory {
public:
    template <class Panel>
    static void Add(std::string name) {
        _table->makers.push_back([name](Node& canvas) {
            Panel& panel = canvas.AddChild(name, false).template Add<Panel>();
            _table->panels.emplace_back(panel);
        });
        Add(std::move(name), [] { Get<Panel>()->Open(); });
    }
    // Whatever else can be opened by name.
    static void Add(std::string name, std::function<void()> open) {
        _table->openers[std::move(name)] = std::move(open);
    }

    // All panels, closed, for a scene that begins.
    static void Build(Node& canvas);
    static Node* CanvasNode() { return _table->canvas.Get(); }  // for panels that are made when they are needed

    static bool Has(std::string_view name) { return _table->openers.contains(name); }
    static bool Open(std::string_view name);
    static std::vector<std::string> Names();

    // Null outside the scene of the panels.
    template <class Panel>
    static Panel* Get() {
        for (auto& panel : _table->panels)
            if (auto* found = dynamic_cast<Panel*>(panel.Get())) return found;
        return nullptr;
    }

private:
    struct Table {
        std::vector<std::function<void(Node&)>> makers;
        std::map<std::string, std::function<void()>, std::less<>> openers;
        std::vector<Ref<UIPanelBase>> panels;
        Ref<Node> canvas;
    };
    static inline PerRun<Table> _table;
};
