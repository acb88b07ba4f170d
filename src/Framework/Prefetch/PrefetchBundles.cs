using System.Linq;

namespace Veltrix.Product;

/// <summary>The bundles that are missing on the device, and the progress of each. All counts and sizes of the prefetch are calculated from them.</summary>
internal sealed class PrefetchBundles(Func<string, bool> isOnDevice)
{
    private readonly List<BundleDownloadProgress> mBundles = [];

    public int pCount => mBundles.Count;

    public int pPresentCount => mBundles.Count(static bundle => bundle._State == BundleDownloadState.PRESENT);

    public int pLoadingCount => mBundles.Count(static bundle => bundle._State == BundleDownloadState.LOADING);

    /// <summary>In the unit of <see cref="BundleDownloadProgress._Size"/>.</summary>
    public float pTotalSize => mBundles.Sum(static bundle => bundle._Size);

    public float pLoadedSize => mBundles.Sum(static bundle => bundle._Size * bundle._Progress);

    /// <summary>Average progress of all bundles, from 0 to 1.</summary>
    public float pProgress => pCount == 0 ? 1f : mBundles.Sum(static bundle => bundle._Progress) / pCount;

    public void Add(string url, float size) => mBundles.Add(new BundleDownloadProgress { _URL = url, _Size = size });

    /// <summary>Marks the next missing bundle as loading and returns its URL; null if there is none left.</summary>
    public string? StartNext()
    {
        foreach (BundleDownloadProgress bundle in mBundles)
        {
            if (bundle._State == BundleDownloadState.MISSING && !MarkIfPresent(bundle))
            {
                bundle._State = BundleDownloadState.LOADING;
                return bundle._URL;
            }
        }
        return null;
    }

    public void SetProgress(string url, float progress)
    {
        if (FindLoading(url) is { } bundle)
        {
            bundle._Progress = progress;
        }
    }

    /// <summary>Stores the result of a download; returns false if the bundle wasn't being loaded.</summary>
    public bool SetResult(string url, bool isLoaded)
    {
        if (FindLoading(url) is not { } bundle)
        {
            return false;
        }
        SetState(bundle, isLoaded ? BundleDownloadState.PRESENT : BundleDownloadState.MISSING);
        return true;
    }

    /// <summary>Marks all bundles that are being loaded as missing, so that they are requested again.</summary>
    public void MarkLoadingAsMissing() => mBundles.FindAll(static bundle => bundle._State == BundleDownloadState.LOADING)
        .ForEach(static bundle => SetState(bundle, BundleDownloadState.MISSING));

    /// <summary>Marks bundles as present that have reached the device in another way.</summary>
    public void MarkPresent() => mBundles.FindAll(static bundle => bundle._State != BundleDownloadState.PRESENT).ForEach(bundle => MarkIfPresent(bundle));

    public void ForEachLoading(Action<string> action) => mBundles.FindAll(static bundle => bundle._State == BundleDownloadState.LOADING)
        .ForEach(bundle => action(bundle._URL));

    private static void SetState(BundleDownloadProgress bundle, BundleDownloadState state)
    {
        bundle._State = state;
        bundle._Progress = state == BundleDownloadState.PRESENT ? 1f : 0f;
    }

    private BundleDownloadProgress? FindLoading(string url) => mBundles.Find(bundle => bundle._URL == url && bundle._State == BundleDownloadState.LOADING);

    private bool MarkIfPresent(BundleDownloadProgress bundle)
    {
        bool isFound = isOnDevice(bundle._URL);
        if (isFound)
        {
            SetState(bundle, BundleDownloadState.PRESENT);
        }
        return isFound;
    }
}
