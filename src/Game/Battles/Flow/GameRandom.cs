namespace Brindlemoor.Battles;

/// <summary>The chance of the running game, for the rules.</summary>
internal sealed class GameRandom : IRandom
{
    public int Range(int from, int below) => Runtime.Current.Random.Range(from, below);

    public float Range(float from, float to) => Runtime.Current.Random.Range(from, to);
}
