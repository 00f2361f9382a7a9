/*
 * Carries one voice room over the LiveKit library: requests go out through LiveKitLibrary::Ask,
 * and their outcomes come back later as events, to a callback given to Await or to Handle. Join
 * loads the library and connects; Enter then stores the handles of room and player and fills
 * _people, which later room events change and TellPeople reports. Publish needs the player's
 * handle from Enter, and makes the source that Speak feeds. Callbacks of requests may outlive this
 * object, so those that need it hold a Ref and test it before they touch a member.
 */
#include "voice/LiveKitRoom.h"

#include "voice/OnlyLoopback.h"

static constexpr int Audio = 1;

static bool IsOnThisDevice(std::string_view url) {
    const size_t scheme = url.find("://");
    const std::string_view host = scheme == url.npos ? url : url.substr(scheme + 3);
    return host.starts_with("127.") || host.starts_with("localhost") || host.starts_with("[::1]");
}

// ---- coming and going

void LiveKitRoom::OnCreate() { Listen(LiveKitLibrary::OnRoomEvent, &LiveKitRoom::Handle); }

// The two failures differ for the caller: after Unavailable VoiceChatManager turns voice off,
// after Closed it tries again later.
Task<VoiceRoom::Entry> LiveKitRoom::Join(std::string token) {
    constexpr double Patience = 20;  // seconds; on a dead line the library never answers
    try {
        co_await LiveKitLibrary::Load();
    } catch (const std::exception& fault) {
        Log::Warning(std::string("[LiveKitRoom] the voice library can't be loaded: ") + fault.what());
        co_return Entry::Unavailable;
    }
    // Set on each join, to true or false, because the flag holds for the whole process: a remote
    // room joined after a local one must find it off again. It has to be right before the library
    // looks for networks to connect over.
    OnlyLoopback::Set(IsOnThisDevice(_url));
    co_return co_await Within(Patience, Connect(std::move(token))) ? Entry::Open : Entry::Closed;
}

Task<bool> LiveKitRoom::Connect(std::string token) {
    livekit::Request request;
    livekit::ConnectRequest& connect = *request.mutable_connect();
    connect.set_url(_url);
    connect.set_token(token);
    connect.mutable_options()->set_auto_subscribe(true);
    // Trying again is left to VoiceChatManager, which waits longer after each failure.
    connect.mutable_options()->set_join_retries(0);
    connect.mutable_options()->set_single_peer_connection(false);
    const Completion<bool> isIn;
    const auto take = [self = Ref<LiveKitRoom>(*this), isIn](const livekit::Event& event) {
        // An empty event, as it follows an empty response, reads as a default ConnectCallback
        // without a result. So a request that the library refused ends in the same branch as a
        // refused entry.
        const livekit::ConnectCallback& answer = event.connect();
        if (!answer.has_result()) {
            Log::Warning("[LiveKitRoom] not let in: " + answer.error());
        } else {
            // It waits for this before it tells what happens there, and takes it amiss if nobody ever asks.
            livekit::Request ready;
            ready.mutable_ready_for_room_event()->set_room_handle(answer.result().room().handle().id());
            LiveKitLibrary::Ask(ready);
            if (!self) return Leave(answer.result().room().handle());  // it came too late
            self->Enter(answer.result());
        }
        // Set after Enter, so that whoever waits for Join finds the handles stored and the people
        // already reported.
        isIn.Set(answer.has_result());
    };
    LiveKitLibrary::Await(LiveKitLibrary::Ask(request).connect(), take);
    co_return co_await isIn;
}

void LiveKitRoom::Enter(const livekit::JoinedRoom& joined) {
    // From here on Handle accepts the room's events. This stays a plain message and not a
    // LiveKitHandle, because the library's room must outlive this object until the disconnect is
    // answered; Leave gives it back then.
    _room = joined.room().handle();
    _player = LiveKitHandle(joined.local_participant().handle());
    for (const livekit::ParticipantWithTracks& present : joined.participants()) {
        Person* person = Add(present.participant());
        // Called even when Add returned null: AddMic is what gives back the publication's handle.
        for (const livekit::OwnedPublication& publication : present.publications()) AddMic(person, publication);
    }
    TellPeople();
}

