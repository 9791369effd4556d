"""Whatever file the program reads may be missing or damaged. It says which one, and goes on without it or ends.

missing_files.py PROGRAM ASSETS
"""
import json, os, pathlib, shutil, subprocess, sys, tempfile
from concurrent.futures import ThreadPoolExecutor

program, assets = sys.argv[1], pathlib.Path(sys.argv[2]).resolve()
content = [path.relative_to(assets) for path in (assets / "content").glob("*.json")]
others = ["content/themes/klo-theme.json", "content/themes/hal-theme.json", "art/common@2.atlas",
          "fonts/Quicksand-Bold.ttf", "sound/index.tsv", "content/homes.tsv"]
titles = json.loads((assets / "content/titles.json").read_text())["titles"]


def reader(name):
    """Where a file is read: a title's own, "golf.json", only in its game."""
    word = pathlib.Path(name).stem.replace("match3", "matchgame")  # both match-3 titles read it
    for title in titles:
        if word == title["appTitle"]:
            return ["--title", title["appTitle"], "--scene", title["scenes"][1]]
    return ["--title", "halvek"]


def fault(name, damage):
    with tempfile.TemporaryDirectory() as folder:
        copy = pathlib.Path(folder) / "assets"
        shutil.copytree(assets, copy, copy_function=os.symlink)
        (copy / name).unlink()
        if damage is not None:
            (copy / name).write_text(damage)
        script = pathlib.Path(folder) / "home.play"
        script.write_text(f"wait 3\npicture {folder}/home.png\n")
        # The search for leaks stumbles over the graphics driver's threads, once in some hundred programs.
        settings = {"VARNEL_ASSETS": str(copy), "ASAN_OPTIONS": "detect_leaks=0"}
        done = subprocess.run([program, *reader(name), "--offscreen", "--play", script], text=True,
                              capture_output=True, env=os.environ | settings)
        is_told = pathlib.Path(name).name in done.stderr
        if done.returncode not in (0, 2) or not is_told:
            return f"{name} {'is missing' if damage is None else 'is damaged'}: code {done.returncode}\n{done.stderr}"


with ThreadPoolExecutor(4) as pool:
    cases = [(name, damage) for name in [*content, *others] for damage in (None, "[")]
    faults = [found for found in pool.map(lambda case: fault(*case), cases) if found]
print("\n".join(faults))
sys.exit(bool(faults))
