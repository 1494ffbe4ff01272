#!/usr/bin/env python3
"""Draws the pictures that come in sets: heads, chat faces, window backgrounds, badges and flags.

Run it in this folder after a change; the SVG files beside it are its output.
"""
import math
import pathlib
import random

HERE = pathlib.Path(__file__).parent

# Ground, distance, ink, light, and the one warm colour.
PALETTES = [
    ("#dfd2b8", "#c3b08c", "#4a4238", "#fbf6ea", "#b9452f"),
    ("#b8c9bd", "#8fa898", "#35453c", "#f4f7ee", "#d08a3e"),
    ("#b7c5d1", "#8ea2b3", "#33414e", "#f5f6f4", "#c9604a"),
]


def circle(x, y, r, fill, extra=""):
    return f'<circle cx="{x:.4g}" cy="{y:.4g}" r="{r:.4g}" fill="{fill}"{extra}/>'


def shape(d, fill, extra=""):
    return f'<path d="{d}" fill="{fill}"{extra}/>'


def line(d, color, width=2.5):
    return (f'<path d="{d}" fill="none" stroke="{color}" stroke-width="{width}" '
            'stroke-linecap="round" stroke-linejoin="round"/>')


# Each motif is drawn on 100 x 100 and may move with t, from 0 to 1 and round again.
def mountain(far, ink, light, warm, t):
    return (circle(68, 34 + 4 * math.sin(t * math.tau), 10, warm) + shape("M0 78L32 38 50 60 66 44 100 80V100H0z", far)
            + shape("M0 90L24 62 44 84 62 66 100 92V100H0z", ink))


def moon(far, ink, light, warm, t):
    x = 6 * math.sin(t * math.tau)
    return (circle(52, 42, 22, light)
            + shape(f"M{14 + x} 70c4-9 16-9 19-2 6-7 18-5 20 3 8-2 13 3 13 8H{12 + x}c-3-3-2-7 2-9z", far)
            + shape(f"M{48 - x} 84c3-7 12-7 15-2 5-5 14-4 16 3 6-1 9 2 9 6H{46 - x}c-2-3-1-6 2-7z", ink))


def bamboo(far, ink, light, warm, t):
    bend = 2 * math.sin(t * math.tau)
    leaf = "".join(shape(f"M{x} {y}q{12 * s} {-3 + bend} {20 * s} {7 + bend}q{-12 * s} 3 {-20 * s} {-7 - bend}z", ink)
                   for x, y, s in [(42, 34, 1), (42, 34, -1), (62, 52, 1), (42, 62, -1), (62, 26, 1)])
    stems = "".join(line(f"M{x} {y}V{y + 17}", far, 7) for x, first in [(42, 4), (62, 12)] for y in range(first, 100, 21))
    return stems + leaf


def waves(far, ink, light, warm, t):
    rows = ""
    for row, color in enumerate([far, light, ink]):
        x = -20 + (8 * math.sin(t * math.tau) if row % 2 else -8 * math.sin(t * math.tau))
        rows += shape(f"M{x} {58 + row * 14}" + "q10 -12 20 0t20 0 20 0 20 0 20 0 20 0 20 0" + "V110H-20z", color)
    return circle(34, 34, 12, warm) + rows


def pine(far, ink, light, warm, t):
    crown = "".join(f'<ellipse cx="{x}" cy="{y}" rx="{w}" ry="7" fill="{c}"/>'
                    for x, y, w, c in [(50, 26, 18, far), (38, 40, 22, ink), (64, 48, 20, far), (46, 60, 24, ink)])
    return line("M54 96C50 76 58 62 50 30", warm, 5) + crown


def fish(far, ink, light, warm, t):
    y = 4 * math.sin(t * math.tau)
    return (shape(f"M20 {52 + y}q22-24 46 0 8-10 18-11-5 9 0 20-10-1-18-9-24 22-46 0z", warm)
            + circle(34, 48 + y, 2.6, light) + line(f"M46 {42 + y}q6 9 0 18M54 {43 + y}q5 8 0 16", light, 2)
            + line("M18 78q8-5 16 0t16 0 16 0 16 0", far, 2.5))


