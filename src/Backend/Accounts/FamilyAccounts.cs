using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Serialization;
using Backend.Content;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Currency;
using Veltrix.Items;

namespace Backend.Accounts;

/// <summary>Creates the accounts of parents and children, and signs them in.</summary>
internal sealed class FamilyAccounts
{
    /// <summary>The group of key-value pairs in which the game stores the tutorials that a player has completed.</summary>
    private const int ProgressGroup = 1;

    private readonly Sessions sessions;
    private readonly WelcomeLetter letter;
    private readonly Starter starter;
    private readonly ItemAmount[] starterItems;
    private readonly BackendOptions options;

    public FamilyAccounts(ServiceRoutes routes)
    {
        AccountAccess.CreateTables(routes.State);
        PairStore.CreateTables(routes.State);
        Ledger.CreateTables(routes.State);
        sessions = routes.Sessions;
        letter = new WelcomeLetter(routes);
        options = routes.Options;
        starter = ServerTable.Read<Starter>(routes.Options, nameof(Starter));
        starterItems = routes.Options.NewPlayerItems is { } configuredItems
            ? [.. configuredItems.Select(static item => new ItemAmount(item.Item, item.Number))]
            : [.. starter.Items.Select(static item => new ItemAmount(item.ItemID ?? 0, item.Quantity))];
    }

    /// <summary>Whether the user has accepted the terms, now or earlier. Acceptance is stored.</summary>
    public static bool HasAcceptedTerms(StateStore state, Guid parent, UserPolicy? policy)
    {
        if (IsAccepted(policy))
        {
            state.Execute($"UPDATE parent SET hasAgreed = 1 WHERE id = {parent.ToString()}");
        }
        return state.QueryValue<long>($"SELECT hasAgreed FROM parent WHERE id = {parent.ToString()}") != 0;
    }

    public static bool IsAccepted(UserPolicy? policy) => policy is { TermsAndConditions: true, PrivacyPolicy: true };

    /// <summary>Creates a parent's account, or converts a device's guest account into one. The guest keeps all its data.</summary>
    public static Guid AddParent(WebCall call, Guid? guest, string email, string password, string locale, bool hasAgreed)
    {
        Guid parent = guest ?? Guid.NewGuid();
        call.State.Execute(
            $"""
            INSERT INTO parent (id, email, password, hasAgreed, locale, made)
            VALUES ({parent.ToString()}, {email}, {Passwords.Hash(password)}, {hasAgreed}, {locale}, {call.Clock.GetUtcNow().ToUnixTimeSeconds()})
            ON CONFLICT (id) DO UPDATE SET
                device = NULL, email = excluded.email, password = excluded.password, hasAgreed = max(hasAgreed, excluded.hasAgreed),
                locale = excluded.locale
            """);
        return parent;
    }

    /// <summary>Returns the ID of a device's guest account; null if there is none or the guest has registered.</summary>
    public static Guid? FindGuest(StateStore state, string device) =>
        state.QueryValue<string>($"SELECT id FROM parent WHERE device = {HashDevice(device)}") is { } guest ? Guid.Parse(guest) : null;

    /// <summary>Returns the children of a parent, the oldest account first.</summary>
    public static List<(Guid Id, string Name)> GetChildren(StateStore state, Guid parent) => state.Query(
        $"SELECT id, coalesce(name, '') FROM child WHERE parent = {parent.ToString()} AND NOT isDeleted ORDER BY number",
        static row => (Guid.Parse(row.GetString(0)), row.GetString(1)));

    /// <summary>Finds a parent's child by name.</summary>
    public static Guid? FindChild(StateStore state, Guid parent, string name)
    {
        string? child = state.QueryValue<string>(
            $"SELECT id FROM child WHERE parent = {parent.ToString()} AND nameKey = {Credentials.NormalizeName(name)} AND NOT isDeleted");
        return child is null ? null : Guid.Parse(child);
    }

