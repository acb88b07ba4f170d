using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>
/// Ties a parent's account to a second one of the same player. The accounts of this installation are all there are, so the
/// second one is another parent's.
/// </summary>
internal static class Links
{
    public static LinkedExternalUserInfo? Of(StateStore state, Guid parent) =>
        state.Value<string>($"SELECT link.email FROM parent JOIN parent link ON link.id = parent.link WHERE parent.id = {parent.ToString()}") is { } name
            ? new LinkedExternalUserInfo { UsersLastName = name, IsAccountLinked = true }
            : null;

    public static LinkedExternalUserInfo Make(WebCall call)
    {
        ExternalLoginRequest request = call.GetSecretRecord<ExternalLoginRequest>("externalLoginData");
        Guid parent = AccountAccess.FamilyOf(call.State, call.User!.Value);
        if (call.State.Value<string>($"SELECT email FROM parent WHERE id = {parent.ToString()}") is null)
        {
            return new LinkedExternalUserInfo { LoginStatus = MembershipUserStatus.InvalidApiToken };
        }
        MembershipUserStatus status = Credentials.Check(call, request.UserName, request.Password, out Guid other);
        if (status == MembershipUserStatus.Success && other == parent)
        {
            status = MembershipUserStatus.InvalidUserName;
        }
        if (status == MembershipUserStatus.Success && call.State.Value<string>($"SELECT id FROM parent WHERE link = {other.ToString()}") is { } holder && holder != parent.ToString())
        {
            status = MembershipUserStatus.ExistingVlxUser;
        }
        if (status != MembershipUserStatus.Success)
        {
            return new LinkedExternalUserInfo { LoginStatus = status };
        }
        call.State.Execute($"UPDATE parent SET link = {other.ToString()} WHERE id = {parent.ToString()}");
        return Of(call.State, parent)!;
    }
}
