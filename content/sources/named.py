"""A dictionary that ends the program with a helpful message when a name is unknown: which table lacks it, and similar names."""
import difflib
import sys


class Named(dict):
    def __init__(self, place, entries):
        super().__init__(entries)
        self.place = place

    def __missing__(self, name):
        near = difflib.get_close_matches(str(name), map(str, self), 3)
        sys.exit(f'{self.place}: there is no "{name}"' + (f", but {', '.join(near)}" if near else ""))
