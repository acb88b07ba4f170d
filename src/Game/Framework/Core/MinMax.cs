using System.Globalization;

namespace Veltrix.Util;

/// <summary>An authored range.</summary>
public class MinMax
{
    public float Min;
    public float Max;

    public MinMax()
    {
    }

    public MinMax(float inMin, float inMax)
    {
        Min = inMin;
        Max = inMax;
    }

    public float GetRandomValue() => Runtime.Current.Random.Range(Min * 1000f, Max * 1000f) / 1000f;

    public float GetRandomFloat() => GetRandomValue();

    /// <summary>A drawn value rounded to a whole number, so the bounds come up half as often as what lies between.</summary>
    public int GetRandomInt() => (int)MathF.Round(GetRandomValue(), MidpointRounding.AwayFromZero);

    public bool IsInRange(float inValue) => inValue >= Min && inValue <= Max;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"Min : {Min}, Max : {Max}");
}
