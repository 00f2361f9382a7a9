/*
 * Lists those who are speaking in the voice room. Ten times a second OnFrame lets FollowTalkers
 * bring _talkers up to date from VoiceChatManager, then Names turns that list into markup. The
 * order matters, since Names looks up each remaining talker among the peers.
 */
#include "social/VoiceSpeakingText.h"

#include <algorithm>

#include "engine/Widgets.h"
#include "hud/HudPlaces.h"
#include "session/GameManager.h"
#include "voice/VoiceChatManager.h"

// Stands for the player himself, who isn't looked up among the peers but shares the list and its
// order with them.
static constexpr const char* SelfKey = "";

void VoiceSpeakingText::OnCreate() {
    _text = HudPlaces::In(HudPlace::Talkers)
                .Text({.colour = White, .markup = true, .wraps = false, .outline = Palette::Ink, .name = "talkers"});
}

void VoiceSpeakingText::OnFrame() {
    constexpr double RefreshSeconds = 0.1;
    const double now = Clock::RealTime();
    if (now < _nextRefresh) return;
    _nextRefresh = now + RefreshSeconds;
    FollowTalkers(now);
    std::string names = Names();
    // The text is set only when it differs from what is shown, which most refreshes leave
    // unchanged while the same people talk.
    if (names == _shown) return;
    _text->Set(names);
    _shown = std::move(names);
}

// A new talker goes to the end and a known one keeps his place, so names don't jump about while
// people speak in turn.
void VoiceSpeakingText::Mark(const std::string& identity, double now) {
    const auto known = std::ranges::find(_talkers, identity, &Talker::identity);
    if (known == _talkers.end()) {
        _talkers.push_back({identity, now});
    } else {
        known->lastSpoke = now;
    }
}

void VoiceSpeakingText::FollowTalkers(double now) {
    constexpr double HoldSeconds = 0.6;  // a name must not flicker between two sentences
    const VoiceChatManager& voice = *VoiceChatManager::Instance;
    // Outside a room the names go at once, without the hold.
    if (voice.CurrentState() != VoiceChatManager::State::InRoom) return _talkers.clear();
    const auto& peers = voice.Peers();
    if (voice.IsSpeaking()) Mark(SelfKey, now);
    for (auto& [identity, peer] : peers)
        if (VoiceChatManager::IsPeerSpeaking(peer)) Mark(identity, now);
    // Who last spoke at 10.0 is still listed at 10.5 and gone at 10.7. Peers who left or were
    // muted go without waiting; a peer who left must not stay, for Names fetches him with at(),
    // which throws on an unknown identity.
    std::erase_if(_talkers, [&](const Talker& talker) {
        if (now - talker.lastSpoke > HoldSeconds) return true;
        const auto peer = peers.find(talker.identity);
        return talker.identity != SelfKey && (peer == peers.end() || peer->second.LocallyMuted);
    });
}

std::string VoiceSpeakingText::Names() const {
    const PlayerObject* player = GameManager::PlayerData();
    const VoiceChatManager& voice = *VoiceChatManager::Instance;
    const std::string self = player ? player->DisplayNameOrUsername() : voice.DisplayName();
    std::string names;
    for (const Talker& talker : _talkers) {
        const bool isSelf = talker.identity == SelfKey;
        names += names.empty() ? "" : "\n";
        // The text is read as markup for the sprite's sake, so the name goes through Literal to be
        // shown as it is written.
        names += Literal(isSelf ? self : voice.Peers().at(talker.identity).Name) + " <sprite name=\"voice_speaking\">";
    }
    return names;
}
