"""The game's texts in the language of a window."""
from pathlib import Path

ENGLISH = 'English'
ARABIC = 'العربية'
WORD_LISTS = Path(__file__).resolve().parents[2] / 'src' / 'Game'


def words_in(language):
    """Says an English text as the game does in that language. Without values, its gaps such as {0} stay open."""
    lines = [] if language == ENGLISH else [
        line for path in WORD_LISTS.rglob('Arabic.tsv') for line in path.read_text(encoding='utf-8').splitlines()]
    rows = [line.split('\t', 1) for line in lines if '\t' in line]
    translations = {english.lower(): translated for english, translated in rows}

    def say(english, *values):
        text = translations.get(english.lower(), english)
        return text.format(*values) if values else text

    return say
