/*
 * Reads a burst through the parser of number ranges, taking Min as the time and Max as the count;
 * Parse turns a false from TryParse into an exception.
 */
namespace Engine;

/// <summary>Particles that are emitted all at once, some seconds after the start. In content: "0.5 20".</summary>
public readonly record struct ParticleBurst(float Time, int Count) : IParsable<ParticleBurst>
{
    public static ParticleBurst Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out ParticleBurst burst)
            ? burst
            : throw new FormatException($"\"{s}\" is no burst; write its time and the number of particles, such as \"0 20\".");

    public static bool TryParse(string? s, IFormatProvider? provider, out ParticleBurst result)
    {
        // The inner space is required so that a lone number, such as "20", is refused even if it
        // reads as a range.
        bool isBurst = NumberRange.TryParse(s, provider, out NumberRange numbers) && (s ?? "").Trim().Contains(' ', StringComparison.Ordinal);
        // The cast drops any fraction, so a Max of 20.9 gives 20 particles.
        result = new ParticleBurst(numbers.Min, (int)numbers.Max);
        return isBurst;
    }
}
