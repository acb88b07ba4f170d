using System.Linq;

namespace Veltrix.Product;

/// <summary>The bundles that the device lacks, and how far each one is. All counts and sizes of the prefetch follow from them.</summary>
internal sealed class PrefetchBundles(Func<string, bool> isOnDevice)
{
    private readonly List<BundleDownloadProgress> mBundles = [];

    public int pCount => mBundles.Count;

    public int pPresentCount => mBundles.Count(static bundle => bundle._State == BundleDownloadState.PRESENT);

    public int pLoadingCount => mBundles.Count(static bundle => bundle._State == BundleDownloadState.LOADING);

    /// <summary>In the units of the bundles' sizes.</summary>
    public float pTotalSize => mBundles.Sum(static bundle => bundle._Size);

    public float pLoadedSize => mBundles.Sum(static bundle => bundle._Size * bundle._Progress);

    /// <summary>The share of all bundles that is there, from 0 to 1.</summary>
    public float pProgress => pCount == 0 ? 1f : mBundles.Sum(static bundle => bundle._Progress) / pCount;

    public void Add(string url, float size) => mBundles.Add(new BundleDownloadProgress { _URL = url, _Size = size });

    /// <summary>The next bundle to download, which counts as loading from here on; none when there is none left.</summary>
    public string? StartNext()
    {
        foreach (BundleDownloadProgress bundle in mBundles)
        {
            if (bundle._State == BundleDownloadState.MISSING && !IsFound(bundle))
            {
                bundle._State = BundleDownloadState.LOADING;
                return bundle._URL;
            }
        }
        return null;
    }

    public void Report(string url, float progress)
    {
        if (FindLoading(url) is { } bundle)
        {
            bundle._Progress = progress;
        }
    }

    /// <summary>Takes the answer to a download; false when none was awaited.</summary>
    public bool End(string url, bool isLoaded)
    {
        if (FindLoading(url) is not { } bundle)
        {
            return false;
        }
        Set(bundle, isLoaded ? BundleDownloadState.PRESENT : BundleDownloadState.MISSING);
        return true;
    }

    /// <summary>Awaits no answer any more; what was under way is asked for again.</summary>
    public void DropLoading() => mBundles.FindAll(static bundle => bundle._State == BundleDownloadState.LOADING)
        .ForEach(static bundle => Set(bundle, BundleDownloadState.MISSING));

    /// <summary>Counts what has come to the device by other ways.</summary>
    public void FindPresent() => mBundles.FindAll(static bundle => bundle._State != BundleDownloadState.PRESENT).ForEach(bundle => IsFound(bundle));

    public void ForEachLoading(Action<string> action) => mBundles.FindAll(static bundle => bundle._State == BundleDownloadState.LOADING)
        .ForEach(bundle => action(bundle._URL));

    private static void Set(BundleDownloadProgress bundle, BundleDownloadState state)
    {
        bundle._State = state;
        bundle._Progress = state == BundleDownloadState.PRESENT ? 1f : 0f;
    }

    private BundleDownloadProgress? FindLoading(string url) => mBundles.Find(bundle => bundle._URL == url && bundle._State == BundleDownloadState.LOADING);

    private bool IsFound(BundleDownloadProgress bundle)
    {
        bool isFound = isOnDevice(bundle._URL);
        if (isFound)
        {
            Set(bundle, BundleDownloadState.PRESENT);
        }
        return isFound;
    }
}
