namespace Veltrix.Product;

/// <summary>The store platforms, by the numbers under which they are stored.</summary>
public enum ProductPlatform
{
    ANDROID_AMAZON,
    ANDROID_GOOGLE,
    IOS,
    FACEBOOK,
    XBOXONE,
    STANDALONE_STEAM_WIN,
    STANDALONE_STEAM_OSX,
    WSA,
    STANDALONE_WIN,
    STANDALONE_OSX,
    WEBGL,
    UNKNOWN,
}
