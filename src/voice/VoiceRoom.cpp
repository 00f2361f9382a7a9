/*
 * Opens a LiveKitRoom on a fresh child node, unless a test has set an opener of its own.
 */
#include "voice/VoiceRoom.h"

#include "voice/LiveKitRoom.h"

static VoiceRoom::Opener openerForTest;

void VoiceRoom::SetOpenerForTest(Opener opener) { openerForTest = std::move(opener); }

VoiceRoom& VoiceRoom::At(const std::string& url, Node& parent) {
    if (openerForTest) return openerForTest(url, parent);
    return parent.AddChild("VoiceRoom").Add<LiveKitRoom>(url);
}
