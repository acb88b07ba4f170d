namespace Engine;

/// <summary>
/// A point of a curve. The tangents are the slopes of the curve before and after the point. If a tangent is infinite, the curve keeps
/// the earlier key's value until the next key.
/// </summary>
public readonly record struct CurveKey(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);

/// <summary>What a curve does before its first and after its last key.</summary>
public enum CurveWrap
{
    /// <summary>Keeps the value of the nearest key.</summary>
    Hold,

    /// <summary>Repeats from the first key.</summary>
    Loop,

    /// <summary>Alternates between forwards and backwards.</summary>
    PingPong,
}
