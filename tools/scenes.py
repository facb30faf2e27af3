#!/usr/bin/env python3
"""Paints the pictures that players unwrap, if they show a scene with a place, light and characters of its own. Writes
content/Pictures/events/{name}/picture.svg.

    tools/scenes.py                   # all of them
    tools/scenes.py winter_picture

The pictures contain things and animals of the game: run this again when one of these changes. tools/dress.py makes the other pictures, and all icons.
"""
import contextlib, math, pathlib, random, re, sys
from hand import HUES, NAMES, box, ellipse, leaf, moved, num, rounded, star

if "--help" in sys.argv: sys.exit(print(__doc__))

PICTURES = pathlib.Path(__file__).parent.parent / "content/Pictures"


def hue(tones): return dict(zip(NAMES, tones.split()))


BEAR = hue("#4A2418 #8A4A28 #B97A48 #DDA068 #FFE2BE")
OTTER = hue("#4A2418 #8A4A28 #B47444 #D89C66 #FFE2BE")
RABBIT = hue("#6A4660 #CBA6B8 #FFF2F6 #FFFFFF #FFFFFF")
MOUSE = hue("#3A3358 #7C78A0 #B8B6D4 #DCDCEE #FFFFFF")
FROG = hue("#0F4A2E #2E8A3C #62C04A #9BE96E #E4FFB8")
SNOW = hue("#4A5AA8 #9DB2EC #EAF2FF #FFFFFF #FFFFFF")
CLAY = hue("#6E2A1E #B04A2A #EE8E54 #FFBA84 #FFE4C8")
CLOTH = hue("#6E1638 #B85878 #FF6A6A #FFA08C #FFE9DC")
FOAM = hue("#2E8C98 #8FE3DC #F0FFFB #FFFFFF #FFFFFF")
LIT = hue("#7A4206 #FFD98A #FFF6C8 #FFFFFF #FFFFFF")
RED, CREAM = "#F8505C", "#FFF0D6"


