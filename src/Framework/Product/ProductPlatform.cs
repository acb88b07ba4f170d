namespace Veltrix.Product;

/// <summary>The store platforms. Their numbers are stored, so they must not change.</summary>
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
