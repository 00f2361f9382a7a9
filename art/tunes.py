"""The tunes as scores, and the small band that plays them.

A melody is written bar by bar: note names with their length in beats, "-" is a rest. A section names its chords, one a
bar or two with "/" between them, and who plays. All notes ring on past the end into the beginning, so a tune has no seam.
"""
import numpy as np

from synth import BASS, BELL, FLUTE, HARP, PAD, RATE, REED, band, breath, hertz, noise, pluck, room, wave

CHORDS = {      # the bass note, then the notes of the harp from low to high
    "G": "G2 G3 B3 D4 G4", "C": "C3 G3 C4 E4 G4", "D": "D3 F#3 A3 D4 F#4", "Em": "E3 G3 B3 E4 G4", "Am": "A2 A3 C4 E4 A4",
    "Bm": "B2 F#3 B3 D4 F#4", "F": "F2 A3 C4 F4 A4", "A": "A2 A3 C#4 E4 A4", "A/C#": "C#3 A3 C#4 E4 A4", "D/F#": "F#2 A3 D4 F#4 A4",
    "Em7": "E3 G3 B3 D4 G4", "Am7": "A2 G3 C4 E4 G4", "D7": "D3 F#3 A3 C4 F#4", "A7": "A2 G3 C#4 E4 G4", "F#m": "F#2 A3 C#4 F#4 A4",
    "Dm": "D3 A3 D4 F4 A4", "Bb": "Bb2 F3 Bb3 D4 F4", "Gm": "G2 G3 Bb3 D4 G4", "A4": "A2 A3 D4 E4 A4", "Cadd9": "C3 G3 D4 E4 G4",
}

LOGIN = {
    "beats a minute": 92, "beats a bar": 4, "sections": [
        {"lead": "bell", "harp": "slow", "chords": "D A/C# Bm G D/F# G Em7 A", "melody": """
            F#5 1.5 E5 .5 D5 1 A4 1 | C#5 1.5 D5 .5 E5 2 | D5 1.5 C#5 .5 B4 1 F#4 1 | B4 3 A4 .5 B4 .5
            A4 1 D5 1 F#5 1 A5 1 | G5 1.5 F#5 .5 E5 1 D5 1 | E5 1.5 F#5 .5 G5 1 E5 1 | C#5 2 E5 1 A4 1"""},
        {"lead": "flute", "harp": "flowing", "bass": True, "chords": "D A/C# Bm G D/F# G Em7/A7 D", "melody": """
            F#5 1.5 E5 .5 D5 1 A4 1 | C#5 1.5 D5 .5 E5 2 | D5 1.5 C#5 .5 B4 1 F#4 1 | B4 3 A4 .5 B4 .5
            A4 1 D5 1 F#5 1 A5 1 | G5 1.5 F#5 .5 E5 1 D5 1 | E5 1 F#5 .5 E5 .5 C#5 1 E5 1 | D5 3 - 1"""},
        {"lead": "reed", "harp": "slow", "bass": True, "chords": "Bm F#m G D Em Bm G A4/A", "melody": """
            F#5 2 D5 1 F#5 1 | E5 1.5 C#5 .5 A4 2 | D5 1 E5 .5 D5 .5 B4 2 | A4 2 D5 2
            G5 2 E5 1 G5 1 | F#5 1.5 D5 .5 B4 2 | B4 1 D5 1 G5 2 | E5 3 - 1"""},
        {"lead": "flute", "second": "bell", "harp": "flowing", "bass": True, "brush": True, "chords": "D F#m G A Bm G Em7/A7 D",
         "melody": """
            F#5 1 G5 .5 F#5 .5 E5 1 D5 1 | C#5 1.5 E5 .5 A4 2 | B4 1 D5 1 G5 2 | E5 3 D5 .5 E5 .5
            F#5 1.5 E5 .5 D5 1 F#5 1 | G5 1.5 F#5 .5 D5 1 B4 1 | E5 1 D5 1 C#5 1 E5 1 | D5 3 - 1""", "answer": """
            - 4 | - 2 E5 .5 A5 1.5 | - 4 | - 1 C#6 .5 B5 .5 A5 2 | - 4 | - 4 | - 4 | - 1 A5 .5 D6 .5 F#6 2"""},
    ]}

