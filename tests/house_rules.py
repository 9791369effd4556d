#!/usr/bin/env python3
"""Rules that no compiler checks:  house_rules.py SRC
A folder includes only folders that stand above it in the house, every file includes what it uses, nobody waits for a
lambda that owns something, and no expression draws two random values."""
import functools, pathlib, posixpath, re, sys

HOUSE = [
    "engine/base", "engine/scene", "engine/system", "engine/draw", "engine/ui", "engine/physics",
    "engine/sound", "engine/play", "sdk", "core/titles", "core/chance", "core/signals", "core/helpers",
    "services", "presentation/motion", "presentation/sound", "presentation/kit", "presentation/screens",
    "frame", "shelf", "games", "shell", "app",
]


def room(path):
    """The part of a path that has a place in the house: "engine/draw", "frame"; none for main.cpp and <vector>."""
    parts = path.split("/")[:-1]
    return next((name for name in ("/".join(parts[:2]), *parts[:1]) if name in HOUSE), None)


def offences(path, text):
    """What the file at `path`, counted from src/, includes against the order."""
    if "/" not in path:
        return []                       # main.cpp stands below everything
    home = room(path)
    if not home:
        return [f"{path} has no place in the house"]
    found = []
    for name in re.findall(r'^\s*#\s*include\s*["<]([^">]+)', text, re.M):
        if name.startswith("."):
            name = posixpath.normpath(posixpath.join(posixpath.dirname(path), name))
        folder = room(name)
        if not folder:
            continue
        below = HOUSE.index(folder) > HOUSE.index(home)
        other_game = home == folder == "games" and name.split("/")[1] != path.split("/")[1]
        if below or other_game:
            found.append(f"{path} must not include {name}")
    return found


# What stands in headers that are not ours.
OUTSIDE = {
    "algorithm": r"std::(ranges::|(stable_)?sort|(find|count)(_if)?\b|(any|all|none)_of|clamp|(min|max)(_element)?\b"
                 r"|copy_n|fill|rotate|reverse|remove|(low|upp)er_bound|equal\b)",
    "array": r"std::array\b", "charconv": r"std::(from|to)_chars", "chrono": r"std::chrono", "deque": r"std::deque",
    "cmath": r"std::(abs|sin|cos|tan|pow|exp|sqrt|floor|ceil|l?round|fmod|hypot)\b", "filesystem": r"std::filesystem",
    "functional": r"std::function\b", "limits": r"std::numeric_limits", "map": r"std::map\b", "set": r"std::set\b",
    "memory": r"std::(unique_ptr|shared_ptr|make_(unique|shared))", "numbers": r"std::numbers", "span": r"std::span",
    "numeric": r"std::(accumulate|iota)", "optional": r"std::(optional|nullopt)", "string": r"std::(to_)?string\b",
    "string_view": r"std::string_view", "unordered_map": r"std::unordered_map", "variant": r"std::(variant|visit)",
    "vector": r"std::vector", "fmt/format.h": r"fmt::format\(", "epoxy/gl.h": r"\bgl[A-Z]\w+\(",
}
DECLARED = re.compile(r"^( *)(?:template <.*> ?)?"
                      r"(?:(?:class|struct|enum class|enum|namespace|using) ([A-Z]\w+)\b[^;{=]*[{=]"
                      r"|(?!return |co_|else |throw |new |case )(?:[\w:<>,]+[ &*]+)+([a-z]\w*[A-Z]\w*)\()", re.M)
USED = re.compile(r"(?<![:.>\w])(?:engine::|sdk::)?([A-Z]\w+(?=::\w|>\(|\{)|[a-z]\w*[A-Z]\w*(?=\())")


def missing_includes(texts):
    """Several files are compiled as one, so the compiler doesn't miss what another one of them has included."""
    included = {path: re.findall(r'^#include ["<]([^">]+)', text, re.M) for path, text in texts.items()}
    texts = {path: re.sub(r'//.*|"(\\.|[^"\\\n])*"', "", text) for path, text in texts.items()}
    declared = {path: DECLARED.findall(text) for path, text in texts.items()}
    homes = {}                              # of names that only one header declares, and outside of any class
    for path in filter(lambda path: path.endswith(".hpp"), texts):
        for indent, *names in declared[path]:
            name = "".join(names)
            homes[name] = path if homes.get(name, path) == path and not indent else None

    @functools.cache
    def reach(path):
        seen, ways = {path}, [path]
        while ways:
            new = set(included.get(ways.pop(), ())) - seen
            seen |= new
            ways += new
        return seen

    found = []
    for path, text in texts.items():
        own = {"".join(names) for _, *names in declared[path]} | set(re.findall(r"[<,] ?class (\w+)", text))
        used = {homes.get(name) for name in set(USED.findall(text)) - own}
        used |= {name for name, words in OUTSIDE.items() if re.search(words, text)}
        found += [f"{path} must include {name}" for name in sorted(used - reach(path) - {None})]
    return found


