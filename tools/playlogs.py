#!/usr/bin/env python3
"""Prints a line for each play log in a folder:  tools/playlogs.py ~/.local/share/FernwickFairServer/files

If the path is a single file, prints everything in it.

Anybody can send files to a server, so this trusts nothing in them: players have equal shares of the lines, and control characters are replaced.
"""
import json
import pathlib
import sys
import time
import zlib

# Bytes of an unpacked file, lists inside each other, and letters of a line. Real logs stay far below.
MOST_BYTES, MOST_DEPTH, MOST_LETTERS = 1 << 20, 10, 1000

# Lines of all players together. Large files count as more lines than they have, one for each `BYTES_OF_LINE`: reading them takes time, too.
MOST_LINES, BYTES_OF_LINE = 100_000, 4 << 10

if "--help" in sys.argv: sys.exit(print(__doc__))


def read(file):
    """Unpacks a file. Logs have one part: thousands of empty ones would take seconds."""
    with file.open("rb") as packed: return zlib.decompressobj(wbits=31).decompress(packed.read(MOST_BYTES), MOST_BYTES)


def depth(value):
    inner = value.values() if isinstance(value, dict) else value if isinstance(value, list) else ()
    return 1 + max(map(depth, inner), default=0)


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


def arrival(file):
    """Returns the time at which a file came, written like the times in logs. Its sender can't forge it."""
    try:
        return time.strftime("%Y-%m-%d %H:%M:%S UTC", time.gmtime(file.stat().st_mtime))
    except FileNotFoundError:
        return ""    # The server has just deleted it.


def read_newest(files, left):
    """Returns up to `left` lines from a player's newest files, each with the time to sort it by, and True if there are more.

    Skips files that are no logs, and names them.
    """
    newest = []
    for came, file in sorted(((arrival(file), file) for file in files), reverse=True):
        if left < 0: break
        # Names of files that another computer has sent contain that computer's ID: levelplay_20261223230703_382dfe51..._1.gz
        name = file.name.split("_")
        computer = name[-2][:8] if len(name) > 3 else "here"
        text, found = b"", []
        try:
            text = read(file)
            # A time after the arrival is wrong, or that of a server whose clock is ahead.
            found = [(min(when[:30], came), f"{when[:30]} {computer} {what}"[:MOST_LETTERS]) for when, what in lines(json.loads(text))]
        except Exception as error:
            print(refuse(file, error), file=sys.stderr)
        newest += found[::-1][:left]
        left -= max(len(found), len(text) // BYTES_OF_LINE, 1)
    return newest, left < 0


def refuse(file, error):
    return plain(f"{file} is no play log: {error}")


place = pathlib.Path(sys.argv[1]) if len(sys.argv) > 1 else sys.exit(__doc__)
if not place.exists(): sys.exit(f"There is no {place}.")
if place.is_file():
    try:
        log = json.loads(read(place))
        if depth(log) > MOST_DEPTH: raise ValueError("it has too many lists inside each other")
        print(*map(plain, json.dumps(log, ensure_ascii=False, indent=2).split("\n")), sep="\n")
    except Exception as error:
        sys.exit(refuse(place, error))
else:
    # A server has a folder for each player. In a player's own folder, the files lie side by side.
    players = [place.glob("*.gz"), *(folder.rglob("*.gz") for folder in place.iterdir() if folder.is_dir())]
    share = max(MOST_LINES // len(players), 10)
    parts = [read_newest(files, share) for files in players]
    for _, line in sorted(line for newest, _ in parts for line in newest): print(plain(line))
    if any(has_more for _, has_more in parts): print("There are older lines. Name a player's folder, or a file, for more.", file=sys.stderr)
