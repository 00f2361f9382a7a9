// A room in which everybody hears everybody else. It speaks the protocol of the library that the game talks with: signals
// go by a WebSocket, sound by two connections of its own for each who is there, one up and one down.
import crypto from 'node:crypto';
import { setImmediate } from 'node:timers/promises';
import {
  DisconnectReason, JoinResponse, LeaveRequest, LeaveRequest_Action, ParticipantInfo, ParticipantInfo_State, ParticipantPermission,
  ParticipantUpdate, Pong, Room as RoomInfo, SessionDescription, SignalRequest, SignalResponse, SpeakerInfo, SpeakersChanged,
  TrackInfo, TrackPublishedResponse, TrackSource, TrackType,
} from '@livekit/protocol';
import { RTCPeerConnection, RTP_EXTENSION_URI, useAudioLevelIndication, useOPUS } from 'werift';
import { beyond, complain } from './door.mjs';

const SIGNALS_PER_MINUTE = 1200;
const BYTES_PER_MINUTE = 4e6;  // a clan of twenty who switch voices on and off all the time needs less
const UNREAD_AT_MOST = 4e6;    // bytes; whoever lets more than that wait is cut off
const TRACKS_AT_MOST = 500;    // one for each time that somebody switches his microphone on
const PING_SECONDS = 5;
const PATIENCE_SECONDS = 15;  // whoever sends no signal for so long is gone
const PAUSE_MS = 300;         // whoever is silent for so long does not speak any more
const LOUD_ENOUGH = -35;      // dB
const ECHO_MS = 2000;

// Speech with pauses is only sent to whom asks for it.
const SPEECH = 'minptime=10;useinbandfec=1;usedtx=1';

const isTooMany = beyond(SIGNALS_PER_MINUTE, 60);
const isTooMuch = beyond(BYTES_PER_MINUTE, 60);
const newId = (kind) => `${kind}_${crypto.randomBytes(9).toString('hex')}`;

// It stands where its client came to, as that is where he can reach it, and asks nobody else for a way.
const newPeer = (address) => new RTCPeerConnection({
  bundlePolicy: 'max-bundle', iceLite: true, iceServers: [], iceUseIpv4: false, iceUseIpv6: false,
  iceInterfaceAddresses: { udp4: address }, iceAdditionalHostAddresses: [address],
  codecs: { audio: [useOPUS({ payloadType: 111 })] },
  headerExtensions: { audio: [useAudioLevelIndication()] },
});

// The client takes a part that rests for one that is refused, unless it has a port.
const describe = ({ type, sdp }) => new SessionDescription({ type, sdp: sdp.replace(/^(m=\w+) 0 /gm, '$1 9 ') });

function send(line, type, value) {
  if (line.bufferedAmount > UNREAD_AT_MOST) line.terminate();
  else line.send(new SignalResponse({ message: { case: type, value } }).toBinary(), () => {});  // it may be closed
}

// Somebody in a room. He has one voice at most, a "track".
class Member {
  sid = newId('PA');
  track = null;      // { cid, info, isHeard }
  loudness = -127;   // dB, since it was last told
  spokeAt = 0;

  constructor(room, identity, name) {
    Object.assign(this, { room, identity, name });
  }

  get isHere() {
    return this.room.members.get(this.identity) === this;
  }

  get isSpeaking() {
    return Date.now() - this.spokeAt < PAUSE_MS;
  }

  get info() {
    return new ParticipantInfo({
      sid: this.sid, identity: this.identity, name: this.name, state: ParticipantInfo_State.ACTIVE,
      tracks: this.track?.isHeard ? [this.track.info] : [],
      permission: new ParticipantPermission({ canSubscribe: true, canPublish: true }),
    });
  }

  rename(name) {
    if (name === this.name) return;
    this.name = name;
    this.room.tellOf(this);
  }

  newTrack(cid, { name, type, source, muted }) {
    this.track = { cid, isHeard: false, info: new TrackInfo({ sid: newId('TR'), name, type, source, muted, mimeType: 'audio/opus' }) };
  }

  // The others can hear him from now on, or no more.
  setHeard(isHeard) {
    this.track.isHeard = isHeard;
    this.room.tellOf(this);
    this.room.connect();
  }

  say(packet, loudness) {
    if (loudness >= LOUD_ENOUGH && !this.track.info.muted) this.spokeAt = Date.now();
    this.loudness = Math.max(this.loudness, loudness);
    for (const other of this.room.members.values()) if (other !== this) other.listen(this, packet, loudness);
  }

  send() {}
  offerVoices() {}
  close() {}
}

export class Participant extends Member {
  #transceivers = new Map();  // whom he hears: track's sid → what sends it to him
  #turn = Promise.resolve();
  #isOffering = false;

