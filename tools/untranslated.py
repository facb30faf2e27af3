#!/usr/bin/env python3
"""Lists the texts that a language lacks, ready to be translated:  tools/untranslated.py German

Without a language, prints the number of missing texts for each language.
"""
import json
import pathlib
import re
import sys

if "--help" in sys.argv: sys.exit(print(__doc__))

data = pathlib.Path(__file__).parent.parent / "content/Data"
folder = data / "StringDataBuildObject"


def read(language):
    file = folder / f"{language}.json"
    return json.loads(re.sub(r"^\s*//.*", "", file.read_text("utf-8"), flags=re.M)) if file.exists() else {}


def lacking(language):
    own = read(language)
    found = {category: {key: text for key, text in texts.items() if key not in own.get(category, {})} for category, texts in read("English").items()}
    return {category: texts for category, texts in found.items() if texts}


def words_for(texts, language):
    """Returns the fixed translations (DeepLGlossaryData) of all terms in these texts."""
    table = lambda name: json.loads((data / f"DataBuildObject/{name}.json").read_text("utf-8"))
    code = next(row["deepLCode"] for row in table("LocalizationData") if row["languageID"] == language)
    spoken = " ".join(text for category in texts.values() for text in category.values()).lower()
    return {row["EN"]: row[code] for row in table("DeepLGlossaryData") if row["EN"].lower() in spoken}


LANGUAGES = "Korean", "German", "Japanese", "French", "Portuguese", "Spanish", "Italian"

if len(sys.argv) > 1:
    if sys.argv[1] not in LANGUAGES: sys.exit(f"The game doesn't speak {sys.argv[1]}, but " + ", ".join(LANGUAGES) + ".")
    texts = lacking(sys.argv[1])
    print(json.dumps(texts, ensure_ascii=False, indent=2))
    for english, own in words_for(texts, sys.argv[1]).items(): print(f"// {english}: {own}")
else:
    for language in LANGUAGES:
        print(f"{language}: {sum(map(len, lacking(language).values()))}")
