namespace Brindlemoor.Battles;

/// <summary>Gives the rules access to the game's random numbers.</summary>
internal sealed class GameRandom : IRandom
{
    public int Range(int from, int below) => Runtime.Current.Random.Range(from, below);

    public float Range(float from, float to) => Runtime.Current.Random.Range(from, to);
}