def owning_lambdas(path, text):
    """g++ 12 destroys what a lambda has captured by value twice, if it is made in the same expression as co_await."""
    found = []
    for statement in re.finditer(r"\bco_await\b[^;]*", re.sub(r"//.*", "", text)):
        for captures in re.findall(r"[(,]\s*\[([^\]]+)\]\s*[({]", statement[0]):
            if captures.strip() not in ("this", "&"):
                found.append(f"{path} waits for a lambda with [{captures}]: make the routine first, then await it")
    return found


DRAW = (r"(?:\b(?:random|chance|dice|cosmetic\(\)|match\(\)|local\(\))\.|\bRandom(?:Sequence)?::)"
        r"(?:Seeded)?(?:value|range|bool|inside|onunit|rotation)\w*\(|\b\w*sequence\w*\.next\(")


def double_draws(path, text):
    """Compilers differ in which of two arguments or operands they work out first: the same seed, another board."""
    text = re.sub(r"//.*", "", text)
    helpers = re.findall(r"(\w+)\([^(){}]*\)(?: const)?\s*\{[^{}]*(?:%s)[^{}]*\}" % DRAW, text, re.I)
    draw = re.compile("|".join([DRAW] + [rf"(?<![:.>\w])\b{name}\(" for name in helpers]), re.I)
    found = []
    for part in re.split(r"[;{}?]|&&|\|\||(?<!:):(?!:)", text):
        depth, draws = 0, 0
        for token in re.finditer(rf"({draw.pattern})|[(),]", part, re.I):
            draws += bool(token[1])
            depth += token[0].endswith("(") - (token[0] == ")")
            if token[0] == "," and depth <= 0:
                draws = 0
            if draws > 1:
                found.append(f"{path} draws twice in one expression: {' '.join(part.split())[:100]}")
                break
    return found


# First that it sees what it is there to see.
for path, include, count in [
    ("engine/scene/World.cpp", '"engine/base/Log.hpp"', 0), ("engine/scene/World.cpp", "<vector>", 0),
    ("engine/scene/World.cpp", '"engine/draw/Camera.hpp"', 1), ("engine/ui/Input.cpp", "<core/signals/Signal.hpp>", 1),
    ("frame/Hud.hpp", '"../games/golf/Golf.hpp"', 1), ("frame/Hud.hpp", '"core/signals/Signal.hpp"', 0),
    ("games/golf/Golf.cpp", '"games/pipe/Pipe.hpp"', 1), ("games/golf/Golf.cpp", '"games/golf/Flag.hpp"', 0),
    ("games/chess/duel/Board.cpp", '"games/chess/Grid.hpp"', 0), ("shell/Home.cpp", '"games/golf/Golf.hpp"', 0),
    ("main.cpp", '"app/App.hpp"', 0), ("misc/Things.cpp", "<vector>", 1),
]:
    assert len(offences(path, f"#pragma once\n#include {include}\n")) == count, (path, include)

for text, count in [
    ('#include "a.hpp"\nint two = Anims::two + std::max(1, 2);', 0), ("int two = Anims::two;", 1),
    ("std::vector<int> ways;", 1), ('#include "b.hpp"\nstd::vector<Anims> ways{Anims{}};', 0), ("class Anims;", 0),
]:
    headers = {"a.hpp": "#include <algorithm>\nnamespace Anims {", "b.hpp": '#include "a.hpp"\n#include <vector>'}
    assert len(missing_includes({**headers, "a.cpp": text})) == count, text

for statement, count in [
    ("co_await interp(1, [this](float p) { show(p); });", 0), ("co_await frame(); each([a = b] { a(); });", 0),
    ("co_await interp(1,\n [item = item](float p) { item->show(p); });", 1), ("co_await delay(1, [=] { go(); });", 1),
]:
    assert len(owning_lambdas("a.cpp", statement)) == count, statement

for statement, count in [
    ("place(random.range(0, 5), random.range(0, 5));", 1), ("Vec2 at{random.value(), random.value()};", 0),
    ("float x = sin(chance.value()), y = chance.value();", 0), ("isOn ? Random::Value() : Random::SeededValue();", 0),
    ("float any() { return Random::cosmetic().value(); } float two = any() - any();", 1),
]:
    assert len(double_draws("a.cpp", statement)) == count, statement

source = pathlib.Path(sys.argv[1])
files = {file.relative_to(source).as_posix(): file.read_text()
         for file in source.rglob("*") if file.suffix in (".hpp", ".cpp")}
found = [line for path, text in files.items() for check in (offences, owning_lambdas, double_draws)
         for line in check(path, text)] + missing_includes(files)
print("\n".join(found) or f"{len(files)} files keep the rules")
sys.exit(bool(found) or not files)
