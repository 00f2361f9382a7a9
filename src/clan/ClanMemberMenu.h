#pragma once
// What can be done about a member of the clan, oneself included. It depends on both ranks; the server decides.

#include "engine/Widgets.h"
#include "protocol/Clan.h"
#include "ui/UIPanelBase.h"

class ClanMemberMenu : public UIPanelBase {
public:
    void Show(const ClanMemberData& member);  // opens it

    void OnBuild() override;
    void OnEnable() override;

private:
    struct Action {
        const char* label;
        ButtonStyle style;
        std::function<void()> run;
    };
    std::vector<Action> Actions();
    std::vector<Action> ActionsOnOther();
    static Action VoiceAction(const std::string& name);
    void Ask(const char* action, const std::string& question, std::function<void()> run);

    bool IsAsShown() const;

    ClanMemberData _member;
    std::string _myRank;
    Ref<Text> _actionName;
    Rows<Ref<Button>> _buttons;
};
