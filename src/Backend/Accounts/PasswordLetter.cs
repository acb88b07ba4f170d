using System.Text;
using Engine;

namespace Backend.Accounts;

/// <summary>
/// The letter with a new password for a user who has forgotten the old one. There is no mail on this machine, so it is a file in the
/// user's folder until the password is used.
/// </summary>
internal sealed class PasswordLetter(BackendOptions options)
{
    private readonly string path = Path.Combine(options.UserFolder, "New password.txt");

    public bool CanBeWritten => options.UserFolder.Length > 0;

    public void Write(string email, string password)
    {
        string text = $"""
            Hello,

            Somebody, most likely you, has forgotten the password for {email}.
            You can log in with this one:

                {password}

            From then on, it is your password; you can change it in the game's settings.
            Until you use it, your old password still works.

            """;
        PrivateFiles.Write(path, Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Deletes the letter if it contains this password. A newer letter may belong to another account.</summary>
    public void Remove(string password)
    {
        try
        {
            if (CanBeWritten && File.Exists(path) && File.ReadAllText(path).Contains(password, StringComparison.Ordinal))
            {
                File.Delete(path);
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            options.Log($"{path} can't be removed: {failure.Message} Delete it yourself: it holds your password.");
        }
    }
}