// With a dead line that takes minutes. Nobody waits for it.
void LiveKitRoom::Leave(const livekit::Handle& room) {
    // An id of 0 means never entered or already left. That lets End and OnDestroy both call this,
    // with one disconnect as the result.
    if (!room.id()) return;
    livekit::Request request;
    request.mutable_disconnect()->set_room_handle(room.id());
    // The message is captured by value and becomes an owning handle only inside the callback,
    // whose end releases it. A LiveKitHandle itself can't be captured here: it only moves, and
    // Take is a std::function, which has to be copyable.
    LiveKitLibrary::Await(LiveKitLibrary::Ask(request).disconnect(),
                          [room](const livekit::Event&) { const LiveKitHandle ended(room); });
}

void LiveKitRoom::OnDestroy() { Leave(_room); }

// ---- what happens in the room

void LiveKitRoom::Handle(const livekit::RoomEvent& event) {
    // A message without a known kind would otherwise fall through to the last branch and report
    // the people for nothing.
    const bool isOfUse = event.message_case() != livekit::RoomEvent::MESSAGE_NOT_SET;
    if (event.room_handle() != _room.id() || !isOfUse) return;
    if (event.has_active_speakers_changed()) {
        const auto& speakers = event.active_speakers_changed().participant_identities();
        OnActiveSpeakersChanged({speakers.begin(), speakers.end()});
    } else if (event.has_local_track_republished()) {
        HandleRepublished(event.local_track_republished());
    } else if (event.has_reconnecting()) {
        Run(GiveUpLater());
        OnReconnecting();
    } else if (event.has_reconnected()) {
        // Ends the GiveUpLater started by the reconnecting event; left alone, it would close the
        // recovered room when its 5 seconds are over. It stops whatever else this object may have
        // running, too.
        StopTasks();
        OnReconnected();
    } else if (event.has_disconnected()) {
        End(event.disconnected().reason());
    } else if (event.has_eos()) {
        End(livekit::Disconnected::UnknownReason);
    } else {
        HandlePeople(event);
        TellPeople();
    }
}

// The library itself would try for minutes when the line has died without a word.
Task<> LiveKitRoom::GiveUpLater() {
    constexpr double Patience = 5;
    co_await WaitReal(Patience);
    End(livekit::Disconnected::ConnectionTimeout);
}

void LiveKitRoom::End(livekit::Disconnected::Reason reason) {
    using Why = livekit::Disconnected;
    // Three reasons keep their own ending because the manager answers each differently. Everything
    // else, such as the timeout of GiveUpLater or the end of the event stream, becomes
    // ConnectionLost, after which it tries again.
    const VoiceEnding ending = reason == Why::ClientInitiated      ? VoiceEnding::ClientInitiated
                               : reason == Why::DuplicateIdentity  ? VoiceEnding::DuplicateIdentity
                               : reason == Why::ParticipantRemoved ? VoiceEnding::ParticipantRemoved
                                                                   : VoiceEnding::ConnectionLost;
    Leave(std::exchange(_room, {}));  // whatever it still tells is not heard any more
    // Comes last, as the listener may destroy this room: VoiceChatManager does so in CleanupRoom.
    // OnDestroy then finds _room empty and asks for no second disconnect.
    OnDisconnected(ending, Why::Reason_Name(reason));
}

// ---- who else is there

