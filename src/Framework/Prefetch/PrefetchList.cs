namespace Veltrix.Product;

/// <summary>Limits the prefetch to the named bundles; an empty list means all.</summary>
public class PrefetchList
{
    public List<string> BundleNames = [];
}

/// <summary>A bundle that was missing on the device when the prefetch began.</summary>
public class BundleDownloadProgress
{
    public string _URL = "";
    public BundleDownloadState _State;

    /// <summary>From 0 to 1; 1 when the bundle is on the device.</summary>
    public float _Progress;

    /// <summary>File size from the version list, divided by 1024.</summary>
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
