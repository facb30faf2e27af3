#!/usr/bin/env python3
"""Writes the calendar of the fair: which event of a season, and which theme, holds when. Change the plans below, then run this.

    tools/events.py          # from this year on, ten years
    tools/events.py 2030
"""
import datetime, json, pathlib, re, sys

if "--help" in sys.argv: sys.exit(print(__doc__))

TABLES = pathlib.Path(__file__).parent.parent / "content/Data/DataBuildObject"
YEARS = 10

# what, where its icon stands, its missions or frames, the day near which it begins; it ends a day before the next one. Saves know an event by its place here, so new ones come last
EVENTS = (
    ("spring_picture", "SeasonPackage", 1, (2, 8)),
    ("spring_wreath", "SeasonEvent1", 1, (3, 8)),
    ("spring_wreath", "SeasonEvent1", 1, (5, 3)),
    ("summer_picture", "SeasonPackage", 1, (6, 21)),
    ("late_summer_picture", "SeasonPackage", 1, (8, 9)),
    ("autumn_fireplace", "SeasonEvent2", 2, (9, 20)),
    ("autumn_picture", "SeasonPackage", 1, (10, 18)),
    ("autumn_fireplace", "SeasonEvent2", 2, (11, 15)),
    ("winter_tree", "SeasonEvent3", 3, (12, 18)),
    ("summer_lemonade", "SeasonEvent1", 1, (7, 12)),
    ("winter_picture", "SeasonPackage", 1, (1, 18)),
    ("spring_blossoms", "SeasonPackage", 1, (4, 5)),
    ("summer_beach", "SeasonPackage", 1, (5, 31)),
    ("summer_stars", "SeasonPackage", 1, (8, 30)),
)

# theme, first and last day
THEMES = ((2, (3, 1), (5, 31)), (3, (6, 1), (8, 31)), (4, (9, 15), (11, 25)), (5, (12, 1), (1, 31)))

SEASONS = {"spring": "Spring", "summer": "Summer", "late": "Summer", "autumn": "Halloween", "winter": "Christmas"}


def monday(year, month, day):
    """the nearest one"""
    date = datetime.date(year, month, day)
    return date + datetime.timedelta((3 - date.weekday()) % 7 - 3)


def dates(start, end):
    """both at midnight"""
    return {f"{name}{part.capitalize()}": getattr(date, part) for name, date in (("start", start), ("end", end)) for part in ("year", "month", "day")}


def next_start(start): return min(day for year in (start.year, start.year + 1) for *_, near in EVENTS if (day := monday(year, *near)) > start)


def event(number, year, folder, contents, content, day):
    start = monday(year, *day)
    row = {"ID": year % 100 * 100 + number, "folder": folder, "seasonType": SEASONS[folder.split("_")[0]], "contentsType": contents, "alertType": contents}
    row |= dates(start, next_start(start) - datetime.timedelta(1))
    if contents == "SeasonPackage":
        row |= {"contentEventType": "DealPackage", "frameDealID": content, "mainPopupID": "SeasonPackage"}
        texts = {"Title": f"{folder}.title", "BaseDesc": "picture.desc", "CompletedDesc": "picture.done"}
    else:
        row |= {"contentEventType": "Decoration", "eventSequenceID": content, "mainPopupID": "SeasonEvent1", "guidePopupID": "SeasonEventGuide"}
        texts = {"Title": f"{folder}.title", "BaseDesc": f"{folder}.desc", "BeforeCongratulationDesc": f"{folder}.done", "AfterCongratulationDesc": f"{folder}.after"}
    return row | {f"mainPopup{name}StrID": f"season.{text}" for name, text in texts.items()}


def theme(number, year, theme, first, last):
    end = datetime.date(year + (last < first), *last) + datetime.timedelta(1)
    return {"ID": year % 100 * 100 + number, "resourceThemeID": theme, "timeType": "Local"} | dates(datetime.date(year, *first), end)


def write(table, make, plan, first):
    rows = (make(number, year, *entry) for year in range(first, first + YEARS) for number, entry in enumerate(plan, 1))
    lines = ",\n".join("  { " + json.dumps(row)[1:-1] + " }" for row in rows)
    (TABLES / f"{table}.json").write_text(f"// Written by tools/events.py.\n[\n{lines}\n]\n")


if __name__ == "__main__":
    if len(sys.argv) > 1 and not re.fullmatch("20[0-9]{2}", sys.argv[1]): sys.exit(f"{sys.argv[1]} is no year of this century.")
    first = int(sys.argv[1]) if len(sys.argv) > 1 else datetime.date.today().year
    write("ContentsEventData", event, EVENTS, first)
    write("ResourceThemeEventData", theme, THEMES, first)
