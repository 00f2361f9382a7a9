#pragma once
// A panel that is made for one occasion, in front of the one that opens it, and gone when either closes.
//
//     void FeedPanel::Setup(Component& owner, const BagEntry& baby) { OpenFor<FeedPanel>(owner, "Feed", baby); }

#include "engine/Canvas.h"
#include "ui/UIPanelBase.h"

class PanelForOnce : public UIPanelBase {
public:
    void Close() override {
        UIPanelBase::Close();
        Destroy(node);
    }

protected:
    template <class Panel, class... Arguments>
    static Panel& OpenFor(Component& owner, const char* name, Arguments&&... arguments) {
        Node& canvas = owner.node.GetAbove<Canvas>()->node;
        auto& panel = canvas.AddChild(name, false).template Add<Panel>(std::forward<Arguments>(arguments)...);
        panel.UIPanelBase::Open();
        if (auto* opener = owner.node.GetAbove<UIPanelBase>()) panel.Run(panel.CloseWith(*opener));
        return panel;
    }

private:
    Task<> CloseWith(Ref<UIPanelBase> opener) {  // it may be destroyed without being closed
        co_await Until([opener] { return !opener || !opener->IsOpen(); });
        Close();
    }
};
