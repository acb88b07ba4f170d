namespace Engine;

/// <summary>The source of all random numbers that affect the game. Particles have their own.</summary>
public sealed class RandomSource(int seed)
{
    private Random random = new(seed);

    public void Seed(int value) => random = new Random(value);

    /// <summary>Returns a random integer from min up to, but not including, max; min if the range is empty.</summary>
    public int Range(int min, int max) => max <= min ? min : random.Next(min, max);

    /// <summary>Returns a random number from min to max, both included.</summary>
    public float Range(float min, float max) => min + ((max - min) * (random.Next(0, (1 << 24) + 1) / (float)(1 << 24)));

    /// <summary>A random number from 0 to 1, both included.</summary>
    public float Value => Range(0f, 1f);
}
