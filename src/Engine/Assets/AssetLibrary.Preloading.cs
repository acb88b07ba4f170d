namespace Engine;

public sealed partial class AssetLibrary
{
    private readonly List<AssetLoad> loads = [];

    /// <summary>Starts to decode the pictures of a built-in scene in the background; can be called before the game runs.</summary>
    public void PreloadPictures(string scene) => BuiltIn.PreloadPictures(scene);

    /// <summary>Loads a built-in asset in the background.</summary>
    public AssetLoad LoadBuiltInInBackground<T>(string name) where T : EngineObject => BuiltIn.LoadInBackground(name, typeof(T));

    internal AssetLoad AddLoad(AssetLoad load)
    {
        loads.Add(load);
        return load;
    }

    /// <summary>Creates the assets whose files were read since the last frame.</summary>
    internal void FinishLoads()
    {
        for (int i = 0; i < loads.Count; i++)
        {
            if (loads[i].IsRead)
            {
                AssetLoad load = loads[i];
                loads.RemoveAt(i--);
                load.Finish();
            }
        }
    }
}
