"""Writes a binary glTF file (.glb)."""
import json
import struct

FLOAT, BYTE, SHORT = 5126, 5121, 5123


class File:
    def __init__(self):
        self.json = {"asset": {"version": "2.0", "generator": "content/sources/models"}, "scene": 0, "scenes": [{"nodes": []}],
                     "nodes": [], "meshes": [], "materials": [], "skins": [], "animations": [], "accessors": [], "bufferViews": [], "buffers": [{}]}
        self.bytes = bytearray()

    def add(self, rows, kind, component, normalized=False, target=None):
        """Stores numbers in the file's buffer and returns the index of their accessor."""
        width = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}[kind]
        code = {FLOAT: "f", BYTE: "B", SHORT: "H"}[component]
        flat = [value for row in rows for value in (row if width > 1 else (row,))]
        while len(self.bytes) % 4:
            self.bytes.append(0)
        start = len(self.bytes)
        self.bytes += struct.pack(f"<{len(flat)}{code}", *flat)
        view = {"buffer": 0, "byteOffset": start, "byteLength": len(self.bytes) - start}
        if target:
            view["target"] = target
        self.json["bufferViews"].append(view)
        accessor = {"bufferView": len(self.json["bufferViews"]) - 1, "componentType": component, "count": len(rows), "type": kind}
        if normalized:
            accessor["normalized"] = True
        if component == FLOAT and kind in ("VEC3", "SCALAR"):
            columns = list(zip(*rows)) if width > 1 else [rows]
            single = [struct.unpack("<f", struct.pack("<f", f(c)))[0] for c in columns for f in (min, max)]
            accessor["min"], accessor["max"] = single[::2], single[1::2]
        self.json["accessors"].append(accessor)
        return len(self.json["accessors"]) - 1

    def add_node(self, **node):
        self.json["nodes"].append(node)
        return len(self.json["nodes"]) - 1

    def write(self, path):
        for empty in [key for key, value in self.json.items() if value == []]:
            del self.json[empty]
        while len(self.bytes) % 4:
            self.bytes.append(0)
        self.json["buffers"] = [{"byteLength": len(self.bytes)}]
        text = json.dumps(self.json, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as out:
            out.write(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(self.bytes)))
            out.write(struct.pack("<I4s", len(text), b"JSON") + text)
            out.write(struct.pack("<I4s", len(self.bytes), b"BIN\0") + self.bytes)
