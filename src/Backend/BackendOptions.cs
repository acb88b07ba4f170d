using System.Reflection;
using System.Security.Cryptography;
using Backend.Content;
using Backend.State;
using Veltrix.Web;

namespace Backend;

/// <summary>The settings of a backend.</summary>
public sealed class BackendOptions
{
    private readonly Dictionary<string, string> keys = [];

    /// <summary>The folder that holds "files", "bundles" and the "builtin" content of the game.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>
    /// The assemblies, besides the engine's, with the components that the content uses. They are needed to find the dependencies
    /// between bundles.
    /// </summary>
    public IReadOnlyList<Assembly> ContentTypes { get; init; } = [];

    /// <summary>An index of the content folder that several backends share; if null, the backend creates its own.</summary>
    public ContentIndex? Content { get; init; }

    /// <summary>The folder in which the state is saved. If empty, the state is lost when the backend stops.</summary>
    public string UserFolder { get; init; } = "";

    /// <summary>The name under which the configuration and the manifest of all bundles are published.</summary>
    public string Product { get; init; } = "quillhaven";

    /// <summary>The version of the game whose configuration is published.</summary>
    public string ProductVersion { get; init; } = "1.0.0";

    /// <summary>The languages that players can choose. Add another one ("de-DE") only when all texts are translated.</summary>
    public IReadOnlyList<string> Languages { get; init; } = ["en-US"];

    /// <summary>The name of the list of all files and bundles with their versions.</summary>
    public string VersionList { get; init; } = "AssetVersions.xml";

    /// <summary>The key that the game sends with every request; by default, each installation creates its own.</summary>
    public string ApiKey { get => GetKey(nameof(ApiKey)); init => keys[nameof(ApiKey)] = value; }

    /// <summary>The secret with which the game signs requests; by default, each installation creates its own.</summary>
    public string Secret { get => GetKey(nameof(Secret)); init => keys[nameof(Secret)] = value; }

    /// <summary>The key that encrypts the product configuration; by default, each installation creates its own.</summary>
    public string FileKey { get => GetKey(nameof(FileKey)); init => keys[nameof(FileKey)] = value; }

    /// <summary>Which requests the game must encrypt, and for which ones it checks the response's signature; none by default.</summary>
    public ProductRules Rules { get; init; } = new();

    /// <summary>The key that signs responses; by default, each installation creates its own.</summary>
    public string AnswerKey { get => GetKey(nameof(AnswerKey)); init => keys[nameof(AnswerKey)] = value; }

    /// <summary>The code that unlocks the game's developer console; if empty, the console stays locked.</summary>
    public string ConsoleCode { get; init; } = "";

    /// <summary>Whether the game may claim any item and any amount of money, as its developer console does.</summary>
    public bool GrantsEverything { get; init; }

    /// <summary>The items of new players with their quantities; if null, the content defines them.</summary>
    public IReadOnlyList<(int Item, int Number)>? NewPlayerItems { get; init; }

    /// <summary>The tutorials that new players have already completed, by the keys under which the game stores them.</summary>
    public IReadOnlyList<string> CompletedTutorials { get; init; } = [];

    /// <summary>Decides which prizes come out of boxes.</summary>
    public Random Random { get; init; } = Random.Shared;

    /// <summary>The clock of the backend; the game must use the same one.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The maximum size of a request's body, in bytes.</summary>
    public int MaxBodyBytes { get; init; } = 4 * 1024 * 1024;

    /// <summary>The maximum number of long request bodies in memory at once; short ones are not limited.</summary>
    public int MaxLongBodies { get; init; } = 8;

    /// <summary>The maximum number of fields in a form.</summary>
    public int MaxFormFields { get; init; } = 100;

    /// <summary>The maximum size of an encoded form field, in bytes.</summary>
    public int MaxFieldBytes { get; init; } = 2 * 1024 * 1024;

    /// <summary>Receives a message about every refused or failed request, and about copies of the state that could not be made.</summary>
    public Action<string> Log { get; init; } = static _ => { };

    /// <summary>
    /// Sets the keys that the options don't give. They are created at the first start and stored in the state, beside the accounts,
    /// because each is useless without the other.
    /// </summary>
    internal void LoadKeys(StateStore state)
    {
        state.Upgrade(
            "keys",
            $"CREATE TABLE secret (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID",
            // The index stores all values a second time, so that SQLite's integrity check detects damage: with other keys, guests
            // can't log in.
            $"CREATE INDEX secretAgain ON secret (value)");
        // The names are stored, too: if one of these properties were renamed, existing installations would get a new key.
        foreach (string name in new[] { nameof(ApiKey), nameof(Secret), nameof(FileKey), nameof(AnswerKey) })
        {
            string newKey = name == nameof(ApiKey) ? Guid.NewGuid().ToString() : RandomNumberGenerator.GetHexString(32);
            state.Execute($"INSERT INTO secret VALUES ({name}, {newKey}) ON CONFLICT DO NOTHING");
            keys.TryAdd(name, state.QueryValue<string>($"SELECT value FROM secret WHERE name = {name}")!);
        }
    }

    private string GetKey(string name) => keys.GetValueOrDefault(name, "");
}
