#include "session/DataPreloader.h"

#include <algorithm>

#include "engine/Clock.h"
#include "engine/Log.h"
#include "protocol/Fields.h"
#include "session/MapSession.h"
#include "session/NetworkManager.h"
#include "session/Room.h"
#include "ui/LoadingProgressUI.h"

static std::string TextKeyOfStep(const std::string& step) {
    return step == "character" ? "loading.character_data" : "loading." + step;
}

// For the player, as a key of the texts.
static const char* ReasonOf(int closeCode) {
    switch (closeCode) {
        case NetworkManager::CLOSE_ANOTHER_DEVICE: return "network.another_device";
        case NetworkManager::CLOSE_PAUSE_KICK: return "network.pause.kicked";
        case NetworkManager::CLOSE_MAINTENANCE: return "server.maintenance.kick";
        default: return "login.disconnected";
    }
}

// Letting go of an attempt ends its tasks, and with them a join that is still on its way.
void DataPreloader::Clear() {
    if (_preload->joining) _preload->joining->Cancel();
    if (_preload->watching) _preload->watching->Cancel();
    *_preload = {};
}

void DataPreloader::Connect(const std::string& accessToken) {
    Clear();
    const auto joining = _preload->joining = std::make_shared<TaskRun>(Join(accessToken));
    const auto watching = _preload->watching = std::make_shared<TaskRun>(WatchSteps());
    Step("loading.authenticating", 0);
    watching->Start();
    joining->Start();
}

Task<> DataPreloader::Join(std::string accessToken) {
    if (!co_await MapApiClient::FetchMaps()) co_return Fail("Failed to load map list");
    std::string failure;
    try {
        TakeIn(co_await NetworkManager::JoinRoom(accessToken));
        co_return;
    } catch (const std::exception& error) {
        failure = error.what();
    }
    Log::Error("[DataPreloader] Connection failed: " + failure);
    Fail(failure);
}

void DataPreloader::TakeIn(std::shared_ptr<Room> room) {
    _preload->room = room;
    room->On("loading_progress", HandleProgress);
    room->On("load_complete", [](const Value&) { HandleLoadComplete(); });
    room->OnLeft.Subscribe([](int code) {
        if (!IsRoomLoading()) return;
        Log::Warning("[DataPreloader] Disconnected during preload (code=" + std::to_string(code) + ")");
        Fail(ReasonOf(code));
    });
    // Back on its seat, the room goes on where it is: what it said meanwhile is lost.
    room->OnReestablished.Subscribe([] {
        if (IsRoomLoading()) _preload->room->Send("request_replay");
    });
    Step("loading.connected", 0.1f);
}

Task<> DataPreloader::WatchSteps() {
    while (!IsPreloaded()) {
        const double overdue = Clock::RealTime() - _preload->lastStep - LongestStep;
        if (overdue >= 0) co_return Fail("The server does not answer");
        co_await WaitReal(-overdue);
    }
}

void DataPreloader::Step(const std::string& key, float progress) {
    _preload->lastStep = Clock::RealTime();
    LoadingProgressUI::OnStep(key, progress);
    OnPreloadStep(key, progress);
}

void DataPreloader::Fail(const std::string& message) {
    Clear();
    OnPreloadFailed(message);
}

// ---- what the room says

std::pair<std::string, float> DataPreloader::ParseProgress(const Value& raw) {
    const Fields in(raw);
    return {in.Or("step", ""), std::clamp(in.Or("progress", 0.0f), 0.0f, 1.0f)};
}

// Once the game has the room, its replay tells the same steps again; the loading screen has shown them.
void DataPreloader::HandleProgress(const Value& raw) {
    const auto [step, progress] = ParseProgress(raw);
    if (IsRoomLoading() && !step.empty()) Step(TextKeyOfStep(step), progress);
}

// The game's own handler takes this one's place when it takes the room over.
void DataPreloader::HandleLoadComplete() {
    _preload->isPreloaded = true;
    Step("loading.complete", 1);
    OnPreloadComplete();
}
