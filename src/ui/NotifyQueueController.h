#pragma once
// Short notices at the top of the screen, newest first. Everyone raises them the same way, in any scene:
//
//     Notify(L10n::Get("msg.rename.success"));

#include <string>
#include <vector>

#include "engine/Node.h"

class NotifyItemView;

class NotifyQueueController : public Component {
public:
    static constexpr size_t MaxNotifications = 3;

    void OnCreate() override;
    void OnFrame() override;

private:
    void HandleNotifyReceived(const std::string& type, const std::string& message);
    void MoveToSlots();

    std::vector<Ref<NotifyItemView>> _activeItems;  // newest first
    float _top = 0;
};
