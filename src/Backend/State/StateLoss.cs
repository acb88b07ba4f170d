namespace Backend.State;

/// <summary>The state was damaged or gone when the backend started.</summary>
/// <param name="KeptFile">Where the damaged file is kept; none when there was no file.</param>
/// <param name="CopyMade">When the copy was made that took its place; none when the player begins anew.</param>
public sealed record StateLoss(string? KeptFile, DateTimeOffset? CopyMade)
{
    /// <summary>Says it to the player.</summary>
    public string Text
    {
        get
        {
            string happened = KeptFile is null ? "Your saved progress was missing." : "Your saved progress was damaged.";
            string mended = CopyMade is { } made
                ? $"The game goes on with the copy from {made.LocalDateTime:f}."
                : "There is no copy of it, so the game starts from the beginning.";
            return KeptFile is null ? $"{happened} {mended}" : $"{happened} {mended} The damaged file is kept as {KeptFile}.";
        }
    }
}
