/*
 * Translates a parsed rig into a tree of Object nodes that hold component nodes. Translate makes
 * the root from the rig's width and height, then takes one of two ways: CreatePart, which calls
 * itself for nested parts, or CreateLayer, which looks up each sprite in the index because a
 * layer's rectangle depends on the sprite's size. The new nodes take over the document and line of
 * the rig node they come from, so that errors raised on them can point into the rig.
 */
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
        ContentNode root = CreateNode(rig, "Object", ("rect", $"{width}x{height}, pivot 0.5 0"));
        // A single direct child with a depth makes the whole rig a landscape; each direct child
        // then goes through CreateLayer, which requires a depth of it.
        if (rig.Children.Exists(static part => part["depth"] is not null))
        {
            rig.Children.ForEach(part => root.Children.Add(CreateLayer(part, index)));
            return root;
        }
        root.Children.Add(CreateNode(rig, nameof(RigGraphic), (nameof(RigGraphic.FigureSize), $"{width} {height}")));
        rig.Children.ForEach(part => root.Children.Add(CreatePart(part)));
        return root;
    }

    private static ContentNode CreatePart(ContentNode part)
    {
        ContentNode newNode = CreateNode(part, "Object", ("name", part.Require("name")), ("position", $"{part.Require("x")} {part.Require("y")}"));
        // Only the exact text "true" hides a part. Its object becomes inactive, but RigGraphic
        // also collects inactive parts, so it can be shown later.
        if (part["hidden"] == "true")
        {
            AddAttribute(newNode, "active", "false");
        }
        ContentNode partNode = CreateNode(
            part, nameof(RigPart), (nameof(RigPart.Sprite), part.Require("sprite")), (nameof(RigPart.Order), part.Require("order")));
        if (part["layer"] is { } layer)
        {
            AddAttribute(partNode, nameof(RigPart.Layer), layer);
        }
        newNode.Children.Add(partNode);
        // Nested parts stay nested because RigPart multiplies its own pose by that of its parent.
        part.Children.ForEach(child => newNode.Children.Add(CreatePart(child)));
        return newNode;
    }

    private static ContentNode CreateLayer(ContentNode part, AssetIndex index)
    {
        string sprite = part.Require("sprite");
        SheetSprite sheetSprite = index.Find(sprite, AssetKind.Sprite)?.SheetSprite ?? throw part.Error($"There is no sprite \"{sprite}\" beside this rig.");
        // The sheet gives the area in pixels: 200 x 100 at a density of 2 becomes 100 x 50 here.
        Vector2 size = sheetSprite.Area.Size / sheetSprite.Density;
        // The part's y is the height of the sprite's pivot, while the rectangle needs its lower
        // edge: with y 30, height 50 and pivot 0.5, bottom is 30 - 25 = 5. The invariant culture
        // keeps the decimal point on systems that write a comma.
        string rect = string.Create(
            CultureInfo.InvariantCulture, $"{size.X}x{size.Y}, x {part.Require("x")}, bottom {ReadNumber(part, "y") - (size.Y * sheetSprite.Pivot.Y)}");
        ContentNode newNode = CreateNode(part, "Object", ("name", part.Require("name")), ("rect", rect));
        newNode.Children.Add(CreateNode(part, "ImageElement", ("Sprite", sprite)));
        newNode.Children.Add(CreateNode(part, nameof(DepthLayer), (nameof(DepthLayer.Depth), part.Require("depth"))));
        return newNode;
    }

    private static float ReadNumber(ContentNode node, string attribute) =>
        ValueParser.TryParseNumber(node.Require(attribute), out float number) ? number : throw node.Error($"{attribute} is a number.");

    private static ContentNode CreateNode(ContentNode source, string name, params ReadOnlySpan<(string Name, string Value)> attributes)
    {
        var newNode = new ContentNode(source.Document, name, source.Line);
        foreach ((string attribute, string value) in attributes)
        {
            AddAttribute(newNode, attribute, value);
        }
        return newNode;
    }

    private static void AddAttribute(ContentNode node, string name, string value) => node.Attributes.Add(new ContentAttribute(name, value, node.Line));
}
