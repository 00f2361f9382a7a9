#pragma once
// A line in a workshop's panel that says what went wrong.
//
//     _error = ServiceErrorDisplay::In(box);
//     _error->ShowError(L10n::GetServerMsg("msg", result.message), 4);

#include <string>

#include "engine/Box.h"

class ServiceErrorDisplay : public Component {
public:
    static ServiceErrorDisplay& In(Box& box);  // hidden until there is something to say

    void ShowError(const std::string& message, float autoDismissSeconds = 0);  // 0: until Hide
    void Hide() { node.SetActive(false); }
};
