using System.Linq;
using System.Text.Json;

namespace Veltrix.LevelEditor;

/// <summary>Puts the objects of a level layout into the scene. One load at a time.</summary>
public class LevelLoader
{
    private const string BUNDLE_ENDING = ".plaza3d";

    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true, PropertyNameCaseInsensitive = true, RespectNullableAnnotations = true };

    private int mObjectsToLoadCount;
    private bool mHasFailed;
    private Transform? mParent;

    /// <summary>Told whether the level stands complete.</summary>
    public Action<bool>? OnLevelLoaded;

    public void InstantiateLevelByIndex(Transform? parent, string levelFileURL, int levelIndex, Action<bool>? callback) =>
        LoadFile(levelFileURL, ".JSON", callback, levels => InstantiateLevel(parent, levels.LevelList.ElementAtOrDefault(levelIndex), callback));

    /// <summary>Chooses one of the levels of a difficulty, or of the next higher one that the file has.</summary>
    public void InstantiateLevelByDifficulty(Transform? parent, string levelFileURL, int difficulty, Action<bool>? callback) =>
        LoadFile(levelFileURL, ".json", callback, levels =>
        {
            int index = GetIndexFromDifficulty(difficulty, levels);
            if (index >= 0)
            {
                InstantiateLevel(parent, levels.LevelList[index], callback);
            }
        });

    public void InstantiateLevel(Transform? parent, LevelInfo? level, Action<bool>? callback)
    {
        mParent = parent;
        OnLevelLoaded = callback;
        mHasFailed = level is null;
        mObjectsToLoadCount = level?.GameObjectProperties.Count ?? 0;
        if (mObjectsToLoadCount == 0)
        {
            OnLevelLoaded?.Invoke(!mHasFailed);
            return;
        }
        foreach (GameObjectProperties properties in level!.GameObjectProperties)
        {
            ResourceManager.LoadAssetFromBundle(properties.BundleLocation, properties.Name, OnObjectLoaded, typeof(SceneObject), inUserData: properties);
        }
    }

    /// <summary>The levels of a file's text; none when it can't be read.</summary>
    public static Levels? GetLevelFromFile(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Levels>(text, Format);
        }
        catch (JsonException failure)
        {
            EngineLog.Warning("A level layout can't be read: " + failure.Message);
            return null;
        }
    }

    /// <summary>The place of a level of the difficulty; reports failure and gives -1 when there is none so hard.</summary>
    public int GetIndexFromDifficulty(int difficulty, Levels levels)
    {
        int[] known = [.. levels.LevelList.Select(level => level.LevelDifficulty).Where(candidate => candidate >= difficulty)];
        if (known.Length == 0)
        {
            OnLevelLoaded?.Invoke(false);
            return -1;
        }
        int chosen = known.Min();
        int[] places = [.. Enumerable.Range(0, levels.LevelList.Count).Where(place => levels.LevelList[place].LevelDifficulty == chosen)];
        return places[Runtime.Current.Random.Range(0, places.Length)];
    }

    /// <summary>The name of an object's asset; its location loses the ending of a bundle.</summary>
    public static string GetObjectName(GameObjectProperties properties)
    {
        if (properties.BundleLocation.Length == 0)
        {
            return properties.Name;
        }
        if (properties.BundleLocation.EndsWith(BUNDLE_ENDING, StringComparison.OrdinalIgnoreCase))
        {
            properties.BundleLocation = properties.BundleLocation[..^BUNDLE_ENDING.Length];
        }
        return properties.BundleLocation[(properties.BundleLocation.LastIndexOf('/') + 1)..];
    }

    private void LoadFile(string url, string ending, Action<bool>? callback, Action<Levels> onRead)
    {
        OnLevelLoaded = callback;
        string file = url.EndsWith(".json", StringComparison.OrdinalIgnoreCase) ? url : url + ending;
        ResourceManager.Load(file, OnFileLoaded, ResourceType.TEXT_ASSET);

        void OnFileLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            if (inEvent == ResourceLoadEvent.COMPLETE && GetLevelFromFile(inObject as string ?? "") is { } levels)
            {
                onRead(levels);
            }
            else if (inEvent.IsFinal())
            {
                callback?.Invoke(false);
            }
        }
    }

    private void OnObjectLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.PROGRESS)
        {
            return;
        }
        if (inEvent == ResourceLoadEvent.COMPLETE && inObject is SceneObject template)
        {
            Place(template, (GameObjectProperties)inUserData!);
        }
        else
        {
            mHasFailed = true;
            EngineLog.Warning($"Data from '{inURL}' Could Not Be Loaded!");
        }
        if (--mObjectsToLoadCount == 0)
        {
            OnLevelLoaded?.Invoke(!mHasFailed);
        }
    }

    private void Place(SceneObject template, GameObjectProperties properties)
    {
        SceneObject placed = EngineObject.Instantiate(template, mParent);
        placed.Name = properties.Name;
        placed.Transform.LocalPosition = properties.Position;
        placed.Transform.LocalScale = properties.Scale;
        placed.Transform.Rotation = properties.Rotation;
    }
}
