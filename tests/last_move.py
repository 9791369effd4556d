"""Who closes the program right after his last move keeps the score that the summary would have shown.

The won matches of the play scripts, cut off behind their last move:  last_move.py PROGRAM FOLDER_OF_SCRIPTS"""
import json
import re
import subprocess
import sys
import tempfile
from pathlib import Path

WON = ["backgammon-won", "bubble-won", "mergegame-match", "pawnik-match", "pipe-match", "rookdash-match"]


def scores_sent(program, lines):
    with tempfile.TemporaryDirectory() as folder:
        cut = Path(folder, "cut.play")
        cut.write_text("\n".join(lines) + "\n")
        title = re.search(r"--title (\w+)", lines[0])[1]
        subprocess.run([program, "--title", title, "--headless", "--data", folder, "--play", cut],
                       check=True, capture_output=True)
        sent = Path(folder, "scores.jsonl")
        calls = map(json.loads, sent.open()) if sent.exists() else []
        return [call["score"] for call in calls if call["call"] == "score"]


def main(program, folder):
    failures = []
    for name in WON:
        lines = Path(folder, name + ".play").read_text().splitlines()
        end = lines.index('tap "Submit score"')
        last = max(i for i in range(end) if re.match("tap|drag", lines[i]))
        shown = [int(re.search('"score":([0-9]+)', line)[1]) for line in lines if line.startswith("sent once scores")]
        sent = scores_sent(program, lines[:last + 1])
        if sent != shown:
            failures.append(f"{name}: {sent} instead of {shown}")
    sys.exit("\n".join(failures) or None)


main(*sys.argv[1:])
