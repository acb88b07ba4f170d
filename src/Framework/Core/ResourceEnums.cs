namespace Veltrix.Resources;

public enum ResourceType
{
    NONE,
    ASSET_BUNDLE,
    IMAGE,
    MOVIE,
    TEXT_ASSET,
    AUDIO,
    NONSTREAMING_AUDIO,
    XML,
    BINARY,
}

public enum ResourceLoadEvent
{
    NONE,
    PROGRESS,
    COMPLETE,
    ERROR,
}

/// <summary>Callback for the events of a resource load; the user data is passed through unchanged.</summary>
public delegate void ResourceEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData);