void LiveKitRoom::HandlePeople(const livekit::RoomEvent& event) {
    // Much of it is told of the player himself, too.
    const auto change = [this](const auto& message, auto work) {
        const auto known = _people.find(message.participant_identity());
        if (known != _people.end()) work(known->second, message);
    };
    if (event.has_participant_connected()) {
        Add(event.participant_connected().info());
    } else if (event.has_participant_disconnected()) {
        _people.erase(event.participant_disconnected().participant_identity());
    } else if (event.has_participant_name_changed()) {
        change(event.participant_name_changed(), [](Person& person, auto& now) { person.name = now.name(); });
    } else if (event.has_track_published()) {
        change(event.track_published(), [](Person& person, auto& now) { AddMic(&person, now.publication()); });
    } else if (event.has_track_unpublished()) {
        change(event.track_unpublished(), [](Person& person, auto& mic) { person.mics.erase(mic.track_sid()); });
    } else if (event.has_track_muted()) {
        change(event.track_muted(), [](Person& person, auto& mic) { person.SetMuted(mic.track_sid(), true); });
    } else if (event.has_track_unmuted()) {
        change(event.track_unmuted(), [](Person& person, auto& mic) { person.SetMuted(mic.track_sid(), false); });
    } else if (event.has_track_subscribed()) {
        change(event.track_subscribed(), [](Person& person, auto& now) { Hear(person, now.track()); });
    } else if (event.has_track_unsubscribed()) {
        // The next one may come the same way: who kept this stream would hear it twice.
        change(event.track_unsubscribed(), [](Person& person, auto& mic) {
            // The ids are compared because a new track may have been subscribed before the old one
            // is reported gone. Then heard already holds the new one, and this late message must
            // not silence it.
            if (person.heard.track == mic.track_sid()) person.heard = {};
        });
    }
}

// Null when the room is too full for one more.
LiveKitRoom::Person* LiveKitRoom::Add(const livekit::OwnedParticipant& participant) {
    constexpr size_t MostPeople = 200;
    // Owned from the first line, so that it is released on each way out, the early null included.
    // Only the info in the message is used further on.
    const LiveKitHandle unused(participant.handle());
    if (_people.size() >= MostPeople) return nullptr;
    // Somebody already known keeps his mics and what is heard of him; only the name is written
    // anew.
    Person& person = _people[participant.info().identity()];
    person.name = participant.info().name();
    return &person;
}

void LiveKitRoom::AddMic(Person* person, const livekit::OwnedPublication& publication) {
    // Taken before the checks, so that the handle is given back for a null person or a video track
    // as well.
    const LiveKitHandle unused(publication.handle());
    if (!person || publication.info().kind() != Audio) return;
    person->mics[publication.info().sid()] = publication.info().muted();
}

void LiveKitRoom::Hear(Person& person, const livekit::OwnedTrack& track) {
    LiveKitHandle handle(track.handle());
    if (track.info().kind() != Audio) return;
    livekit::Request request;
    livekit::NewAudioStreamRequest& wanted = *request.mutable_new_audio_stream();
    wanted.set_track_handle(handle.Id());
    wanted.set_type(0);
    wanted.set_sample_rate(Microphone::Rate);
    wanted.set_num_channels(1);
    LiveKitHandle stream(LiveKitLibrary::Ask(request).new_audio_stream().object().handle());
    const auto output = std::make_shared<VoiceOutput>();
    // The output is shared: the library's threads fill it, while TellPeople passes it on to be
    // played.
    LiveKitLibrary::Hear(stream.Id(), output);
    // One track is heard per person, the one subscribed last. The assignment releases the handles
    // of the one before.
    person.heard = {track.info().sid(), std::move(handle), std::move(stream), output};
}

void LiveKitRoom::TellPeople() {
    std::vector<VoicePerson> people;
    for (auto& [identity, person] : _people) {
        // Somebody without a microphone counts as muted, since all_of is true for an empty map.
        // With two, one muted and one open, he is not.
        const bool isMuted = std::ranges::all_of(person.mics, [](auto& mic) { return mic.second; });
        people.push_back({identity, person.name, isMuted, person.heard.output});
    }
    OnPeople(people);
}

// ---- the player's own microphone

