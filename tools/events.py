#!/usr/bin/env python3
"""Writes the calendar of the fair for ten years: the dates of its events and themes. Change the plans below, then run this.
An event that has begun already keeps its first day, and lasts at least two weeks. An event that belongs to a certain day (LATEST) begins on that
day at the latest, even if another event still goes on.
"""
import datetime, json, pathlib, sys

if "--help" in sys.argv: sys.exit(print(__doc__))
if len(sys.argv) > 1: sys.exit(f"{sys.argv[1]}: the plans in this file say it all.")

TABLES = pathlib.Path(__file__).parent.parent / "content/Data/DataBuildObject"
YEARS = 10

# name, type (which decides the place of its icon), ID of its missions or frames, and its first day, which is moved to the nearest Monday.
# Events begin every two weeks, and end a day before the next one. Saves name an event by its place in this list: add new events at the end.
EVENTS = (
    ("spring_picture", "SeasonPackage", 1, (2, 8)),
    ("spring_wreath", "SeasonEvent1", 1, (3, 8)),
    ("spring_wreath", "SeasonEvent1", 1, (5, 3)),
    ("summer_picture", "SeasonPackage", 1, (6, 14)),
    ("late_summer_picture", "SeasonPackage", 1, (8, 9)),
    ("autumn_fireplace", "SeasonEvent2", 2, (9, 20)),
    ("autumn_picture", "SeasonPackage", 1, (10, 18)),
    ("autumn_fireplace", "SeasonEvent2", 2, (11, 15)),
    ("winter_tree", "SeasonEvent3", 3, (12, 13)),
    ("summer_lemonade", "SeasonEvent1", 1, (7, 12)),
    ("winter_picture", "SeasonPackage", 1, (1, 11)),
    ("spring_blossoms", "SeasonPackage", 1, (4, 5)),
    ("summer_beach", "SeasonPackage", 1, (5, 31)),
    ("summer_stars", "SeasonPackage", 1, (8, 23)),
    ("spring_rainbow", "SeasonPackage", 1, (3, 22)),
    ("spring_storybook", "SeasonPackage", 1, (4, 19)),
    ("spring_honey", "SeasonPackage", 1, (5, 17)),
    ("summer_canopy", "SeasonPackage", 1, (6, 28)),
    ("summer_grotto", "SeasonPackage", 1, (7, 26)),
    ("late_summer_balloons", "SeasonPackage", 1, (9, 6)),
    ("autumn_railway", "SeasonPackage", 1, (10, 4)),
    ("autumn_fen", "SeasonPackage", 1, (11, 1)),
    ("winter_toys", "SeasonPackage", 1, (11, 29)),
    ("winter_fireworks", "SeasonPackage", 1, (12, 27)),
    ("winter_sleigh", "SeasonPackage", 1, (1, 25)),
    ("winter_springs", "SeasonPackage", 1, (2, 22)),
)

# small things for the fair, with their prices. The gallery always sells them. Add new ones at the end
SMALL = (("small_pinwheel", 150), ("small_lantern", 250), ("small_signpost", 300), ("small_birdbath", 400), ("small_flowercart", 550),
    ("small_horse", 700), ("small_fountain", 950), ("small_bandstand", 1200))

# parts of great things, with their prices; add new ones at the end. A third number is the index of the part that must be bought before
GREAT = (("great_lights", 800), ("great_balloon", 1100), ("great_gondolas", 1500), ("great_deck", 2000, 1), ("great_crown", 2500))
FIRST_SMALL, FIRST_GREAT = 91, 81

# events that begin on this day at the latest, even if another event still goes on
LATEST = {"winter_fireworks": (12, 31)}

# theme, first and last day
THEMES = ((2, (3, 1), (5, 31)), (3, (6, 1), (8, 31)), (4, (9, 15), (11, 25)), (5, (12, 1), (1, 31)))

SEASONS = {"spring": "Spring", "summer": "Summer", "late": "Summer", "autumn": "Halloween", "winter": "Christmas"}


def years(today): return range(today.year - 1, today.year + YEARS)


def id_of(number, year): return year % 100 * 100 + number


def monday(year, month, day):
    """returns the Monday that is nearest to this day"""
    date = datetime.date(year, month, day)
    return date + datetime.timedelta((3 - date.weekday()) % 7 - 3)


def dates(start, end):
    """returns the columns for start and end, both at midnight"""
    return {f"{name}{part.capitalize()}": getattr(date, part) for name, date in (("start", start), ("end", end)) for part in ("year", "month", "day")}