    public static Guid AddGuest(WebCall call, string device, string locale)
    {
        var parent = Guid.NewGuid();
        call.State.Execute(
            $"""
            INSERT INTO parent (id, device, hasAgreed, locale, made)
            VALUES ({parent.ToString()}, {HashDevice(device)}, 0, {locale}, {call.Clock.GetUtcNow().ToUnixTimeSeconds()})
            """);
        return parent;
    }

    /// <summary>Creates a child's account with everything that a new player has.</summary>
    public Guid AddChild(WebCall call, Guid parent)
    {
        var child = Guid.NewGuid();
        DateTimeOffset now = call.Clock.GetUtcNow();
        call.State.Execute(
            $"""
            INSERT INTO child (id, parent, friendCode, gender, made)
            VALUES ({child.ToString()}, {parent.ToString()}, {CreateFriendCode(call.State)}, 0, {now.ToUnixTimeSeconds()})
            """);
        (int coins, int gems) = (starter.Currency?.GameCurrency ?? 0, starter.Currency?.CashCurrency ?? 0);
        Ledger.Grant(call.State, child, coins, gems, starterItems);
        Pair[] progress = [.. options.CompletedTutorials.Select(key => new Pair { PairKey = key, PairValue = "1", UpdateDate = now.UtcDateTime })];
        PairStore.Write(call.State, child, ProgressGroup, new PairData { Pairs = progress });
        return child;
    }

    /// <summary>Stores a child's name, birth date, age and gender.</summary>
    public static void SetPersonalData(StateStore state, Guid child, ChildRegistrationData registration)
    {
        string name = registration.ChildName!.Trim();
        string? birthDate = registration.BirthDate == default ? null : registration.BirthDate.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        Gender gender = registration.Gender switch { "Boy" => Gender.Male, "Girl" => Gender.Female, _ => Gender.Unknown };
        state.Execute(
            $"""
            UPDATE child SET name = {name}, nameKey = {Credentials.NormalizeName(name)}, birthDate = {birthDate}, age = {registration.Age},
                gender = {(int)gender}
            WHERE id = {child.ToString()}
            """);
    }

    /// <summary>
    /// Opens sessions for a parent and all its children. The child with the given name or ID comes first in the list, because the
    /// game plays as the first one.
    /// </summary>
    public ParentLoginInfo LogIn(WebCall call, Guid parent, string name = "", Guid? child = null)
    {
        StateStore state = call.State;
        List<(Guid Id, string Name)> children = GetChildren(state, parent);
        children.ForEach(player => letter.SendIfDue(state, player.Id, call.Clock.GetUtcNow()));
        string email = state.QueryValue<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") ?? "";
        return new ParentLoginInfo
        {
            UserName = email,
            Email = email,
            ApiToken = sessions.Open(parent),
            UserID = parent.ToString(),
            Status = MembershipUserStatus.Success,
            ChildList = [.. children
                .OrderByDescending(player => player.Id == child || Credentials.NormalizeName(player.Name) == Credentials.NormalizeName(name))
                .Select(player => new UserLoginInfo
                {
                    UserName = AccountAccess.GetDisplayName(state, player.Id),
                    UserID = player.Id.ToString(),
                    ApiToken = sessions.Open(player.Id),
                })],
            LinkedExternalUserData = Links.GetLinkedAccount(state, parent),
        };
    }

    /// <summary>Returns the hash of a device's name. The name itself is not stored, because it is enough to log in as the guest.</summary>
    private static string HashDevice(string device) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(device)));

    /// <summary>Creates a unique friend code. It has no vowels, so that it can't spell a word.</summary>
    private static string CreateFriendCode(StateStore state)
    {
        string code;
        do
        {
            code = RandomNumberGenerator.GetString("BCDFGHJKLMNPQRSTVWXYZ23456789", 8);
        }
        while (state.QueryValue<long>($"SELECT count(*) FROM child WHERE friendCode = {code}") > 0);
        return code;
    }
}

/// <summary>The money and items of a new player.</summary>
public sealed class Starter
{
    [XmlElement("UserGameCurrency")]
    public UserGameCurrency? Currency;

    [XmlElement("CommonInventoryRequest")]
    public List<CommonInventoryRequest> Items = [];
}
