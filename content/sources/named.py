"""A dictionary that ends the program with a helpful message when a name is unknown: which table lacks it, and similar names."""
import difflib
import sys


class Named(dict):
    def __init__(self, table, entries):
        super().__init__(entries)
        self.table = table

    def __missing__(self, name):
        similar = difflib.get_close_matches(str(name), map(str, self), 3)
        sys.exit(f'{self.table}: there is no "{name}"' + (f", but {', '.join(similar)}" if similar else ""))