def tea(far, ink, light, warm, t):
    x = 3 * math.sin(t * math.tau)
    return (line(f"M42 38q{-5 + x}-7 0-13t0-13M56 38q{5 + x}-7 0-13t0-13", far, 3)
            + shape("M26 46H72q0 34-23 34T26 46z", light) + line("M72 52q13-2 11 8-2 9-15 8", light, 4.5)
            + shape("M30 50H68q-1 5-3 9H33q-2-4-3-9z", warm) + shape("M24 84H74q-3 5-8 5H32q-5 0-8-5z", ink))


def boat(far, ink, light, warm, t):
    y = 2 * math.sin(t * math.tau)
    return (circle(74, 26, 9, warm) + shape(f"M48 {20 + y}V{60 + y}H24q6-24 24-40z", light)
            + shape(f"M53 {28 + y}V{60 + y}H70q-4-20-17-32z", far) + shape(f"M16 {65 + y}H82q-6 15-18 15H32q-11 0-16-15z", ink)
            + line("M8 88q8-5 16 0t16 0 16 0 16 0 16 0", far, 3))


def lotus(far, ink, light, warm, t):
    s = 1 + 0.06 * math.sin(t * math.tau)
    petals = "".join(f'<ellipse cx="50" cy="44" rx="9" ry="{22 * s:.4g}" fill="{c}" transform="rotate({a * s:.4g} 50 66)"/>'
                     for a, c in [(-62, light), (62, light), (-32, warm), (32, warm), (0, light)])
    return petals + f'<ellipse cx="50" cy="74" rx="34" ry="8" fill="{ink}"/>' + line("M20 88q15-5 30 0t30 0", far, 3)


def plum(far, ink, light, warm, t):
    def flower(x, y, r):
        return "".join(circle(x + r * math.sin(a), y - r * math.cos(a), r * 0.72, warm)
                       for a in [i * math.tau / 5 + 0.15 * math.sin(t * math.tau) for i in range(5)]) + circle(x, y, r * 0.4, light)
    return line("M8 92C30 78 34 58 58 48S80 26 92 18M40 66C38 52 32 44 24 38", ink, 4.5) + flower(58, 46, 9) + flower(24, 36, 7) + flower(78, 28, 6)


def fan(far, ink, light, warm, t):
    ribs = "".join(line(f"M50 82L{50 + 44 * math.sin(a):.4g} {82 - 44 * math.cos(a):.4g}", far, 1.6)
                   for a in [i * 0.3 for i in range(-3, 4)])
    return shape("M50 82L8 52A52 52 0 0 1 92 52z", light) + ribs + shape("M50 82L38 73A15 15 0 0 1 62 73z", ink) + circle(62, 46, 7, warm)


def stones(far, ink, light, warm, t):
    grid = "".join(line(f"M{p} 0V100M0 {p}H100", far, 1.6) for p in (14, 50, 86))
    return grid + circle(40, 56, 21, ink) + circle(66, 38, 17, light) + circle(34, 49, 5, far, ' opacity="0.5"')


def cat(far, ink, light, warm, t):
    return (shape("M26 46L28 18 44 32H58L72 18 74 46Q78 78 50 80T26 46z", ink) + circle(41, 50, 4, light) + circle(59, 50, 4, light)
            + shape("M47 59h6l-3 4z", warm) + line("M20 56l12 2M20 66l12-2M80 56l-12 2M80 66l-12-2", far, 1.8))


def crane(far, ink, light, warm, t):
    wing = 5 * math.sin(t * math.tau)
    return (circle(30, 28, 8, warm) + shape(f"M26 66Q46 44 80 {36 + wing}Q76 64 44 70z", light)
            + line("M44 66Q62 58 58 36 58 26 66 25", light, 4.5) + line("M66 25l12 3", ink, 3) + circle(65, 23, 3, warm)
            + line("M42 70l-4 22M48 70l2 22", ink, 2.2) + shape("M26 66l-12-2 12 8 16 0z", ink))


