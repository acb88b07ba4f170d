/*
 * Groups loaded addresses under a bucket name, so that they can be released together. The loading
 * methods first note the address in the bucket's list and then pass the request on to the general
 * loading code. Release goes through one list and calls Unload for each address, which gives back
 * one reference, and ReleaseAllBucket does this for each bucket.
 */
namespace Veltrix.Resources;

public static partial class ResourceManager
{
    private const string BUCKET_ASSETS_TAG = "RS_SOUND";

    private static Dictionary<string, List<string>> mResourceBucket = [];

    /// <summary>The bucket to which new sound bundles are added automatically; null for none.</summary>
    public static string? pDefaultBucketID { get; set; }

    /// <summary>Loads an address and adds it to a bucket, with which it can be released later.</summary>
    public static object? BucketLoad(
        string inBucketID,
        string inURL,
        ResourceEventHandler? inCallback,
        ResourceType inType = ResourceType.NONE,
        bool inDontDestroy = false,
        object? inUserData = null)
    {
        AddToBucket(inBucketID, inURL);
        return Load(inURL, inCallback, inType, inDontDestroy, inUserData: inUserData);
    }

    public static EngineObject? BucketLoadAssetFromBundle(
        string inBucketID,
        string inBundleURL,
        string inAssetName,
        ResourceEventHandler? inCallback,
        Type? inType,
        bool inDontDestroy = false,
        object? inUserData = null)
    {
        AddToBucket(inBucketID, inBundleURL);
        return LoadAssetFromBundle(inBundleURL, inAssetName, inCallback, inType, inDontDestroy, inUserData);
    }

    public static void Release(string inBucketID, bool inUnloadUnusedAssets)
    {
        VlxDebug.LogWarning("@@ Releaseing Resource for: " + inBucketID);
        if (mResourceBucket.TryGetValue(inBucketID, out List<string>? urls))
        {
            urls.ForEach(url => Unload(url));
            // Empties the list but leaves its key in the dictionary, because ReleaseAllBucket
            // calls this method while it enumerates the keys.
            urls.Clear();
        }
        if (inUnloadUnusedAssets)
        {
            UnloadUnusedAssets(canGCCollect: false);
        }
    }

    public static void ReleaseAllBucket()
    {
        foreach (string id in mResourceBucket.Keys)
        {
            Release(id, inUnloadUnusedAssets: false);
        }
        // Runs once after the loop, since each Release was told to skip it.
        UnloadUnusedAssets(canGCCollect: false);
    }

    private static void AddToDefaultBucket(string url)
    {
        // The match is case-sensitive and may be anywhere in the address: "RS_SOUND/music" is
        // added, but "sound/music" isn't until FormatBundleURL has given it the macro.
        if (!string.IsNullOrEmpty(pDefaultBucketID) && url.Contains(BUCKET_ASSETS_TAG, StringComparison.Ordinal))
        {
            AddToBucket(pDefaultBucketID, url);
        }
    }

    private static void AddToBucket(string id, string url)
    {
        if (!mResourceBucket.TryGetValue(id, out List<string>? urls))
        {
            urls = [];
            mResourceBucket.Add(id, urls);
        }
        Utilities.Add(urls, url, allowDuplicate: false);
    }
}
