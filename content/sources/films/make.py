"""Makes the films from landscapes, characters and music, as AVI files with JPEG frames and uncompressed sound.

    content/sources/make films
"""
import os
import subprocess
import sys
import tempfile

HERE = os.path.dirname(os.path.abspath(__file__))
SOURCES = os.path.dirname(HERE)
CONTENT = os.path.dirname(SOURCES)
sys.path[:0] = [os.path.join(SOURCES, folder) for folder in ('landscapes', 'characters', '')]
import forest  # noqa: E402
import shore  # noqa: E402
from rig import Character  # noqa: E402

WIDTH, HEIGHT, RATE = 480, 854, 12  # in pixels, and frames per second
SCALE = WIDTH / 1080
MARGIN = 120 * SCALE
SHOT, FADE = 5, 1  # in seconds


def draw(svg, box, width, path):
    document = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width:.0f}" viewBox="{box}">{svg}</svg>'
    subprocess.run(['rsvg-convert', '--unlimited', '-o', path], input=document.encode(), check=True)
    return path


def shot(folder, name, landscape, hero):
    """A shot that moves past a landscape while a character hops along. Near layers move faster than distant ones."""
    figure = Character(os.path.join(SOURCES, 'characters', 'recipes', hero + '.json'))
    pieces = [(draw(svg, '-660 0 1320 1920', 1320 * SCALE, f'{folder}/{name}{layer}.png'),
               f'{-MARGIN:.0f}+{MARGIN * .95 * min(depth, 1):.1f}*(1-2*t/{SHOT})', '0') for layer, svg, _, depth, _ in landscape]
    pieces.insert(-1, (draw(figure.picture(), '-300 -700 600 760', 460 * SCALE, f'{folder}/{name}.png'),
                       f'{WIDTH * .02:.0f}+{WIDTH * .52:.0f}*t/{SHOT}', f'{HEIGHT * .43:.0f}-46*abs(sin(t*5))'))
    inputs, chain = [], f'color=black:s={WIDTH}x{HEIGHT}:r={RATE}:d={SHOT}[v0]'
    for i, (picture, x, y) in enumerate(pieces):
        inputs += ['-loop', '1', '-t', str(SHOT), '-framerate', str(RATE), '-i', picture]
        chain += f";[v{i}][{i}]overlay=x='{x}':y='{y}':shortest=1[v{i + 1}]"
    result = f'{folder}/{name}.nut'
    subprocess.run(['ffmpeg', '-v', 'error', '-y', *inputs, '-filter_complex', chain, '-map', f'[v{len(pieces)}]', '-c:v', 'ffv1', result], check=True)
    return result


with tempfile.TemporaryDirectory() as folder:
    first = shot(folder, 'Forest', forest.clearing(), 'EmberFox')
    second = shot(folder, 'Shore', shore.bay(), 'BrookOtter')
    length = 2 * SHOT - FADE
    movies = os.path.join(CONTENT, 'files', 'movies')
    os.makedirs(movies, exist_ok=True)
    subprocess.run([
        'ffmpeg', '-v', 'error', '-y', '-i', first, '-i', second, '-i', os.path.join(CONTENT, 'builtin', 'sounds', 'MusHub.ogg'), '-filter_complex',
        f'[0][1]xfade=duration={FADE}:offset={SHOT - FADE},fade=d=0.5,fade=out:st={length - 1}:d=1[v];[2]atrim=0:{length},afade=out:st={length - 1.5}:d=1.5[a]',
        '-map', '[v]', '-map', '[a]', '-c:v', 'mjpeg', '-q:v', '8', '-huffman', 'optimal', '-pix_fmt', 'yuvj420p', '-c:a', 'pcm_s16le', '-ac', '1', '-ar', '22050',
        '-fflags', '+bitexact', '-flags:v', '+bitexact', '-flags:a', '+bitexact', os.path.join(movies, 'ForestToShore.avi')], check=True)
