#!/usr/bin/python3
"""Makes every sound of the game and writes them, with their registry, under assets.

    /usr/bin/python3 art/sounds.py            make everything; tunes need oggenc (Debian: vorbis-tools)
    /usr/bin/python3 art/sounds.py --check    measure what is there

All effects are equally loud as they are heard: one that the game plays at a small volume is louder in its file.
"""
import json
import os
import subprocess
import sys
import tempfile
import wave as wave_file

import numpy as np

from synth import BELL, FLUTE, HARP, RATE, REED, band, breath, hertz, loudness, master, mix, noise, pluck, wave
from tunes import TUNES, play

ASSETS = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "assets")
SOUNDS = os.path.join(ASSETS, "sounds")

EFFECT_LOUDNESS, TUNE_LOUDNESS = -25, -27   # decibels; effects over 0.2 seconds, tunes over 3
PLAYED_SOFTLY = 10.5                        # the game plays blows and coins at 0.3, which takes this many decibels


# ---- the interface

def Click():
    return mix((0, 1, pluck(wave(620, .09, (1, .3), slide=.8), .002, .012)),
               (0, .25, pluck(noise(.03, 900, 3200, 1), .001, .004)))


def notes(names, step, instrument=BELL, half_life=.12, length=.6):
    return mix(*[(k * step, 1, pluck(wave(hertz(name), length, instrument), .003, half_life, .1))
                 for k, name in enumerate(names.split())])


def PanelOpen():
    return mix((0, .5, breath(noise(.16, 500, 2600, 2), .05, .1)), (.02, .5, notes("G4 D5", .055, HARP, .05, .3)))


def PanelClose():
    return mix((0, .5, breath(noise(.14, 400, 2000, 3), .03, .1)), (.01, .5, notes("D5 G4", .055, HARP, .05, .3)))


def Notice():
    return notes("E5 A5", .11, BELL, .13)


def Error():
    return mix(*[(k * .13, 1, breath(wave(hertz(note), .12, REED), .012, .05)) for k, note in enumerate(("E4", "C4"))])


def LevelUp():
    rise = notes("G4 B4 D5 G5", .09, HARP, .16, .8)
    chord = sum(breath(wave(hertz(note), .95, FLUTE, vibrato=.005), .04, .6) for note in ("B4", "D5", "G5"))
    return mix((0, 1, rise), (.36, .42, chord), (.36, .35, notes("B5 D6 G6", .07, BELL, .16, .8)))


def Equip():
    return mix((0, .7, breath(noise(.12, 400, 1900, 4), .02, .08)), (.07, .5, clink(1150, .05)), (.07, .6, knock(240, 5)))


def Heal():
    return notes("C5 E5 G5 C6", .07, BELL, .14, .7)


def CurrencyCollect():
    return notes("B5 E6", .065, (1, .1, .16), .09, .45)


# ---- blows

def knock(pitch, seed):
    """Wood or a body that is struck: a dull tone and the touch itself."""
    return mix((0, 1, pluck(wave(pitch, .22, (1, .4, .1), slide=.62), .002, .028)),
               (0, .55, pluck(noise(.06, pitch * 1.5, pitch * 7, seed), .001, .008)))


def clink(pitch, half_life=.06):
    """Metal: tones that don't belong together."""
    return sum(strength * pluck(wave(pitch * ratio, .4), .001, half_life / ratio ** .5)
               for ratio, strength in ((1, 1), (1.51, .6), (2.32, .35), (2.94, .16)))


def blow(pitch, ring, seed):
    """A blade through the air, the hit, a touch of steel."""
    swing = breath(noise(.11, 500, 2400, seed), .07, .035)
    return mix((0, .4, swing), (.075, 1, knock(pitch, seed + 1)), (.075, .22, clink(ring)))


def Hurt():
    return mix((0, 1, knock(140, 50)), (.01, .35, pluck(wave(420, .2, REED, slide=.55), .005, .05)))


def chop(pitch, seed):
    return mix((0, 1, knock(pitch, seed)), (0, .6, pluck(wave(pitch * 2.7, .12, (1, .3), slide=.9), .001, .014)),
               (.03, .25, pluck(noise(.14, 900, 3600, seed + 1), .004, .02)))


def pick(pitch, seed):
    """A pickaxe on rock: a short clink and crumbs."""
    return mix((0, .5, clink(pitch, .03)), (0, .8, knock(pitch / 6, seed)), (.04, .3, pluck(noise(.16, 700, 3000, seed), .005, .025)))


def TreeFall():
    """Fibres tear, leaves rush, the trunk lands."""
    random = np.random.default_rng(80)
    cracks = [(k * .045 + random.uniform(0, .02), .35 + .05 * k, chop(300 - 14 * k, 81 + k)) for k in range(6)]
    return mix(*cracks, (.15, .5, breath(noise(.6, 600, 3000, 88), .3, .25)), (.62, 1.5, knock(85, 89)))


def RockBreak():
    random = np.random.default_rng(90)
    crumbs = [(.03 + k * .05 + random.uniform(0, .03), .8 * .8 ** k, knock(random.uniform(130, 330), 91 + k)) for k in range(9)]
    return mix((0, 1.3, pick(900, 99)), *crumbs, (.02, .4, pluck(noise(.5, 300, 1800, 98), .01, .08)))


def MonsterDeath():
    return mix((0, .8, pluck(wave(520, .34, REED, slide=.3), .005, .09)), (.12, .6, breath(noise(.3, 300, 1700, 100), .04, .24)))


