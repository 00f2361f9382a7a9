/*
 * Sets up at the start what outlives single scenes: language and volumes first, then components on
 * a kept node that react to events of the whole program. The back key goes to the front panel,
 * entering the login scene lifts the loading cover, and a pause writes the preferences.
 */
#include "ui/Services.h"

#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/Scene.h"
#include "ui/AdaptiveFrameRate.h"
#include "ui/GlobalUIClickSound.h"
#include "ui/L10n.h"
#include "ui/LoadingPopup.h"
#include "ui/LoadingProgressUI.h"
#include "ui/LocalSettingsCache.h"
#include "ui/Notify.h"
#include "ui/NotifyQueueController.h"
#include "ui/PlayerLocaleSelector.h"
#include "ui/SoundManager.h"
#include "ui/UIPanelBase.h"

namespace {

// What holds in every scene.
class HouseRules : public Component {
public:
    void OnCreate() override {
        Listen(App::OnKey, &HouseRules::CloseWithBackKey);
        Listen(Scenes::OnEntered, &HouseRules::UncoverLogin);
        Listen(Device::OnPause, [] { Preferences::SaveNow(); });
        Listen(Preferences::OnRefused, [] { Notify(L10n::Get("device.settings.refused")); });
    }
    void OnStart() override {
        if (Preferences::WereDamaged()) Notify(L10n::Get("device.settings.damaged"));
    }

private:
    void CloseWithBackKey(const KeySample& key) {
        const bool isBack = key.key == Key::Back || key.key == Key::Escape;
        // While the loading popup is shown `panel` stays null, so the key closes nothing beneath
        // it.
        UIPanelBase* panel = isBack && !LoadingPopup::IsShown() ? UIPanelBase::Front() : nullptr;
        // OnBackKey is virtual: a panel may answer the key in another way than by closing.
        if (panel) panel->OnBackKey();
    }

    // Whoever comes back to the login form, thrown out while the map was loading, must find it free.
    void UncoverLogin(const std::string& scene) {
        if (scene != "Login") return;
        LoadingProgressUI::HideNow();
    }
};

}  // namespace

void StartServices() {
    // Comes before the components, because HouseRules may raise a notice as it starts and takes
    // its words from L10n.
    PlayerLocaleSelector::ApplyLanguage(LocalSettingsCache::Language(), true);
    SoundManager::RestoreVolumes();
    Node& services = Loop::Kept().AddChild("Services");
    services.Add<GlobalUIClickSound>();
    services.Add<HouseRules>();
    if (Device::IsOpen() && !Device::IsHeadless()) services.Add<AdaptiveFrameRate>();
    services.AddChild("Notices").Add<NotifyQueueController>();
}
