#!/usr/bin/env python3
"""Makes every sound of the client from nothing but arithmetic. Run it in this folder after a change."""
import array
import math
import pathlib
import random
import wave

HERE = pathlib.Path(__file__).parent / "Audio"
RATE = 22050
noise = random.Random(1)


def silence(seconds, rate=RATE):
    return [0.0] * int(seconds * rate)


def add(track, sound, at=0.0, volume=1.0, rate=RATE):
    start = int(at * rate)
    track.extend([0.0] * max(0, start + len(sound) - len(track)))
    for i, value in enumerate(sound):
        track[start + i] += value * volume
    return track


def ring(pitch, seconds, decay, overtones=(1, 0.4, 0.15), rate=RATE):
    """A struck bar: partials that die away, the higher ones sooner."""
    out = silence(seconds, rate)
    for n, strength in enumerate(overtones, 1):
        step = math.tau * pitch * n / rate
        for i in range(len(out)):
            out[i] += strength * math.sin(step * i) * math.exp(-decay * n * i / rate)
    return out


def hiss(seconds, decay, smooth=0.0):
    out, last = [], 0.0
    for i in range(int(seconds * RATE)):
        last = smooth * last + (1 - smooth) * noise.uniform(-1, 1)
        out.append(last * math.exp(-decay * i / RATE))
    return out


def pluck(pitch, seconds, rate=RATE):
    """A plucked string: a burst of noise that goes round and softens."""
    size = max(2, int(rate / pitch))
    string = [noise.uniform(-1, 1) for _ in range(size)]
    out = []
    for i in range(int(seconds * rate)):
        value = string[i % size]
        string[i % size] = 0.4985 * (value + string[(i + 1) % size])
        out.append(value)
    return out


def stone(hard=1.0):
    """Slate on wood: a click, a short bright ring and the board below it."""
    out = add(hiss(0.02, 260), ring(2350 * hard, 0.09, 75, (1, 0.5)), volume=0.5)
    return add(out, ring(310 * hard, 0.16, 34, (1, 0.3)), volume=0.8)


def stones(count, spread):
    out = []
    for i in range(count):
        add(out, stone(noise.uniform(0.9, 1.25)), at=i * spread * noise.uniform(0.6, 1.1), volume=noise.uniform(0.4, 0.8))
    return out


def chime(pitches, gap=0.11, length=0.5, decay=7):
    out = []
    for i, pitch in enumerate(pitches):
        add(out, ring(pitch, length, decay), at=i * gap, volume=0.6)
    return out


def sweep(start, end, seconds):
    out, phase = [], 0.0
    for i in range(int(seconds * RATE)):
        part = i / (seconds * RATE)
        phase += math.tau * (start + (end - start) * part) / RATE
        out.append((0.5 * math.sin(phase) + 0.5 * noise.uniform(-1, 1)) * math.sin(math.pi * part) ** 2)
    return out


SCALE = [0, 2, 4, 7, 9]  # the five tones


def tone(step, base=261.6):
    return base * 2 ** ((SCALE[step % 5] + 12 * (step // 5)) / 12)


def music(tune, beat, rate=16000):
    """Plucked strings over a slow bass; its end runs into its beginning. A digit is a tone, a dot a rest."""
    total = beat * len(tune)
    out = silence(total, rate)
    for i, letter in enumerate(tune):
        if letter == ".":
            continue
        step = int(letter)
        notes = [(tone(step), 0.32)] + ([(tone(step % 5) / 2, 0.25)] if i % 8 == 0 else [])
        for pitch, volume in notes:
            for j, value in enumerate(pluck(pitch, 2.4, rate)):
                out[(int(i * beat * rate) + j) % len(out)] += value * volume
    for i in range(1, len(out)):  # take the edge off
        out[i] = 0.45 * out[i] + 0.55 * out[i - 1]
    return out


def speech(word, woman):
    """A few soft notes in place of a spoken phrase; each phrase has its own."""
    letters = random.Random(word)
    out = []
    for i in range(min(5, max(2, len(word)))):
        add(out, ring(tone(letters.randrange(3, 9), 330 if woman else 220), 0.4, 9, (1, 0.2)), at=i * 0.12, volume=0.6)
    return out


def save(name, samples, rate=RATE, loud=0.6):
    peak = max(1e-6, max(abs(value) for value in samples))
    fade = min(len(samples) // 4, rate // 100) if rate == RATE else 0
    data = array.array("h", (int(value / peak * loud * 32767 * min(1.0, (len(samples) - i) / fade if fade else 1.0))
                             for i, value in enumerate(samples)))
    HERE.mkdir(exist_ok=True)
    with wave.open(str(HERE / f"{name}.wav"), "wb") as file:
        file.setparams((1, 2, rate, 0, "NONE", ""))
        file.writeframes(data.tobytes())


PHRASES = """叫吃 不要走 你还在吗请落子 很高兴认识你 我这么下你就不行了吧 真希望能再下一盘 获得胜利 请认真对待 谢谢指教我学到了很多
这手棋有问题 这手棋真是太妙了 女叫吃 女不要走 女你还在吗请落子 女再来一局 女很高兴认识你 女我这么下 女获得胜利 女请认真对待 女谢谢指教
女这手棋有问题 女这手棋真是太妙了""".split()

if __name__ == "__main__":
    save("STONE0", stone(), loud=0.8)
    save("ChipOne", stones(2, 0.09))
    save("ChipMany", stones(6, 0.07))
    save("ChipAll", stones(14, 0.05))
    save("按钮通用1015", add(hiss(0.008, 500), ring(1250, 0.07, 70, (1, 0.2)), volume=0.5), loud=0.3)
    save("卷轴按钮", add(hiss(0.16, 22, 0.6), ring(760, 0.1, 45)), loud=0.3)
    save("Coin", chime([1320, 1760], 0.07, 0.4, 9), loud=0.45)
    save("金币", chime([1175, 1568, 1976], 0.07, 0.5, 8), loud=0.45)
    save("飞刀", sweep(900, 2600, 0.35), loud=0.5)
    save("camera_click", add(hiss(0.03, 120), hiss(0.04, 110), at=0.09), loud=0.5)
    save("JipuError", chime([660, 494, 660, 494], 0.18, 0.3, 10))
    for second in range(1, 11):  # higher as time runs out, the last three doubled
        pitch = tone(10 - second, 294)
        save(str(second), chime([pitch] * (2 if second <= 3 else 1), 0.13, 0.3, 13), loud=0.55)
    save("StartCountdown", chime([523, 523, 523], 0.16))
    save("Left2Countdown", chime([587, 587], 0.16))
    save("LastCountdown", chime([784, 1047], 0.16, 0.7, 5))
    save("女升级", chime([523, 659, 784, 1047], 0.12, 0.8, 5))
    save("女升段", chime([523, 659, 784, 1047, 1319], 0.12, 1.0, 4))
    for phrase in PHRASES:
        save(phrase, speech(phrase.removeprefix("女"), phrase.startswith("女")), loud=0.5)
    save("MainMusic", music("5.787.5.4.575...3.543.2.3.5.4...5.789.878.757...543.4.2.3.2.0...", 0.42), 16000, 0.35)
    save("RoomMusic", music("0..3..4.5..4....3..5..7.5.......4..3..2.3..0....", 0.5), 16000, 0.25)
