namespace Veltrix.Content.Util;

/// <summary>Values that mean "no index" and "no key".</summary>
public static class Invalid
{
    public const int INDEX = -1;
    public const uint ID = 0xFFFFFFFF;
}
