#!/usr/bin/env python3
"""Makes the two ends of an island's lawn, which only a wide window shows: copies the ends of another island in the colours of the new lawn.

    tools/shores.py NEW FROM        such as: tools/shores.py mill meadow

Trees and flowers keep their colours. Change them with "old=new", such as 5CC656=F2602C.
"""
import pathlib, re, sys

SCENES = pathlib.Path(__file__).parent.parent / "content/Pictures/merge/scenes"

# patterns that find the colours of the rock, of the edge above it and of the grass: all lawns are drawn in the same way
ROLES = [r'id="k0".*?stop-color="(#\w+)".*?stop-color="(#\w+)"', r'id="k1".*?stop-color="(#\w+)"', r'href="#p1" fill="(#\w+)"', r'url\(#c1\)[\s\S]*?fill="(#\w+)" fill-opacity="0.75"',
         r'<g fill="(#\w+)" stroke="#\w+" stroke-width="8"', r'href="#p12" fill="(#\w+)"', r'stroke="(#\w+)" stroke-width="4" stroke-opacity="0.55"',
         r'href="#p24" stroke="(#\w+)" stroke-opacity="0.5" stroke-width="3"', r'id="k4".*?stop-color="(#\w+)"']
GROUND = r'(<linearGradient id="{}"[^>]*>)(.*?)</linearGradient>'


def tones(lawn): return [colour for role in ROLES for colour in re.search(role, lawn).groups()]


if __name__ == "__main__":
    if "--help" in sys.argv: sys.exit(print(__doc__))
    if len(sys.argv) < 3: sys.exit(__doc__)
    new, old, *changes = sys.argv[1:]
    for name in new, old:
        if not (SCENES / f"lawn_{name}.svg").exists(): sys.exit(f"There is no lawn named {name}. There are: " + ", ".join(sorted(
            path.stem[5:] for path in SCENES.glob("lawn_*.svg") if not path.stem.endswith(("_left", "_right")))))
    if wrong := [change for change in changes if not re.fullmatch("[0-9A-F]{6}=[0-9A-F]{6}", change)]: sys.exit(f"Not a change of colours: {' '.join(wrong)}")
    lawns = [(SCENES / f"lawn_{name}.svg").read_text() for name in (old, new)]
    changed = dict(zip(*map(tones, lawns))) | {f"#{a}": f"#{b}" for a, b in (change.split("=") for change in changes)}
    stops = re.search(GROUND.format("k2"), lawns[1])[2]
    for side in "left", "right":
        end = (SCENES / f"lawn_{old}_{side}.svg").read_text()
        end = re.sub(r"#[0-9A-F]{6}", lambda found: changed.get(found[0], found[0]), end)
        (SCENES / f"lawn_{new}_{side}.svg").write_text(re.sub(GROUND.format("ground"), lambda found: f"{found[1]}{stops}</linearGradient>", end))
