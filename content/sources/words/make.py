"""Makes the word lists: words.txt has the words that players can lay, blacklist.txt the offensive ones, which are refused.

The words come from Debian's package scowl: American and British spellings and their usual variants, without names, abbreviations
and contractions. Accents are removed ("café" becomes "cafe"). scowl's lists have sizes; long words are taken up to size 80
("nutsier"), words of up to four letters only up to 70. The 2,100 short ones of size 80 ("urd", "dzo") would make it too easy to fit
a word anywhere. everyday-words.txt has everyday words that scowl lacks. The lists variant_2 and variant_3 aren't used, because
they contain misspellings.

Also makes prefixes.txt and suffixes.txt from affixes.txt; creatures.txt, with the names of characters and fairy-tale creatures that
dictionaries lack; and known-words.txt, the words that simulated players know.
"""
import glob
import os
import re
import sys
import unicodedata
import xml.etree.ElementTree as xml

import sheet

HERE = os.path.dirname(os.path.abspath(__file__))
LISTS = "/usr/share/dict/scowl"
SPELLINGS = ("english", "american", "british", "british_z", "variant_1", "british_variant_1")
OUT = os.path.join(sheet.BUILTIN, "words")
SIMULATION = os.path.join(HERE, "../../../benchmarks/Battles/Simulation")


def read_words(file):
    with open(os.path.join(HERE, file), encoding="utf-8") as f:
        return [w for line in f if not line.startswith("#") for w in line.split()]


def without_accents(text):
    return "".join(character for character in unicodedata.normalize("NFD", text) if not unicodedata.combining(character))


def scowl(max_size):
    words = set()
    for kind in SPELLINGS:
        for path in glob.glob(f"{LISTS}/{kind}-words.*"):
            size = int(path.rsplit(".", 1)[1])
            if size <= max_size:
                with open(path, encoding="utf-8") as f:
                    words.update(w for w in without_accents(f.read()).split() if re.fullmatch("[a-z]{2,15}" if size <= 70 else "[a-z]{5,15}", w))
    return words


def write(file, words, folder=OUT):
    os.makedirs(folder, exist_ok=True)
    with open(os.path.join(folder, file), "w", encoding="ascii", newline="\n") as f:
        f.write("\n".join(sorted(words)) + "\n")
    print(f"{file}  {len(words)} words")


def affixes(kind):
    with open(os.path.join(HERE, "affixes.txt"), encoding="utf-8") as f:
        return {affix for line in f if line.startswith(kind + ":") for affix in line.split()[1:]}


def character_names():
    table = xml.parse(os.path.join(sheet.BUILTIN, "gamedata/CharacterStats.asset.xml"))
    return {word.lower() for row in table.iter("Item") for word in re.findall("[A-Za-z]{3,}", row.get("_Name"))}


words = scowl(80)
if not words:
    sys.exit(f"no word lists in {LISTS}: apt-get install scowl")
refused, all_text = set(), "\n".join(words)
for pattern in read_words("offensive.txt"):
    if "*" not in pattern:
        refused.add(pattern)
    else:
        refused.update(re.findall(f"(?m)^{pattern.replace('*', '[a-z]*')}$", all_text))
everyday = set(read_words("everyday-words.txt"))
words = {w for w in words if len(w) > 2} | set(read_words("two-letters.txt")) | everyday
words -= refused | set(read_words("not-words.txt"))
write("words.txt", words)
write("known-words.txt", words & (scowl(70) | everyday), SIMULATION)
write("blacklist.txt", refused)
write("creatures.txt", (character_names() | set(read_words("creatures.txt"))) - words - refused)
for kind in ("prefixes", "suffixes"):
    write(f"{kind}.txt", affixes(kind) - refused)
