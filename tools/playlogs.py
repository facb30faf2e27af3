#!/usr/bin/env python3
"""Prints a line for each play log in a folder:  tools/playlogs.py ~/.local/share/FernwickFairServer/files

If the path is a single file, prints everything in it.

Anybody can send files to a server, so this trusts nothing in them: it reads a part of each, and prints no control characters.
"""
import gzip
import heapq
import json
import pathlib
import sys

# Bytes of an unpacked file, letters of a line, and lines that are printed. Real logs stay far below the first two.
MOST_BYTES, MOST_LETTERS, MOST_LINES = 4 << 20, 1000, 100_000

if "--help" in sys.argv: sys.exit(print(__doc__))


def read(file):
    with gzip.open(file) as log: return json.loads(log.read(MOST_BYTES))


def plain(text):
    """Replaces control characters, which could clear the screen or forge lines."""
    return "".join(letter if letter.isprintable() else "?" for letter in text)


def lines(log):
    """Returns the lines of a log, each with its time. A log of events has many lines."""
    if "events" in log:
        for event in log["events"]:
            yield event["log_timestamp"], f"{event['eventName']} {' '.join(event['paramList'])}"
        return
    what = f"{log.get('category')}: {log.get('message')}"
    if log.get("log_eventName") == "LevelPlay":
        level = log["levelPlay"]
        left = f", {level['scoreClear']} % of the moves left" if level["tryResult"] == "Clear" else f", {level['scoreFail']} % of the work left" if level["start_blockerScore"] else ""
        what = (f"level {level['releaseLevelID'] or level['fileLevelID']}, try {level['tryCount']}: {level['tryResult']} {level['failType'].replace('None', '')}".rstrip()
                + f" after {level['consumeCount_moves']} moves and {level['playTime']} s{left}")
    elif log.get("log_eventName") == "InAppPurchase":
        purchase = log["inAppPurchase"]
        what = f"purchase of {purchase['productID']} for {purchase['productPriceInUSD']} USD: {purchase['eventType']} {purchase['purchaseFailureReason']}".rstrip()
    elif log.get("log_eventName") == "ContentPlay":
        content = log["contentPlay"]
        what = f"{content['contentType']} {content['progressType']} {content['missionType']}".rstrip()
    yield log["log_timestamp"], what


def read_all(folder):
    """Returns the time, the computer and the text of each line of all logs. Skips files that are no logs, and names them."""
    for file in folder.rglob("*.gz"):
        # Names of files that another computer has sent contain that computer's ID: levelplay_20261223230703_382dfe51..._1.gz
        name = file.name.split("_")
        computer = plain(name[-2][:8]) if len(name) > 3 else "here"
        try:
            for time, text in lines(read(file)): yield plain(time[:30]), computer, plain(text[:MOST_LETTERS])
        except Exception as error:
            print(refuse(file, error), file=sys.stderr)


def refuse(file, error):
    return plain(f"{file} is no play log: {error}")


place = pathlib.Path(sys.argv[1]) if len(sys.argv) > 1 else sys.exit(__doc__)
if not place.exists(): sys.exit(f"There is no {place}.")
if place.is_file():
    try:
        print(*map(plain, json.dumps(read(place), ensure_ascii=False, indent=2).split("\n")), sep="\n")
    except Exception as error:
        sys.exit(refuse(place, error))
else:
    newest = heapq.nlargest(MOST_LINES, read_all(place))
    if len(newest) == MOST_LINES: print(f"These are the last {MOST_LINES} lines. Name a player's folder for older ones.", file=sys.stderr)
    for line in reversed(newest): print(*line)
