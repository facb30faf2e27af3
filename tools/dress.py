#!/usr/bin/env python3
"""Dresses the fair for its seasons: takes its pictures, gives leaves and cloth other colours, and puts things of the season into them.
The new pictures of a theme lie in content/Pictures/ResourceTheme/{theme}, under the path of the picture that they replace. Run this again when one of
the replaced pictures changes. The meadow behind the levels, InGameBg/1/1, is not made here: it is drawn for each season.
"""
import colorsys, pathlib, re, sys

if "--help" in sys.argv: sys.exit(print(__doc__))

PICTURES = pathlib.Path(__file__).parent.parent / "content/Pictures"
LAYERS = ["2_far", "3_island", "4_stalls", "5_front"]    # the sky changes with the time of day, not with the season
WINGS = ["2_far_left", "2_far_right", "2_far_beyond_left", "2_far_beyond_right", "5_front_left", "5_front_right"]


def tones(*colours):
    """returns a function from lightness to colour; `colours`: "lightness:RRGGBB", from dark to light"""
    stops = [(float(at), [int(colour[i:i + 2], 16) for i in (0, 2, 4)]) for at, colour in (text.split(":") for text in colours)]

    def at(lightness):
        for (a, first), (b, last) in zip(stops, stops[1:]):
            if lightness <= b: return [round(x + (y - x) * min(1, max(0, (lightness - a) / (b - a)))) for x, y in zip(first, last)]
        return stops[-1][1]
    return at


LEAVES, RED = (55, 178, .07), (325, 370, .35)      # range of hues in degrees, and the least saturation
FAR_LEAVES = "5C7A7B", "617B81", "4F5B72", "555F78"    # shade and outline of trees far away, which the mist makes blue

# themes: light in which the fair is painted (light), colours for leaves and grass (leaves) and for the red stripes (cloth),
# and things at the fair: picture, middle of its lower edge, width.
# Don't use things that players can win as a decoration.
THEMES = {
    2: dict(light="morning", cloth=tones(".2:7A1E55", ".5:E0559A", ".7:FF8FC4", ".95:FFE0EF"),
            things=[("merge/garden_8", 284, 1264, 140), ("merge/garden_7", 796, 1264, 130), ("merge/garden_5", 182, 1478, 124), ("merge/garden_4", 894, 1474, 110)]),
    3: dict(light="morning", cloth=tones(".2:0E4F5C", ".45:12A0A8", ".65:35DCCF", ".95:E0FFFB"),
            things=[("merge/garden_6", 288, 1264, 120), ("merge/garden_6", 796, 1264, 120), ("merge/fruits_7", 188, 1486, 124)]),
    4: dict(light="dusk", leaves=tones(".05:3E1A20", ".25:7E3320", ".45:D2641F", ".62:F59A2E", ".8:FFCF5E", ".97:FFF2B8"), cloth=tones(".2:7A2E08", ".5:D9560C", ".68:FF9626", ".95:FFEBB8"),
            things=[("merge/lanterns_4", 288, 1264, 110), ("merge/woodland_4", 796, 1264, 120), ("pieces/orange", 184, 1484, 124), ("pieces/orange", 890, 1476, 96)]),
    5: dict(light="dusk", leaves=tones(".05:2A2C60", ".2:5F6CB4", ".34:A9B8EC", ".5:D3DEFC", ".7:EEF3FF", ".95:FFFFFF"),
            things=[("merge/snow_4", 288, 1264, 150), ("merge/snow_8", 796, 1264, 120), ("rewards/gift_gold_closed", 184, 1484, 116), ("rewards/gift_silver_closed", 890, 1478, 96)]),
}


def recoloured(svg, hues, tones):
    """replaces every colour within the range of hues by the tone of the same lightness"""
    low, high, least = hues

    def change(match):
        hue, lightness, colour = colorsys.rgb_to_hls(*(int(match[1][i:i + 2], 16) / 255 for i in (0, 2, 4)))
        hue *= 360
        is_far_leaf = hues is LEAVES and match[1] in FAR_LEAVES
        if not is_far_leaf and (colour * (1 - abs(2 * lightness - 1)) < least or not (low <= hue <= high or low <= hue + 360 <= high)): return match[0]
        return "#" + "".join(f"{part:02X}" for part in tones(lightness))
    return re.sub(r"#([0-9A-Fa-f]{6})\b", change, svg)


def read(path): return (PICTURES / f"{path}.svg").read_text()


