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

/// <summary>Makes parents and children, and signs them in.</summary>
internal sealed class Families
{
    /// <summary>The group of pairs in which the game notes what a player is through with.</summary>
    private const int ProgressGroup = 1;

    private readonly Sessions sessions;
    private readonly WelcomeLetter letter;
    private readonly Starter starter;
    private readonly ItemAmount[] belongings;
    private readonly BackendOptions options;

    public Families(ServiceRoutes routes)
    {
        AccountAccess.Prepare(routes.State);
        PairStore.Prepare(routes.State);
        Ledger.Prepare(routes.State);
        sessions = routes.Sessions;
        letter = new WelcomeLetter(routes);
        options = routes.Options;
        starter = ServerTable.Read<Starter>(routes.Options, nameof(Starter));
        belongings = routes.Options.Belongings is { } given
            ? [.. given.Select(static item => new ItemAmount(item.Item, item.Number))]
            : [.. starter.Items.Select(static item => new ItemAmount(item.ItemID ?? 0, item.Quantity))];
    }

    /// <summary>Whether the user has agreed to the terms, now or before; agreement is remembered.</summary>
    public static bool HasAgreed(StateStore state, Guid parent, UserPolicy? policy)
    {
        if (IsFull(policy))
        {
            state.Execute($"UPDATE parent SET hasAgreed = 1 WHERE id = {parent.ToString()}");
        }
        return state.Value<long>($"SELECT hasAgreed FROM parent WHERE id = {parent.ToString()}") != 0;
    }

    public static bool IsFull(UserPolicy? policy) => policy is { TermsAndConditions: true, PrivacyPolicy: true };

    /// <summary>Makes the account of a parent, or turns that of a device's guest into it: all that the guest has stays where it is.</summary>
    public static Guid AddParent(WebCall call, Guid? guest, string email, string password, string locale, bool hasAgreed)
    {
        Guid parent = guest ?? Guid.NewGuid();
        call.State.Execute(
            $"""
            INSERT INTO parent (id, email, password, hasAgreed, locale, made)
            VALUES ({parent.ToString()}, {email}, {Passwords.Protect(password)}, {hasAgreed}, {locale}, {call.Clock.GetUtcNow().ToUnixTimeSeconds()})
            ON CONFLICT (id) DO UPDATE SET device = NULL, email = excluded.email, password = excluded.password, hasAgreed = max(hasAgreed, excluded.hasAgreed), locale = excluded.locale
            """);
        return parent;
    }

    /// <summary>The parent's row of a device's guest; none when there is no such guest, or when it has registered.</summary>
    public static Guid? FindGuest(StateStore state, string device) =>
        state.Value<string>($"SELECT id FROM parent WHERE device = {DigestOf(device)}") is { } guest ? Guid.Parse(guest) : null;

    /// <summary>The children of a parent, the oldest account first.</summary>
    public static List<(Guid Id, string Name)> ChildrenOf(StateStore state, Guid parent) => state.Query(
        $"SELECT id, coalesce(name, '') FROM child WHERE parent = {parent.ToString()} AND NOT isDeleted ORDER BY number",
        static row => (Guid.Parse(row.GetString(0)), row.GetString(1)));

    /// <summary>A parent's child of a name.</summary>
    public static Guid? FindChild(StateStore state, Guid parent, string name) =>
        state.Value<string>($"SELECT id FROM child WHERE parent = {parent.ToString()} AND nameKey = {Credentials.KeyOf(name)} AND NOT isDeleted") is { } child ? Guid.Parse(child) : null;

    public static Guid AddGuest(WebCall call, string device, string locale)
    {
        var parent = Guid.NewGuid();
        call.State.Execute($"INSERT INTO parent (id, device, hasAgreed, locale, made) VALUES ({parent.ToString()}, {DigestOf(device)}, 0, {locale}, {call.Clock.GetUtcNow().ToUnixTimeSeconds()})");
        return parent;
    }

    /// <summary>Makes a child, with all that a new player has.</summary>
    public Guid AddChild(WebCall call, Guid parent)
    {
        var child = Guid.NewGuid();
        call.State.Execute(
            $"INSERT INTO child (id, parent, friendCode, gender, made) VALUES ({child.ToString()}, {parent.ToString()}, {InventCode(call.State)}, 0, {call.Clock.GetUtcNow().ToUnixTimeSeconds()})");
        (int coins, int gems) = (starter.Currency?.GameCurrency ?? 0, starter.Currency?.CashCurrency ?? 0);
        Ledger.Grant(call.State, child, coins, gems, belongings);
        PairStore.Write(call.State, child, ProgressGroup, new PairData { Pairs = [.. options.KnownLessons.Select(key => new Pair { PairKey = key, PairValue = "1", UpdateDate = call.Clock.GetUtcNow().UtcDateTime })] });
        return child;
    }

    /// <summary>Gives a child its name and what else was told of it.</summary>
    public static void Describe(StateStore state, Guid child, ChildRegistrationData about)
    {
        string name = about.ChildName!.Trim();
        string? birthDate = about.BirthDate == default ? null : about.BirthDate.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        Gender gender = about.Gender switch { "Boy" => Gender.Male, "Girl" => Gender.Female, _ => Gender.Unknown };
        state.Execute($"UPDATE child SET name = {name}, nameKey = {Credentials.KeyOf(name)}, birthDate = {birthDate}, age = {about.Age}, gender = {(int)gender} WHERE id = {child.ToString()}");
    }

    /// <summary>Opens sessions for a parent and all children. The child whose name or id is given comes first: it is the one that plays.</summary>
    public ParentLoginInfo SignIn(WebCall call, Guid parent, string name = "", Guid? child = null)
    {
        StateStore state = call.State;
        List<(Guid Id, string Name)> children = ChildrenOf(state, parent);
        children.ForEach(one => letter.SendWhenDue(state, one.Id, call.Clock.GetUtcNow()));
        string email = state.Value<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") ?? "";
        return new ParentLoginInfo
        {
            UserName = email,
            Email = email,
            ApiToken = sessions.Open(parent),
            UserID = parent.ToString(),
            Status = MembershipUserStatus.Success,
            ChildList = [.. children
                .OrderByDescending(one => one.Id == child || Credentials.KeyOf(one.Name) == Credentials.KeyOf(name))
                .Select(one => new UserLoginInfo { UserName = AccountAccess.NameOf(state, one.Id), UserID = one.Id.ToString(), ApiToken = sessions.Open(one.Id) })],
            LinkedExternalUserData = Links.Of(state, parent),
        };
    }

    /// <summary>A device's name opens its guest's account, so only a digest is kept.</summary>
    private static string DigestOf(string device) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(device)));

    /// <summary>A code that players can tell each other. Without vowels it spells no words.</summary>
    private static string InventCode(StateStore state)
    {
        string code;
        do
        {
            code = RandomNumberGenerator.GetString("BCDFGHJKLMNPQRSTVWXYZ23456789", 8);
        }
        while (state.Value<long>($"SELECT count(*) FROM child WHERE friendCode = {code}") > 0);
        return code;
    }
}

/// <summary>What a new player has.</summary>
public sealed class Starter
{
    [XmlElement("UserGameCurrency")]
    public UserGameCurrency? Currency;

    [XmlElement("CommonInventoryRequest")]
    public List<CommonInventoryRequest> Items = [];
}
