namespace Backend.Content;

/// <summary>One of the folders into which content is divided, and the prefix that stands for it in the game's asset paths.</summary>
public sealed record ContentArea(string Folder, string Macro)
{
    public static readonly ContentArea Root = new("root", "RS_ROOT");

    public static readonly IReadOnlyList<ContentArea> All =
    [
        Root,
        new("data", "RS_DATA"),
        new("scene", "RS_SCENE"),
        new("sound", "RS_SOUND"),
        new("movies", "RS_MOVIES"),
        new("contentdata", "RS_CONTENT"),
    ];
}
