"""Contact sheets: every picture beside others of its kind, people and mounts put together as the game shows them."""
import json
import os

from PIL import Image

from pixels import PALETTE, Sprite

SCALE, GAP = 3, 4
DATA = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), "assets", "data")
MOUNT_PARTS = ("leg_far", "body", "leg_near")


def write_sheets(frames, folder):
    frames = {frame.name: frame for frame in frames}
    sheets = {"people": people(frames), "mounts": mounts(frames), "riders": riders(frames)}
    for name, frame in frames.items():
        words = name.split("/")
        if words[0] in ("figure", "ItemTexture", "mount"):
            continue
        if words[0] == "monster":
            row(sheets.setdefault("monsters", {}), words[1], frame)
        else:
            group = "icons" if words[0].endswith("Icons") else words[0]
            row(sheets.setdefault(group, {}), "/".join(words[:-1]), frame)
    os.makedirs(folder, exist_ok=True)
    for name, rows in sheets.items():
        write_sheet(list(rows.values()), os.path.join(folder, name + ".png"))
    print(f"contact sheets of {', '.join(sorted(sheets))} are in {folder}")


def row(rows, name, frame):
    rows.setdefault(name, []).append(frame.sprite)


def write_sheet(rows, path, widest=900):
    """A row for each thing, broken where it gets too long."""
    rows = [[trimmed(sprite) for sprite in sprites] for sprites in rows]
    lines = []
    for sprites in rows:
        lines.append([])
        for sprite in sprites:
            if sum(s.width + GAP for s in lines[-1]) + sprite.width > widest and lines[-1]:
                lines.append([])
            lines[-1].append(sprite)
    width = max(sum(s.width + GAP for s in line) for line in lines) + GAP
    height = sum(max(s.height for s in line) + GAP for line in lines) + GAP
    sheet = Image.new("RGB", (width, height), PALETTE["colours"]["grass3"])
    y = GAP
    for line in lines:
        x, ground = GAP, y + max(s.height for s in line)
        for sprite in line:
            picture = sprite.image()
            sheet.paste(picture, (x, ground - sprite.height), picture)
            x += sprite.width + GAP
        y = ground + GAP
    sheet.resize((width * SCALE, height * SCALE), 0).save(path)


def trimmed(sprite):
    """Without the empty columns, and without the empty rows above; what floats keeps its height over the ground."""
    solid = sprite.pixels >= 0
    if not solid.any():
        return Sprite(1, 1)
    columns, top = solid.any(0).nonzero()[0], solid.any(1).nonzero()[0][0]
    out = Sprite(int(columns[-1] - columns[0] + 1), int(sprite.height - top))
    return out.paste(sprite, -columns[0], -top)


# ---- put together

class Stage(Sprite):
    """Pictures with their pivots on one point, as far as they are drawn in this pose."""

    def __init__(self, foot=(80, 96), below=8):
        super().__init__(2 * foot[0], foot[1] + below)
        self.foot = foot

    def lay(self, frames, names, up=0):
        for frame in (frames[name] for name in names if name in frames):
            self.paste(frame.sprite, self.foot[0] - frame.pivot[0], self.foot[1] - up - frame.pivot[1])
        return self


def read(name):
    with open(os.path.join(DATA, name + ".json")) as file:
        return json.load(file)


def person(frames, figure, look, tier, pose):
    """The names of a figure's pictures, back to front; without a tier it wears nothing."""
    worn = {name.split("/")[3]: name.rsplit("/", 2)[0] for name in frames
            if tier is not None and name.startswith("ItemTexture/") and name.split("/")[2].endswith(f"_{tier}")}
    return [f"{worn.get(part, 'figure/' + look)}/{part}/{pose}" for part in figure["order"].get(pose, figure["parts"])]


def dressed(figure):
    """Every look as it is, then every tier of equipment on one of them."""
    looks = figure["looks"]
    return [(look, None) for look in looks] + [(look, tier) for tier, look in enumerate(looks)]


def people(frames):
    figure = read("figure")
    poses = sorted({name.split("/")[3] for name in frames if name.startswith("figure/")})
    return {who: [Stage().lay(frames, person(frames, figure, *who, pose)) for pose in poses] for who in dressed(figure)}


def mounts(frames):
    rows = {}
    for name in frames:
        if name.startswith("mount/") and "/body/" in name:
            pictures = [name.replace("/body/", f"/{part}/") for part in MOUNT_PARTS]
            rows.setdefault(name.split("/")[1], []).append(Stage().lay(frames, pictures))
    return rows


def riders(frames):
    figure, rows = read("figure"), {}
    for number, mount in enumerate(read("mounts")):
        tier = number % len(figure["looks"])
        rows[mount["sprite"]] = []
        for pose in ("idle_0", "move_0", "move_1", "move_2", "move_3"):
            stage = Stage().lay(frames, [f"mount/{mount['sprite']}/{part}/{pose}" for part in MOUNT_PARTS])
            up = mount["seat"][1] + figure["saddleRise"].get(pose, 0)
            rows[mount["sprite"]].append(stage.lay(frames, person(frames, figure, figure["looks"][tier], tier, "ride_0"), up))
    return rows
