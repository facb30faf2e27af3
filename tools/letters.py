#!/usr/bin/python3
"""Makes the game's fonts for Korean and Japanese, and the list of letters that players' names may have.

    apt-get install fonts-nanum fonts-motoya-l-maruberi python3-fonttools
    tools/letters.py

The fonts keep all syllables, kana and kanji of their sources, and their punctuation. Run this after a change of sources, or after new
letters with accents in Fernwick Round.
"""
import pathlib
import sys
import unicodedata

if "--help" in sys.argv: sys.exit(print(__doc__))

from fontTools import subset
from fontTools.ttLib import TTFont

project = pathlib.Path(__file__).parent.parent
fonts = pathlib.Path("/usr/share/fonts/truetype")

syllables = range(ord("가"), ord("힣") + 1)
japanese = [*range(0x3001, 0x3100), *range(0x4E00, 0xA000), *range(0xF900, 0xFB00), *range(ord("！"), ord("～") + 1)]

# source, new name, and letters: the licences demand that changed fonts get names of their own.
cuts = [
    ("nanum/NanumSquareRoundR.ttf", "FernwickHangul-Regular", syllables),
    ("nanum/NanumSquareRoundB.ttf", "FernwickHangul-Bold", syllables),
    ("motoya-l-maruberi/MTLmr3m.ttf", "FernwickKana-Regular", japanese),
]


def letters_of(font):
    """Returns the letters of a font, without other forms of the same letter, such as wide ones."""
    codes = TTFont(project / "content/Fonts" / f"{font}.ttf").getBestCmap()
    return [letter for letter in map(chr, sorted(codes)) if letter.isalpha() and unicodedata.normalize("NFKC", letter) == letter]


for source, name, letters in cuts:
    font = TTFont(fonts / source, recalcTimestamp=False)
    options = subset.Options(layout_features=[], name_IDs=[], notdef_outline=True, hinting=False,
        drop_tables=["GSUB", "GPOS", "BASE", "vhea", "vmtx", "DSIG", "gasp", "EBDT", "EBLC", "mort"])
    cutter = subset.Subsetter(options)
    cutter.populate(unicodes=letters)
    cutter.subset(font)
    family, weight = name.split("-")
    for number, text in ((1, family), (2, weight), (4, name), (6, name)):
        font["name"].setName(text, number, 3, 1, 0x409)
    target = project / "content/Fonts" / f"{name}.ttf"
    font.save(target)
    print(f"{target.name}: {len(font.getGlyphOrder())} glyphs, {target.stat().st_size // 1024} KB")

# Names may have Hangul and ASCII letters without a list. ƒ and ˆ are symbols, although Unicode counts them as letters.
named = [letter for letter in letters_of("FernwickRound-Regular") if letter >= "À" and letter not in "ƒˆ"] + letters_of("FernwickKana-Regular")
lines = ["".join(named[i:i + 70]) for i in range(0, len(named), 70)]
(project / "src/Cloud/NickNames.txt").write_text("\n".join(lines) + "\n", "utf-8")
print(f"NickNames.txt: {len(named)} letters")
