using System.Globalization;

namespace Engine;

/// <summary>
/// Converts a rig, as the drawing tools write it, to an equivalent template: for a figure, a RigGraphic with its parts; for a
/// landscape, whose parts have depths, an element for each layer.
/// </summary>
internal static class RigTranslator
{
    public static ContentNode Translate(ContentNode rig, AssetIndex index)
    {
        string width = rig.Require("width");
        string height = rig.Require("height");
        ContentNode root = New(rig, "Object", ("rect", $"{width}x{height}, pivot 0.5 0"));
        if (rig.Children.Exists(static part => part["depth"] is not null))
        {
            rig.Children.ForEach(part => root.Children.Add(CreateLayer(part, index)));
            return root;
        }
        root.Children.Add(New(rig, nameof(RigGraphic), (nameof(RigGraphic.FigureSize), $"{width} {height}")));
        rig.Children.ForEach(part => root.Children.Add(Part(part)));
        return root;
    }

    private static ContentNode Part(ContentNode part)
    {
        ContentNode made = New(part, "Object", ("name", part.Require("name")), ("position", $"{part.Require("x")} {part.Require("y")}"));
        if (part["hidden"] == "true")
        {
            Add(made, "active", "false");
        }
        ContentNode partNode = New(part, nameof(RigPart), (nameof(RigPart.Sprite), part.Require("sprite")), (nameof(RigPart.Order), part.Require("order")));
        if (part["layer"] is { } layer)
        {
            Add(partNode, nameof(RigPart.Layer), layer);
        }
        made.Children.Add(partNode);
        part.Children.ForEach(child => made.Children.Add(Part(child)));
        return made;
    }

    private static ContentNode CreateLayer(ContentNode part, AssetIndex index)
    {
        string sprite = part.Require("sprite");
        SheetSprite sheetSprite = index.Find(sprite, AssetKind.Sprite)?.SheetSprite ?? throw part.Error($"There is no sprite \"{sprite}\" beside this rig.");
        Vector2 size = sheetSprite.Area.Size / sheetSprite.Density;
        string rect = string.Create(CultureInfo.InvariantCulture, $"{size.X}x{size.Y}, x {part.Require("x")}, bottom {Number(part, "y") - (size.Y * sheetSprite.Pivot.Y)}");
        ContentNode made = New(part, "Object", ("name", part.Require("name")), ("rect", rect));
        made.Children.Add(New(part, "ImageElement", ("Sprite", sprite)));
        made.Children.Add(New(part, nameof(DepthLayer), (nameof(DepthLayer.Depth), part.Require("depth"))));
        return made;
    }

    private static float Number(ContentNode node, string attribute) =>
        ValueParser.TryParseNumber(node.Require(attribute), out float number) ? number : throw node.Error($"{attribute} is a number.");

    private static ContentNode New(ContentNode source, string name, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        var made = new ContentNode(source.Document, name, source.Line);
        foreach ((string attribute, string value) in attributes)
        {
            Add(made, attribute, value);
        }
        return made;
    }

    private static void Add(ContentNode node, string name, string value) => node.Attributes.Add(new ContentAttribute(name, value, node.Line));
}