  constructor(room, identity, name, line, network) {
    super(room, identity, name);
    Object.assign(this, { line, network });
    const address = line._socket.localAddress;
    [this.up, this.down] = [newPeer(address), newPeer(address)];
    this.up.ontrack = ({ track, transceiver }) => {
      transceiver.usedForSender = true;  // or its place would go to the next track, and the client's offer fits no more
      this.#takeVoice(track, transceiver.receiver.remoteTrackId);
    };
    let tracks = 0;
    this.up.onRemoteTransceiverAdded.subscribe(() => { if (++tracks > TRACKS_AT_MOST) line.terminate(); });
    this.down.createDataChannel('_reliable');
    const patience = setTimeout(() => line.terminate(), 1000 * PATIENCE_SECONDS);
    line.on('close', () => clearTimeout(patience));
    line.on('message', (bytes) => {
      if (isTooMany(identity) || isTooMuch(identity, bytes.length)) return line.terminate();
      patience.refresh();
      this.#do(() => this.#hear(SignalRequest.fromBinary(new Uint8Array(bytes)).message));
    });
  }

  // Who comes back after a break is told to begin from the start.
  static askToJoinAnew(line) {
    send(line, 'leave', new LeaveRequest({ reason: DisconnectReason.STATE_MISMATCH, action: LeaveRequest_Action.RECONNECT }));
    line.close();
  }

  // One after the other, as each changes what the next finds; everybody else has his turn in between. After a failure he may
  // come in anew.
  #do(task) {
    this.#turn = this.#turn.then(() => setImmediate()).then(() => (this.isHere ? task() : null)).catch((error) => {
      if (this.isHere) complain(`${this.identity}'s voice failed: ${error.message}`);
      this.line.terminate();
    });
  }

  send(type, value) {
    send(this.line, type, value);
  }

  #hear({ case: type, value }) {
    const timestamp = BigInt(Date.now());
    switch (type) {
      case 'ping': return this.send('pong', timestamp);
      case 'pingReq': return this.send('pongResp', new Pong({ lastPingTimestamp: value.timestamp, timestamp }));
      case 'addTrack':
        this.newTrack(value.cid, value);
        return this.send('trackPublished', new TrackPublishedResponse({ cid: value.cid, track: this.track.info }));
      case 'mute':
        if (this.track?.info.sid !== value.sid) return;
        this.track.info.muted = value.muted;
        return this.room.tellOf(this);
      case 'offer': return this.#answer(value);
      case 'answer': return this.#takeAnswer(value);
      case 'leave': return this.room.remove(this, DisconnectReason.CLIENT_INITIATED);
    }
  }

  async #answer({ sdp }) {
    await this.up.setRemoteDescription({ type: 'offer', sdp });
    for (const { codecs } of this.up.getTransceivers()) for (const codec of codecs) codec.parameters = SPEECH;
    await this.up.setLocalDescription(await this.up.createAnswer());
    this.network?.carrySound(this.up, this.line);
    this.send('answer', describe(this.up.localDescription));
    // A track that is taken back stays in the offer, at rest.
    const isTakenBack = (part) => /^a=inactive/m.test(part) && part.includes(` ${this.track.cid}\r\n`);
    if (this.track?.isHeard && sdp.split(/^(?=m=)/m).some(isTakenBack)) this.setHeard(false);
  }

  #takeVoice(media, cid) {
    const { track } = this;
    if (!track || track.cid !== cid) return;
    media.onReceiveRtp.subscribe((packet, extensions) => {
      if (track === this.track) this.say(packet, -(extensions?.[RTP_EXTENSION_URI.audioLevelIndication]?.level ?? 127));
    });
    this.setHeard(true);
  }

  listen({ track }, packet) {
    this.#transceivers.get(track.info.sid)?.sender.sendRtp(packet.clone()).catch(() => {});  // he may be going
  }

  // He is offered who can be heard now. Voices change only between two offers: the place of one that is gone is free once he has
  // agreed to that.
  offerVoices() {
    this.#do(async () => {
      if (this.#isOffering || !this.#changeVoices()) return;
      this.#isOffering = true;
      await this.down.setLocalDescription(await this.down.createOffer());
      this.network?.carrySound(this.down, this.line);
      this.send('offer', describe(this.down.localDescription));
    });
  }

  // True if there is something to offer. He finds out whose voice it is by the name of its stream.
  #changeVoices() {
    const speakers = [...this.room.members.values()].filter((member) => member !== this && member.track?.isHeard);
    const gone = [...this.#transceivers.keys()].filter((sid) => speakers.every(({ track }) => track.info.sid !== sid));
    const fresh = speakers.filter(({ track }) => !this.#transceivers.has(track.info.sid));
    for (const sid of gone) {
      const transceiver = this.#transceivers.get(sid);
      this.down.removeTrack(transceiver.sender);
      transceiver.usedForSender = false;  // or no voice would ever take its place
      this.#transceivers.delete(sid);
    }
    for (const { sid, track } of fresh) {
      const streams = [{ id: `${sid}|${track.info.sid}` }];
      this.#transceivers.set(track.info.sid, this.down.addTransceiver('audio', { direction: 'sendonly', streams }));
    }
    const isFirst = !this.down.localDescription;  // he counts as connected when there was an offer, also if nobody talks yet
    return isFirst || gone.length + fresh.length > 0;
  }

  async #takeAnswer({ sdp }) {
    await this.down.setRemoteDescription({ type: 'answer', sdp });
    this.#isOffering = false;
    this.offerVoices();
  }

  close() {
    this.up.close();
    this.down.close();
    this.line.close();
  }
}

