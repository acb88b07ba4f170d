/*
 * Carries one requested scene change from the request to its end. SceneSet keeps it in a list,
 * asks IsDue whenever it processes requests, then enters the scene with MakeObjects and calls
 * MarkDone. If no background load was given, MakeObjects reads the scene's files itself.
 */
namespace Engine;

/// <summary>A change of scene in progress.</summary>
public sealed class SceneLoad : AsyncOperation
{
    private readonly AssetSet assets;
    private readonly AssetEntry entry;
    private readonly AssetLoad? files;
    private bool isDone;

    internal SceneLoad(string name, bool isAdditive, AssetSet assets, AssetEntry entry, AssetLoad? files)
    {
        SceneName = name;
        IsAdditive = isAdditive;
        this.assets = assets;
        this.entry = entry;
        this.files = files;
    }

    public string SceneName { get; }

    public bool IsAdditive { get; }

    /// <summary>Whether the scene may start once its files are read. Until then <see cref="Progress"/> stays at 0.9.</summary>
    public bool MayActivate { get; set; } = true;

    public override bool IsDone => isDone;

    /// <summary>
    /// Reading fills the first 0.9, so half-read files give 0.45; the rest comes with MarkDone.
    /// Without a background load the value is 0.9 until then.
    /// </summary>
    public override float Progress => isDone ? 1f : (files?.Progress ?? 1f) * 0.9f;

    internal bool IsDue => MayActivate && (files is null || files.IsDone);

    /// <summary>
    /// SceneSet also calls this after entering the scene has failed, so IsDone means that the
    /// request is over, not that the scene exists.
    /// </summary>
    internal void MarkDone() => isDone = true;

    /// <summary>Creates the scene's objects without running their hooks.</summary>
    internal List<SceneObject> MakeObjects()
    {
        ContentDocument document = assets.GetDocument(entry.Path);
        // SceneSet calls this method before it destroys the old scene, so an exception here leaves
        // that scene running.
        if (document.Root.Name != "Scene")
        {
            throw document.Root.Error($"A scene begins with <Scene>, not with <{document.Root.Name}>.");
        }
        if (files is null)
        {
            assets.ReadSceneNow(entry);
        }
        var scope = new ContentScope(document, assets);
        assets.Library.Build(build =>
        {
            foreach (ContentNode node in document.Root.Children)
            {
                if (node.Name == "Object")
                {
                    build.MakeObject(node, parent: null, scope);
                }
                else
                {
                    // The fault is handed to the build instead of being thrown here, so the loop
                    // goes on with the remaining nodes.
                    build.AddFault(node.Error($"A scene holds <Object> nodes; put <{node.Name}> into one."), scope);
                }
            }
        });
        return scope.Roots;
    }
}
