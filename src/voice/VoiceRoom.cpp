#include "voice/VoiceRoom.h"

#include "voice/VoiceRelay.h"

static VoiceRoom::Opener openerForTest;

void VoiceRoom::SetOpenerForTest(Opener opener) { openerForTest = std::move(opener); }

VoiceRoom* VoiceRoom::At(const std::string& url, Node& parent) {
    if (openerForTest) return openerForTest(url, parent);
    if (!url.starts_with(VoiceRelay::Scheme)) return nullptr;
    return &parent.AddChild("VoiceRoom").Add<VoiceRelay>(url.substr(VoiceRelay::Scheme.size()));
}