MEADOW = {
    "beats a minute": 100, "beats a bar": 4, "sections": [
        {"lead": "flute", "harp": "flowing", "bass": True, "brush": True, "chords": "G Em C D G Bm C D", "melody": """
            D5 1 B4 .5 D5 .5 G5 2 | F#5 .5 E5 1.5 B4 2 | E5 1 D5 .5 C5 .5 G4 2 | A4 1 B4 .5 C5 .5 A4 2
            D5 1 B4 .5 D5 .5 G5 1 A5 1 | B5 1.5 A5 .5 F#5 2 | G5 1 E5 1 D5 1 C5 1 | D5 3 - 1"""},
        {"lead": "flute", "second": "bell", "harp": "flowing", "bass": True, "brush": True, "chords": "G Em C D Em C Am7/D7 G",
         "melody": """
            D5 1 B4 .5 D5 .5 G5 2 | F#5 .5 E5 1.5 B4 2 | E5 1 D5 .5 C5 .5 E5 2 | D5 1 C5 .5 B4 .5 A4 2
            G5 1 F#5 .5 E5 .5 B4 2 | E5 1 G5 1 E5 1 C5 1 | A4 1 C5 1 F#4 1 A4 1 | G4 3 - 1""", "answer": """
            - 4 | - 3 B5 .5 G5 .5 | - 4 | - 3 F#5 .5 A5 .5 | - 4 | - 4 | - 4 | - 1 D5 .5 G5 .5 B5 2"""},
        {"lead": "bell", "harp": "slow", "bass": True, "chords": "Cadd9 D Bm Em C D G D/F#", "melody": """
            E5 3 G5 1 | F#5 3 G5 .5 A5 .5 | F#5 3 D5 1 | G5 2 E5 2 | E5 3 C5 1 | D5 2 F#5 2 | G5 2 D5 2 | A4 3 - 1"""},
        {"lead": "reed", "harp": "flowing", "bass": True, "brush": True, "chords": "Am Em F C Am Em D D7", "melody": """
            C5 1 E5 1 A5 1.5 G5 .5 | E5 1.5 D5 .5 B4 2 | A4 1 C5 1 F5 1.5 E5 .5 | E5 1 D5 1 C5 2
            C5 1 E5 1 A5 2 | G5 1.5 F#5 .5 E5 2 | D5 1 E5 .5 F#5 .5 A5 2 | F#5 2 D5 1 - 1"""},
    ]}

HIGHLAND = {
    "beats a minute": 84, "beats a bar": 3, "sections": [
        {"lead": "reed", "harp": "slow", "bass": True, "chords": "Em D C Bm Em D C D Em D C Bm Am7 Bm Em Em", "melody": """
            B4 2 E5 1 | F#5 1.5 E5 .5 D5 1 | E5 2 G5 1 | F#5 3 | B5 1.5 A5 .5 G5 1 | F#5 2 D5 1 | E5 1 G5 1 E5 1 | F#5 3
            B4 2 E5 1 | F#5 1.5 E5 .5 D5 1 | E5 2 C5 1 | D5 2 B4 1 | C5 1 E5 1 G5 1 | F#5 2 D5 1 | E5 3 | - 3"""},
        {"lead": "bell", "harp": "flowing", "bass": True, "brush": True, "chords": "G D Am Em C G Am7 Bm G D Am Em C D Em Em",
         "melody": """
            D5 1 G5 1 B5 1 | A5 2 F#5 1 | E5 1 A5 1 C6 1 | B5 3 | G5 1.5 F#5 .5 E5 1 | D5 2 B4 1 | C5 1 E5 1 G5 1 | F#5 3
            D5 1 G5 1 B5 1 | A5 2 F#5 1 | E5 1 A5 1 C6 1 | B5 2 G5 1 | E5 1 G5 1 E5 1 | F#5 1 E5 1 D5 1 | E5 3 | - 3"""},
        {"lead": "flute", "second": "bell", "harp": "flowing", "bass": True, "brush": True,
         "chords": "C D Em Em C D G G Am7 Bm C C Am7 Bm Em Bm",
         "melody": """
            E5 2 G5 1 | F#5 2 A5 1 | G5 1.5 F#5 .5 E5 1 | B4 3 | E5 2 G5 1 | A5 1.5 G5 .5 F#5 1 | G5 2 D5 1 | B4 3
            C5 1 E5 1 G5 1 | F#5 1.5 E5 .5 D5 1 | E5 2 C5 1 | G4 3 | A4 1 C5 1 E5 1 | D5 1 F#5 1 D5 1 | E5 3 | - 3""", "answer": """
            - 3 | - 3 | - 3 | - 1 E5 .5 G5 .5 B5 1 | - 3 | - 3 | - 3 | - 1 G5 .5 B5 .5 D6 1
            - 3 | - 3 | - 3 | - 1 C5 .5 E5 .5 G5 1
            - 3 | - 3 | - 1 B5 1 G5 1 | F#5 3"""},
    ]}

