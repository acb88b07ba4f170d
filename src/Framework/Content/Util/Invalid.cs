namespace Veltrix.Content.Util;

/// <summary>What stands where there is no index or key.</summary>
public static class Invalid
{
    public const int INDEX = -1;
    public const uint ID = 0xFFFFFFFF;
}
