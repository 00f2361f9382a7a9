#pragma once
// Somebody invites the player to a clan. The next invitation takes the place of one that was not answered.

#include "ui/UIPanelBase.h"

struct ClanInviteReceivedMessage;

class ClanInviteDialog : public UIPanelBase {
public:
    void OnCreate() override;
    void OnBuild() override;
    void OnBackKey() override { Answer(false); }

    // ---- used nowhere else

    void Show(const ClanInviteReceivedMessage& invite);

private:
    void Answer(bool accepted);

    std::string _clanId;
    Ref<Text> _message;
    Ref<Button> _decline, _accept;
};
