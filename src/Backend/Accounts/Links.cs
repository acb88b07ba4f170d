/*
 * Links the caller's parent account to a second one after checking the second one's name and
 * password. Link runs its checks in order, and the first failure decides the returned status. Only
 * then does it write the link column and read the result back through GetLinkedAccount.
 */
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>
/// Links a parent's account to a second account of the same player. Only accounts of this installation exist, so the second one is
/// another parent's.
/// </summary>
internal static class Links
{
    /// <summary>
    /// Joins the parent table to itself. A parent without a link has no joined row, so the result
    /// is null.
    /// </summary>
    public static LinkedExternalUserInfo? GetLinkedAccount(StateStore state, Guid parent) =>
        state.QueryValue<string>($"SELECT link.email FROM parent JOIN parent link ON link.id = parent.link WHERE parent.id = {parent.ToString()}") is { } name
            ? new LinkedExternalUserInfo { UsersLastName = name, IsAccountLinked = true }
            : null;

    public static LinkedExternalUserInfo Link(WebCall call)
    {
        ExternalLoginRequest request = call.GetDecryptedRecord<ExternalLoginRequest>("externalLoginData");
        Guid parent = AccountAccess.GetParentId(call.State, call.User!.Value);
        // A parent without a stored email is turned away before any password is checked.
        if (call.State.QueryValue<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") is null)
        {
            return new LinkedExternalUserInfo { LoginStatus = MembershipUserStatus.InvalidApiToken };
        }
        MembershipUserStatus status = Credentials.Check(call, request.UserName, request.Password, out Guid linkedParent);
        // Keeps an account from being linked to itself.
        if (status == MembershipUserStatus.Success && linkedParent == parent)
        {
            status = MembershipUserStatus.InvalidUserName;
        }
        // An account can be linked from one parent only. If A is linked to C, B is refused C, but
        // A may link C again.
        if (status == MembershipUserStatus.Success
            && call.State.QueryValue<string>($"SELECT id FROM parent WHERE link = {linkedParent.ToString()}") is { } currentOwner
            && currentOwner != parent.ToString())
        {
            status = MembershipUserStatus.ExistingVlxUser;
        }
        if (status != MembershipUserStatus.Success)
        {
            return new LinkedExternalUserInfo { LoginStatus = status };
        }
        // The link is stored on the caller's row only, and it replaces an earlier one.
        call.State.Execute($"UPDATE parent SET link = {linkedParent.ToString()} WHERE id = {parent.ToString()}");
        return GetLinkedAccount(call.State, parent)!;
    }
}
