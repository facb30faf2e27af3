#!/usr/bin/env python3
"""Lists the texts that a language lacks, ready to be translated:  tools/untranslated.py German

Without a language it counts them.
"""
import json
import pathlib
import re
import sys

if "--help" in sys.argv: sys.exit(print(__doc__))

folder = pathlib.Path(__file__).parent.parent / "content/Data/StringDataBuildObject"


def read(language):
    file = folder / f"{language}.json"
    return json.loads(re.sub(r"^\s*//.*", "", file.read_text("utf-8"), flags=re.M)) if file.exists() else {}


def lacking(language):
    own = read(language)
    found = {category: {key: text for key, text in texts.items() if key not in own.get(category, {})} for category, texts in read("English").items()}
    return {category: texts for category, texts in found.items() if texts}


if len(sys.argv) > 1:
    print(json.dumps(lacking(sys.argv[1]), ensure_ascii=False, indent=2))
else:
    for language in ("Korean", "German", "Japanese", "French", "Portuguese", "Spanish", "Italian"):
        print(f"{language}: {sum(map(len, lacking(language).values()))}")