def lantern(far, ink, light, warm, t):
    x = 3 * math.sin(t * math.tau)
    return (line(f"M50 4V24M{50 + x} 74V90", ink, 2.5) + f'<ellipse cx="50" cy="48" rx="27" ry="23" fill="{warm}"/>'
            + line("M50 26V70M38 28Q28 48 38 68M62 28Q72 48 62 68", light, 1.6) + shape("M38 22H62V28H38zM38 68H62V74H38z", ink))


def leaf(far, ink, light, warm, t):
    return (shape("M50 78C20 66 16 40 22 26 34 28 44 34 50 44 56 34 66 28 78 26 84 40 80 66 50 78z", warm)
            + line("M50 92V46M50 76Q38 62 30 38M50 76Q62 62 70 38", light, 2))


def pavilion(far, ink, light, warm, t):
    return (shape("M50 16L60 30H40z", warm) + shape("M14 50Q36 46 42 28H58Q64 46 86 50L80 56H20z", ink)
            + shape("M28 56h6v26h-6zM66 56h6v26h-6z", warm) + shape("M34 56h32v26H34z", light) + shape("M20 82H80V88H20z", far))


MOTIFS = [mountain, stones, bamboo, moon, fish, plum, waves, tea, crane, pine, cat, boat, lotus, fan, lantern, leaf, pavilion]
MOVING = {15: waves, 16: moon, 17: fish, 18: bamboo, 19: lotus, 20: tea, 27: boat, 28: plum, 36: crane, 38: mountain}


def save(path, size, body):
    file = HERE / f"{path}.svg"
    file.parent.mkdir(parents=True, exist_ok=True)
    width, height = size
    file.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                    f'viewBox="0 0 {width} {height}">{body}</svg>\n')


def head(motif, palette, t=0.0):
    ground, *colors = PALETTES[palette]
    return f'<rect width="100" height="100" fill="{ground}"/>' + motif(*colors, t)


