// A voice room, and somebody in it who talks with the voice service's own client for Node: he hums an octave above what he
// hears. Prints "ready at ADDRESS TOKEN", with a token for another one.
import { AudioFrame, AudioSource, AudioStream, LocalAudioTrack, Room, RoomEvent, TrackPublishOptions, TrackSource } from '@livekit/rtc-node';
import { VoiceService } from '../../practice/web/voiceService.mjs';

const RATE = 48000;
const BLOCK = RATE / 100;
const WINDOW = RATE / 10;

const service = new VoiceService({ placeOf: (name) => ({ room: 'oak', name }), echoIn: () => null });
await service.listen('127.0.0.1');
const address = `ws://127.0.0.1:${service.port}`;

let pitch = 0;  // of what he hears
const room = new Room();
room.on(RoomEvent.TrackSubscribed, async (track) => {
  let samples = [];
  for await (const { data } of new AudioStream(track, RATE, 1)) {
    samples.push(...data);
    if (samples.length < WINDOW) continue;
    const waves = samples.filter((sample, i) => sample >= 0 && samples[i - 1] < 0).length;
    pitch = Math.max(...samples) > 1000 ? waves * RATE / samples.length : 0;
    samples = [];
  }
});
await room.connect(address, service.newToken('guest').token, { autoSubscribe: true, dynacast: false, singlePeerConnection: false });

const source = new AudioSource(RATE, 1, 50);
const options = new TrackPublishOptions({ source: TrackSource.SOURCE_MICROPHONE });
await room.localParticipant.publishTrack(LocalAudioTrack.createAudioTrack('mic', source), options);
console.log(`ready at ${address} ${service.newToken('player').token}`);

for (let phase = 0; ;) {
  const hum = Int16Array.from({ length: BLOCK }, () => (pitch ? 8000 * Math.sin(phase += 4 * Math.PI * pitch / RATE) : 0));
  await source.captureFrame(new AudioFrame(hum, RATE, 1, BLOCK));
}
