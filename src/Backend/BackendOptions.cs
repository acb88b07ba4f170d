using System.Reflection;
using System.Security.Cryptography;
using Backend.Content;
using Backend.State;
using Veltrix.Web;

namespace Backend;

/// <summary>What the backend is started with.</summary>
public sealed class BackendOptions
{
    private readonly Dictionary<string, string> keys = [];

    /// <summary>The folder that holds "files", "bundles" and the "builtin" content of the game.</summary>
    public required string ContentFolder { get; init; }

    /// <summary>The assemblies beside the engine whose components the content names; what bundles need of each other is found through them.</summary>
    public IReadOnlyList<Assembly> ContentTypes { get; init; } = [];

    /// <summary>What was found in the content folder, for backends that share it; without it, each looks through the folder itself.</summary>
    public ContentIndex? Content { get; init; }

    /// <summary>The user's data folder, where the state is kept; without one it lasts as long as the backend runs.</summary>
    public string UserFolder { get; init; } = "";

    /// <summary>The name under which the configuration and the manifest of all bundles are published.</summary>
    public string Product { get; init; } = "quillhaven";

    /// <summary>The version of the game whose configuration is published.</summary>
    public string ProductVersion { get; init; } = "1.0.0";

    /// <summary>The languages that players are offered. Name a further one ("de-DE") as soon as every text has it.</summary>
    public IReadOnlyList<string> Languages { get; init; } = ["en-US"];

    /// <summary>The name of the list of all files and bundles with their versions.</summary>
    public string VersionList { get; init; } = "AssetVersions.xml";

    /// <summary>The key that the game sends with every call; this installation's own unless given.</summary>
    public string ApiKey { get => KeyOf(nameof(ApiKey)); init => keys[nameof(ApiKey)] = value; }

    /// <summary>The secret with which the game signs calls; this installation's own unless given.</summary>
    public string Secret { get => KeyOf(nameof(Secret)); init => keys[nameof(Secret)] = value; }

    /// <summary>The key with which the product configuration is enciphered; this installation's own unless given.</summary>
    public string FileKey { get => KeyOf(nameof(FileKey)); init => keys[nameof(FileKey)] = value; }

    /// <summary>Which calls the game has to encrypt, and of which it checks the answers' signature; none unless given.</summary>
    public ProductRules Rules { get; init; } = new();

    /// <summary>The key that signs the answers; this installation's own unless given.</summary>
    public string AnswerKey { get => KeyOf(nameof(AnswerKey)); init => keys[nameof(AnswerKey)] = value; }

    /// <summary>Unlocks the game's developer console; without one it stays locked.</summary>
    public string ConsoleCode { get; init; } = "";

    /// <summary>Lets the game claim any item and any sum, as its developer console does.</summary>
    public bool GrantsEverything { get; init; }

    /// <summary>What new players own, each item with its number; what the content says unless given.</summary>
    public IReadOnlyList<(int Item, int Number)>? Belongings { get; init; }

    /// <summary>The lessons that new players are through with already, by the keys under which the game notes them.</summary>
    public IReadOnlyList<string> KnownLessons { get; init; } = [];

    /// <summary>Draws what comes out of boxes.</summary>
    public Random Random { get; init; } = Random.Shared;

    /// <summary>The clock that the game goes by, too.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The most bytes that a request may bring.</summary>
    public int LargestBody { get; init; } = 4 * 1024 * 1024;

    /// <summary>The most bodies that are in memory at once.</summary>
    public int BodiesAtOnce { get; init; } = 8;

    /// <summary>The most fields that a form may have.</summary>
    public int MostFields { get; init; } = 100;

    /// <summary>The most bytes of a field, as sent.</summary>
    public int LongestField { get; init; } = 2 * 1024 * 1024;

    /// <summary>Told of every request that was refused or failed inside the backend, and of copies that could not be made.</summary>
    public Action<string> Log { get; init; } = static _ => { };

    /// <summary>
    /// Takes the keys that were not given from the state, where the first start leaves them. They lie beside the accounts
    /// because neither is of use without the other.
    /// </summary>
    internal void TakeKeys(StateStore state)
    {
        state.Upgrade(
            "keys",
            $"CREATE TABLE secret (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID",
            // All of it lies in the file twice, so that SQLite's check finds damage in it: guests can't sign in with other keys.
            $"CREATE INDEX secretAgain ON secret (value)");
        foreach (string name in new[] { nameof(ApiKey), nameof(Secret), nameof(FileKey), nameof(AnswerKey) })
        {
            string made = name == nameof(ApiKey) ? Guid.NewGuid().ToString() : RandomNumberGenerator.GetHexString(32);
            state.Execute($"INSERT INTO secret VALUES ({name}, {made}) ON CONFLICT DO NOTHING");
            keys.TryAdd(name, state.Value<string>($"SELECT value FROM secret WHERE name = {name}")!);
        }
    }

    private string KeyOf(string name) => keys.GetValueOrDefault(name, "");
}