def first_days(today):
    """returns the first day of each event. The keys are the events' IDs"""
    table = (TABLES / "ContentsEventData.json").read_text()
    days = {row["ID"]: datetime.date(row["startYear"], row["startMonth"], row["startDay"]) for row in json.loads(table[table.index("["):])}
    # Events of past years stay in the calendar, because players own things from them. IDs below 100 belong to things that coins buy.
    begun = {number: day for number, day in days.items() if day <= today and number >= 100}
    latest, week = max(begun.values()), datetime.timedelta(7)
    # An event that began on a fixed day (LATEST) counts from the Monday before, because all other events begin on a Monday.
    free = latest - datetime.timedelta(latest.weekday()) + 2 * week
    planned = {id_of(number, year): monday(year, *event[-1]) for year in years(today) for number, event in enumerate(EVENTS, 1)}
    coming = {number: day for number, day in planned.items() if number not in begun and day >= free}
    # An event that was planned between `latest` and `free` gets the days that are left before the next one, if there is at least a week.
    late = [number for number, day in planned.items() if number not in begun and latest < day < free]
    return begun | coming | ({late[0]: min(free, deadline(late[0]) or free)} if late and min(coming.values()) >= free + week else {})


def name_of(number): return EVENTS[number % 100 - 1][0]


def deadline(number):
    """returns the day by which the event begins at the latest, or None"""
    latest = LATEST.get(name_of(number))
    return latest and datetime.date(2000 + number // 100, *latest)


def event(number, start, end):
    folder, contents, content, _ = EVENTS[number % 100 - 1]
    row = {"ID": number, "folder": folder, "seasonType": SEASONS[folder.split("_")[0]], "contentsType": contents, "alertType": contents}
    row |= dates(start, end)
    if contents == "SeasonPackage":
        row |= {"contentEventType": "DealPackage", "frameDealID": content, "mainPopupID": "SeasonPackage"}
        texts = {"Title": f"{folder}.title", "BaseDesc": "picture.desc", "CompletedDesc": f"{folder}.done"}
    else:
        row |= {"contentEventType": "Decoration", "eventSequenceID": content, "mainPopupID": "SeasonEvent1", "guidePopupID": "SeasonEventGuide"}
        texts = {"Title": "title", "BaseDesc": "desc", "BeforeCongratulationDesc": "done", "AfterCongratulationDesc": "after"}
        texts = {name: f"{folder}.{text}" for name, text in texts.items()}
    return row | {f"mainPopup{name}StrID": f"season.{text}" for name, text in texts.items()}


def bought(number, folder, price, after=None):
    """returns the row of a thing that is bought for coins: a decoration with one part, whose event ended long ago"""
    return {"ID": number, "folder": folder, "coinPrice": price} | ({} if after is None else {"afterID": FIRST_GREAT + after}) | {"contentsType": "Merge"} | dates(*[datetime.date(2020, 1, 1)] * 2) | {
        "contentEventType": "Decoration", "mainPopupTitleStrID": f"gallery.{folder}"}


def theme(number, year, theme, first, last):
    end = datetime.date(year + (last < first), *last) + datetime.timedelta(1)
    return {"ID": id_of(number, year), "resourceThemeID": theme, "timeType": "Local"} | dates(datetime.date(year, *first), end)


def write(table, rows):
    lines = ",\n".join("  { " + json.dumps(row)[1:-1] + " }" for row in rows)
    (TABLES / f"{table}.json").write_text(f"// Written by tools/events.py.\n[\n{lines}\n]\n")


if __name__ == "__main__":
    today = datetime.date.today()
    days = sorted(first_days(today).items(), key=lambda day: day[1])
    # An event lasts until the next one begins, or two weeks if that one begins early (LATEST). The last event of the calendar lasts two weeks, too.
    ends = [day + datetime.timedelta(13) if after == deadline(number) else after - datetime.timedelta(1)
            for (_, day), (number, after) in zip(days, days[1:])] + [days[-1][1] + datetime.timedelta(13)]
    for (number, day), end, (after, _) in zip(days, ends, days[1:]):
        if end < day:
            sys.exit(f"{name_of(after)} leaves {name_of(number)} no days: both begin on {day}. "
                "Nothing was written. Replace a line of EVENTS, or move the others.")
    write("ContentsEventData", [bought(first + place, *thing) for first, things in ((FIRST_SMALL, SMALL), (FIRST_GREAT, GREAT))
          for place, thing in enumerate(things)] + [event(*day, end) for day, end in zip(days, ends)])
    write("ResourceThemeEventData", (theme(number, year, *plan) for year in years(today) for number, plan in enumerate(THEMES, 1)))
