using System.Runtime.CompilerServices;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Util;

namespace Backend.Accounts;

/// <summary>Creates and deletes accounts.</summary>
internal sealed class RegistrationModule : IServiceModule
{
    private const int MaxNameLength = 100;

    private FamilyAccounts accounts = null!;
    private Sessions sessions = null!;
    private NameRules names = null!;

    public void AddTo(ServiceRoutes routes)
    {
        accounts = new FamilyAccounts(routes);
        sessions = routes.Sessions;
        names = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.RegistrationV3, "RegisterParent", AuthenticationKind.None, call =>
            call.CreateEncryptedResponse(RegisterParent(call))));
        routes.Add(new WebMethod(ServiceFamily.RegistrationV4, "RegisterChild", call => call.CreateEncryptedResponse(RegisterChild(call)))
        {
            SignedFields = ["childRegistrationData"],
        });
        routes.Add(new WebMethod(ServiceFamily.RegistrationV3, "DeleteProfile", call => ServiceResponse.Xml(DeleteProfile(call))));
        routes.Add(new WebMethod(ServiceFamily.RegistrationV4, "SendAccountActivationReminder", static call =>
        {
            ActivationReminderRequest request = call.GetDecryptedRecord<ActivationReminderRequest>("activationReminderRequest");
            return ServiceResponse.Xml(Credentials.Check(call, request.Email, request.Pwd, out _) switch
            {
                // Accounts are active from the start.
                MembershipUserStatus.Success => ActivationReminderResponse.ACCOUNT_ALREADY_ACTIVATED,
                MembershipUserStatus.InvalidUserName => ActivationReminderResponse.EMAIL_NOT_MATCHED,
                _ => ActivationReminderResponse.EMAIL_AUTHORIZATION_FAILED,
            });
        }));
    }

    /// <summary>Creates a parent and its children. A guest who registers keeps its account, which gets the e-mail address, the password and the name.</summary>
    private RegistrationResult RegisterParent(WebCall call)
    {
        ParentRegistrationData registration = call.GetDecryptedRecord<ParentRegistrationData>("parentRegistrationData");
        string email = Credentials.NormalizeName(registration.Email ?? "");
        // The XML reader returns null for a list without entries.
        ChildRegistrationData[] entries = registration.ChildList ?? [];
        ChildRegistrationData[] children = Array.FindAll(entries, static child => !string.IsNullOrWhiteSpace(child.ChildName));
        // The guest's device is named either in the entry of the child that takes over its progress, or in an entry without a
        // child's name.
        ChildRegistrationData? guestEntry = Array.Find(entries, static child => child is { IsGuest: true, GuestUserName.Length: > 0 });
        Guid? guest = guestEntry is null ? null : FamilyAccounts.FindGuest(call.State, guestEntry.GuestUserName!);
        MembershipUserStatus status = CheckParent(call.State, email, registration.Password ?? "", children);
        if (status == MembershipUserStatus.DuplicateEmail
            && guestEntry is not null
            && guest is null
            && IsAlreadyRegistered(call, email, registration.Password, children))
        {
            // An earlier request already converted the guest into this account, but its response was lost.
            return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = Credentials.FindParent(call.State, email).ToString() };
        }
        if (status != MembershipUserStatus.Success)
        {
            return new RegistrationResult { Status = status };
        }
        Guid parent = FamilyAccounts.AddParent(
            call, guest, email, registration.Password!, registration.Locale ?? "", FamilyAccounts.IsAccepted(registration.UserPolicy));
        Queue<Guid> guestChildren = new(FamilyAccounts.GetChildren(call.State, parent).Select(static child => child.Id));
        foreach (ChildRegistrationData child in children.OrderByDescending(child => child == guestEntry))
        {
            FamilyAccounts.SetPersonalData(call.State, guestChildren.TryDequeue(out Guid guestChild) ? guestChild : accounts.AddChild(call, parent), child);
        }
        return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = parent.ToString() };
    }

    /// <summary>Whether the password belongs to the e-mail address, and the children's names to the same parent.</summary>
    private static bool IsAlreadyRegistered(WebCall call, string email, string? password, ChildRegistrationData[] children) =>
        Array.TrueForAll(children, child => Credentials.FindParent(call.State, child.ChildName!) == Credentials.FindParent(call.State, email))
        && Credentials.Check(call, email, password, out _) == MembershipUserStatus.Success;

    private MembershipUserStatus CheckParent(StateStore state, string email, string password, ChildRegistrationData[] children)
    {
        if (!Utilities.IsValidEmail(email) || email.Length > MaxNameLength)
        {
            return MembershipUserStatus.InvalidEmail;
        }
        if (password.Length < Passwords.MinLength)
        {
            return MembershipUserStatus.PasswordLengthMismatch;
        }
        if (Credentials.FindParent(state, email) is not null)
        {
            return MembershipUserStatus.DuplicateEmail;
        }
        MembershipUserStatus status =
            children.Select(child => CheckName(state, child.ChildName!, null)).FirstOrDefault(static status => status != MembershipUserStatus.Success);
        return status == MembershipUserStatus.Success
            && children.DistinctBy(static child => Credentials.NormalizeName(child.ChildName!)).Count() < children.Length
            ? MembershipUserStatus.DuplicateUserName
            : status;
    }

    /// <summary>
    /// Checks whether a child may have a name. Its parent's e-mail address is allowed, because the game uses it when it doesn't ask
    /// for a name.
    /// </summary>
    private MembershipUserStatus CheckName(StateStore state, string name, Guid? parent)
    {
        string key = Credentials.NormalizeName(name);
        bool isAddress = parent is not null && state.QueryValue<string>($"SELECT id FROM parent WHERE email = {key}") == parent.ToString();
        if (key.Length is 0 or > MaxNameLength || key.Any(char.IsWhiteSpace))
        {
            return MembershipUserStatus.InvalidChildUserName;
        }
        if (names.IsBlocked(key) && !isAddress)
        {
            return MembershipUserStatus.UserNameContainsBadWord;
        }
        bool isFree = state.QueryValue<long>($"SELECT count(*) FROM child WHERE nameKey = {key}") == 0
            && (isAddress || Credentials.FindParent(state, key) is null);
        return isFree ? MembershipUserStatus.Success : MembershipUserStatus.DuplicateUserName;
    }

    private RegistrationResult RegisterChild(WebCall call)
    {
        ChildRegistrationData registration = call.GetDecryptedRecord<ChildRegistrationData>("childRegistrationData");
        Guid parent = call.User!.Value;
        if (call.State.QueryValue<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") is null)
        {
            return new RegistrationResult { Status = MembershipUserStatus.InvalidApiToken };
        }
        MembershipUserStatus status = CheckName(call.State, registration.ChildName ?? "", parent);
        if (status == MembershipUserStatus.DuplicateUserName && FamilyAccounts.FindChild(call.State, parent, registration.ChildName!) is { } existingChild)
        {
            // An earlier request already created this child, but its response was lost; otherwise the game would not ask again.
            return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = existingChild.ToString() };
        }
        if (status != MembershipUserStatus.Success)
        {
            return new RegistrationResult { Status = status };
        }
        Guid? guest = registration is { IsGuest: true, GuestUserName.Length: > 0 } ? FamilyAccounts.FindGuest(call.State, registration.GuestUserName) : null;
        Guid child = guest is { } guestId ? MoveGuestChild(call, guestId, parent) : accounts.AddChild(call, parent);
        FamilyAccounts.SetPersonalData(call.State, child, registration);
        return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = child.ToString() };
    }

    /// <summary>
    /// Moves a guest's child to a registered parent. The child's data is stored under the child's ID, so it moves along. Creates a
    /// new child if the guest has none.
    /// </summary>
    private Guid MoveGuestChild(WebCall call, Guid guest, Guid parent)
    {
        if (FamilyAccounts.GetChildren(call.State, guest) is not [var child, ..])
        {
            return accounts.AddChild(call, parent);
        }
        call.State.Execute($"UPDATE child SET parent = {parent.ToString()} WHERE parent = {guest.ToString()}");
        DeleteUserData(call.State, guest, newOwner: parent);
        call.State.Execute($"DELETE FROM parent WHERE id = {guest.ToString()}");
        sessions.CloseAll(guest);
        return child.Id;
    }

    private DeleteProfileStatus DeleteProfile(WebCall call)
    {
        Guid child = call.GetUser("userID");
        List<(string Parent, bool IsDeleted)> rows = call.State.Query(
            $"SELECT parent, isDeleted FROM child WHERE id = {child.ToString()}",
            static row => (row.GetString(0), row.GetBoolean(1)));
        if (rows.Count == 0)
        {
            return AccountAccess.IsKnown(call.State, child) ? DeleteProfileStatus.NOT_A_PROFILE_ACCOUNT : DeleteProfileStatus.PROFILE_NOT_FOUND;
        }
        if (rows[0].Parent != AccountAccess.GetParentId(call.State, call.User!.Value).ToString())
        {
            return DeleteProfileStatus.PROFILE_NOT_OWNED_BY_THIS_OWNER;
        }
        if (rows[0].IsDeleted)
        {
            return DeleteProfileStatus.ALREADY_DELETED;
        }
        DeleteUserData(call.State, child);
        call.State.Execute($"UPDATE child SET isDeleted = 1, name = NULL, nameKey = NULL, birthDate = NULL, age = NULL WHERE id = {child.ToString()}");
        sessions.CloseAll(child);
        return DeleteProfileStatus.SUCCESS;
    }

    /// <summary>
    /// Deletes everything that the backend has stored for a user: the rows of all tables with a column "user". If there is a new
    /// owner, that user gets the rows that don't conflict with existing ones. Sessions are kept, because the response to the current
    /// request is stored with its session.
    /// </summary>
    private static void DeleteUserData(StateStore state, Guid user, Guid? newOwner = null)
    {
        List<string> tables = state.Query(
            $"""
            SELECT tables.name FROM sqlite_master tables, pragma_table_info(tables.name) columns
            WHERE tables.type = 'table' AND columns.name = 'user' AND tables.name <> 'session'
            """,
            static row => row.GetString(0));
        foreach (string table in tables)
        {
            if (newOwner is not null)
            {
                state.Execute(
                    FormattableStringFactory.Create($"UPDATE OR IGNORE \"{table}\" SET user = {{0}} WHERE user = {{1}}", newOwner.ToString(), user.ToString()));
            }
            state.Execute(FormattableStringFactory.Create($"DELETE FROM \"{table}\" WHERE user = {{0}}", user.ToString()));
        }
    }
}
