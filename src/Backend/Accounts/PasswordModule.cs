/*
 * Handles forgotten and changed passwords of parent accounts. Recover stores the hash of a
 * generated password in spareWord, next to the current one, and puts the readable password in a
 * letter. Update replaces the main password once the current one is confirmed, and clears the
 * spare. Both report their outcome as a status.
 */
using Backend.Services;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Changes passwords, and creates new ones for users who have forgotten theirs.</summary>
internal sealed class PasswordModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        routes.Add(new WebMethod(ServiceFamily.AuthenticationV3, "RecoverPassword", AuthenticationKind.None, static call =>
            ServiceResponse.Xml(Recover(call))));
        routes.Add(new WebMethod(ServiceFamily.Membership, "UpdateParent", AuthenticationKind.Token, static call => ServiceResponse.Xml(Update(call))));
    }

    /// <summary>Writes a letter with a new password. The old password stays valid until the new one is used.</summary>
    private static MembershipUserStatus Recover(WebCall call)
    {
        // Normalized first, because the query compares the text exactly with the stored email.
        string email = Credentials.NormalizeName(call.Get("email"));
        string? parent = call.State.QueryValue<string>($"SELECT id FROM parent WHERE email = {email}");
        if (parent is null)
        {
            return MembershipUserStatus.InvalidEmail;
        }
        // The user name must lead to the same account as the email. A name that isn't found gives
        // null, which also counts as a mismatch.
        if (Credentials.FindParent(call.State, call.Get("username"))?.ToString() != parent)
        {
            return MembershipUserStatus.EmailDoesNotMatchWithRegisteredEmail;
        }
        // Checked before the update, so that no spare password is stored that nobody could read.
        if (!call.Letter.CanBeWritten)
        {
            return MembershipUserStatus.ExternalCallFailed;
        }
        string password = Passwords.Generate();
        // There is one spare per account, so a second request makes the password of the first
        // letter useless.
        call.State.Execute($"UPDATE parent SET spareWord = {Passwords.Hash(password)} WHERE id = {parent}");
        call.Letter.Write(email, password);
        return MembershipUserStatus.Success;
    }

    private static MembershipUserStatus Update(WebCall call)
    {
        UpdateParentRequest request = call.GetRecord<UpdateParentRequest>("parentData");
        Guid parent = AccountAccess.GetParentId(call.State, call.User!.Value);
        // A child may ask too, because both ids are traced to their parent. An id that can't be
        // parsed is refused like one from another family.
        if (!Guid.TryParse(request.UserId, out Guid user) || AccountAccess.GetParentId(call.State, user) != parent)
        {
            return MembershipUserStatus.InvalidApiToken;
        }
        string newPassword = request.NewPassword ?? "";
        if (newPassword.Length < Passwords.MinLength)
        {
            return MembershipUserStatus.PasswordLengthMismatch;
        }
        MembershipUserStatus status = Credentials.Check(call, parent, request.CurrentPassword);
        // If the first request changed "old-one" to "new-one", its repetition fails on "old-one",
        // but "new-one" is already correct. It succeeds without writing again.
        if (status == MembershipUserStatus.InvalidPassword && Credentials.IsCorrectPassword(call.State, parent, newPassword))
        {
            // An earlier request already changed the password, but its response was lost.
            return MembershipUserStatus.Success;
        }
        if (status == MembershipUserStatus.Success)
        {
            // The spare is cleared together with the change, so that a password from a letter
            // stops working as well.
            call.State.Execute($"UPDATE parent SET password = {Passwords.Hash(newPassword)}, spareWord = NULL WHERE id = {parent.ToString()}");
        }
        return status;
    }
}
