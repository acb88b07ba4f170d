/*
 * Plays the part of a game client for the account tests: it owns a temporary content folder, a
 * movable clock, a game runtime and a running backend. Start writes the tables and then opens the
 * backend, and Restart replaces only the backend, so the folders and the clock carry over. Calls
 * are signed with the backend's own key and secret in Send, which Call and the typed helpers build
 * on. Login and registration also encrypt their record and decrypt the answer. Dispose the device
 * to stop the backend and release the folders.
 */
using System.IO;
using System.Threading.Tasks;
using Backend.Services;
using Veltrix.Accounts;
using Veltrix.Util;
using Veltrix.Web;

namespace Backend.Tests;

/// <summary>A device that calls the account services as the game does.</summary>
internal sealed class Device : IAsyncDisposable
{
    /// <summary>
    /// The characters +, / and = have a meaning of their own in form data, so calls with this name
    /// also depend on correct escaping.
    /// </summary>
    public const string Name = "device+One/=";

    public static readonly UserPolicy Agreement = new() { TermsAndConditions = true, PrivacyPolicy = true };

    private readonly Runtime game = new(new RuntimeOptions());
    /// <summary>
    /// The tables that every device starts with. A test adds further ones through the parameter of
    /// Start.
    /// </summary>
    private readonly TestContent content = new TestContent()
        .Add("server/Starter.xml", """
            <Starter>
              <UserGameCurrency><gc>3000</gc><cc>100</cc></UserGameCurrency>
              <CommonInventoryRequest><iid>17</iid><q>2</q></CommonInventoryRequest>
            </Starter>
            """)
        .Add("server/PairGroups.xml", "<PairGroups><Shared>3</Shared></PairGroups>")
        .Add("server/Messages.xml", """
            <ArrayOfMessageInfo xmlns="urn:quillhaven:service">
              <MessageInfo><MessageID>1</MessageID><MemberMessage>Hello</MemberMessage></MessageInfo>
            </ArrayOfMessageInfo>
            """)
        .Add("server/ProfileQuestions.xml", """
            <QuestionData><QL><Qs>
              <ID>32</ID><Answers><ID>227</ID><QID>32</QID></Answers><Answers><ID>228</ID><QID>32</QID></Answers>
            </Qs></QL></QuestionData>
            """);

    /// <summary>
    /// Number of the last call made through Call. It is raised before use, so the first call sends
    /// 1 and no two of these calls share a value, even after Restart.
    /// </summary>
    private long ticks;

    private Device()
    {
    }

    public MovableClock Clock { get; } = new();

    /// <summary>
    /// Null until Open has run, and replaced by Restart, so don't keep a copy across a restart.
    /// </summary>
    public BackendHost Backend { get; private set; } = null!;

    public string UserFolder => content.UserFolder;

    /// <param name="add">Adds further tables.</param>
    public static async Task<Device> Start(Action<TestContent>? add = null)
    {
        var device = new Device();
        // The tables must be in the folder before Open, because the host starts on that folder.
        add?.Invoke(device.content);
        await device.Open();
        return device;
    }

    public async Task Restart()
    {
        await Backend.DisposeAsync();
        await Open();
    }

    /// <summary>Sends a call that is signed over its fields, and returns the finished request.</summary>
    public NetRequest Call(ServiceFamily family, string method, string token, params (string Name, string Value)[] fields) =>
        Send(family, method, token, ++ticks, fields);

    /// <summary>
    /// Gives a test control over the parts that Call chooses itself: it can repeat or reorder
    /// ticks, send the token under another field name, or sign a text other than the joined field
    /// values.
    /// </summary>
    public NetRequest Send(
        ServiceFamily family,
        string method,
        string token,
        long ticks,
        (string Name, string Value)[] fields,
        string tokenField = "apiToken",
        string signedText = "")
    {
        // Joins only the values, in the order of the fields. The fields a=1 and b=2 are signed as
        // "12", so another order gives another signature.
        string text = signedText.Length > 0 ? signedText : string.Concat(fields.Select(static field => field.Value));
        string signature = Utilities.GetMd5Hash($"{ticks}{Backend.Options.Secret}{token}{text}");
        // The address already ends with a slash, so the first character of the family's path is
        // dropped.
        return game.SendAndWait(NetRequest.Post(Backend.Address + family.Path[1..] + method, [
            new("apiKey", Backend.Options.ApiKey), new(tokenField, token), new("ticks", $"{ticks}"), new("signature", signature),
            .. fields.Select(static field => new KeyValuePair<string, string>(field.Name, field.Value))]));
    }

    /// <summary>Sends only the method's own fields, without keys and signature.</summary>
    public NetRequest CallUnsigned(ServiceFamily family, string method, params (string Name, string Value)[] fields) =>
        game.SendAndWait(NetRequest.Post(
            Backend.Address + family.Path[1..] + method, [.. fields.Select(static field => new KeyValuePair<string, string>(field.Name, field.Value))]));