Task<bool> LiveKitRoom::Publish() {
    constexpr int BitsPerSecond = 32000, IsMicrophone = 2;
    livekit::Request newSource;
    livekit::NewAudioSourceRequest& source = *newSource.mutable_new_audio_source();
    source.set_type(0);
    source.set_sample_rate(Microphone::Rate);
    source.set_num_channels(1);
    source.set_queue_size_ms(0);
    source.mutable_options()->set_echo_cancellation(false);  // all that is the matter of VoiceMicrophone
    source.mutable_options()->set_noise_suppression(false);
    source.mutable_options()->set_auto_gain_control(false);
    _source = LiveKitHandle(LiveKitLibrary::Ask(newSource).new_audio_source().object().handle());

    livekit::Request newTrack;
    newTrack.mutable_create_audio_track()->set_name("mic");
    newTrack.mutable_create_audio_track()->set_source_handle(_source.Id());
    _track = LiveKitHandle(LiveKitLibrary::Ask(newTrack).create_audio_track().object().handle());
    // SetMuted may have been called before there was a track, and then only remembered the wish.
    // It is applied before publishing, so that the track doesn't go out open.
    if (_isMuted) SetMuted(true);

    livekit::Request request;
    livekit::PublishTrackRequest& publish = *request.mutable_publish_track();
    publish.set_local_participant_handle(_player.Id());
    publish.set_track_handle(_track.Id());
    publish.mutable_options()->mutable_audio_encoding()->set_max_bitrate(BitsPerSecond);
    publish.mutable_options()->set_dtx(true);
    publish.mutable_options()->set_red(false);
    publish.mutable_options()->set_source(IsMicrophone);
    const Completion<bool> isPublished;
    const auto take = [self = Ref<LiveKitRoom>(*this), track = _track.Id(), isPublished](const livekit::Event& event) {
        const livekit::PublishTrackCallback& answer = event.publish_track();
        if (!self) return;
        // Unpublish has set the track's id to 0 in the meantime, or a later Publish has put
        // another there. This publication then belongs to nobody and is taken back; if it failed,
        // its id is empty and Withdraw does nothing.
        if (self->_track.Id() != track) return self->Withdraw(answer.publication().info().sid());  // switched off
        self->_publication = answer.publication().info().sid();
        isPublished.Set(answer.has_publication());
    };
    LiveKitLibrary::Await(LiveKitLibrary::Ask(request).publish_track(), take);
    co_return co_await isPublished;
}

void LiveKitRoom::Unpublish() {
    // Emptied as well as withdrawn: HandleRepublished compares with it, and so recognises a track
    // that comes back after the microphone was switched off. With nothing published, this whole
    // method does nothing.
    Withdraw(std::exchange(_publication, ""));
    _track = {};
    _source = {};
}

void LiveKitRoom::Withdraw(const std::string& publication) const {
    if (publication.empty()) return;
    livekit::Request request;
    request.mutable_unpublish_track()->set_local_participant_handle(_player.Id());
    request.mutable_unpublish_track()->set_track_sid(publication);
    request.mutable_unpublish_track()->set_stop_on_unpublish(true);
    LiveKitLibrary::Ask(request);
}

// After a cut the library publishes by itself what was there before.
void LiveKitRoom::HandleRepublished(const livekit::LocalTrackRepublished& again) {
    if (again.previous_sid() != _publication) return Withdraw(again.info().sid());  // switched off meanwhile
    // The republished track has a new id. With the old one kept, Unpublish would withdraw
    // something that is no longer there.
    _publication = again.info().sid();
}

void LiveKitRoom::SetMuted(bool muted) {
    _isMuted = muted;
    // Without a track the wish is only stored, and Publish applies it.
    if (!_track.Id()) return;
    livekit::Request request;
    request.mutable_local_track_mute()->set_track_handle(_track.Id());
    request.mutable_local_track_mute()->set_mute(muted);
    LiveKitLibrary::Ask(request);
}

// The library has copied the samples when this returns.
void LiveKitRoom::Speak(Microphone::Block block) {
    livekit::Request request;
    livekit::CaptureAudioFrameRequest& capture = *request.mutable_capture_audio_frame();
    capture.set_source_handle(_source.Id());
    // The address goes over as a plain number, so the block has to stay alive and unchanged until
    // Ask returns.
    capture.mutable_buffer()->set_data_ptr(reinterpret_cast<uint64_t>(block.data()));
    capture.mutable_buffer()->set_num_channels(1);
    capture.mutable_buffer()->set_sample_rate(Microphone::Rate);
    // The block's whole size is right only because there is a single channel.
    capture.mutable_buffer()->set_samples_per_channel(block.size());
    LiveKitLibrary::Ask(request);
}
