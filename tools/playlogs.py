#!/usr/bin/env python3
"""Prints a line for each play log in a folder:  tools/playlogs.py ~/.local/share/FernwickFairServer/files

If the path is a single file, prints everything in it.
"""
import gzip
import json
import pathlib
import sys

if "--help" in sys.argv: sys.exit(print(__doc__))


def read(file):
    return json.loads(gzip.decompress(file.read_bytes()))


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


place = pathlib.Path(sys.argv[1]) if len(sys.argv) > 1 else sys.exit(__doc__)
if not place.exists(): sys.exit(f"There is no {place}.")
if place.is_file():
    print(json.dumps(read(place), ensure_ascii=False, indent=2))
else:
    # Names of files that another computer has sent contain that computer's ID: levelplay_20261223230703_382dfe51..._1.gz
    named = ((file, file.name.split("_")) for file in place.rglob("*.gz"))
    told = [(time, name[2][:8] if len(name) > 3 else "here", text) for file, name in named for time, text in lines(read(file))]
    for time, computer, text in sorted(told):
        print(time, computer, text)