    public T Request<T>(ServiceFamily family, string method, string token, params (string Name, string Value)[] fields) =>
        Utilities.DeserializeFromXml<T>(Call(family, method, token, fields).Text)!;

    /// <summary>
    /// Without a policy the guest logs in without having agreed to anything. Another device name
    /// stands for another guest.
    /// </summary>
    public ParentLoginInfo LoginGuest(UserPolicy? policy = null, string device = Name) =>
        CallEncrypted<ParentLoginInfo>(
            ServiceFamily.AuthenticationV3, "LoginGuest", "guestLoginData", new GuestLoginData { UserName = device, Locale = "en-US", UserPolicy = policy });

    public ParentLoginInfo LoginParent(string name, string password) =>
        CallEncrypted<ParentLoginInfo>(
            ServiceFamily.AuthenticationV3, "LoginParent", "parentLoginData", new ParentLoginData { UserName = name, Password = password });

    /// <summary>
    /// A guest name marks the child as an existing guest who is being registered. With the default
    /// empty name, a child without a guest account is registered.
    /// </summary>
    public MembershipUserStatus Register(string email, string password, string child, string guest = "") => CallEncrypted<RegistrationResult>(
        ServiceFamily.RegistrationV3,
        "RegisterParent",
        "parentRegistrationData",
        new ParentRegistrationData
        {
            Email = email,
            Password = password,
            UserPolicy = Agreement,
            ChildList = [new ChildRegistrationData { ChildName = child, GuestUserName = guest, IsGuest = guest.Length > 0, Age = 17 }],
        }).Status;

    /// <summary>
    /// Only the encrypted child is signed and appName is left out, which is why the signed text is
    /// passed explicitly. The caller picks the ticks and so can send the same value twice.
    /// </summary>
    public NetRequest RegisterChild(string parentToken, long ticks, ChildRegistrationData child) =>
        Send(
            ServiceFamily.RegistrationV4,
            "RegisterChild",
            parentToken,
            ticks,
            [("appName", "q"), ("childRegistrationData", Encrypt(child))],
            "parentApiToken",
            signedText: Encrypt(child));

    /// <summary>
    /// A string is encrypted as it is, while any other record is first written as XML.
    /// </summary>
    public string Encrypt(object record) => TripleDES.EncryptUnicode(record as string ?? Utilities.SerializeToString(record), Backend.Options.Secret)!;

    /// <summary>
    /// Undoes two layers: the response is an XML string element that holds the encrypted text, and
    /// the decrypted text is the XML of the record.
    /// </summary>
    public T Decrypt<T>(NetRequest response) =>
        Utilities.DeserializeFromXml<T>(TripleDES.DecryptUnicode(Utilities.DeserializeFromXml<string>(response.Text), Backend.Options.Secret))!;

    /// <summary>
    /// Fails the test at once if the server doesn't confirm the change, so callers need no check of
    /// their own.
    /// </summary>
    public void SetPair(string token, int group, string key, string value) => Assert.Contains("true", Call(
        ServiceFamily.Content,
        "SetKeyValuePair",
        token,
        ("pairId", $"{group}"),
        ("contentXML", Utilities.ProcessSendObject(new PairData { Pairs = [new Pair { PairKey = key, PairValue = value }] }))).Text);

    /// <summary>Returns a group of the caller's pairs, each as "key=value".</summary>
    public string GetPairs(string token, int group)
    {
        // A group without pairs gives an empty string. Two pairs give "a=1 b=2", in the order in
        // which the server returns them.
        PairData pairs = Request<PairData>(ServiceFamily.Content, "GetKeyValuePair", token, ("pairId", $"{group}"));
        return string.Join(' ', (pairs.Pairs ?? []).Select(static pair => $"{pair.PairKey}={pair.PairValue}"));
    }

    public async ValueTask DisposeAsync()
    {
        // The client goes first so that it no longer calls the backend, and the folders go last
        // because the backend works in them until it has stopped.
        game.Dispose();
        await Backend.DisposeAsync();
        content.Dispose();
    }

    /// <summary>
    /// The token is empty because these calls come before a login has handed one out.
    /// </summary>
    private T CallEncrypted<T>(ServiceFamily family, string method, string field, object record) =>
        Decrypt<T>(Call(family, method, "", (field, Encrypt(record))));

    /// <summary>
    /// Creating the user folder does nothing if it already exists, so a restart finds the state
    /// that the previous backend left there.
    /// </summary>
    private async Task Open() =>
        Backend = await BackendHost.StartAsync(
            new BackendOptions { ContentFolder = content.ContentFolder, UserFolder = Directory.CreateDirectory(content.UserFolder).FullName, Clock = Clock });
}
