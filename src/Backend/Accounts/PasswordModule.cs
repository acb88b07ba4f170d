using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Changes passwords, and helps who has forgotten one.</summary>
internal sealed class PasswordModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "RecoverPassword", static call => WebAnswer.Xml(Recover(call))) { Demands = Proof.None });
        routes.Add(new WebMethod(ServiceFamily.Membership, "UpdateParent", static call => WebAnswer.Xml(Update(call))) { Demands = Proof.Token });
    }

    /// <summary>The letter's password works beside the old one until it is used; then it takes its place.</summary>
    private static MembershipUserStatus Recover(WebCall call)
    {
        string email = Credentials.KeyOf(call.Get("email"));
        string? parent = call.State.Value<string>($"SELECT id FROM parent WHERE email = {email}");
        if (parent is null)
        {
            return MembershipUserStatus.InvalidEmail;
        }
        if (Credentials.FindOwner(call.State, call.Get("username"))?.ToString() != parent)
        {
            return MembershipUserStatus.EmailDoesNotMatchWithRegisteredEmail;
        }
        if (!call.Letter.CanBeWritten)
        {
            return MembershipUserStatus.ExternalCallFailed;
        }
        string password = Passwords.Invent();
        call.State.Execute($"UPDATE parent SET spareWord = {Passwords.Protect(password)} WHERE id = {parent}");
        call.Letter.Write(email, password);
        return MembershipUserStatus.Success;
    }

    private static MembershipUserStatus Update(WebCall call)
    {
        UpdateParentRequest request = call.GetRecord<UpdateParentRequest>("parentData");
        Guid parent = AccountAccess.FamilyOf(call.State, call.User!.Value);
        if (!Guid.TryParse(request.UserId, out Guid user) || AccountAccess.FamilyOf(call.State, user) != parent)
        {
            return MembershipUserStatus.InvalidApiToken;
        }
        string wanted = request.NewPassword ?? "";
        if (wanted.Length < Passwords.Shortest)
        {
            return MembershipUserStatus.PasswordLengthMismatch;
        }
        MembershipUserStatus status = Credentials.Check(call, parent, request.CurrentPassword);
        if (status == MembershipUserStatus.InvalidPassword && Credentials.IsPassword(call.State, parent, wanted))
        {
            // The call was carried out before, and the game has not heard of it.
            return MembershipUserStatus.Success;
        }
        if (status == MembershipUserStatus.Success)
        {
            call.State.Execute($"UPDATE parent SET password = {Passwords.Protect(wanted)}, spareWord = NULL WHERE id = {parent.ToString()}");
        }
        return status;
    }
}
