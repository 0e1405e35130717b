"""The design tables, for scripts: columns as game/config/tables declares them, rows as content/tables has them."""
import csv, pathlib, re

ROOT = pathlib.Path(__file__).resolve().parent.parent


def read():
    """Yields each table's name, its columns as (name, type, keys), where keys are "KEY_OF(Table)", "REWARD_OF(Column)",
    "ITEM_OF(Column)" or "", and its rows as lists of cells."""
    for header in sorted((ROOT / 'game/config/tables').glob('*.h')):
        text = re.sub(r'//.*', '', header.read_text())
        for table, body in re.findall(r'CONFIG_TABLE\((\w+), \{(.*?)\}\)', text, re.S):
            columns = [(name, kind, keys) for keys, kind, names in
                       re.findall(r'(?:(\w+_OF\(\w+\))\s+)?([\w:<>]+)\s+([\w,\s]+);', body)
                       for name in re.split(r'[,\s]+', names.strip())]
            cells = (ROOT / f'content/tables/{table}.txt').read_text().splitlines()
            yield table, columns, [row for row in csv.reader(cells, delimiter='$') if row]
