/*
 * Reads the sprites described in a sheet document and later turns each description into a Sprite.
 * Read yields names with their data without needing the texture itself; Create is called once the
 * texture is there and checks the area against its real size. ReadNumber and ReadValue convert the
 * attributes and report unreadable ones on their node.
 */
namespace Engine;

/// <summary>The data of one sprite in a sprite sheet.</summary>
internal sealed record SheetSprite(string Texture, float Density, Rect Area, Vector2 Pivot, Vector4 Border, ContentNode Node)
{
    /// <summary>
    /// As an iterator, this runs only while the result is enumerated: even a wrong root is reported
    /// then, and a faulty sprite after those before it have been returned.
    /// </summary>
    public static IEnumerable<(string Name, SheetSprite Sprite)> Read(ContentDocument sheet)
    {
        if (sheet.Root.Name != "SpriteSheet")
        {
            throw sheet.Root.Error($"A sheet begins with <SpriteSheet>, not with <{sheet.Root.Name}>.");
        }
        AssetKinds.FromPath(sheet.Root.Require("texture"), out string texture);
        float density = ReadNumber(sheet.Root, "density", 1f);
        foreach (ContentNode node in sheet.Root.Children)
        {
            var area = new Rect(ReadNumber(node, "x"), ReadNumber(node, "y"), ReadNumber(node, "width"), ReadNumber(node, "height"));
            var pivot = (Vector2)ReadValue(node, "pivot", typeof(Vector2), new Vector2(0.5f, 0.5f));
            var border = (Vector4)ReadValue(node, "border", typeof(Vector4), Vector4.Zero);
            yield return (node.Require("name"), new SheetSprite(texture, density, area, pivot, border, node));
        }
    }

    /// <summary>
    /// The area may touch the texture's edges: x 32 with width 32 fits a texture 64 wide, width 33
    /// does not. The kept node lets the error point to the sprite's entry.
    /// </summary>
    public Sprite Create(string name, Texture texture) =>
        Area.X >= 0f && Area.Y >= 0f && Area.Right <= texture.Width && Area.Top <= texture.Height
            ? new Sprite(texture, Area, name, Density) { Pivot = Pivot, Border = Border }
            : throw Node.Error($"Sprite \"{name}\" reaches beyond its texture of {texture.Width} x {texture.Height} pixels.");

    /// <summary>
    /// Without a default the attribute is required. A default replaces only a missing attribute,
    /// not an unreadable one.
    /// </summary>
    private static float ReadNumber(ContentNode node, string attribute, float? defaultValue = null) =>
        defaultValue is { } value && node[attribute] is null ? value : (float)ReadValue(node, attribute, typeof(float), null);

    private static object ReadValue(ContentNode node, string attribute, Type type, object? defaultValue)
    {
        // A null default marks the attribute as required.
        string? text = defaultValue is null ? node.Require(attribute) : node[attribute];
        if (text is null)
        {
            return defaultValue!;
        }
        return ValueParser.TryRead(type, text, out object? value) ? value! : throw node.Error($"{attribute}=\"{text}\" is not {ValueParser.Describe(type)}.");
    }
}
