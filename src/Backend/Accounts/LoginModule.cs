/*
 * Registers the web methods that check credentials, log accounts in, list children and open or
 * close sessions. A guest or parent logs in first through FamilyAccounts; LoginChild then opens a
 * session for one child whom the caller may play as. GetPlayableChildren decides this for both
 * GetChildList and LoginChild, so the list and the login agree. Failed guest and parent logins are
 * reported as a status in the response, while a child who isn't allowed raises an exception.
 */
using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Signs guests, parents and children in and out.</summary>
internal sealed class LoginModule : IServiceModule
{
    /// <summary>
    /// Both fields are set in AddTo, before the handlers that use them are registered, so no login
    /// method may run earlier.
    /// </summary>
    private FamilyAccounts accounts = null!;
    private Sessions sessions = null!;

    public void AddTo(ServiceRoutes routes)
    {
        accounts = new FamilyAccounts(routes);
        sessions = routes.Sessions;
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginGuest", AuthenticationKind.None, call =>
            call.CreateEncryptedResponse(LoginGuest(call))));
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginParent", AuthenticationKind.None, call =>
            call.CreateEncryptedResponse(LoginParent(call))));
        // Only tells whether the password is right: the account id is dropped and no session is
        // opened here.
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "AuthenticateUser", AuthenticationKind.None, static call =>
            ServiceResponse.Xml(
                Credentials.Check(call, call.GetDecryptedText("username"), call.GetDecryptedText("password"), out _) == MembershipUserStatus.Success)));
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginLinkedExternalUser", AuthenticationKind.Token, static call =>
            call.CreateEncryptedResponse(Links.Link(call))));
        routes.Add(new WebMethod(ServiceFamily.Authentication, "LoginChild", LoginChild) { SignedFields = ["childUserID", "locale"] });
        routes.Add(new WebMethod(ServiceFamily.Membership, "GetChildList", AuthenticationKind.Token, GetChildList));
        // Needs no valid login, and answers true whatever the token is.
        routes.Add(new WebMethod(ServiceFamily.Content, "SetUserLogoff", AuthenticationKind.None, call =>
        {
            sessions.Close(call.Token);
            return ServiceResponse.Xml(true);
        }));
    }

    /// <summary>Returns the children that the caller may play as: all children of a parent, or only the calling child.</summary>
    private static IEnumerable<(Guid Id, string Name)> GetPlayableChildren(WebCall call)
    {
        // For a parent with the children A and B, the parent gets both, while A gets only A,
        // because A's id matches neither the parent nor B.
        Guid user = call.User!.Value;
        Guid parent = AccountAccess.GetParentId(call.State, user);
        return FamilyAccounts.GetChildren(call.State, parent).Where(child => user == parent || user == child.Id);
    }

    /// <summary>Returns the children. If there are none, the body is empty: only then does the game create the first one.</summary>
    private static ServiceResponse GetChildList(WebCall call)
    {
        // Each entry is "id,name". An id contains no comma, so the first comma always ends it,
        // even if the name has commas too.
        string[] children = [.. GetPlayableChildren(call).Select(static child => $"{child.Id},{child.Name}")];
        return children.Length == 0 ? new ServiceResponse() : ServiceResponse.Xml(new ChildListInfo { ChildInfo = children });
    }

    private ParentLoginInfo LoginGuest(WebCall call)
    {
        GuestLoginData login = call.GetDecryptedRecord<GuestLoginData>("guestLoginData");
        if (string.IsNullOrWhiteSpace(login.UserName))
        {
            return new ParentLoginInfo { Status = MembershipUserStatus.InvalidUserName };
        }
        // The name alone identifies a guest: a known name returns to the same account, and a new
        // one creates it.
        Guid guest = FamilyAccounts.FindGuest(call.State, login.UserName) ?? FamilyAccounts.AddGuest(call, login.UserName, login.Locale ?? "");
        // Checked at each login and not just for new guests, so that an account without children
        // gets one before the game asks for the list.
        if (FamilyAccounts.GetChildren(call.State, guest).Count == 0)
        {
            accounts.AddChild(call, guest);
        }
        // The terms are checked last. A guest who hasn't accepted them already has an account and
        // a child, which the next attempt finds again.
        return FamilyAccounts.HasAcceptedTerms(call.State, guest, login.UserPolicy)
            ? accounts.LogIn(call, guest)
            : new ParentLoginInfo { Status = MembershipUserStatus.UserPolicyNotAccepted };
    }

    private ParentLoginInfo LoginParent(WebCall call)
    {
        ParentLoginData login = call.GetDecryptedRecord<ParentLoginData>("parentLoginData");
        MembershipUserStatus status = Credentials.Check(call, login.UserName, login.Password, out Guid parent);
        // Separates a name that was not found from a blank one: a blank name keeps
        // InvalidUserName.
        if (status == MembershipUserStatus.InvalidUserName && !string.IsNullOrWhiteSpace(login.UserName))
        {
            status = MembershipUserStatus.UserNameDoesNotExists;
        }
        // Looked up only after the password was accepted, because the parent's id is needed for
        // it.
        if (status == MembershipUserStatus.Success && !FamilyAccounts.HasAcceptedTerms(call.State, parent, login.UserPolicy))
        {
            status = MembershipUserStatus.UserPolicyNotAccepted;
        }
        return status == MembershipUserStatus.Success
            ? accounts.LogIn(call, parent, login.UserName!, login.ChildUserID)
            : new ParentLoginInfo { Status = status };
    }

    private ServiceResponse LoginChild(WebCall call)
    {
        string childId = call.GetDecryptedText("childUserID");
        foreach ((Guid child, _) in GetPlayableChildren(call))
        {
            // Guid.ToString writes lower-case digits, so the comparison ignores case to accept an
            // id sent in upper case.
            if (child.ToString().Equals(childId, StringComparison.OrdinalIgnoreCase))
            {
                return call.CreateEncryptedResponse(sessions.Open(child));
            }
        }
        throw new BadRequestException("the child does not belong to the caller");
    }
}
