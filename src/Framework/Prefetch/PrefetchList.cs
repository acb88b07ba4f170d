namespace Veltrix.Product;

/// <summary>Narrows the prefetch to the bundles named; an empty list means all.</summary>
public class PrefetchList
{
    public List<string> BundleNames = [];
}

/// <summary>One bundle that the device lacked when the prefetch began.</summary>
public class BundleDownloadProgress
{
    public string _URL = "";
    public BundleDownloadState _State;

    /// <summary>From 0 to 1, which it is once the bundle is on the device.</summary>
    public float _Progress;

    /// <summary>In units of 1024 of the version list's sizes, as the total is.</summary>
    public float _Size;
}

public enum BundleDownloadState
{
    MISSING,
    LOADING,
    PRESENT,
}

public enum PrefetchState
{
    NONE,
    PREFETCH_DATA_DOWNLOADING,
    WAIT_FOR_START,
    BUNDLE_DOWNLOADING,
    WAIT,
    DONE,
}
