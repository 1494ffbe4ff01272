#!/usr/bin/env python3
"""Gives every qsTr("…") of the templates a row in the text table, keyed by its wording.

Rows that are there stay as they are, so a wording may be corrected by hand. Needs uconv (icu-devtools).
"""
import json
import pathlib
import re
import subprocess

HERE = pathlib.Path(__file__).resolve().parent
TABLE = HERE / 'Config/LanguageData.json'

rows = json.loads(TABLE.read_text())
known = {row['ChineseSimplified']: row['ChineseTraditional'] for row in rows.values()}
labels = sorted({json.loads(label) for template in (HERE.parent / 'src').rglob('*.qml')
                 for label in re.findall(r'qsTr\(("(?:[^"\\]|\\.)*")\)', template.read_text())} - rows.keys())
converted = subprocess.run(['uconv', '-f', 'utf-8', '-t', 'utf-8', '-x', 'Hans-Hant'], check=True, text=True,
                           input=json.dumps(labels, ensure_ascii=False), capture_output=True).stdout
for label, traditional in zip(labels, json.loads(converted)):
    traditional = known.get(label, traditional)
    if traditional != label:
        rows[label] = {'Key': label, 'ChineseSimplified': label, 'ChineseTraditional': traditional}
lines = (json.dumps({key: row}, ensure_ascii=False)[1:-1] for key, row in rows.items())
TABLE.write_text('{\n  ' + ',\n  '.join(lines) + '\n}\n')