// Repeats what it hears a little later, one voice at a time.
export class Echo extends Member {
  track = { isHeard: true, info: new TrackInfo({ sid: newId('TR'), name: 'mic', type: TrackType.AUDIO, source: TrackSource.MICROPHONE, mimeType: 'audio/opus' }) };
  #speaker = null;
  #source = null;  // of the packets: a voice that was switched off and on begins to count anew
  #shift = { number: 0, time: 0 };
  #lastNumber = 0;

  listen(speaker, packet, loudness) {
    const { header } = packet;
    if (header.ssrc !== this.#source) {
      if (!speaker.isSpeaking || (speaker !== this.#speaker && this.#speaker?.isSpeaking)) return;
      this.#speaker = speaker;
      this.#source = header.ssrc;
      // To those who listen it stays one voice, which goes on counting.
      this.#shift = { number: this.#lastNumber + 1 - header.sequenceNumber, time: Date.now() * 48 - header.timestamp };
    }
    const copy = packet.clone();
    copy.header.sequenceNumber = this.#lastNumber = (header.sequenceNumber + this.#shift.number) & 0xffff;
    copy.header.timestamp = (header.timestamp + this.#shift.time) >>> 0;
    setTimeout(() => this.say(copy, loudness), ECHO_MS);
  }
}

export class Room {
  sid = newId('RM');
  members = new Map();  // by identity
  #told = new Map();    // who was said to speak: sid → how loud

  constructor(name) {
    this.name = name;
  }

  get isEmpty() {
    return ![...this.members.values()].some((member) => member instanceof Participant);
  }

  enter(member) {
    const earlier = this.members.get(member.identity);
    if (earlier) this.remove(earlier, DisconnectReason.DUPLICATE_IDENTITY);
    member.send('join', new JoinResponse({
      room: new RoomInfo({ sid: this.sid, name: this.name }), participant: member.info,
      otherParticipants: [...this.members.values()].map(({ info }) => info),
      subscriberPrimary: true, fastPublish: true, pingInterval: PING_SECONDS, pingTimeout: PATIENCE_SECONDS,
    }));
    this.members.set(member.identity, member);
    this.tellOf(member);
    this.connect();
  }

  remove(member, reason) {
    if (!member.isHere) return;
    this.members.delete(member.identity);
    if (reason !== DisconnectReason.CLIENT_INITIATED)
      member.send('leave', new LeaveRequest({ reason, action: LeaveRequest_Action.DISCONNECT }));
    member.close();
    this.tell('update', new ParticipantUpdate({
      participants: [new ParticipantInfo({ ...member.info, state: ParticipantInfo_State.DISCONNECTED })] }));
    this.connect();
  }

  tell(type, value) {
    for (const member of this.members.values()) member.send(type, value);
  }

  tellOf(member) {
    this.tell('update', new ParticipantUpdate({ participants: [member.info] }));
  }

  connect() {
    for (const member of this.members.values()) member.offerVoices();
  }

  // Only those are told who became louder, softer or silent.
  tellSpeakers() {
    const speakers = new Map();
    for (const member of this.members.values()) {
      if (member.isSpeaking) speakers.set(member.sid, Math.ceil(8 * 10 ** (member.loudness / 20)) / 8);
      member.loudness = -127;
    }
    const changed = [...new Set([...speakers.keys(), ...this.#told.keys()])].filter((sid) => speakers.get(sid) !== this.#told.get(sid));
    this.#told = speakers;
    if (changed.length === 0) return;
    this.tell('speakersChanged', new SpeakersChanged({
      speakers: changed.map((sid) => new SpeakerInfo({ sid, level: speakers.get(sid) ?? 0, active: speakers.has(sid) })) }));
  }
}
