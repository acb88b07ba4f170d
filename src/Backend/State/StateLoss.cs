namespace Backend.State;

/// <summary>What was lost because the state was damaged or missing when the backend started.</summary>
/// <param name="KeptFile">The path of the damaged file; null if the file was missing.</param>
/// <param name="CopyMade">The date of the copy that replaced the file; null if the player starts from the beginning.</param>
public sealed record StateLoss(string? KeptFile, DateTimeOffset? CopyMade)
{
    /// <summary>The message for the player.</summary>
    public string Text
    {
        get
        {
            string problem = KeptFile is null ? "Your saved progress was missing." : "Your saved progress was damaged.";
            string solution = CopyMade is { } copyDate
                ? $"The game goes on with the copy from {copyDate.LocalDateTime:f}."
                : "There is no copy of it, so the game starts from the beginning.";
            return KeptFile is null ? $"{problem} {solution}" : $"{problem} {solution} The damaged file is kept as {KeptFile}.";
        }
    }
}
