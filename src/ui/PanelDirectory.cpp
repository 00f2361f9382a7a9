/*
 * Runs the registered makers to fill a scene's canvas, and calls openers by name.
 */
#include "ui/PanelDirectory.h"

#include "engine/Log.h"

void PanelDirectory::Build(Node& canvas) {
    // The makers append to this list, so it is emptied first; otherwise a second Build would keep
    // the earlier entries.
    _table->panels.clear();
    _table->canvas = canvas;
    for (auto& make : _table->makers) make(canvas);
}

bool PanelDirectory::Open(std::string_view name) {
    const auto found = _table->openers.find(name);
    if (found == _table->openers.end()) {
        Log::Warning("[PanelDirectory] nothing opens as '" + std::string(name) + "'");
        return false;
    }
    found->second();
    return true;
}

std::vector<std::string> PanelDirectory::Names() {
    std::vector<std::string> names;
    for (auto& [name, open] : _table->openers) names.push_back(name);
    return names;
}