def heads():
    for number in range(1, 50):
        motif = MOVING.get(number) or MOTIFS[number % len(MOTIFS)]
        save(f"DefaultAvatar/avatar_{number}", (100, 100), head(motif, (number // len(MOTIFS) + number) % 3))
    for number, motif in MOVING.items():
        for frame in range(8):
            save(f"GIFIcons/avatar_{number}/{frame + 1}", (100, 100), head(motif, (number // len(MOTIFS) + number) % 3, frame / 8))
    person = circle(50, 40, 17, "#a79c8a") + shape("M14 100C14 70 30 62 50 62S86 70 86 100z", "#a79c8a")
    save("Avatar/mrtx", (100, 100), '<rect width="100" height="100" fill="#e5ddcf"/>' + person)


INK = "#4a3a20"
EYES = {
    "dots": circle(34, 42, 4.5, INK) + circle(66, 42, 4.5, INK),
    "arcs": line("M26 44q8-9 16 0M58 44q8-9 16 0", INK, 4),
    "shut": line("M26 42h16M58 42h16", INK, 4),
    "wink": circle(34, 42, 4.5, INK) + line("M58 44q8-8 16 0", INK, 4),
    "wide": circle(34, 42, 8, "#fff") + circle(66, 42, 8, "#fff") + circle(34, 42, 3.5, INK) + circle(66, 42, 3.5, INK),
    "hearts": "".join(shape(f"M{x} 52c-9-6-12-10-12-14s6-6 12 0c6-6 12-4 12 0s-3 8-12 14z", "#b9452f") for x in (34, 66)),
    "angry": line("M24 32l16 7M76 32l-16 7", INK, 4) + circle(34, 45, 4.5, INK) + circle(66, 45, 4.5, INK),
    "sad": line("M24 38l14-6M76 38l-14-6", INK, 3.5) + circle(34, 45, 4.5, INK) + circle(66, 45, 4.5, INK),
    "glasses": shape("M18 36H46V44Q44 54 32 54T18 44zM54 36H82V44Q80 54 68 54T54 44z", INK) + line("M46 39h8", INK, 4),
    "crosses": line("M28 36l12 12M40 36L28 48M60 36l12 12M72 36L60 48", INK, 4),
}
MOUTHS = {
    "smile": line("M32 62q18 17 36 0", INK, 4), "laugh": shape("M28 60H72Q68 84 50 84T28 60z", INK) + shape("M38 78q12-9 24 0-12 8-24 0z", "#b9452f"),
    "flat": line("M34 70h32", INK, 4), "down": line("M34 74q16-14 32 0", INK, 4), "oh": f'<ellipse cx="50" cy="70" rx="8" ry="10" fill="{INK}"/>',
    "kiss": line("M46 60q9 2 2 7 9 3-1 8", INK, 4), "tongue": line("M32 62q18 14 36 0", INK, 4) + shape("M48 70h14v9q-7 7-14 0z", "#b9452f"),
    "side": line("M38 72q16 2 26-9", INK, 4), "wavy": line("M30 70q7-8 14 0t14 0 12-1", INK, 4), "mask": shape("M22 56Q50 48 78 56V72Q50 92 22 72z", "#fff") + line("M8 50l14 7M92 50l-14 7M32 66h36", "#8ea2b3", 2.5),
    "teeth": shape("M30 62H70V76H30z", "#fff") + line("M30 62H70V76H30zM43 62V76M57 62V76M30 69H70", INK, 2.5),
}
EXTRAS = {
    "": "", "blush": circle(22, 58, 7, "#e59a7a") + circle(78, 58, 7, "#e59a7a"), "tear": shape("M74 50q9 13 0 17-9-4 0-17z", "#6ea3bd"),
    "tears": shape("M28 50h9v34h-9zM63 50h9v34h-9z", "#6ea3bd"), "sweat": shape("M82 22q9 13 0 17-9-4 0-17z", "#6ea3bd"),
    "question": line("M78 12q12-8 13 3 0 6-7 8v5M84 34v1", INK, 4), "sleep": line("M72 8h12L72 22h12", INK, 3.5), "heart": shape("M80 82c-12-7-15-12-15-17s8-7 15 0c7-7 15-5 15 0s-3 10-15 17z", "#b9452f"),
    "hand": shape("M38 78q12-12 26 0v10H42z", "#d99a3a"), "steam": line("M6 30q-6-6 0-12M94 30q6-6 0-12", "#b9452f", 4),
}
FACES = """
dots smile; arcs laugh; arcs smile; wink side; wink smile; arcs smile blush; hearts smile; wink kiss heart;
wide smile blush; glasses smile; wink tongue; arcs smile hand; wide oh; dots flat question; dots side hand;
shut flat; dots teeth sweat; shut wavy sweat; dots down sweat; sad down; sad wavy; sad down tear; shut laugh tears;
angry down; angry teeth steam; crosses teeth; crosses wavy; shut oh sleep; shut smile sleep; shut laugh; dots flat;
dots teeth; dots kiss; shut side; wide side; sad side; wink laugh; angry smile; arcs tongue; hearts tongue;
sad oh sweat; wide oh sweat; shut teeth tear; crosses down sweat; dots mask
"""  # in the order of Config/face_mobile; the words that follow are seals


def seal(word):
    """A word cut into a red seal."""
    letters = "".join(f'<text x="50" y="{(66, 47, 36)[len(word) - 1] + i * 35}" text-anchor="middle" fill="#fffdf9" '
                      f'font-family="Noto Sans CJK SC" font-weight="bold" font-size="{48 if len(word) == 1 else 33}">{letter}</text>'
                      for i, letter in enumerate(word))
    return '<rect x="12" y="8" width="76" height="84" rx="12" fill="#b9452f"/>' + letters


def faces():
    recipes = [recipe.split() for recipe in FACES.split(";")]
    rows = [row.split('"') for row in (HERE / "Config/face_mobile.xml").read_text().splitlines() if "<Face " in row]
    for number, row in enumerate(rows):
        if number < len(recipes):
            eyes, mouth, extra = (recipes[number] + [""])[:3]
            ground = "#e8a489" if eyes == "angry" else "#f0c860"
            body = (circle(50, 50, 45, ground, ' stroke="#c98a1b" stroke-width="2"') + EYES[eyes] + MOUTHS[mouth]
                    + EXTRAS[extra])
        else:
            body = seal(row[1].strip("/"))
        save(f"Faces/{row[3].rsplit('_', 1)[-1]}", (100, 100), body)


def hills(width, height, colors, seed):
    """Quiet ridges along the lower edge; pale enough to read texts on them."""
    pick = random.Random(seed)
    out = ""
    for row, color in enumerate(colors):
        swells = [(pick.uniform(0, math.tau), pick.uniform(0.8, 1.2) * n) for n in (1, 2.3, 4.1, 9)]
        points = []
        for x in range(0, int(width) + 20, 20):
            rise = sum(math.sin(x / 1920 * math.tau * pace + shift) / (i + 1.5) for i, (shift, pace) in enumerate(swells))
            points.append(f"{x} {height * (0.72 + 0.09 * row - 0.07 * rise):.0f}")
        out += shape(f"M0 {height}L{' '.join(points)}V{height}z", color)
    return out


def backgrounds():
    def paper(size, ground, colors, seed):
        width, height = size
        return f'<rect width="{width}" height="{height}" fill="{ground}"/>' + hills(width, height, colors, seed)

    def dots(size):
        width, height = size
        pick = random.Random(3)
        spots = "".join(circle(pick.uniform(0, width), pick.uniform(0, height), min(size) * pick.uniform(0.03, 0.09),
                               pick.choice(["#f5ead0", "#ece9dc", "#f2e4dd", "#e7ece2"])) for _ in range(36))
        return f'<rect width="{width}" height="{height}" fill="#f6f1e6"/>' + spots

    looks = {
        "bg_2": lambda size: paper(size, "#f3efe7", ["#eee9df", "#e9e3d7", "#e4ddcf"], 5),
        "bg_ertong": dots,
        "bg_zhengshi": lambda size: paper(size, "#1c1d20", ["#202226", "#24262a", "#17181a"], 9),
    }
    for name, draw in looks.items():
        save(f"Texture/GameBackground/LandScape/{name}", (1920, 1080), draw((1920, 1080)))
        save(f"Texture/GameBackground/Portrait/{name}", (750, 1334), draw((750, 1334)))
        save(f"Texture/GameBackgroundSmall/{name}", (320, 180), draw((320, 180)))
    for name, color in {"yellow": "#c98a1b", "red": "#b9452f", "blue": "#4f7187"}.items():
        save(f"Texture/img_bs_{name}", (60, 24), f'<rect width="60" height="24" rx="5" fill="{color}"/>')


CROWN = "M24 68L20 36 37 50 50 28 63 50 80 36 76 68z"
GOLD, SILVER, INK, RED, GREEN = "#c98a1b", "#8a8f96", "#4a4238", "#b9452f", "#4c7f5a"
# A player's certification and membership: ground, and a word or a crown.
BADGES = {"P1": (INK, "P"), "p2": (RED, "P"), "a": (GREEN, "A"), "6": (GREEN, "6"),
          "huangguan1": (RED, ""), "huangguan2": (GOLD, ""), "huangguan3": (GREEN, ""), "huangguan4": (SILVER, ""),
          "huangguan5": (INK, ""), "1doge": (GOLD, "AI"), "2doge": (INK, "AI"), "3doge": (SILVER, "AI"),
          "4doge": (RED, "AI"), "vip_jin": (GOLD, "V"), "vip_baijin": (SILVER, "V")}


def badges():
    for name, (ground, word) in BADGES.items():
        mark = (f'<text x="50" y="{68 - 4 * len(word) + 4}" text-anchor="middle" fill="#fffdf9" font-weight="bold" '
                f'font-family="Noto Sans CJK SC" font-size="{54 if len(word) == 1 else 42}">{word}</text>'
                if word else shape(CROWN, "#fffdf9"))
        save(f"Badges/{name}", (100, 100), circle(50, 50, 48, ground) + mark)
    # What an account was signed in with: square, or a "P" would make everyone a professional.
    for name, ground in {"sennet": "#3a6f9e", "parlo": GREEN}.items():
        save(f"Badges/{name}", (100, 100), f'<rect width="100" height="100" rx="24" fill="{ground}"/>'
             f'<text x="50" y="75" text-anchor="middle" fill="#fffdf9" font-weight="bold" '
             f'font-family="Noto Sans CJK SC" font-size="70">{name[0].upper()}</text>')


def star(x, y, r, fill, turn=0.0):
    """A five-pointed one; one point looks up, or is turned by radians."""
    points = [(r if i % 2 == 0 else r * 0.382, turn + i * math.pi / 5) for i in range(10)]
    return f'<polygon points="{" ".join(f"{x + d * math.sin(a):.4g},{y - d * math.cos(a):.4g}" for d, a in points)}" fill="{fill}"/>'


def bars(colors, height=60):
    """Stripes of one height, from the top."""
    each = height / len(colors)
    return "".join(f'<rect y="{i * each:.4g}" width="90" height="{each + 0.3:.4g}" fill="{color}"/>' for i, color in enumerate(colors))


def china():
    around = [(30, 6, 0.8), (36, 12, 0.2), (36, 21, -0.2), (30, 27, -0.8)]
    return bars(["#de2910"]) + star(15, 15, 9, "#ffde00") + "".join(star(x, y, 3, "#ffde00", turn) for x, y, turn in around)


def korea():
    def trigram(x, y, broken, turn):
        rows = "".join(f'<path d="M-7.5 {row}H7.5" stroke="#000" stroke-width="2.5"{" stroke-dasharray=" + chr(34) + "6.9 1.2" + chr(34) if cut else ""}/>'
                       for row, cut in zip((-3.75, 0, 3.75), broken))
        return f'<g transform="translate({x} {y}) rotate({turn})">{rows}</g>'
    disc = (circle(0, 0, 15, "#cd2e3a") + shape("M-15 0A7.5 7.5 0 0 0 0 0 7.5 7.5 0 0 1 15 0 15 15 0 0 1-15 0z", "#0047a0"))
    return (bars(["#fff"]) + f'<g transform="translate(45 30) rotate(33.7)">{disc}</g>' + trigram(20, 13.3, (0, 0, 0), -56.3)
            + trigram(70, 46.7, (1, 1, 1), -56.3) + trigram(70, 13.3, (1, 0, 1), 56.3) + trigram(20, 46.7, (0, 1, 0), 56.3))


def usa():
    stars = "".join(circle(3 + 3 * column, 3.2 + 3.2 * row, 0.9, "#fff") for row in range(9) for column in range(11)
                    if (row + column) % 2 == 0)
    return bars(["#b31942", "#fff"] * 6 + ["#b31942"]) + f'<rect width="36" height="32.3" fill="#0a3161"/>{stars}'


def hong_kong():
    petal = shape("M0-3C-9-8-6-19 3-19 9-17 7-8 0-3z", "#fff") + line("M0-4Q2-9 1-13", "#de2910", 0.8)
    return bars(["#de2910"]) + "".join(f'<g transform="translate(45 30) rotate({turn})">{petal}</g>' for turn in range(0, 360, 72))


def macao():
    petals = "".join(f'<ellipse cx="45" cy="30" rx="4" ry="9" fill="#fff" stroke="#00785e" stroke-width="0.8" transform="rotate({turn} 45 39)"/>'
                     for turn in (-58, 58, -30, 30, 0))
    stars = star(45, 12, 3.6, "#fbd116") + "".join(star(x, y, 2.4, "#fbd116") for x, y in [(36, 14), (54, 14), (29, 19), (61, 19)])
    return bars(["#00785e"]) + stars + petals + line("M33 43H57M36 47H54", "#fff", 1.6)


def region(name):
    """A neutral mark where a flag isn't plain enough to draw, or there is none."""
    return (bars(["#6a6257"]) + f'<text x="45" y="40" text-anchor="middle" fill="#fffdf9" font-weight="bold" '
            f'font-family="Noto Sans CJK SC" font-size="28">{name}</text>')


def columns(colors):
    return "".join(f'<rect x="{i * 90 / len(colors):.4g}" width="{90 / len(colors) + 0.3:.4g}" height="60" fill="{color}"/>'
                   for i, color in enumerate(colors))


def cross(ground, color, x=30, arm=30, across=60):
    return bars([ground]) + f'<path d="M{x} {30 - arm}V{30 + arm}M{x - across} 30H{x + across}" stroke="{color}" stroke-width="10"/>'


WHITE, BLACK = "#fff", "#000"
# By the country's number in the players' records.
FLAGS = {
    1: usa(), 7: bars([WHITE, "#0039a6", "#d52b1e"]), 81: bars([WHITE]) + circle(45, 30, 18, "#bc002d"), 82: korea(),
    86: china(), 852: hong_kong(), 853: macao(),
    31: bars(["#ae1c28", WHITE, "#21468b"]), 36: bars(["#ce2939", WHITE, "#477050"]), 43: bars(["#c8102e", WHITE, "#c8102e"]),
    48: bars([WHITE, "#dc143c"]), 62: bars(["#ce1126", WHITE]), 66: bars(["#a51931", WHITE, "#2d2a4a", "#2d2a4a", WHITE, "#a51931"]),
    349: bars([BLACK, "#dd0000", "#ffcc00"]), 359: bars([WHITE, "#00966e", "#d62612"]), 370: bars(["#fdb913", "#006a44", "#c1272d"]),
    371: bars(["#9e3039", "#9e3039", WHITE, "#9e3039", "#9e3039"]), 380: bars(["#0057b7", "#ffd700"]),
    32: columns([BLACK, "#fae042", "#ed2939"]), 33: columns(["#002395", WHITE, "#ed2939"]), 39: columns(["#009246", WHITE, "#ce2b37"]),
    40: columns(["#002b7f", "#fcd116", "#ce1126"]), 234: columns(["#008751", WHITE, "#008751"]), 353: columns(["#169b62", WHITE, "#ff883e"]),
    41: cross("#da291c", WHITE, 45, 16, 16), 45: cross("#c8102e", WHITE), 46: cross("#006aa7", "#fecc00"), 358: cross(WHITE, "#003580"),
    84: bars(["#da251d"]) + star(45, 31, 18, "#ffff00"), 420: bars([WHITE, "#d7141a"]) + shape("M0 0L45 30 0 60z", "#11457e"),
}
REGIONS = {20: "EG", 27: "ZA", 30: "GR", 34: "ES", 44: "GB", 47: "NO", 52: "MX", 54: "AR", 55: "BR", 56: "CL", 57: "CO", 58: "VE",
           60: "MY", 61: "AU", 63: "PH", 64: "NZ", 65: "SG", 83: "台北", 90: "TR", 91: "IN", 92: "PK", 98: "IR", 351: "PT", 355: "AL",
           375: "BY", 381: "RS", 385: "HR", 386: "SI", 421: "SK", 850: "KP", 964: "SY", 967: "SA", 973: "IL", 11111: "CA", 20000: "EGF"}


def flags():
    frame = '<rect x="0.5" y="0.5" width="89" height="59" fill="none" stroke="#000" stroke-opacity="0.15"/>'
    for country, body in (FLAGS | {number: region(name) for number, name in REGIONS.items()}).items():
        save(f"Flags/national_flag_{country}", (90, 60), body + frame)


if __name__ == "__main__":
    heads()
    faces()
    backgrounds()
    badges()
    flags()