class Scene:
    """A picture of 900 x 900. Solid things are lit as in hand.py, but with larger lines, shades and rims."""
    def __init__(self): self.count, self.defs, self.body, self.known = 0, "", "", {}

    def add(self, svg): self.body += svg + "\n"

    def define(self, svg):
        """adds `svg(name)` to the definitions under a new name, and returns the name"""
        self.count += 1
        self.defs += svg(f"n{self.count}") + "\n"
        return f"n{self.count}"

    def once(self, key, svg):
        if key not in self.known: self.known[key] = self.define(svg)
        return self.known[key]

    # ---- light

    def blur(self, by):
        name = self.once(("blur", by),
                lambda name: f'<filter id="{name}" filterUnits="userSpaceOnUse" x="-100" y="-100" width="1100" height="1100"><feGaussianBlur stdDeviation="{by}"/></filter>')
        return f'filter="url(#{name})"'

    def stops(self, stops):
        """returns the stops of a gradient: colours at even distances, or (colour, offset, opacity)"""
        stops = [stop if isinstance(stop, tuple) else (stop, k / (len(stops) - 1), 1) for k, stop in enumerate(stops)]
        return "".join(f'<stop offset="{at:.3g}" stop-color="{colour}" stop-opacity="{dense}"/>' for colour, at, dense in stops)

    def fade(self, *stops, along=(0, 0, 0, 900)):
        line = " ".join(f'{name}="{at}"' for name, at in zip(("x1", "y1", "x2", "y2"), along))
        return f'url(#{self.define(lambda name: f"""<linearGradient id="{name}" gradientUnits="userSpaceOnUse" {line}>{self.stops(stops)}</linearGradient>""")})'

    def halo(self, x, y, r, *stops):
        return f'url(#{self.define(lambda name: f"""<radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="{x}" cy="{y}" r="{r}">{self.stops(stops)}</radialGradient>""")})'

    def glow(self, x, y, r, dense, colour="#FFD98A"):
        self.fill(ellipse(x, y, r, r),
                self.halo(x, y, r, ("#FFF6C8", 0, dense), (colour, .3, dense * .55), (colour, .65, dense * .16), (colour, 1, 0)))

    # ---- shapes

    def fill(self, d, colour, more=""): self.add(f'<path d="{d}" fill="{colour}" {more}/>')

    def line(self, d, colour, width, more=""):
        self.add(f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round" {more}/>')

    def stick(self, d, width=30, tone="light"):
        """draws a wooden stick"""
        self.line(d, HUES["wood"]["deep"], width)
        self.line(d, HUES["wood"][tone], width / 2)

    def solid(self, d, tones, line=14, shade=44, rim=10, soft=9, under="", over="", lies=True):
        """draws a lit body. under, over: surface details before and after the shade; lies: whether it throws a shadow"""
        tones = HUES[tones] if isinstance(tones, str) else tones
        shape = self.define(lambda name: f'<path id="{name}" d="{d}"/><clipPath id="{name}c"><use href="#{name}"/></clipPath>')
        look = self.once(str(tones), lambda name:
            f'<linearGradient id="{name}" x1="0.15" y1="0" x2="0.75" y2="1"><stop offset="0" stop-color="{tones["light"]}"/><stop offset="0.4" stop-color="{tones["mid"]}"/></linearGradient>'
            f'<linearGradient id="{name}r" x1="0.1" y1="0" x2="0.8" y2="1">{self.stops([(tones["pale"], 0, 1), (tones["pale"], .35, .75), (tones["pale"], .7, 0)])}</linearGradient>')
        use = f'<use href="#{shape}"'
        if lies: self.add(f'{use} {self.blur(5)} transform="translate(0 10)" fill="#120E30" stroke="#120E30" stroke-width="8" opacity=".4"/>')
        self.add(f'{use} fill="{tones["deep"]}" stroke="{tones["deep"]}" stroke-width="{line}" stroke-linejoin="round"/>{use} fill="url(#{look})"/>')
        self.add(f'<g clip-path="url(#{shape}c)" fill="none" stroke-linejoin="round">{under}'
                 f'<g {self.blur(soft)}>{use} stroke="{tones["dark"]}" stroke-opacity=".85" stroke-width="{shade}" transform="translate({num(-shade / 3)} {num(-shade / 2.25)})"/></g>'
                 f'{over}{use} stroke="url(#{look}r)" stroke-width="{rim}" transform="translate(4 6)"/></g>')

    def small(self, d, tones, **more): self.solid(d, tones, **{"line": 11, "shade": 14, "rim": 6, "soft": 5} | more)

    def paw(self, x, y, tones, turn=0, size=1):
        """draws a paw whose claws point to the middle of the picture"""
        side = 1 if x < 450 else -1
        self.solid(moved(ellipse(0, 0, 60, 49), x, y, turn, size, size), tones, line=13, shade=22, rim=8, soft=6)
        self.line(moved(f"M{22 * side} -14L{44 * side} -18M{26 * side} 8L{48 * side} 8", x, y, turn, size, size), tones["deep"], 7)

    # ---- pictures of the game

    def own(self, svg):
        """returns a picture with new IDs, which don't clash with the IDs of other pictures"""
        self.count += 1
        return re.sub(r'(\bid="|url\(#|href="#)', rf"\g<1>n{self.count}_", svg)

    @contextlib.contextmanager
    def placed(self, x, y, turn=0, size=1, flip=False, more=""):
        self.add(f'<g transform="translate({x} {y}) rotate({turn}) scale({-size if flip else size:.4g} {size:.4g})" {more}>')
        yield
        self.add("</g>")

    def put(self, name, x, y, width, turn=0, flip=False):
        """puts a picture of the game at this place. x, y: middle of the picture"""
        svg = (PICTURES / f"{name}.svg").read_text()
        left, top, wide, high = (float(v) for v in re.search(r'viewBox="([^"]+)"', svg)[1].split())
        edge = self.define(lambda name: f'<clipPath id="{name}"><rect x="{left:g}" y="{top:g}" width="{wide:g}" height="{high:g}"/></clipPath>')
        body = self.own(svg[svg.index(">", svg.index("<svg")) + 1:svg.rindex("</svg>")])
        with self.placed(x, y, turn, width / wide, flip):
            self.add(f'<g transform="translate({-left - wide / 2:g} {-top - high / 2:g})" clip-path="url(#{edge})">{body}</g>')

    def head(self, who, x, y, width, turn=0, flip=False):
        """puts the head of a portrait at this place, without the disc behind it"""
        svg = (PICTURES / f"events/avatar_{who}.svg").read_text()
        sky = '<circle cx="64" cy="64" r="54" fill="url(#sky)"/>'
        body = svg[svg.index("<defs>"):svg.index("</defs>") + 7] + svg[svg.index(sky) + len(sky):svg.rindex("</g></g>")]
        with self.placed(x, y, turn, width / 128, flip): self.add(f'<g transform="translate(-64 -64)">{self.own(body)}</g>')

    def svg(self): return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 900 900">\n<defs>\n{self.defs}</defs>\n{self.body}</svg>\n'


ALL = box(0, 0, 900, 900, 1)


def wave(y, step, height):
    d = f"M-20 {y}"
    for k in range(-20, 920, step): d += f"Q{k + step / 2} {y - height} {k + step} {y}"; height = -height
    return d


def maple(x, y, r, turn):
    half = [(.22, -.52), (.62, -.72), (.5, -.28), (.98, -.12), (.52, .16), (.56, .5), (.1, .36)]
    points = [(0, -1), *half, (0, .5), *((-a, b) for a, b in reversed(half))]
    return moved(rounded([(a * r, b * r) for a, b in points], r * .08), x, y, turn)


def bush(x, y, r, bumps=8):
    """returns a round path with bumps"""
    at = lambda k, far: f"{num(x + r * far * math.cos(2 * math.pi * k / bumps))} {num(y + r * far * math.sin(2 * math.pi * k / bumps))}"
    return f"M{at(0, .86)}" + "".join(f"Q{at(k + .5, 1.3)} {at(k + 1, .86)}" for k in range(bumps)) + "Z"


def trees(s, places, light):
    """draws blurred trees far away. places: x, y, size and colour of each"""
    s.add(f"<g {s.blur(7)}>")
    for x, y, r, colour in places:
        s.line(f"M{x} {y}V680", "#6A5068", 30)
        for right, down, size in ((-.55, .25, .62), (.55, .22, .66), (0, -.2, .8), (0, .4, .65)):
            s.fill(ellipse(x + right * r, y + down * r, r * size, r * size), colour)
        s.fill(ellipse(x - r * .3, y - r * .4, r * .4, r * .34), light, 'opacity=".45"')
    s.add("</g>")


def summer_picture(s):
    """draws a bear and a rabbit who share a melon in bright sun"""
    s.fill(ALL, s.halo(450, 330, 700, "#FFE45A", "#FFC62E", "#FF9E2A"))
    ray = lambda angle: f"{num(450 + 1100 * math.cos(angle))} {num(330 + 1100 * math.sin(angle))}"
    s.fill("".join(f"M450 330L{ray(k * math.pi / 8 + .1)}L{ray(k * math.pi / 8 + .3)}Z" for k in range(16)),
            s.halo(450, 330, 700, "#FFFBD6", "#FFF08A", ("#FFE06A", 1, .5)))
    s.fill(ellipse(450, 330, 318, 318), "#FFF6B8", 'opacity=".55"')
    s.fill(ellipse(450, 330, 270, 270), "#FFFBE2", 'opacity=".8"')
    s.solid("M-20 960C-30 700 50 520 240 520C430 520 480 700 470 960Z", "cream", shade=50,
            under="".join(f'<path d="M-40 {y}Q230 {y - 44} 500 {y}" stroke="#35A9F7" stroke-width="30"/>' for y in range(600, 960, 68)))
    dots = (560, 620), (650, 600), (745, 610), (820, 680), (610, 680), (700, 680), (870, 780), (840, 860)
    s.solid("M440 960C440 700 530 540 672 540C820 540 920 700 930 960Z", "teal", shade=50,
            under="".join(f'<circle cx="{x}" cy="{y}" r="15" fill="#fff" fill-opacity=".75"/>' for x, y in dots))
    s.head("rabbit", 662, 345, 590, 7)
    s.head("bear", 248, 350, 620, -6)
    with s.placed(254, 358, -6, 1.16):
        s.line("M-20 -12Q0 -26 20 -12M-118 -18L-168 -34M118 -18L168 -34", CLOTH["deep"], 15)
        glass = s.fade("#5A2C8E", "#C05AB0", along=(0, -34, 0, 44))
        for side in -1, 1:
            lens, x = rounded([(118 * side, -34), (14 * side, -34), (22 * side, 44), (100 * side, 44)], 26), 66 * side
            for colour, width in ((CLOTH["deep"], 24), (CLOTH["mid"], 10)):
                s.fill(lens, colour, f'stroke="{colour}" stroke-width="{width}" stroke-linejoin="round"')
            s.fill(lens, glass)
            s.line(f"M{x - 26} 14L{x + 4} -22M{x - 4} 22L{x + 16} -2", "#FFFFFF", 9, 'opacity=".7"')
    with s.placed(802, 232, 12, .86):
        petals = [k * math.pi / 6 for k in range(12)]
        s.small("".join(leaf(46 * math.cos(a), 46 * math.sin(a), 62, 26, math.degrees(a) + 90) for a in petals), "yellow", line=15)
        s.small(ellipse(0, 0, 50, 50), "wood", shade=22, lies=False)
    with s.placed(0, 14):
        rind = "".join(f'<path d="M{x} 960Q{x + (450 - x) * .2} 860 {x + (450 - x) * .35} 780" stroke="#176A38" stroke-width="20"/>' for x in range(60, 900, 70))
        seeds = (330, 780, 18), (440, 745, 4), (440, 832, 2), (500, 720, -4), (560, 800, -12), (690, 740, -24), (215, 730, 30)
        s.solid("M118 640L224 640C228 690 262 704 292 690C312 720 362 712 372 676C386 666 388 652 388 640L520 640C524 686 556 698 584 684C604 712 650 702 658 668"
                "C670 660 672 650 672 640L782 640C782 812 640 900 450 900C260 900 118 812 118 640Z", hue("#0F4A2E #B3163F #FF4F5E #FF8A86 #FFE9DC"), shade=12,
                under=f'<path d="M60 600H840V920H60Z" fill="#2E9E4A"/>{rind}<path d="M150 600H750V640C750 790 620 866 450 866C280 866 150 790 150 640Z" fill="#E9FBC0"/>'
                      '<path d="M174 600H726V640C726 772 604 842 450 842C296 842 174 772 174 640Z" fill="#FF4F5E"/>'
                      '<path d="M174 600H726V640C726 690 600 700 450 700C300 700 174 690 174 640Z" fill="#FF8A86" opacity=".55"/>'
                      + "".join(f'<path d="{leaf(x, y, 34, 13, turn)}" fill="#5A1C2E"/>' for x, y, turn in seeds))
    s.paw(122, 745, BEAR, 28)
    s.paw(778, 722, RABBIT, -28)


def late_summer_picture(s):
    """draws the host and an otter in a boat at sunset"""
    s.fill(ALL, s.fade("#4A2C86", ("#A23C92", .32, 1), ("#F0566E", .6, 1), ("#FF9650", .82, 1), "#FFD36A", along=(0, 0, 0, 500)))
    s.glow(560, 430, 480, .95, "#FFB45A")
    for x, y, size in ((170, 130, 1.2), (720, 90, 1), (40, 300, .9), (860, 270, 1)):
        s.fill(moved("M-130 0C-130 -34 -80 -40 -60 -26C-44 -62 24 -60 36 -24C70 -40 128 -30 130 0Z", x, y, 0, size, size), "#FFB59A", 'opacity=".5"')
    s.fill(ellipse(560, 430, 190, 190), s.fade("#FFF6C0", "#FFD24A", along=(0, 240, 0, 500)))
    far, shore = "#5C2A78", s.fade("#8A3A86", "#5C2A78", along=(0, 300, 0, 500))
    s.fill("M-10 500V400C60 372 110 384 160 396C220 360 300 372 350 420C400 440 430 470 470 490V500Z", shore)
    s.fill("M910 500V380C860 360 800 390 770 430C740 450 720 480 690 500Z", shore)
    cabins = [(num(150 + 92 * math.cos(k * math.pi / 5)), num(300 + 92 * math.sin(k * math.pi / 5))) for k in range(10)]
    s.line(ellipse(150, 300, 92, 92) + "M150 300L106 430M150 300L194 430", far, 11)
    s.line("".join(f"M150 300L{x} {y}" for x, y in cabins), far, 5)
    for x, y in cabins:
        s.glow(float(x), float(y), 26, .8)
        s.fill(ellipse(float(x), float(y), 8, 8), "#FFF6C8")
    s.fill("M228 420L290 330L352 420V452H228Z", far)
    s.fill("M287 334V300L322 312L293 322V334Z", "#FF8A6A")
    s.fill("M276 452V424Q290 404 304 424V452Z", "#FFE08A")
    s.fill(box(0, 490, 900, 410, 1), s.fade("#FFA25C", ("#E8587A", .22, 1), ("#9A3C92", .55, 1), "#4A2A80", along=(0, 490, 0, 900)))
    for k in range(15):
        s.fill(ellipse(560 + random.randint(-18, 18), 504 + k * k * 1.15 + k * 9, 180 - k * 5 + random.randint(-20, 40), 5 + k * .55), "#FFE58A",
                f'opacity="{.95 - k * .045:.2f}"')
    for _ in range(22):
        x, y = random.randint(0, 900), 515 + random.random() ** 1.2 * 370
        s.line(f"M{x - 40} {num(y)}Q{x} {num(y - 7)} {x + 40} {num(y)}", "#FFB48A", 5, 'opacity=".4"')
    s.fill(ellipse(425, 800, 345, 44), "#2A1658", 'opacity=".5"')
    s.stick("M168 690V350M168 356Q168 326 112 334V366", 24, "mid")
    s.glow(112, 420, 170, .95)
    s.put("merge/lanterns_5", 112, 446, 190)
    s.solid("M450 800C440 620 480 560 562 560C644 560 690 620 680 800Z", OTTER)
    s.put("guide/host_happy", 318, 560, 350)
    s.head("otter", 565, 462, 310, 5)
    s.small("M476 580C506 610 622 610 658 578L668 618C622 648 506 648 466 620Z", "teal", line=14)
    s.solid("M60 640C200 690 640 690 800 612C812 606 822 612 818 626C790 740 740 812 660 820H214C130 812 82 740 52 656C48 642 52 638 60 640Z", "wood",
            shade=54, rim=12,
            under='<path d="M70 700C240 744 620 744 800 676M104 758C260 790 620 790 760 736" stroke="#4A2418" stroke-opacity=".6" stroke-width="7"/>')
    s.solid("M44 628C200 688 640 688 808 596C824 590 834 612 820 624C650 724 190 724 40 660C28 652 30 626 44 628Z", "coral", shade=18, rim=8, soft=6)
    s.small(star(430, 752, 44, 22, radius=9), "gold")
    s.stick("M640 560L800 830", 28)
    s.paw(668, 612, OTTER, -24, .63)
    s.fill(wave(822, 100, 12) + "V900H-20Z", s.fade("#7A3690", "#3E2478", along=(0, 815, 0, 900)))
    s.line(wave(822, 100, 12), "#FFB48A", 7, 'opacity=".75"')
    s.line(wave(862, 120, 9), "#D0609A", 6, 'opacity=".6"')
    for x, high, lean in ((850, 300, 5), (886, 360, -3), (816, 210, -8)):
        stalk = f"M{x} 910Q{x + lean} {900 - high / 2} {x + lean * 3} {900 - high}"
        s.line(stalk, HUES["leaf"]["deep"], 15)
        s.line(stalk, "#4E8A4A", 7)
        s.small(moved(box(-15, -74, 30, 84, 15), x + lean * 3, 900 - high, lean), hue("#3A1430 #6A2A2E #A85A3C #E08A58 #FFD9A8"))


def autumn_picture(s):
    """draws a squirrel and the host under one umbrella, and a frog in the rain"""
    s.fill(ALL, s.fade("#3E5C9A", "#5C8CBC", "#A4CCD8", along=(0, 0, 0, 700)))
    trees(s, ((40, 420, 130, "#E8784A"), (190, 380, 100, "#F0A850"), (830, 330, 150, "#E8683E"), (690, 440, 100, "#F4B050"), (450, 460, 110, "#D87848")), "#FFE0A0")
    s.fill("M0 640C200 610 700 610 900 640V900H0Z", s.fade("#6E7E94", "#3E5274", along=(0, 620, 0, 900)))
    for x, y, wide in ((150, 850, 190), (760, 800, 170)):
        s.fill(ellipse(x, y, wide, 26), "#A8C4DC", 'opacity=".8"')
        s.line(ellipse(x - 20, y - 3, wide / 2, 10), "#FFFFFF", 4, 'opacity=".6"')
    drops = [(random.randint(0, 960), random.randint(-40, 860), random.randint(36, 74)) for _ in range(95)]
    s.line("".join(f"M{x} {y}L{num(x - high * .22)} {y + high}" for x, y, high in drops), "#DCEEFF", 5, 'opacity=".55"')
    s.glow(370, 620, 420, .5)
    s.stick("M367 90V760", 32)
    s.solid("M66 920C56 760 104 664 190 664C276 664 326 760 316 920Z", "teal", over='<path d="M196 760V920" stroke="#0E4F5C" stroke-width="7"/>'
            '<circle cx="170" cy="800" r="11" fill="#FFDA38"/><circle cx="170" cy="860" r="11" fill="#FFDA38"/>')
    s.head("squirrel", 190, 580, 350, -5, flip=True)
    for scarf in "M92 708C136 740 246 740 292 706L298 750C246 782 140 782 86 752Z", "M226 738L274 732L286 822L238 828Z":
        s.small(scarf, "yellow", line=14)
    s.put("guide/host_happy", 520, 690, 410)
    with s.placed(-20, 26, size=.87):
        hem = [50 + 800 * k / 6 for k in range(7)]
        rib = lambda x: f"Q{num(450 + (x - 450) * .86)} {num(120 + abs(x - 450) * .12)} "
        parts = "".join(f'<path d="M450 56{rib(a)}{num(a)} 440L{num(b)} 440{rib(b)}450 56Z" fill="{(RED, CREAM)[k % 2]}"/>' for k,
                (a, b) in enumerate(zip(hem, hem[1:])))
        ribs = "".join(f'<path d="M450 56{rib(x)}{num(x)} 440" stroke="#6E1638" stroke-opacity=".75" stroke-width="7"/>' for x in hem[1:-1])
        scallops = "".join(f"Q{num((a + b) / 2)} 366 {num(a)} 432" for a, b in reversed([*zip(hem, hem[1:])]))
        s.solid(f"M50 432C54 200 230 66 450 66C670 66 846 200 850 432{scallops}Z", CLOTH, line=18, shade=30, rim=13,
                under=f'<path d="M0 0H450V460H0Z" fill="{RED}"/><path d="M450 0H900V460H450Z" fill="{CREAM}"/>{parts}{ribs}')
        s.small(ellipse(450, 54, 24, 28), "gold")
        for x in hem: s.small(ellipse(x, 436, 13, 13), "gold", shade=8)
        for x, y in ((150, 200), (250, 118), (360, 66), (560, 62), (668, 116), (768, 210)):
            s.line(f"M{x - 16} {y - 24}L{x - 24} {y - 40}M{x} {y - 30}V{y - 50}M{x + 16} {y - 24}L{x + 24} {y - 40}", "#FFFFFF", 7, 'opacity=".85"')
    for x, y, r, turn, tones in ((480, 214, 54, 24, "orange"), (812, 130, 46, -30, "yellow"), (720, 510, 40, 40, "yellow"),
            (850, 400, 40, 15, "orange")):
        s.small(maple(x, y, r, turn), tones)
        s.line(moved(f"M0 {r * .8}L0 {-r * .5}", x, y, turn), HUES[tones]["deep"], 5)
    s.put("pieces/orange", 360, 832, 170)
    s.solid("M712 920C702 810 736 770 800 770C864 770 896 810 888 920Z", FROG)
    s.head("frog", 800, 712, 236, 6)
    for x, y, turn in ((712, 826, -38), (880, 820, 38)): s.small(moved(ellipse(0, 0, 27, 40), x, y, turn), FROG)
    s.line("M744 618L736 600M790 600V578M838 606L846 586M700 690L682 682", "#FFFFFF", 8, 'opacity=".9"')


def winter_picture(s):
    """draws a stall with cocoa in deep snow"""
    s.fill(ALL, s.fade("#1C1E5E", "#2F3F94", "#5A72C8", along=(0, 0, 0, 760)))
    s.add(f'<g {s.blur(4)} opacity=".8">')
    for x, y, size in ((40, 560, 1.3), (860, 560, 1.4)):
        s.fill(moved("M0 -300L90 -150L50 -150L120 -30L-120 -30L-50 -150L-90 -150Z", x, y, 0, size, size), "#1B2868")
        s.fill(moved("M0 -300L50 -216Q0 -240 -50 -216Z", x, y, 0, size, size), "#A9C0F4")
    s.add("</g>")
    s.glow(450, 520, 520, .85)
    s.solid(rounded([(140, 300), (760, 300), (760, 860), (140, 860)], 10), "wood", shade=40,
            under='<path d="M140 700H760M140 760H760M140 820H760" stroke="#4A2418" stroke-opacity=".5" stroke-width="6"/>')
    s.fill(box(186, 320, 528, 340, 14), s.halo(450, 430, 380, "#FFF3B4", ("#FFC95A", .45, 1), "#E0782E"), 'stroke="#4A2418" stroke-width="14"')
    s.fill(box(200, 414, 500, 14, 5), "#A8602C")
    for x, colour in ((236, "#F45660"), (288, "#5CCB4B"), (612, "#46AEF5"), (664, "#F45660")):
        s.fill(box(x - 19, 366, 38, 48, 9), colour, 'stroke="#7A4206" stroke-width="6"')
    s.put("guide/host_happy", 346, 550, 300)
    s.solid("M500 700C496 610 530 570 588 570C646 570 676 610 672 700Z", "coral")
    s.head("bear", 590, 522, 240, 4)
    s.small("M512 602C544 628 640 628 672 602L678 636C640 660 544 660 506 636Z", "green")
    s.solid(rounded([(112, 642), (788, 642), (788, 700), (112, 700)], 22), "wood", shade=22, soft=6)
    for x in (478, 706, 226):
        handle = f"M{x + 30} 612Q{x + 64} 608 {x + 60} 582Q{x + 54} 564 {x + 28} 570"
        s.line(handle, CLOTH["deep"], 20)
        s.line(handle, CLOTH["mid"], 8)
        s.small(rounded([(x - 38, 560), (x + 38, 560), (x + 32, 646), (x - 32, 646)], 14), "coral")
        s.small(f"M{x - 40} 566C{x - 46} 540 {x - 20} 534 {x - 12} 542C{x - 4} 524 {x + 22} 528 {x + 20} 542C{x + 44} 538 {x + 46} 560 {x + 38} 568Z",
                "cream", shade=10)
        s.line(f"M{x - 10} 516Q{x - 24} 498 {x - 10} 482Q{x + 4} 464 {x - 10} 446M{x + 18} 520Q{x + 8} 506 {x + 18} 492", "#FFFFFF", 9,
                'opacity=".75"')
    hem = [70 + 760 * k / 8 for k in range(9)]
    stripes = "".join(f'<path d="M{150 + 75 * k} 170H{225 + 75 * k}L{num(b)} 352V430H{num(a)}V352Z" fill="{(RED, CREAM)[k % 2]}"/>' for k,
            (a, b) in enumerate(zip(hem, hem[1:])))
    scallops = "".join(f"Q{num((a + b) / 2)} 424 {num(a)} 350" for a, b in reversed([*zip(hem, hem[1:])]))
    s.solid(f"M150 180L750 180L830 350{scallops}Z", CLOTH, line=18, shade=18, rim=8, soft=6, under=stripes)
    for x, high in ((118, 66), (166, 40), (402, 48), (450, 30), (640, 44), (736, 40), (784, 74)):
        s.small(f"M{x - 15} 372Q{x} 360 {x + 15} 372L{x + 2} {372 + high}Q{x} {376 + high} {x - 2} {372 + high}Z", SNOW, line=8, shade=8, lies=False)
    s.solid("M118 262C72 262 66 200 112 182C140 104 300 66 450 66C600 66 760 104 788 182C834 200 828 262 782 262C760 262 764 236 742 236C716 236 724 296 690 296"
            "C656 296 664 244 632 244C604 244 610 270 584 270C556 270 562 238 530 238C494 238 506 312 466 312C428 312 438 244 404 244C376 244 382 276 352 276"
            "C324 276 330 240 298 240C262 240 272 300 236 300C202 300 212 242 182 242C156 242 150 262 118 262Z", SNOW, line=16, shade=40, rim=12, soft=11)
    s.head("robin", 96, 616, 180, -6)
    s.solid("M-30 930V690C40 620 130 640 190 720C250 770 330 770 400 790C500 800 560 770 640 780C700 690 820 630 930 700V930Z", SNOW, line=16,
            shade=60, rim=14, soft=16)
    s.put("merge/snow_4", 776, 716, 290)
    s.solid("M560 950C610 870 700 840 770 850C840 842 900 856 940 880V950Z", SNOW, line=13, shade=30, soft=10, lies=False)
    for _ in range(90):
        x, y = random.randint(0, 900), random.randint(0, 900)
        if not (130 < x < 770 and 80 < y < 700): s.fill(ellipse(x, y, r := random.choice((6, 8, 11, 15)), r), "#FFFFFF", 'opacity=".9"')


def spring_honey(s):
    """draws a bear with pots of honey, and bees"""
    s.fill(ALL, s.fade("#E8FBC0", "#A6E27A", "#5CBE5C", along=(0, 0, 0, 620)))
    trees(s, ((60, 470, 150, "#4CAE58"), (250, 500, 110, "#6CC862"), (660, 500, 120, "#6CC862"), (850, 460, 160, "#4CAE58"), (450, 520, 110, "#58B85A")), "#E4FFB8")
    beam = s.fade(("#FFFBD6", 0, .75), ("#FFFBD6", 1, 0), along=(0, 0, 0, 680))
    for x, wide in ((120, 70), (330, 46), (560, 90), (760, 50)): s.fill(f"M{x} -20H{x + wide}L{x + wide - 190} 700H{x - 260}Z", beam)
    row = lambda k: 620 + k * k * 9 + k * 24
    at = lambda column, y: f"{num(450 + column * (70 + (y - 620) * .34))} {y}"
    checks = "".join(f"M{at(c, row(r))}L{at(c + 1, row(r))}L{at(c + 1, row(r + 1))}L{at(c, row(r + 1))}Z"
            for r in range(6) for c in range(-6, 7) if (r + c) % 2 == 0)
    s.solid("M60 640Q450 590 840 640L980 960H-80Z", "cream", shade=20, under=f'<path d="{checks}" fill="#FF6A6A"/>')
    s.solid("M150 900C130 640 250 540 400 540C560 540 680 640 660 900Z", BEAR, shade=50)
    s.head("bear", 402, 356, 600, -5)
    with s.placed(402, 356, -5):
        s.small("M-70 122C-40 104 40 104 74 120C92 132 84 170 68 166C54 164 58 150 44 152C30 154 34 196 16 196C-2 196 2 158 -14 156C-30 154 -28 176 -44 174"
                "C-58 172 -54 150 -66 148C-84 144 -84 130 -70 122Z", "honey", line=9, lies=False)
    s.solid("M250 640C190 700 196 850 262 890H546C612 850 618 700 558 640Z", CLAY, shade=50, rim=12)
    s.solid(rounded([(226, 590), (582, 590), (574, 656), (234, 656)], 26), CLAY, shade=20)
    s.solid("M246 600C250 566 330 560 404 560C480 560 560 566 562 600C574 640 562 690 540 690C516 690 526 646 500 646C474 646 484 756 448 756C412 756 424 650 394 650"
            "C368 650 374 712 346 712C316 712 326 644 300 644C276 644 282 676 262 674C240 670 240 630 246 600Z", "honey", shade=24, soft=7)
    s.small(star(404, 812, 46, 23, radius=9), "gold")
    s.paw(222, 700, BEAR, -24)
    s.paw(588, 700, BEAR, 24)
    s.put("merge/honey_6", 78, 818, 190, -72)
    s.put("merge/honey_6", 770, 700, 150)
    s.put("merge/honey_7", 772, 822, 200)
    for x, y, size, flip in ((776, 330, 1.2, False), (92, 300, .95, True)):
        with s.placed(x, y, 0, size, flip):
            for right, up, turn in ((-8, -52, -24), (34, -48, 18)): s.small(moved(ellipse(0, 0, 26, 38), right, up, turn), "glass")
            s.small(ellipse(10, 0, 72, 50), "yellow", line=14, shade=22,
                    under='<path d="M14 -60Q34 0 14 60M54 -50Q70 0 54 50" stroke="#4A2418" stroke-width="20"/>')
            s.fill(ellipse(-30, -8, 8, 11), "#3A1730")
            s.fill(ellipse(-33, -12, 3.5, 3.5), "#FFFFFF")
            s.line("M-44 14Q-34 6 -24 12M-44 -24L-18 -32M-36 -44Q-48 -66 -62 -66M-18 -48Q-20 -70 -34 -80", "#3A1730", 6)
    for x, turn in ((-20, 118), (20, 146), (90, 176), (170, 204), (250, 230), (660, 130), (730, 156), (810, 182), (880, 208), (930, 240)):
        s.solid(leaf(x, -30, 165, 50, turn), "leaf", shade=20, rim=7, soft=6)
        s.line(moved("M0 -20L0 -125", x, -30, turn), HUES["leaf"]["deep"], 5)


def summer_stars(s):
    """draws the host and a mouse who look at a shooting star"""
    s.fill(ALL, s.fade("#12204E", "#1C5478", "#2E9C98", "#8CE0B4", along=(0, 0, 0, 760)))
    s.add(f"<g {s.blur(16)}>")
    for x, wide, dense in ((80, 120, .35), (250, 90, .28), (470, 150, .3), (700, 110, .32)):
        s.fill(f"M{x} 90C{x + 60} 260 {x - 50} 420 {x + 20} 640H{x + wide}C{x + wide - 40} 420 {x + wide + 70} 260 {x + wide} 60Z",
               s.fade(("#9CF7E2", 0, 0), ("#9CF7E2", .5, dense), ("#B4A4FF", 1, 0), along=(0, 60, 0, 640)))
    s.add("</g>")
    for _ in range(70):
        s.fill(ellipse(random.randint(0, 900), random.randint(0, 560), r := random.choice((2.5, 3.5, 5)), r), "#FFFBE2",
                f'opacity="{random.choice((.5, .8, 1))}"')
    with s.placed(410, 330, -33):
        for k, colour in enumerate(("#FF7B7B", "#FFC25A", "#FFF08A", "#9BE96E", "#84E0FF", "#D59BFF")):
            s.fill(f"M-20 {36 * k - 108}H760V{36 * k - 71}H-20Z", s.fade((colour, 0, .95), (colour, .55, .6), (colour, 1, 0), along=(0, 0, 700, 0)))
    s.glow(400, 340, 420, .9)
    with s.placed(392, 346, -12):
        s.solid(star(0, 0, 250, 134, radius=54), "yellow", line=22, shade=60, rim=16, soft=14)
        for side in -1, 1:
            s.fill(ellipse(50 * side, -2, 17, 24), "#5A2E0A")
            s.fill(ellipse(50 * side - 6, -11, 8, 8), "#FFFFFF")
            s.fill(ellipse(95 * side, 38, 20, 12), "#FF8A5A", 'opacity=".65"')
        s.fill("M-34 34Q0 50 34 34Q30 82 0 82Q-30 82 -34 34Z", "#7A1C2E", 'stroke="#5A2E0A" stroke-width="8" stroke-linejoin="round"')
        s.fill("M-18 66Q0 54 18 66Q10 78 0 78Q-10 78 -18 66Z", "#FF7B7B")
    s.solid("M-40 940V770C200 670 700 670 940 770V940Z", hue("#0E3A4A #175A5E #2E8A72 #58B888 #B4F0C0"), shade=50, rim=12, soft=14)
    s.put("guide/host_dazzled", 690, 742, 350, flip=True)
    s.solid("M66 930C60 800 110 750 190 750C270 750 320 800 314 930Z", "purple")
    s.head("mouse", 190, 680, 300, 6)
    for x, y in ((120, 840), (180, 880), (250, 840), (188, 806)): s.fill(star(x, y, 17, 8, radius=3), "#FFDA38")
    s.put("merge/starlight_3", 382, 744, 230, 14)
    s.paw(302, 812, MOUSE, size=.6)
    for x, y, r in ((90, 130, 26), (800, 470, 30), (120, 500, 20), (640, 60, 18)):
        s.small(star(x, y, r, r * .42, points=4), "cream", line=8, shade=6, lies=False)


def winter_toys(s):
    """draws a closed toy shop with its lamp on"""
    s.fill(ALL, "#17463F")
    s.fill("".join(f"M{x} 0H{x + 44}V640H{x}Z" for x in range(0, 900, 88)), "#1E5A50")
    s.fill(ALL, s.halo(560, 260, 620, ("#FFD98A", 0, .55), ("#FFB45A", .5, .2), ("#0A2030", 1, .55)))
    s.fill(box(0, 620, 900, 280, 1), s.fade("#A8602C", "#DB9650", along=(0, 620, 0, 900)))
    s.line("".join(f"M{num(450 + (x - 450) * .7)} 626L{x} 900" for x in range(-400, 1400, 150)), "#6A3420", 6, 'opacity=".6"')
    s.small(box(-30, 596, 960, 40, 6), "wood")
    s.solid(box(60, 70, 250, 300, 30), "wood", shade=24)
    s.fill(box(86, 96, 198, 248, 14), s.fade("#1C1E5E", "#5A72C8", along=(0, 90, 0, 350)))
    s.small(ellipse(196, 200, 52, 52), "cream", line=6, lies=False)
    for x, y in ((116, 130), (258, 140), (120, 300), (250, 296)): s.fill(star(x, y, 9, 4, points=4), "#FFF6C8")
    s.stick("M185 96V344M86 220H284", 20, "mid")
    s.put("merge/toys_8", 762, 282, 220)
    s.small(rounded([(630, 384), (892, 384), (892, 418), (630, 418)], 10), "wood")
    for x in (670, 850): s.small(f"M{x - 14} 418H{x + 14}V470Q{x} 482 {x - 14} 470Z", "wood")
    with s.placed(460, 0):
        s.line("M0 -10V60", "#4A2418", 12)
        s.fill("M-70 110H70L290 900H-350Z", s.fade(("#FFF0B0", 0, .55), ("#FFD98A", 1, .05), along=(0, 110, 0, 900)), s.blur(9))
        s.solid("M-90 120C-86 70 -44 50 0 50C44 50 86 70 90 120Z", "coral", shade=20, soft=6)
        s.small(ellipse(0, 126, 34, 24), LIT, line=8, shade=6)
    s.fill(ellipse(430, 826, 290, 30), "#4A2418", 'opacity=".45"')
    for name, x, y, width, turn in (("toys_7", 430, 640, 470, 0), ("toys_5", 496, 496, 240, 5), ("clockwork_9", 782, 650, 250, 0),
            ("toys_4", 106, 660, 200, 0), ("clockwork_8", 160, 818, 190, 0)):
        s.put(f"merge/{name}", x, y, width, turn)
    s.put("merge/toys_6", 730, 806, 250, flip=True)


def summer_beach(s):
    """draws the pony at the sea"""
    s.fill(ALL, s.fade("#6CD4F0", "#B8F0EC", "#FFF3C8", along=(0, 0, 0, 380)))
    s.glow(700, 130, 300, .95, "#FFE58A")
    s.fill(ellipse(700, 130, 76, 76), "#FFFBE2")
    for x, y, size in ((180, 130, 1.2), (470, 70, .8)):
        s.fill(moved("M-130 0C-130 -34 -80 -40 -60 -26C-44 -62 24 -60 36 -24C70 -40 128 -30 130 0Z", x, y, 0, size, size), "#FFFFFF", 'opacity=".85"')
    s.fill(box(0, 340, 900, 560, 1), s.fade("#1B9CC8", "#35DCCF", "#B4F6E4", along=(0, 340, 0, 760)))
    for _ in range(16):
        x, y = random.randint(0, 900), random.randint(360, 520)
        s.line(f"M{x - 36} {y}Q{x} {y - 9} {x + 36} {y}", "#FFFFFF", 6, 'opacity=".6"')
    s.put("merge/landmarks/toy_ship_done", 150, 330, 190)
    sand = "M-20 800Q220 690 460 760Q700 820 920 700V920H-20Z"
    s.line(sand, "#FFFFFF", 54, 'opacity=".9"')
    s.solid(sand, hue("#C9805E #E8B070 #FFE0A0 #FFF0C0 #FFFFFF"), line=8, shade=26, lies=False)
    s.put("events/pony_toffee", 470, 512, 640, -8)
    foam = "M150 730C120 690 170 650 210 676C216 620 290 620 306 664C340 620 410 640 404 690C450 650 520 660 530 700C570 640 650 650 652 700C700 660 770 700 740 740C640 790 250 800 150 730Z"
    s.solid(foam, FOAM, shade=30, lies=False)
    for x, y, high in ((130, 600, 44), (196, 560, 34), (720, 600, 46), (790, 640, 32), (660, 560, 28), (262, 590, 26)):
        s.small(leaf(x, y, high, high * .5, 0), "glass", line=9, shade=8)
    s.put("merge/sea_3", 766, 806, 190)
    s.put("merge/landmarks/sand_castle_done", 130, 800, 230)


def winter_sleigh(s):
    """draws the pony with a sleigh in a wood, in the evening"""
    s.fill(ALL, s.fade("#7A5CB4", "#D87CB0", "#FFB49A", "#FFE0B8", along=(0, 0, 0, 560)))
    s.glow(430, 430, 380, .9, "#FFD0A0")
    s.fill(ellipse(430, 420, 92, 92), "#FFF3D8")
    s.fill("M-10 560C200 470 420 520 560 500C700 480 800 510 910 480V900H-10Z", s.fade("#E8C8E8", "#B4B8F0", along=(0, 480, 0, 800)))
    for x, y, size in ((300, 540, .5), (600, 530, .56), (60, 640, 1.15), (850, 640, 1.25), (190, 590, .7), (730, 580, .75)):
        with s.placed(x, y, 0, size):
            s.stick("M0 20V-20", 40, "mid")
            for up, wide in ((0, 150), (110, 118), (210, 84)):
                s.small(rounded([(0, -up - 190), (wide, -up), (-wide, -up)], 26), hue("#1E3A62 #2A5A86 #3E86A0 #6CB4BC #D8F4F4"), shade=24)
                s.small(f"M0 {-up - 182}L{num(wide * .56)} {-up - 76}Q{num(wide * .36)} {-up - 44} {num(wide * .2)} {-up - 80}Q0 {-up - 40} {num(-wide * .2)} {-up - 80}Q{num(-wide * .36)} {-up - 44} {num(-wide * .56)} {-up - 76}Z",
                        SNOW, line=6, shade=12, lies=False)
    s.solid("M-30 930V770C200 690 640 700 930 760V930Z", SNOW, shade=40, rim=12, soft=14)
    s.put("guide/host_cheering", 210, 560, 320)
    s.put("merge/snow_5", 220, 716, 400)
    s.line("M392 704Q470 650 560 640", CLOTH["deep"], 15)
    s.line("M392 704Q470 650 560 640", "#FFC93C", 6)
    s.put("events/pony_toffee", 640, 610, 500)
    s.solid("M-30 930V850C160 800 360 850 520 838C700 820 800 860 930 830V930Z", SNOW, line=12, shade=26, soft=10, lies=False)
    for _ in range(60): s.fill(ellipse(random.randint(0, 900), random.randint(0, 900), r := random.choice((5, 7, 10)), r), "#FFFFFF", 'opacity=".9"')


def spring_blossoms(s):
    """draws a carp that jumps under blossoms"""
    s.fill(ALL, s.fade("#FFD0E4", "#FFE9F0", "#E8F8E8", along=(0, 0, 0, 520)))
    s.fill("M-10 470C160 380 300 430 450 420C640 400 760 440 910 400V620H-10Z", "#BCE4B4")
    s.fill(box(0, 520, 900, 380, 1), s.fade("#8FE3DC", "#35B4C0", "#1E7A98", along=(0, 520, 0, 900)))
    for _ in range(14):
        x, y = random.randint(0, 900), random.randint(560, 880)
        s.line(f"M{x - 44} {y}Q{x} {y - 8} {x + 44} {y}", "#FFFFFF", 5, 'opacity=".45"')
    s.stick("M950 560C820 440 860 300 740 210C640 140 420 170 250 90M790 260C700 300 640 270 560 300", 56, "dark")
    clouds = ((30, 40, 120), (200, 60, 120), (380, 50, 130), (560, 70, 130), (740, 60, 140), (880, 150, 130), (130, 150, 80), (500, 270, 80),
            (640, 200, 84), (330, 150, 70), (850, 310, 84))
    for x, y, r in clouds: s.solid(bush(x, y, r), "pink", shade=r * .35, soft=10)
    for x, y, r in clouds:
        for _ in range(3):
            s.fill(star(x + random.uniform(-.6, .6) * r, y + random.uniform(-.5, .5) * r, r * .2, r * .1, radius=r * .07), "#FFFFFF", 'opacity=".9"')
    koi = hue("#7A3B3F #E0A890 #FFF6EC #FFFFFF #FFFFFF")
    with s.placed(430, 520, -24):
        s.solid("M-180 10C-230 -70 -300 -110 -350 -90C-330 -40 -300 -10 -270 10C-310 40 -330 80 -330 120C-270 120 -210 80 -180 30Z", "orange",
                shade=24)
        s.solid("M-40 -80C-20 -150 70 -150 110 -90Z", "orange", shade=18)
        s.solid("M220 0C200 -80 90 -110 0 -100C-110 -90 -180 -30 -220 10C-170 60 -90 100 10 100C110 100 200 70 220 0Z", koi, shade=40,
                under='<path d="M-160 -70C-100 -130 -20 -120 -30 -60C-40 0 -110 10 -160 -10ZM30 -120C110 -130 150 -90 120 -50C90 -20 40 -40 20 -70ZM-60 120C-50 60 20 50 60 80L60 130Z" fill="#FF7A2E"/>')
        s.solid("M40 60C20 120 -40 150 -70 140C-60 100 -40 60 0 40Z", "orange", shade=16)
        s.fill(ellipse(140, -22, 19, 24), "#3A1730")
        s.fill(ellipse(134, -32, 8, 8), "#FFFFFF")
        s.fill(ellipse(120, 24, 22, 13), "#FF7E86", 'opacity=".55"')
        s.line("M208 16Q190 40 166 34", "#3A1730", 8)
    s.solid("M60 800C50 750 110 730 140 756C150 700 220 700 236 744C270 710 330 730 326 776C350 800 330 830 290 830H110C80 830 62 820 60 800Z", FOAM,
            shade=24)
    for x, y, high in ((60, 660, 40), (120, 610, 50), (330, 690, 38), (390, 740, 28), (30, 730, 28)):
        s.small(leaf(x, y, high, high * .5, 0), "glass", line=9, shade=8)
    s.put("guide/host_dazzled", 720, 716, 360, flip=True)
    s.put("merge/pond_3", 470, 836, 170)
    for x, y, turn in ((90, 330, 20), (220, 400, -30), (600, 420, 50), (420, 330, 10), (560, 620, -20), (60, 500, 70)):
        s.small(leaf(x, y, 34, 16, turn), "pink", line=7, shade=8)


def spring_storybook(s):
    """draws a castle that stands up from the pages of a book, and its listeners"""
    s.fill(ALL, s.halo(450, 430, 640, "#B070D8", ("#5A3AA0", .5, 1), "#241A66"))
    for _ in range(40): s.fill(ellipse(random.randint(0, 900), random.randint(0, 560), r := random.choice((3, 4, 6)), r), "#FFF6C8", 'opacity=".7"')
    s.fill("M170 700L-40 -20H940L730 700Z", s.fade(("#FFF0B0", 0, 0), ("#FFE08A", 1, .75), along=(0, 0, 0, 700)), s.blur(16))
    s.solid("M450 670C330 610 170 610 40 650V820C170 780 330 790 450 840C570 790 730 780 860 820V650C730 610 570 610 450 670Z", "blue", line=30,
            shade=20)
    for side in -1, 1:
        lines = "".join(f'<path d="M{450 + side * 60} {y + 18}Q{450 + side * 210} {y - 28} {450 + side * 370} {y - 6}" stroke="#C9805E" stroke-opacity=".6" stroke-width="9"/>' for y in (700, 740))
        s.solid(f"M450 660C{450 + side * 120} 590 {450 + side * 270} 590 {450 + side * 390} 630V790C{450 + side * 270} 750 {450 + side * 120} 760 450 820Z", "cream", line=10, shade=20, under=lines)
    s.glow(450, 600, 330, .8)
    s.put("merge/landmarks/book_castle_done", 450, 380, 600)
    for x, y, r in ((120, 200, 40), (790, 170, 46), (200, 90, 26), (690, 70, 24), (70, 400, 24), (840, 380, 28)):
        s.small(star(x, y, r, r * .5, radius=r * .2), "gold", lies=False)
    for who, x, y, width, turn, coat in (("frog", 130, 756, 270, -4, "coral"), ("mouse", 450, 790, 230, 0, "yellow"),
            ("fox", 770, 750, 280, 5, "teal")):
        s.solid(f"M{x - 120} 940C{x - 120} 840 {x - 70} 800 {x} 800C{x + 70} 800 {x + 120} 840 {x + 120} 940Z", coat)
        s.head(who, x, y, width, turn)


PAINTED = (summer_picture, late_summer_picture, autumn_picture, winter_picture, spring_honey, spring_blossoms, spring_storybook, summer_beach, summer_stars,
           winter_toys, winter_sleigh)
SCENES = {paint.__name__: paint for paint in PAINTED}

if __name__ == "__main__":
    for name in sys.argv[1:] or SCENES:
        if name not in SCENES: sys.exit(f"{name}: there are {', '.join(SCENES)}.")
        random.seed(4)
        scene = Scene()
        SCENES[name](scene)
        (PICTURES / f"events/{name}/picture.svg").write_text(scene.svg())
