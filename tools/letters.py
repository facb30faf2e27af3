#!/usr/bin/python3
"""Cuts the fonts of Korean and Japanese down to the letters that the game's texts and names need.

    apt-get install fonts-nanum fonts-motoya-l-maruberi python3-fonttools
    tools/letters.py

Run this after texts in these languages have changed. A test names every letter that is missing.
"""
import json
import pathlib
import re
import sys

if "--help" in sys.argv: sys.exit(print(__doc__))

from fontTools import subset
from fontTools.ttLib import TTFont

content = pathlib.Path(__file__).parent.parent / "content"
fonts = pathlib.Path("/usr/share/fonts/truetype")

# language, source, and new name: the licences demand that changed fonts get names of their own.
cuts = [
    ("Korean", "nanum/NanumSquareRoundR.ttf", "FernwickHangul-Regular"),
    ("Korean", "nanum/NanumSquareRoundB.ttf", "FernwickHangul-Bold"),
    ("Japanese", "motoya-l-maruberi/MTLmr3m.ttf", "FernwickKana-Regular"),
]


def letters_of(language):
    """Returns the letters of all texts in this language, and of the invented players' names."""
    files = [content / f"Data/StringDataBuildObject/{language}.json", content / "Data/DataBuildObject/MultiPlayFakeUserData.json"]
    text = "".join(re.sub(r"^\s*//.*", "", file.read_text("utf-8"), flags=re.M) for file in files)
    return {letter for letter in json.dumps(text, ensure_ascii=False) if ord(letter) > 0x2FF}


for language, source, name in cuts:
    font = TTFont(fonts / source, recalcTimestamp=False)
    options = subset.Options(layout_features=[], name_IDs=[], notdef_outline=True, hinting=False, drop_tables=["GSUB", "GPOS", "BASE", "vhea", "vmtx", "DSIG", "gasp", "EBDT", "EBLC"])
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=map(ord, letters_of(language)))
    cutter.subset(font)
    family, weight = name.split("-")
    for number, text in ((1, family), (2, weight), (4, name), (6, name)):
        font["name"].setName(text, number, 3, 1, 0x409)
    target = content / "Fonts" / f"{name}.ttf"
    font.save(target)
    print(f"{target.name}: {len(font.getGlyphOrder())} glyphs, {target.stat().st_size // 1024} KB")