def Death():
    fall = mix(*[(k * .2, 1, breath(wave(hertz(note), .34, REED, vibrato=.006), .02, .2))
                 for k, note in enumerate(("E5", "C5", "A4", "E4"))])
    return mix((0, .9, knock(95, 110)), (.08, .55, fall), (.68, .5, breath(wave(hertz("A3"), .9, FLUTE), .05, .7)))


# ---- turrets

def Ballista():
    """A bowstring lets go, and the bolt hisses away."""
    return mix((0, 1, pluck(wave(150, .16, (1, .6, .4, .2), slide=.7), .001, .03)),
               (0, .5, pluck(noise(.03, 700, 3500, 21), .001, .006)),
               (.02, .4, pluck(noise(.25, 1800, 5200, 22), .03, .05)))


def Cannon():
    """A dull thump, and smoke."""
    return mix((0, 1, pluck(wave(84, .4, (1, .5, .2), slide=.45), .002, .07)),
               (0, .7, pluck(noise(.35, 120, 1400, 23), .002, .06)),
               (0, .3, pluck(noise(.05, 900, 4200, 24), .001, .01)))


# What makes each sound, by its name. Of what is heard again and again there are several.
EFFECTS = {make.__name__: make for make in (Click, PanelOpen, PanelClose, Notice, Error, LevelUp, Equip, Heal, Hurt, Death,
                                            MonsterDeath, TreeFall, RockBreak)}
SOFTLY_PLAYED_EFFECTS = {
    "combat1": lambda: blow(190, 1320, 10), "combat2": lambda: blow(165, 1180, 20),
    "combat3": lambda: blow(215, 1480, 30), "combat4": lambda: blow(150, 1560, 40),
    "CurrencyCollect": CurrencyCollect,
    "chop1": lambda: chop(230, 60), "chop2": lambda: chop(205, 62), "chop3": lambda: chop(255, 64),
    "mine1": lambda: pick(1250, 70), "mine2": lambda: pick(1120, 72), "mine3": lambda: pick(1380, 74),
    "Ballista": Ballista, "Cannon": Cannon,
}


# ---- files

def write_wave(path, samples, step):
    """16 bits, mono; a step of 2 halves the rate, which the softness of the effects allows."""
    if step > 1:
        samples = band(samples, 1, RATE / step / 2 * .82, 8)[::step]
    with wave_file.open(path, "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE // step)
        file.writeframes((np.clip(samples, -1, 1) * 32767).round().astype("<i2").tobytes())


def write_everything():
    os.makedirs(SOUNDS, exist_ok=True)
    rows = []
    for effects, extra in ((EFFECTS, 0), (SOFTLY_PLAYED_EFFECTS, PLAYED_SOFTLY)):
        for name, make in effects.items():
            file = name + ".wav"
            write_wave(os.path.join(SOUNDS, file), master(make(), EFFECT_LOUDNESS + extra, .2), 2)
            rows.append({"name": name, "file": file, "volume": 1})
    for name, score in TUNES.items():
        with tempfile.TemporaryDirectory() as folder:
            played = os.path.join(folder, name + ".wav")
            write_wave(played, master(play(score), TUNE_LOUDNESS, 3), 1)
            subprocess.run(["oggenc", "--quiet", "--serial", "1", "--quality", "3",
                            "--output", os.path.join(SOUNDS, name + ".ogg"), played], check=True)
        rows.append({"name": name, "file": name + ".ogg", "volume": 1})
    with open(os.path.join(ASSETS, "data", "sounds.json"), "w") as file:
        file.write("[\n" + ",\n".join(" " + json.dumps(row) for row in rows) + "\n]\n")


# ---- measuring

def read(path):
    """A file's samples at RATE."""
    with tempfile.TemporaryDirectory() as folder:
        if path.endswith(".ogg"):
            decoded = os.path.join(folder, "decoded.wav")
            subprocess.run(["oggdec", "--quiet", "--output", decoded, path], check=True)
            path = decoded
        with wave_file.open(path) as file:
            samples = np.frombuffer(file.readframes(file.getnframes()), "<i2") / 32768
            return np.repeat(samples, RATE // file.getframerate())


def check():
    """A line for each file, and failure when one clips, is too loud or too soft, sharp, or has a seam."""
    faults = 0
    with open(os.path.join(ASSETS, "data", "sounds.json")) as file:
        rows = json.load(file)
    for row in rows:
        samples = read(os.path.join(SOUNDS, row["file"]))
        is_tune = row["file"].endswith(".ogg")
        softly = row["name"] in SOFTLY_PLAYED_EFFECTS
        heard = loudness(samples, 3 if is_tune else .2) - (PLAYED_SOFTLY if softly else 0)
        spectrum = np.abs(np.fft.rfft(samples)) ** 2
        frequencies = np.fft.rfftfreq(len(samples), 1 / RATE)
        highs = spectrum[frequencies > 5000].sum() / spectrum.sum()
        seam = abs(samples[0] - samples[-1]) / np.abs(np.diff(samples)).max() if is_tune else abs(samples[-1])
        peak = np.abs(samples).max()
        wanted = TUNE_LOUDNESS if is_tune else EFFECT_LOUDNESS
        faults_here = {"clips": peak > .97, "loudness": abs(heard - wanted) > 1.5, "sharp": highs > .06,
                       "seam": seam > (1 if is_tune else .01)}
        wrong = [fault for fault, found in faults_here.items() if found]
        faults += len(wrong)
        print(f"{row['name']:16} {len(samples) / RATE:6.2f} s   peak {20 * np.log10(peak):6.1f} dB   heard {heard:6.1f} dB   "
              f"above 5 kHz {highs:7.2%}   seam {seam:.3f}   {', '.join(wrong)}")
    return faults


if __name__ == "__main__":
    if "--check" not in sys.argv:
        write_everything()
    sys.exit(1 if check() else 0)
