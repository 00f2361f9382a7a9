"""The sound kit: waves, envelopes, noise, room, and measuring how loud something is.

A sound is an array of samples at RATE. Everything that filters works on the whole array at once and treats it as a
circle, so a tune that is filtered still loops without a seam.
"""
import math

import numpy as np

RATE = 44100

# How strong the partials 1, 2, 3… of an instrument are. Few and falling fast: soft highs.
FLUTE = (1, .3, .17, .07, .03)
REED = (1, .08, .36, .05, .16, .02, .06)
HARP = (1, .5, .28, .18, .1, .06, .04)
BELL = (1, 0, 0, .34, 0, .05)
BASS = (1, .5, .2, .08)
PAD = (1, .3, .24, .1, .06)


def seconds(length):
    return np.arange(round(length * RATE)) / RATE


def hertz(note):
    """The pitch of a name like "F#4"; A4 is 440."""
    step = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}[note[0]]
    step += note.count("#") - note.count("b")
    return 440 * 2 ** (step / 12 + int(note[-1]) - 4)


def wave(pitch, length, partials=(1,), vibrato=0, slide=1):
    """A steady tone. `slide` is the pitch at the end as a share of the pitch at the start."""
    t = seconds(length)
    moving = pitch * slide ** (t / max(length, 1e-6))
    if vibrato:
        moving = moving * (1 + vibrato * np.sin(2 * math.pi * 5.2 * t) * np.clip((t - .25) * 3, 0, 1))
    phase = 2 * math.pi * np.cumsum(moving) / RATE
    return sum(strength * np.sin(number * phase) for number, strength in enumerate(partials, 1)
               if strength and number * pitch < 9000)


def pluck(samples, attack, half_life, release=.02):
    """Louder within `attack`, then half as loud after each half-life, and silent at the end."""
    t = np.arange(len(samples)) / RATE
    shape = np.minimum(t / attack, 1) * .5 ** (np.maximum(t - attack, 0) / half_life)
    return samples * shape * np.minimum((len(samples) / RATE - t) / release, 1)


def breath(samples, attack, release):
    """Swells, stays and fades."""
    t = np.arange(len(samples)) / RATE
    shape = np.minimum(np.minimum(t / attack, (len(samples) / RATE - t) / release), 1)
    return samples * np.sin(shape * math.pi / 2) ** 2


def band(samples, low, high, steepness=2):
    """Keeps what lies between two pitches."""
    frequencies = np.fft.rfftfreq(len(samples), 1 / RATE)
    with np.errstate(divide="ignore"):
        keep = 1 / (1 + (frequencies / high) ** (2 * steepness)) / (1 + (low / np.maximum(frequencies, 1e-3)) ** (2 * steepness))
    return np.fft.irfft(np.fft.rfft(samples) * keep, len(samples))


def noise(length, low, high, seed):
    samples = band(np.random.default_rng(seed).standard_normal(round(length * RATE)), low, high)
    return samples / np.abs(samples).max()


def room(samples, length, seed=7, brightness=3500):
    """What a room of soft walls adds to a tune; its tail runs on into the beginning."""
    t = seconds(length)
    answer = np.random.default_rng(seed).standard_normal(len(t)) * .5 ** (t / (length / 7)) * np.minimum(t / .012, 1)
    answer = band(answer, 180, brightness, 1)
    answer /= math.sqrt((answer ** 2).sum())
    return np.fft.irfft(np.fft.rfft(samples) * np.fft.rfft(answer, len(samples)), len(samples))


def mix(*layers):
    """Layers of (start in seconds, loudness, samples) in one sound as long as the longest."""
    end = max(round(start * RATE) + len(samples) for start, _, samples in layers)
    out = np.zeros(end)
    for start, loudness, samples in layers:
        first = round(start * RATE)
        out[first:first + len(samples)] += loudness * samples
    return out


# ---- measuring

def loudness(samples, window):
    """How loud the loudest stretch of `window` seconds is, in decibels below full scale, weighted like the ear:
    lows count less, highs more."""
    frequencies = np.fft.rfftfreq(len(samples), 1 / RATE)
    ear = (frequencies / np.hypot(frequencies, 60)) ** 2 * (1 + .58 * frequencies ** 2 / (frequencies ** 2 + 1700 ** 2))
    energy = np.fft.irfft(np.fft.rfft(samples) * ear, len(samples)) ** 2
    size = round(window * RATE)
    total = np.concatenate([[0], np.cumsum(np.concatenate([energy, np.zeros(size)]))])
    return 10 * math.log10((total[size:] - total[:-size]).max() / size + 1e-12)


def master(samples, target, window, ceiling=.89):
    """Brings a sound to a loudness; peaks that would pass the ceiling are rounded off, not cut."""
    for _ in range(4):
        samples = samples * 10 ** ((target - loudness(samples, window)) / 20)
        knee = ceiling * .7
        over = np.abs(samples) > knee
        samples[over] = np.sign(samples[over]) * (knee + (ceiling - knee) * np.tanh((np.abs(samples[over]) - knee) / (ceiling - knee)))
    return samples
