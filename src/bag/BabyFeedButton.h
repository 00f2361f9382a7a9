#pragma once
// On the description of a young mount: how far it has grown, how long until it goes on, and the way to feed it while it
// is hungry. The server's clock decides; when the time shown has run out, it is asked.

#include "engine/Box.h"
#include "items/BagEntry.h"
#include "protocol/Breeding.h"

class BabyFeedButton : public Component {
public:
    explicit BabyFeedButton(BagEntry baby) : _baby(std::move(baby)) {}

    void OnCreate() override;
    void OnEnable() override;

private:
    void HandleBabyStageUpdate(const BabyStageUpdateMessage& update);
    void TakeStage(int secondsRemaining);
    void Show();
    Task<> Count();
    void Ask() const;

    const BagEntry _baby;
    int _secondsRemaining = 0;
    bool _hasTime = false;  // as was told last: the server ends it
    Ref<Button> _button;
};