def undressed(theme, layer):
    """returns a layer of the fair without decorations. The layers of the morning lie in the folder `morning` beside this tool"""
    return read(f"lobby/fair_dusk_{layer}") if THEMES[theme]["light"] == "dusk" else (pathlib.Path(__file__).parent / f"morning/{layer}.svg").read_text()


def part(svg, x, y, width, number):
    """returns a picture as a part of another picture. `number` keeps the IDs of both apart"""
    box = re.search(r'viewBox="([^"]+)"', svg)[1]
    body = svg[svg.index(">", svg.index("<svg")) + 1:svg.rindex("</svg>")]
    body = re.sub(r'(\bid="|url\(#|href="#)', rf"\g<1>t{number}_", body)
    height = width * float(box.split()[3]) / float(box.split()[2])
    return f'<svg x="{x - width / 2:g}" y="{y - height:g}" width="{width}" height="{height:g}" viewBox="{box}">{body}</svg>'


def fair(theme, layer, lowest=1920):
    """draws a layer of the fair, without things whose lower edge lies below `lowest`"""
    season = THEMES[theme]
    svg = undressed(theme, layer)
    if "leaves" in season: svg = recoloured(svg, LEAVES, season["leaves"])
    if layer == "4_stalls":
        if "cloth" in season: svg = recoloured(svg, RED, season["cloth"])
        svg = svg.replace("</svg>", "".join(part(read(path), x, y, width, number) for number, (path, x, y, width) in enumerate(season["things"]) if y <= lowest) + "</svg>")
    return svg


SNOW = ('<path d="M0 88C12 82 30 104 45 104C62 104 78 82 90 88C102 82 120 104 135 104C152 104 168 82 180 88V122C172 112 166 128 158 130C150 132 150 120 143 124C138 136 132 138 126 130C118 122 112 132 104 126C98 120 94 110 90 122'
        'C82 112 76 128 68 130C60 132 60 120 53 124C48 136 42 138 36 130C28 122 22 132 14 126C8 120 4 110 0 122Z" fill="#F4F7FF" stroke="#8E9BD6" stroke-width="4" stroke-linejoin="round"/>')


def awning(theme):
    season = THEMES[theme]
    svg = read("ui/awning")
    if "cloth" in season: svg = recoloured(svg, RED, season["cloth"])
    return svg.replace("</svg>", (SNOW if theme == 5 else "") + "</svg>")


# The pictures below are unwrapped by players. tools/scenes.py paints the others.

# pictures that show the fair: a theme, and figures on the lawn: picture, middle of its lower edge, width
VISITORS = {
    "spring_picture": (2, [("pony_cloud", 330, 1400, 300), ("host_happy", 560, 1462, 300), ("woodland_6", 790, 1440, 190)]),
}


