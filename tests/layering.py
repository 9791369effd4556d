#!/usr/bin/env python3
"""A folder of src/ includes only folders that stand above it in the house:  layering.py SRC"""
import pathlib, posixpath, re, sys

HOUSE = ["engine", "sdk", "core", "services", "presentation", "frame", "games", "cards", "shell", "app"]
# The match-3 titles share an engine; apart from that, no game knows another.
SHARED_GAMES = {"match3_engine"}


def offences(path, text):
    """What the file at `path`, counted from src/, includes against the order."""
    home, *rest = path.split("/")
    if not rest:
        return []                       # main.cpp stands below everything
    if home not in HOUSE:
        return [f"{path}: the folder {home} has no place in the house"]
    found = []
    for name in re.findall(r'^\s*#\s*include\s*["<]([^">]+)', text, re.M):
        if name.startswith("."):
            name = posixpath.normpath(posixpath.join(posixpath.dirname(path), name))
        folder, *inner = name.split("/")
        if folder not in HOUSE or not inner:
            continue
        below = HOUSE.index(folder) > HOUSE.index(home)
        other_game = home == folder == "games" and inner[0] != rest[0] and inner[0] not in SHARED_GAMES
        if below or other_game:
            found.append(f"{path} must not include {name}")
    return found


# First that it sees what it is there to see.
for path, include, count in [
    ("engine/Scene.cpp", '"engine/Scene.hpp"', 0), ("engine/Scene.cpp", "<vector>", 0),
    ("engine/Scene.cpp", '"core/Signals.hpp"', 1), ("engine/Scene.cpp", "<core/Signals.hpp>", 1),
    ("frame/Hud.hpp", '"../games/golf/Golf.hpp"', 1), ("frame/Hud.hpp", '"core/Signals.hpp"', 0),
    ("games/golf/Golf.cpp", '"games/pipe/Pipe.hpp"', 1), ("games/golf/Golf.cpp", '"games/golf/Flag.hpp"', 0),
    ("games/match3/Board.cpp", '"games/match3_engine/Grid.hpp"', 0), ("shell/Home.cpp", '"games/golf/Golf.hpp"', 0),
    ("main.cpp", '"app/App.hpp"', 0), ("misc/Things.cpp", "<vector>", 1),
]:
    assert len(offences(path, f"#pragma once\n#include {include}\n")) == count, (path, include)

source = pathlib.Path(sys.argv[1])
files = [file for file in source.rglob("*") if file.suffix in (".hpp", ".cpp")]
found = [line for file in files for line in offences(file.relative_to(source).as_posix(), file.read_text())]
print("\n".join(found) or f"{len(files)} files keep the order")
sys.exit(bool(found) or not files)
