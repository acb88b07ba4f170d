namespace Engine;

public sealed partial class AssetLibrary
{
    private readonly List<AssetLoad> loads = [];

    /// <summary>Begins to read a built-in scene, also before the game runs.</summary>
    public void ReadAhead(string scene) => BuiltIn.BeginDecoding(scene);

    /// <summary>Loads a built-in asset beside the frames.</summary>
    public AssetLoad LoadLater<T>(string name) where T : EngineObject => BuiltIn.LoadLater(name, typeof(T));

    internal AssetLoad Await(AssetLoad load)
    {
        loads.Add(load);
        return load;
    }

    /// <summary>Makes the assets whose files were read since the last frame.</summary>
    internal void HandOver()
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