# pictures that show an island: the sky, the lawn, and things on it, from back to front
ISLANDS = {
    "spring_rainbow": [
        ("background_rainbow", 450, 1560, 900), ("lawn_rainbow", 450, 1990, 1500), ("rainbow_wheel", 450, 530, 480),
        ("weather_house", 165, 600, 330), ("rainbow_slide", 735, 610, 330), ("cloud_swing", 155, 860, 290), ("weather_9", 750, 850, 290),
        ("host_cheering", 450, 905, 320), ("weather_8", 610, 895, 180)],
    "summer_canopy": [
        ("background_canopy", 450, 1600, 900), ("lawn_canopy", 450, 1990, 1500), ("liana_swing", 480, 420, 260),
        ("carousel_tree", 230, 560, 440), ("toucan_post", 725, 550, 350), ("fruit_bar", 180, 850, 360), ("fruits_9", 745, 800, 270),
        ("host_cheering", 470, 905, 320), ("feathers_8", 815, 895, 160), ("fruit_basket_3", 660, 895, 190)],
    "summer_grotto": [
        ("background_grotto", 450, 1600, 900), ("lawn_grotto", 450, 1990, 1500), ("bat_hotel", 130, 500, 280), ("drip_organ", 755, 510, 290),
        ("dragon_hall", 440, 580, 480), ("mine_railway", 165, 820, 330), ("gems_9", 400, 890, 270), ("cave_3", 540, 895, 110),
        ("host_dazzled", 690, 765, 330), ("mine_cart_3", 710, 900, 300)],
    "late_summer_balloons": [
        ("background_dunes", 450, 1000, 900), ("lawn_dunes", 450, 1990, 1500), ("breeze_8", 120, 190, 180), ("breeze_7", 810, 270, 140),
        ("sundial", 420, 520, 230), ("balloon_port", 205, 570, 400), ("tea_tent", 760, 600, 300), ("lobby/balloon", 530, 715, 360),
        ("oasis_9", 710, 880, 330), ("oasis_7", 130, 800, 210), ("oasis_6", 200, 890, 140), ("host_hello", 430, 905, 310)],
    "autumn_railway": [
        ("background_junction", 450, 760, 1080), ("lawn_junction", 450, 1990, 1500), ("kites_5", 470, 200, 150), ("kites_7", 90, 170, 120),
        ("water_tower", 465, 460, 250), ("engine_house", 195, 530, 390), ("station_hall", 705, 550, 420), ("travel_9", 500, 685, 180),
        ("host_hello", 205, 780, 230), ("events/carnival_engine", 445, 905, 860)],
    "autumn_fen": [
        ("background_fen", 450, 1500, 900), ("lawn_fen", 450, 1990, 1500), ("firefly_dance", 520, 470, 250), ("willow_palace", 250, 560, 460),
        ("stilt_house", 730, 550, 340), ("frog_choir", 520, 860, 390), ("pond_9", 780, 880, 240), ("host_explaining", 190, 905, 340)],
    "winter_fireworks": [
        ("background_peak", 450, 1500, 900), ("effects/firework", 160, 240, 280), ("effects/firework", 740, 260, 320),
        ("effects/firework", 450, 190, 200), ("lawn_peak", 450, 1990, 1500), ("cuckoo_tower", 450, 550, 360), ("star_fir", 165, 570, 350),
        ("lantern_gate", 735, 570, 340), ("cocoa_hut", 160, 850, 320), ("snow_3", 360, 570, 90), ("snow_4", 740, 810, 240),
        ("cocoa_9", 640, 895, 180), ("cocoa_4", 800, 895, 130), ("host_cheering", 430, 905, 330)],
    "winter_springs": [
        ("background_springs", 450, 1250, 900), ("geyser_organ", 460, 400, 220), ("volcano_baths", 225, 540, 420), ("sauna_hut", 700, 530, 400),
        ("mud_bath", 150, 830, 320), ("bath_9", 760, 830, 280), ("host_happy", 430, 760, 330), ("bath_tub_3", 440, 905, 310),
        ("bath_4", 640, 890, 110)],
}


# folders in which the pictures named above may lie
FOLDERS = "", "merge/landmarks/", "merge/scenes/", "merge/", "guide/", "events/"


def find(name):
    """returns the path of a picture; for a landmark, the picture of the finished building"""
    return next(path for folder in FOLDERS for path in (f"{folder}{name}", f"{folder}{name}_done") if (PICTURES / f"{path}.svg").exists())


def drawn(things): return [(read(find(name)), x, y, width) for name, x, y, width in things]


def picture(parts, view="0 0 900 900"):
    body = "".join(part(*each, number) for number, each in enumerate(parts))
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 900 900"><svg width="900" height="900" viewBox="{view}">{body}</svg></svg>'


def fair_picture(theme, visitors):
    """draws the fair by day, with the wheel behind the tent and figures in place of the front layer"""
    parts = [(layer, 540, 1920, 1260) for layer in (read("lobby/fair_day_1_sky"), *(fair(theme, layer, 1300) for layer in LAYERS[:3]))]
    parts.insert(3, (undressed(theme, "wheel"), 540, 1004, 560))
    return picture(parts + drawn(visitors), "90 560 900 900")


# picture of the thing that each icon shows
ICONS = {
    "spring_picture": "merge/garden_4", "summer_picture": "merge/garden_6", "late_summer_picture": "merge/lanterns_5", "autumn_picture": "pieces/orange", "winter_picture": "merge/snow_4",
    "spring_blossoms": "merge/blossom_7", "summer_beach": "merge/sea_3", "summer_stars": "pieces/yellow",
    "spring_storybook": "merge/tales_6", "spring_rainbow": "merge/weather_9", "spring_honey": "merge/honey_7", "summer_canopy": "merge/fruits_7",
    "summer_grotto": "merge/gems_8", "late_summer_balloons": "merge/lanterns_8", "autumn_railway": "merge/travel_8", "autumn_fen": "merge/music_4",
    "winter_toys": "merge/toys_7", "winter_fireworks": "merge/lanterns_9", "winter_sleigh": "merge/snow_5", "winter_springs": "merge/bath_6",
}


