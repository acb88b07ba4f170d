using Brindlemoor.Battles.Rules;

namespace Game.Tests;

/// <summary>Random numbers that a test chooses: the given ones in order, then always the lowest possible.</summary>
internal sealed class FixedRandom(params float[] rolls) : IRandom
{
    private readonly Queue<float> remaining = new(rolls);

    public int Range(int from, int below) => remaining.Count > 0 ? Math.Clamp((int)remaining.Dequeue(), from, Math.Max(from, below - 1)) : from;

    public float Range(float from, float to) => remaining.Count > 0 ? Math.Clamp(remaining.Dequeue(), from, to) : from;
}
