/*
 * Turns a JSON file of level layouts into scene objects. The methods that choose by index or
 * difficulty read the file through LoadFile and pass the level to InstantiateLevel, which requests
 * one asset per object; OnObjectLoaded then creates each object as its asset arrives. The parent,
 * remaining count and failure flag belong to the level in progress, so the next call must wait
 * until OnLevelLoaded has been invoked.
 */
using System.Linq;
using System.Text.Json;

namespace Veltrix.LevelEditor;

/// <summary>Creates the objects of a level layout in the scene. It can only load one level at a time.</summary>
public class LevelLoader
{
    private const string BUNDLE_EXTENSION = ".plaza3d";

    /// <summary>
    /// The level classes keep their data in public fields, which the serializer skips unless
    /// IncludeFields is set. A null for a member declared non-nullable raises a JsonException, so
    /// GetLevelFromFile rejects the file.
    /// </summary>
    private static readonly JsonSerializerOptions JsonOptions = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        RespectNullableAnnotations = true,
    };

    private int mObjectsToLoadCount;
    private bool mHasFailed;
    private Transform? mParent;

    /// <summary>Receives whether all objects of the level were created.</summary>
    public Action<bool>? OnLevelLoaded;

    /// <summary>
    /// An index outside the list gives a null level, which InstantiateLevel reports as a failure.
    /// </summary>
    public void InstantiateLevelByIndex(Transform? parent, string levelFileURL, int levelIndex, Action<bool>? callback) =>
        LoadFile(levelFileURL, ".JSON", callback, levels => InstantiateLevel(parent, levels.LevelList.ElementAtOrDefault(levelIndex), callback));

    /// <summary>Creates a random level of this difficulty, or of the next higher one in the file.</summary>
    public void InstantiateLevelByDifficulty(Transform? parent, string levelFileURL, int difficulty, Action<bool>? callback) =>
        LoadFile(levelFileURL, ".json", callback, levels =>
        {
            int index = GetIndexFromDifficulty(difficulty, levels);
            // For -1 the callback has already received false through OnLevelLoaded, which LoadFile
            // set.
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
        // Set in full before the first request, so that a load ending during the loop can't bring
        // it to zero early. A null level reports false at once, a level without objects true.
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

    /// <summary>Reads the levels from a file's text; null if it is invalid.</summary>
    public static Levels? GetLevelFromFile(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<Levels>(text, JsonOptions);
        }
        catch (JsonException failure)
        {
            EngineLog.Warning("A level layout can't be read: " + failure.Message);
            return null;
        }
    }

    /// <summary>Returns the index of a random level of this difficulty or the next higher one. If there is none, reports the failure and returns -1.</summary>
    public int GetIndexFromDifficulty(int difficulty, Levels levels)
    {
        int[] difficulties = [.. levels.LevelList.Select(level => level.LevelDifficulty).Where(candidate => candidate >= difficulty)];
        if (difficulties.Length == 0)
        {
            OnLevelLoaded?.Invoke(false);
            return -1;
        }
        int nearest = difficulties.Min();
        // With difficulties 1, 3, 3, 5 and a request for 2, the nearest is 3 and the indices are 1
        // and 2. The draw relies on an exclusive upper bound.
        int[] indices = [.. Enumerable.Range(0, levels.LevelList.Count).Where(index => levels.LevelList[index].LevelDifficulty == nearest)];
        return indices[Runtime.Current.Random.Range(0, indices.Length)];
    }

    /// <summary>Returns the name of an object's asset, and removes the bundle's file extension from its location.</summary>
    public static string GetObjectName(GameObjectProperties properties)
    {
        if (properties.BundleLocation.Length == 0)
        {
            return properties.Name;
        }
        if (properties.BundleLocation.EndsWith(BUNDLE_EXTENSION, StringComparison.OrdinalIgnoreCase))
        {
            properties.BundleLocation = properties.BundleLocation[..^BUNDLE_EXTENSION.Length];
        }
        // "levels/Tree.plaza3d" has become "levels/Tree" and gives "Tree". Without a slash
        // LastIndexOf is -1, so the whole location is returned.
        return properties.BundleLocation[(properties.BundleLocation.LastIndexOf('/') + 1)..];
    }

    private void LoadFile(string url, string fileExtension, Action<bool>? callback, Action<Levels> onRead)
    {
        OnLevelLoaded = callback;
        string file = url.EndsWith(".json", StringComparison.OrdinalIgnoreCase) ? url : url + fileExtension;
        ResourceManager.Load(file, OnFileLoaded, ResourceType.TEXT_ASSET);

        void OnFileLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            // A loaded file without readable levels goes on to the second check, which reports
            // only final events.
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
        // Each event other than progress ends one object, even if the asset has another type. If
        // one of three fails, the count still goes 3, 2, 1, 0 and false is reported once, while
        // the two created objects stay.
        if (inEvent == ResourceLoadEvent.COMPLETE && inObject is SceneObject template)
        {
            CreateObject(template, (GameObjectProperties)inUserData!);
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

    private void CreateObject(SceneObject template, GameObjectProperties properties)
    {
        SceneObject instance = EngineObject.Instantiate(template, mParent);
        instance.Name = properties.Name;
        instance.Transform.LocalPosition = properties.Position;
        instance.Transform.LocalScale = properties.Scale;
        instance.Transform.Rotation = properties.Rotation;
    }
}
