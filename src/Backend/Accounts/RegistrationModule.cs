using System.Runtime.CompilerServices;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Util;

namespace Backend.Accounts;

/// <summary>Makes accounts and deletes them.</summary>
internal sealed class RegistrationModule : IServiceModule
{
    private const int LongestName = 100;

    private Families families = null!;
    private Sessions sessions = null!;
    private NameRules names = null!;

    public void AddTo(ServiceRoutes routes)
    {
        families = new Families(routes);
        sessions = routes.Sessions;
        names = NameRules.Read(routes.Options);
        routes.Add(new WebMethod(ServiceFamily.RegistrationV3, "RegisterParent", call => call.AnswerSecretly(RegisterParent(call))) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.RegistrationV4, "RegisterChild", call => call.AnswerSecretly(RegisterChild(call))) { SignedFields = ["childRegistrationData"] });
        routes.Add(new WebMethod(ServiceFamily.RegistrationV3, "DeleteProfile", call => WebAnswer.Xml(DeleteProfile(call))));
        routes.Add(new WebMethod(ServiceFamily.RegistrationV4, "SendAccountActivationReminder", static call =>
        {
            ActivationReminderRequest request = call.GetSecretRecord<ActivationReminderRequest>("activationReminderRequest");
            return WebAnswer.Xml(Credentials.Check(call, request.Email, request.Pwd, out _) switch
            {
                // Accounts are active from the start.
                MembershipUserStatus.Success => ActivationReminderResponse.ACCOUNT_ALREADY_ACTIVATED,
                MembershipUserStatus.InvalidUserName => ActivationReminderResponse.EMAIL_NOT_MATCHED,
                _ => ActivationReminderResponse.EMAIL_AUTHORIZATION_FAILED,
            });
        }));
    }

    /// <summary>Makes a parent and its children. A guest who registers keeps its account, which gets the address, the password and the name.</summary>
    private RegistrationResult RegisterParent(WebCall call)
    {
        ParentRegistrationData about = call.GetSecretRecord<ParentRegistrationData>("parentRegistrationData");
        string email = Credentials.KeyOf(about.Email ?? "");
        // The reader leaves out a list without entries.
        ChildRegistrationData[] entries = about.ChildList ?? [];
        ChildRegistrationData[] children = Array.FindAll(entries, static child => !string.IsNullOrWhiteSpace(child.ChildName));
        // The guest can be named beside the child that takes its progress over, or in an entry of its own.
        ChildRegistrationData? takesOver = Array.Find(entries, static child => child is { IsGuest: true, GuestUserName.Length: > 0 });
        Guid? guest = takesOver is null ? null : Families.FindGuest(call.State, takesOver.GuestUserName!);
        MembershipUserStatus status = CheckParent(call.State, email, about.Password ?? "", children);
        if (status == MembershipUserStatus.DuplicateEmail && takesOver is not null && guest is null && IsOwn(call, email, about.Password, children))
        {
            // The guest has become this very account, and the game has not heard of it.
            return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = Credentials.FindOwner(call.State, email).ToString() };
        }
        if (status != MembershipUserStatus.Success)
        {
            return new RegistrationResult { Status = status };
        }
        Guid parent = Families.AddParent(call, guest, email, about.Password!, about.Locale ?? "", Families.IsFull(about.UserPolicy));
        Queue<Guid> taken = new(Families.ChildrenOf(call.State, parent).Select(static child => child.Id));
        foreach (ChildRegistrationData child in children.OrderByDescending(child => child == takesOver))
        {
            Families.Describe(call.State, taken.TryDequeue(out Guid played) ? played : families.AddChild(call, parent), child);
        }
        return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = parent.ToString() };
    }

    /// <summary>Whether an address, its password and the names of its children belong together.</summary>
    private static bool IsOwn(WebCall call, string email, string? password, ChildRegistrationData[] children) =>
        Array.TrueForAll(children, child => Credentials.FindOwner(call.State, child.ChildName!) == Credentials.FindOwner(call.State, email))
        && Credentials.Check(call, email, password, out _) == MembershipUserStatus.Success;

    private MembershipUserStatus CheckParent(StateStore state, string email, string password, ChildRegistrationData[] children)
    {
        if (!Utilities.IsValidEmail(email) || email.Length > LongestName)
        {
            return MembershipUserStatus.InvalidEmail;
        }
        if (password.Length < Passwords.Shortest)
        {
            return MembershipUserStatus.PasswordLengthMismatch;
        }
        if (Credentials.FindOwner(state, email) is not null)
        {
            return MembershipUserStatus.DuplicateEmail;
        }
        MembershipUserStatus status = children.Select(child => CheckName(state, child.ChildName!, null)).FirstOrDefault(static status => status != MembershipUserStatus.Success);
        return status == MembershipUserStatus.Success && children.DistinctBy(static child => Credentials.KeyOf(child.ChildName!)).Count() < children.Length
            ? MembershipUserStatus.DuplicateUserName
            : status;
    }

    /// <summary>Whether a child may have a name. It can be its own parent's address, which the game takes where no name was asked for.</summary>
    private MembershipUserStatus CheckName(StateStore state, string name, Guid? parent)
    {
        string key = Credentials.KeyOf(name);
        bool isAddress = parent is not null && state.Value<string>($"SELECT id FROM parent WHERE email = {key}") == parent.ToString();
        if (key.Length is 0 or > LongestName || key.Any(char.IsWhiteSpace))
        {
            return MembershipUserStatus.InvalidChildUserName;
        }
        if (names.IsBlocked(key) && !isAddress)
        {
            return MembershipUserStatus.UserNameContainsBadWord;
        }
        bool isFree = state.Value<long>($"SELECT count(*) FROM child WHERE nameKey = {key}") == 0 && (isAddress || Credentials.FindOwner(state, key) is null);
        return isFree ? MembershipUserStatus.Success : MembershipUserStatus.DuplicateUserName;
    }

    private RegistrationResult RegisterChild(WebCall call)
    {
        ChildRegistrationData about = call.GetSecretRecord<ChildRegistrationData>("childRegistrationData");
        Guid parent = call.User!.Value;
        if (call.State.Value<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") is null)
        {
            return new RegistrationResult { Status = MembershipUserStatus.InvalidApiToken };
        }
        MembershipUserStatus status = CheckName(call.State, about.ChildName ?? "", parent);
        if (status == MembershipUserStatus.DuplicateUserName && Families.FindChild(call.State, parent, about.ChildName!) is { } made)
        {
            // It was made before, and the game has not heard of it: otherwise it would not ask.
            return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = made.ToString() };
        }
        if (status != MembershipUserStatus.Success)
        {
            return new RegistrationResult { Status = status };
        }
        Guid? guest = about is { IsGuest: true, GuestUserName.Length: > 0 } ? Families.FindGuest(call.State, about.GuestUserName) : null;
        Guid child = guest is { } known ? TakeOver(call, known, parent) : families.AddChild(call, parent);
        Families.Describe(call.State, child, about);
        return new RegistrationResult { Status = MembershipUserStatus.Success, UserID = child.ToString() };
    }

    /// <summary>Moves a guest's child to a parent that has registered before. What belongs to the child goes by its id, so it comes along.</summary>
    private Guid TakeOver(WebCall call, Guid guest, Guid parent)
    {
        if (Families.ChildrenOf(call.State, guest) is not [var child, ..])
        {
            return families.AddChild(call, parent);
        }
        call.State.Execute($"UPDATE child SET parent = {parent.ToString()} WHERE parent = {guest.ToString()}");
        Empty(call.State, guest, heir: parent);
        call.State.Execute($"DELETE FROM parent WHERE id = {guest.ToString()}");
        sessions.CloseAll(guest);
        return child.Id;
    }

    private DeleteProfileStatus DeleteProfile(WebCall call)
    {
        Guid child = call.GetUser("userID");
        List<(string Parent, bool IsDeleted)> found = call.State.Query(
            $"SELECT parent, isDeleted FROM child WHERE id = {child.ToString()}",
            static row => (row.GetString(0), row.GetBoolean(1)));
        if (found.Count == 0)
        {
            return AccountAccess.IsKnown(call.State, child) ? DeleteProfileStatus.NOT_A_PROFILE_ACCOUNT : DeleteProfileStatus.PROFILE_NOT_FOUND;
        }
        if (found[0].Parent != AccountAccess.FamilyOf(call.State, call.User!.Value).ToString())
        {
            return DeleteProfileStatus.PROFILE_NOT_OWNED_BY_THIS_OWNER;
        }
        if (found[0].IsDeleted)
        {
            return DeleteProfileStatus.ALREADY_DELETED;
        }
        Empty(call.State, child);
        call.State.Execute($"UPDATE child SET isDeleted = 1, name = NULL, nameKey = NULL, birthDate = NULL, age = NULL WHERE id = {child.ToString()}");
        sessions.CloseAll(child);
        return DeleteProfileStatus.SUCCESS;
    }

    /// <summary>
    /// Deletes what any part of the backend has stored of a user: the rows of all tables with a column "user". An heir gets those
    /// that don't collide with its own. Sessions stay: the answer to this call is remembered with its own.
    /// </summary>
    private static void Empty(StateStore state, Guid user, Guid? heir = null)
    {
        List<string> tables = state.Query(
            $"SELECT tables.name FROM sqlite_master tables, pragma_table_info(tables.name) columns WHERE tables.type = 'table' AND columns.name = 'user' AND tables.name <> 'session'",
            static row => row.GetString(0));
        foreach (string table in tables)
        {
            if (heir is not null)
            {
                state.Execute(FormattableStringFactory.Create($"UPDATE OR IGNORE \"{table}\" SET user = {{0}} WHERE user = {{1}}", heir.ToString(), user.ToString()));
            }
            state.Execute(FormattableStringFactory.Create($"DELETE FROM \"{table}\" WHERE user = {{0}}", user.ToString()));
        }
    }
}
