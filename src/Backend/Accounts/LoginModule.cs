using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Signs guests, parents and children in and out.</summary>
internal sealed class LoginModule : IServiceModule
{
    private Families families = null!;
    private Sessions sessions = null!;

    public void AddTo(ServiceRoutes routes)
    {
        families = new Families(routes);
        sessions = routes.Sessions;
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginGuest", call => call.AnswerSecretly(LoginGuest(call))) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginParent", call => call.AnswerSecretly(LoginParent(call))) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "AuthenticateUser", static call =>
            WebAnswer.Xml(Credentials.Check(call, call.GetSecretText("username"), call.GetSecretText("password"), out _) == MembershipUserStatus.Success)) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "LoginLinkedExternalUser", static call => call.AnswerSecretly(Links.Make(call))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Authentication, "LoginChild", LoginChild) { SignedFields = ["childUserID", "locale"] });
        routes.Add(new WebMethod(ServiceFamily.Membership, "GetChildList", GetChildList) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "SetUserLogoff", call =>
        {
            sessions.Close(call.Token);
            return WebAnswer.Xml(true);
        }) { Demands = Proof.None });
    }

    /// <summary>The children that a caller may play as: a parent's all, a child's only itself.</summary>
    private static IEnumerable<(Guid Id, string Name)> PlayersOf(WebCall call)
    {
        Guid user = call.User!.Value;
        Guid parent = AccountAccess.FamilyOf(call.State, user);
        return Families.ChildrenOf(call.State, parent).Where(child => user == parent || user == child.Id);
    }

    /// <summary>Who has no children gets an empty body: only then does the game make the first one.</summary>
    private static WebAnswer GetChildList(WebCall call)
    {
        string[] children = [.. PlayersOf(call).Select(static child => $"{child.Id},{child.Name}")];
        return children.Length == 0 ? new WebAnswer() : WebAnswer.Xml(new ChildListInfo { ChildInfo = children });
    }

    private ParentLoginInfo LoginGuest(WebCall call)
    {
        GuestLoginData login = call.GetSecretRecord<GuestLoginData>("guestLoginData");
        if (string.IsNullOrWhiteSpace(login.UserName))
        {
            return new ParentLoginInfo { Status = MembershipUserStatus.InvalidUserName };
        }
        Guid guest = Families.FindGuest(call.State, login.UserName) ?? Families.AddGuest(call, login.UserName, login.Locale ?? "");
        if (Families.ChildrenOf(call.State, guest).Count == 0)
        {
            families.AddChild(call, guest);
        }
        return Families.HasAgreed(call.State, guest, login.UserPolicy)
            ? families.SignIn(call, guest)
            : new ParentLoginInfo { Status = MembershipUserStatus.UserPolicyNotAccepted };
    }

    private ParentLoginInfo LoginParent(WebCall call)
    {
        ParentLoginData login = call.GetSecretRecord<ParentLoginData>("parentLoginData");
        MembershipUserStatus status = Credentials.Check(call, login.UserName, login.Password, out Guid parent);
        if (status == MembershipUserStatus.InvalidUserName && !string.IsNullOrWhiteSpace(login.UserName))
        {
            status = MembershipUserStatus.UserNameDoesNotExists;
        }
        if (status == MembershipUserStatus.Success && !Families.HasAgreed(call.State, parent, login.UserPolicy))
        {
            status = MembershipUserStatus.UserPolicyNotAccepted;
        }
        return status == MembershipUserStatus.Success
            ? families.SignIn(call, parent, login.UserName!, login.ChildUserID)
            : new ParentLoginInfo { Status = status };
    }

    private WebAnswer LoginChild(WebCall call)
    {
        string wanted = call.GetSecretText("childUserID");
        foreach ((Guid child, _) in PlayersOf(call))
        {
            if (child.ToString().Equals(wanted, StringComparison.OrdinalIgnoreCase))
            {
                return call.AnswerSecretly(sessions.Open(child));
            }
        }
        throw new BadCallException("the child is not the caller's");
    }
}
