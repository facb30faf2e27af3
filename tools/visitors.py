#!/usr/bin/env python3
"""Draws a whole visitor for each portrait: the same head on a body with the same fur, with both paws."""
import pathlib, re, sys
from hand import HUES, Picture, box, ellipse

if "--help" in sys.argv: sys.exit(print(__doc__))
EVENTS = pathlib.Path(__file__).parent.parent / "content/Pictures/events"
NECKERCHIEFS = "coral", "teal", "gold", "purple", "blue"


def fur(portrait):
    """returns the five tones of the fur, from the first shape of a portrait"""
    light, mid = re.search(r'id="g1".*?stop-color="(#\w+)".*?stop-color="(#\w+)"', portrait).groups()
    deep, dark = re.search(r'<g fill="(#\w+)" stroke', portrait)[1], re.search(r'filter="url\(#soft\)"><use[^>]* stroke="(#\w+)"', portrait)[1]
    return {"deep": deep, "dark": dark, "mid": mid, "light": light, "pale": re.search(r'id="r1".*?stop-color="(#\w+)"', portrait)[1]}


def head(portrait):
    """returns the definitions and the drawing of a portrait without its disc. All IDs get an h at the end"""
    inside = re.search(r'<circle cx="64" cy="64" r="54" fill="url\(#sky\)"/>\n(.*)</g></g>', portrait, re.S)[1]
    defs = re.search(r"<defs>\n(.*)</defs>", portrait, re.S)[1]
    defs = "".join(line + "\n" for line in defs.splitlines() if 'id="disc"' not in line and 'id="sky"' not in line and 'id="ground"' not in line)
    return [re.sub(r'(\bid="|href="#|url\(#)(\w+)', r"\1\2h", part) for part in (defs, inside)]


def visitor(portrait, cloth):
    p, coat, (defs, face) = Picture(), fur(portrait), head(portrait)
    feet = [p.shape(ellipse(x, 117, 13, 7)) for x in (49, 79)]
    body = p.shape("M40 80C40 68 88 68 88 80C96 98 94 116 64 116C34 116 32 98 40 80Z")
    scarf = p.shape(box(40, 72, 48, 12, 6))
    paws = [p.shape(ellipse(x, 98, 8, 10)) for x in (35, 93)]
    p.ground([*feet, body])
    p.outline([*feet, body, *paws], coat, width=6)
    for part in (*feet, body, *paws): p.volume(part, coat, shade=10, rim=3, edge=2.5)
    p.outline([scarf], HUES[cloth], width=5)
    p.volume(scarf, HUES[cloth], shade=8, rim=3)
    p.defs += defs
    p.add(f'<g transform="translate(17 -4) scale(.73)">\n{face}</g>')
    return p


for i, path in enumerate(sorted(EVENTS.glob("avatar_*.svg"))):
    visitor(path.read_text(), NECKERCHIEFS[i % len(NECKERCHIEFS)]).save(EVENTS / path.name.replace("avatar", "visitor"))