TUNES = {"login": LOGIN, "meadow": MEADOW, "highland": HIGHLAND}


class Tape:
    """A loop of fixed length: what is played past its end is heard at its beginning."""

    def __init__(self, length):
        self.samples = np.zeros(round(length * RATE))

    def play(self, start, samples, loudness=1):
        at = (round(start * RATE) + np.arange(len(samples))) % len(self.samples)
        np.add.at(self.samples, at, loudness * samples)


def lead_note(instrument, pitch, length):
    if instrument == "bell":
        return .75 * pluck(wave(pitch, 2.2, BELL), .004, .3)
    if instrument == "reed":
        return .5 * breath(wave(pitch, length + .08, REED, vibrato=.004), .05, .1)
    return .72 * breath(wave(pitch, length + .1, FLUTE, vibrato=.006), .06, .13)


def bars(melody):
    """The notes (name, beats) of each bar."""
    for bar in melody.replace("\n", "|").split("|"):
        words = bar.split()
        if words:
            yield [(words[i], float(words[i + 1])) for i in range(0, len(words), 2)]


def play_melody(tape, instrument, melody, start, beat, bar_beats, loudness):
    for number, bar in enumerate(bars(melody)):
        at = number * bar_beats
        if abs(sum(beats for _, beats in bar) - bar_beats) > 1e-6:
            raise ValueError(f"a bar has the wrong length: {bar}")
        for name, beats in bar:
            if name != "-":
                accent = 1 if at % bar_beats == 0 else .88
                tape.play(start + at * beat, lead_note(instrument, hertz(name), beats * beat), loudness * accent)
            at += beats


HARP_ORDER = {"slow": {4: (1, 2, 3, 4), 3: (1, 2, 3)}, "flowing": {4: (1, 2, 3, 4, 3, 4, 2, 3), 3: (1, 2, 3, 4, 3, 2)}}


def accompany(harp, pad, bass, section, names, start, beat, bar_beats):
    """One bar of harp, soft chords and bass; a bar may have two chords."""
    share = bar_beats / len(names)
    order = HARP_ORDER[section["harp"]][bar_beats]
    step = bar_beats / len(order)
    for number, name in enumerate(names):
        low, *notes = CHORDS[name].split()
        at = start + number * share * beat
        for note in notes[:3]:
            pad.play(at, breath(wave(hertz(note), share * beat + .5, PAD), .35, .55))
        if section.get("bass"):
            for offset, length in ((0, .62), (.625, .3)) if share > 2 else ((0, .9),):
                bass.play(at + offset * share * beat, pluck(wave(hertz(low), length * share * beat + .1, BASS), .012, .5, .08))
        for k, string in enumerate(order):
            if number * share <= k * step < (number + 1) * share:
                harp.play(start + k * step * beat, pluck(wave(hertz(notes[string - 1]), 1.6, HARP), .003, .22), 1 if k == 0 else .75)


def brush_bar(drums, start, beat, bar_beats):
    """A soft drum on the first beat, brushes between."""
    drums.play(start, pluck(wave(92, .3, (1, .2), slide=.6), .004, .06), .8)
    for k in range(bar_beats * 2):
        loudness = .28 if k % 4 == 2 else .1
        drums.play(start + k * beat / 2, pluck(noise(.12, 1500, 5200, k % 5), .006, .022), loudness)


def play(score):
    beat, bar_beats = 60 / score["beats a minute"], score["beats a bar"]
    bar_count = sum(len(section["chords"].split()) for section in score["sections"])
    lead, harp, pad, bass, drums = (Tape(bar_count * bar_beats * beat) for _ in range(5))
    start = 0
    for section in score["sections"]:
        play_melody(lead, section["lead"], section["melody"], start, beat, bar_beats, 1)
        if "answer" in section:
            play_melody(lead, section["second"], section["answer"], start, beat, bar_beats, .5)
        for chords in section["chords"].split():
            names = [chords] if chords in CHORDS else chords.split("/")
            accompany(harp, pad, bass, section, names, start, beat, bar_beats)
            if section.get("brush"):
                brush_bar(drums, start, beat, bar_beats)
            start += bar_beats * beat
    dry = .85 * lead.samples + .55 * harp.samples + .13 * pad.samples + .6 * bass.samples + .9 * drums.samples
    wet = lead.samples + .5 * harp.samples + .12 * pad.samples + .15 * drums.samples
    return band(dry + .32 * room(wet, 1.6), 45, 7500, 1)
