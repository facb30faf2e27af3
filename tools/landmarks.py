#!/usr/bin/env python3
"""Writes the coins that each finished building brings. Run this after changing the things that a building needs: the coins depend on those things."""
import json, pathlib, re, sys

if "--help" in sys.argv: sys.exit(print(__doc__))

TABLES = pathlib.Path(__file__).parent.parent / "content/Data/DataBuildObject"
LEAST, WORK_FOR_COIN, STEP = 15, 14, 5


def coins(wishes):
    """returns the coins for a building. The work doubles with each stage, because two things of a stage make one of the next"""
    work = sum(2 ** (thing % 1000 - 1) for thing in wishes)
    return round((LEAST + work / WORK_FOR_COIN) / STEP) * STEP


goals = [json.loads(line.strip().rstrip(",")) for line in (TABLES / "EpisodeMergeGoalData.json").read_text("utf-8").splitlines() if "{" in line]
prizes = {goal["lockedGoalElementID"] // 1000 - 100000: coins(goal["consumeElementIDs"]) for goal in goals}
table = TABLES / "GameRewardData.json"
table.write_text(re.sub(r'"ID": (21\d{4}), "gold": \d+', lambda row: f'"ID": {row[1]}, "gold": {prizes[int(row[1])]}', table.read_text("utf-8")), "utf-8")