def icon(folder):
    """draws the icon of a picture: the frame of all these icons, with the thing in place of the price tag"""
    frame = read("icons/season_picture")
    frame = frame[:frame.rindex('<g filter="url(#ground)"')]
    theme = {"autumn_picture": 4, "winter_picture": 5}.get(folder)
    if theme: frame = recoloured(frame, LEAVES, THEMES[theme]["leaves"])
    return frame + part(read(ICONS[folder]), 64, 106, 86, 1) + "</g></svg>"


def island_snow(end):
    """draws snow for the edges of all islands, whose lawns have the same shape. `end`: _left, _right, or empty for the middle"""
    svg = read(f"merge/scenes/lawn_peak{end}")
    edge, top = ("10", "24") if end == "" else ("8", "21")
    paths = {number: path for number, path in re.findall(r'<path id="p(\d+)" d="([^"]+)"', svg)}
    hem = re.findall(r'#p(\d+)"', re.search(r'<g fill="#\w+" stroke="#\w+" stroke-width="8".*', svg)[0])
    view = re.search(r'viewBox="[^"]+"', svg)[0]
    flakes = "".join(f'<path d="{paths[number]}"/>' for number in hem)
    # Trees stand along the upper edge of both ends: the snow fades out there.
    across = {"": "", "_left": 'x1="1" x2="0.85"', "_right": 'x1="0" x2="0.15"'}[end]
    bare = f'<rect width="620" height="1290" fill="url(#down)"/><rect width="620" height="1290" fill="url(#across)"/>' if end else '<rect width="1080" height="1290" fill="#fff"/>'
    fades = "".join(f'<linearGradient id="{name}" {line}><stop offset="{first}" stop-color="#fff" stop-opacity="{of}"/><stop offset="{last}" stop-color="#fff" stop-opacity="{to}"/></linearGradient>'
                    for name, line, first, of, last, to in (("down", 'x1="0" y1="0" x2="0" y2="1"', .44, 0, .54, 1), ("across", across, 0, 1, 1, 0))) if end else ""
    return (f'<svg xmlns="http://www.w3.org/2000/svg" {view}><defs><path id="top" d="{paths[top]}"/><clipPath id="lawn"><use href="#top"/></clipPath>'
            '<filter id="soft" filterUnits="userSpaceOnUse" x="-60" y="-60" width="1200" height="1410"><feGaussianBlur stdDeviation="14"/></filter>'
            '<mask id="rim" maskUnits="userSpaceOnUse" x="-80" y="-20" width="1240" height="1330"><rect x="-80" y="-20" width="1240" height="1330" fill="#fff"/><use href="#top" fill="#000"/></mask>'
            f'{fades}<mask id="bare" maskUnits="userSpaceOnUse" x="0" y="0" width="1080" height="1290">{bare}</mask></defs><g mask="url(#bare)">'
            f'<g clip-path="url(#lawn)" fill="none"><use href="#top" stroke="#F4F7FF" stroke-opacity="0.7" stroke-width="90" filter="url(#soft)"/><use href="#top" stroke="#F4F7FF" stroke-width="26"/></g>'
            f'<g mask="url(#rim)"><g fill="#B9C6F0">{flakes}</g><g fill="#F4F7FF" transform="translate(0 -9)">{flakes}</g></g></g></svg>')


def write(theme, path, svg):
    file = PICTURES / f"ResourceTheme/{theme}/{path}.svg"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(svg)


if __name__ == "__main__":
    for theme in THEMES:
        for layer in LAYERS + WINGS + ["islet"]: write(theme, f"lobby/fair_dusk_{layer}", fair(theme, layer))
        write(theme, "ui/awning", awning(theme))
    for end in "", "_left", "_right": (PICTURES / f"merge/scenes/snow{end}.svg").write_text(island_snow(end))
    pictures = {folder: fair_picture(*each) for folder, each in VISITORS.items()} | {folder: picture(drawn(things)) for folder, things in ISLANDS.items()}
    for folder, svg in pictures.items():
        (PICTURES / f"events/{folder}").mkdir(exist_ok=True)
        (PICTURES / f"events/{folder}/picture.svg").write_text(svg)
    for folder in ICONS: (PICTURES / f"events/{folder}/icon.svg").write_text(icon(folder))
