namespace Engine;

/// <summary>
/// A point of a curve. The tangents are the slopes with which the curve comes in and goes out; one that is infinite keeps
/// the earlier key's value until the next key.
/// </summary>
public readonly record struct CurveKey(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);

/// <summary>What a curve does before its first and after its last key.</summary>
public enum CurveWrap
{
    /// <summary>Keeps the value of the nearest key.</summary>
    Hold,

    /// <summary>Begins again.</summary>
    Loop,

    /// <summary>Goes back and forth.</summary>
    PingPong,
}
