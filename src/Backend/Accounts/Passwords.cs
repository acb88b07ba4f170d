using System.Globalization;
using System.Security.Cryptography;

namespace Backend.Accounts;

/// <summary>Hashes passwords, so that they can be checked but not read.</summary>
internal static class Passwords
{
    public const int MinLength = 6;

    /// <summary>The number of hash iterations. One check takes about a tenth of a second, which slows down guessing.</summary>
    private const int Iterations = 210_000;

    private const int HashLength = 32;

    public static string Hash(string password)
    {
        byte[] salt = RandomNumberGenerator.GetBytes(16);
        return string.Create(
            CultureInfo.InvariantCulture, $"{Iterations}.{Convert.ToHexString(salt)}.{Convert.ToHexString(ComputeHash(password, salt, Iterations))}");
    }

    public static bool Verify(string password, string? storedHash) =>
        storedHash?.Split('.') is [var iterations, var salt, var digest]
        && CryptographicOperations.FixedTimeEquals(
            ComputeHash(password, Convert.FromHexString(salt), int.Parse(iterations, CultureInfo.InvariantCulture)),
            Convert.FromHexString(digest));

    /// <summary>Creates a random password without letters that look alike.</summary>
    public static string Generate() => RandomNumberGenerator.GetString("abcdefghjkmnpqrstuvwxyz23456789", 12);

    private static byte[] ComputeHash(string password, byte[] salt, int iterations) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, iterations, HashAlgorithmName.SHA512, HashLength);
}
