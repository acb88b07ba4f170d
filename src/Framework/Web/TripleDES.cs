/*
 * Turns text into Base64 ciphertext and back, using triple DES in ECB mode with PKCS7 padding. The
 * public methods only choose the encoding, which applies to the key as well as the text, so both
 * directions must use the same pair of methods.
 */
using System.Security.Cryptography;
using System.Text;

namespace Veltrix.Web;

/// <summary>Encrypts and decrypts texts that are exchanged with the server. Encrypted text is in Base64.</summary>
public static class TripleDES
{
    public static string? EncryptUnicode(string? plaintext, string key) => Encrypt(plaintext, key, Encoding.Unicode);

    public static string? DecryptUnicode(string? ciphertext, string key) => Decrypt(ciphertext, key, Encoding.Unicode, nameof(DecryptUnicode));

    /// <summary>Encrypts a text's UTF-8 bytes, which for ASCII are the same.</summary>
    public static string? EncryptASCII(string? plaintext, string key) => Encrypt(plaintext, key, Encoding.UTF8);

    public static string? DecryptASCII(string? ciphertext, string key) => Decrypt(ciphertext, key, Encoding.UTF8, nameof(DecryptASCII));

    private static string? Encrypt(string? plaintext, string key, Encoding encoding)
    {
        using SymmetricAlgorithm cipher = CreateProvider(key, encoding);
        // Empty text gives null, not an encrypted empty text. For hello, UTF-8 gives 5 bytes,
        // padded to 8, so 12 Base64 characters; Unicode gives 10, padded to 16, so 24.
        return string.IsNullOrEmpty(plaintext) ? null : Convert.ToBase64String(cipher.EncryptEcb(encoding.GetBytes(plaintext), PaddingMode.PKCS7));
    }

    private static string? Decrypt(string? ciphertext, string key, Encoding encoding, string operation)
    {
        using SymmetricAlgorithm cipher = CreateProvider(key, encoding);
        if (string.IsNullOrEmpty(ciphertext))
        {
            return null;
        }
        try
        {
            // Text that is not Base64, or has a wrong length or padding, ends as null. A wrong key
            // can by chance leave valid padding and return garbled text.
            return encoding.GetString(cipher.DecryptEcb(Convert.FromBase64String(ciphertext), PaddingMode.PKCS7));
        }
        catch (Exception failure) when (failure is FormatException or CryptographicException)
        {
            VlxDebug.LogWarning($"TripleDES {operation} exception caught. Possible key mismatch.", 0);
            return null;
        }
    }

    private static System.Security.Cryptography.TripleDES CreateProvider(string key, Encoding encoding)
    {
        // Runs before the callers look at their text, so a blank key throws even when the text is
        // empty, and Decrypt does not catch it.
        if (string.IsNullOrWhiteSpace(key))
        {
            throw new ArgumentException(null, nameof(key));
        }
        var cipher = System.Security.Cryptography.TripleDES.Create();
        byte[] digest = MD5.HashData(encoding.GetBytes(key));
        // Only two different keys are used: the third is the same as the first.
        cipher.Key = [.. digest, .. digest[..8]];
        return cipher;
    }
}
