// Somebody who talks, for tests: joins a voice room by its token. What he says are texts.
import { after } from 'node:test';
import ws from 'ws';
import { AddTrackRequest, MuteTrackRequest, SessionDescription, SignalRequest, SignalResponse, TrackSource, TrackType } from '@livekit/protocol';
import { RTCPeerConnection, RtpHeader, RtpPacket, useAudioLevelIndication, useOPUS } from 'werift';
import { Listener } from './testClient.mjs';

const LOOPBACK = '127.0.0.1';
const LOUD = Buffer.of(20);  // 20 dB below the loudest

// He looks for no other way than the loopback.
function newPeer() {
  return new RTCPeerConnection({
    iceUseIpv4: false, iceUseIpv6: false, iceInterfaceAddresses: { udp4: LOOPBACK }, iceAdditionalHostAddresses: [LOOPBACK],
    codecs: { audio: [useOPUS({ payloadType: 111 })] }, headerExtensions: { audio: [useAudioLevelIndication()] },
  });
}

async function describe(peer, description) {
  for (const { connection } of peer.iceTransports) connection.stunServer = null;  // else it asks a public one
  await peer.setLocalDescription(description);
  return new SessionDescription(peer.localDescription);
}

// He hears 'voice' ({ identity, text }), and the signals of the service as they are.
export class VoiceClient extends Listener {
  people = new Map();  // sid → what is known of everybody, also of himself
  #down = newPeer();
  #up = newPeer();
  #number = 0;

  static async join({ url, token }) {
    const client = new VoiceClient();
    after(() => client.leave());
    await client.#open(url, token);
    return client;
  }

  #open(url, token) {
    this.line = new ws(`${url}/rtc`, { headers: { authorization: `Bearer ${token}` } });
    this.line.on('message', (bytes) => this.#hear(SignalResponse.fromBinary(new Uint8Array(bytes)).message));
    this.#down.ontrack = ({ transceiver, streams: [{ id }] }) => {
      transceiver.usedForSender = true;  // as in the room
      const [sid] = id.split('|');
      const track = transceiver.receiver.tracks.at(-1);  // others may have been heard in its place
      track.onReceiveRtp.subscribe(({ payload }) => this.take({ type: 'voice', payload: { identity: this.people.get(sid).identity, text: String(payload) } }));
    };
    return new Promise((resolve, reject) => {
      this.line.on('error', reject);
      this.#down.connectionStateChange.subscribe((state) => { if (state === 'connected') resolve(); });
    });
  }

  async #hear({ case: type, value }) {
    for (const person of [value.participant, ...value.otherParticipants ?? [], ...value.participants ?? []]) if (person) this.people.set(person.sid, person);
    if (type === 'offer') {
      await this.#down.setRemoteDescription(value);
      this.send('answer', await describe(this.#down, await this.#down.createAnswer()));
    } else if (type === 'answer') {
      await this.#up.setRemoteDescription(value);
    }
    this.take({ type, payload: value });
  }

  send(type, value) {
    this.line.send(new SignalRequest({ message: { case: type, value } }).toBinary());
  }

  async switchMicrophoneOn() {
    const { sender } = this.#up.addTransceiver('audio', { direction: 'sendonly', streams: [{ id: '-' }] });
    this.microphone = sender;
    this.send('addTrack', new AddTrackRequest({ cid: sender.trackId, name: 'mic', type: TrackType.AUDIO, source: TrackSource.MICROPHONE }));
    this.send('offer', await describe(this.#up, await this.#up.createOffer()));
    this.track = (await this.hear('trackPublished')).track;
    if (this.#up.connectionState !== 'connected') await this.#up.connectionStateChange.watch((state) => state === 'connected');
  }

  mute(muted) {
    this.send('mute', new MuteTrackRequest({ sid: this.track.sid, muted }));
  }

  say(text) {
    const header = new RtpHeader({ sequenceNumber: ++this.#number, timestamp: 960 * this.#number, extensions: [{ id: 1, payload: LOUD }] });
    return this.microphone.sendRtp(new RtpPacket(header, Buffer.from(text)));
  }

  leave() {
    this.line.removeAllListeners('message').close();
    this.#up.close();
    this.#down.close();
  }
}
