using System.Globalization;
using System.Security.Cryptography;

namespace Backend.Accounts;

/// <summary>Keeps passwords so that they can be checked but not read.</summary>
internal static class Passwords
{
    /// <summary>A shorter one is refused.</summary>
    public const int Shortest = 6;

    /// <summary>So many that a password takes a tenth of a second to check, and each guess as well.</summary>
    private const int Rounds = 210_000;

    private const int Bytes = 32;

    public static string Protect(string password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(16);
        return string.Create(CultureInfo.InvariantCulture, $"{Rounds}.{Convert.ToHexString(salt)}.{Convert.ToHexString(Digest(password, salt, Rounds))}");
    }

    public static bool IsRight(string password, string? kept) =>
        kept?.Split('.') is [var rounds, var salt, var digest]
        && CryptographicOperations.FixedTimeEquals(
            Digest(password, Convert.FromHexString(salt), int.Parse(rounds, CultureInfo.InvariantCulture)),
            Convert.FromHexString(digest));

    /// <summary>A password that nobody guesses, without letters that look alike.</summary>
    public static string Invent() => RandomNumberGenerator.GetString("abcdefghjkmnpqrstuvwxyz23456789", 12);

    private static byte[] Digest(string password, byte[] salt, int rounds) => Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA512, Bytes);
}
