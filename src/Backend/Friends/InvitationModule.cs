/*
 * Lets a player invite others by e-mail. AddTo creates the tables and registers the handler, which
 * checks the inviter's name once and then calls Invite for each address. Invite records the user
 * and address as a row, then writes the letter as a text file into the user folder. The row must
 * come first, because its number names the file and its uniqueness decides whether a letter is
 * written.
 */
using System.Net.Mail;
using System.Text;
using Backend.Accounts;
using Backend.Services;
using Engine;
using Veltrix.Friends;
using Veltrix.Util;
using Veltrix.Web;

namespace Backend.Friends;

/// <summary>Invites people who don't play yet. There is no mail on this machine, so the letters are written to the user's folder.</summary>
internal sealed class InvitationModule : IServiceModule
{
    private const int MaxAddressLength = 254;

    public void AddTo(ServiceRoutes routes)
    {
        NameRules names = NameRules.Read(routes.Options);
        string folder = routes.Options.UserFolder;
        AccountAccess.CreateTables(routes.State);
        routes.State.Upgrade(
            "invitations",
            $"CREATE TABLE invitation (number INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, email TEXT NOT NULL, UNIQUE (user, email))");
        routes.Add(new WebMethod(ServiceFamily.InviteV2, "SendFriendInvite", call =>
        {
            string inviter = call.Get("firstNameInviter").Trim();
            // Null and blank entries are dropped and get no result. Duplicates stay: if an address
            // is listed twice, the first can return Sent and the second SentNoReward.
            string[] emails = [.. call.GetRecord<string?[]>("friendEmailds")
                .Select(static email => email?.Trim() ?? "")
                .Where(static email => email.Length > 0)];
            // The name is printed in every letter, so a rejected one stops all invitations and
            // leaves the result list empty.
            bool isAllowed = names.Check(inviter) == NameValidationResult.Ok;
            return ServiceResponse.Xml(new InviteData
            {
                FilterNameResponse = isAllowed,
                InviteFriendResult = isAllowed
                    ? [.. emails.Select(email => new InviteFriendResult { Email = email, MailingResult = Invite(call, folder, inviter, email) })]
                    : [],
            });
        }));
    }

    private static MailingResult Invite(WebCall call, string folder, string inviter, string email)
    {
        if (!IsOneAddress(email))
        {
            return MailingResult.InvalidEmailAddress;
        }
        // Checked before the insert, so that a call without a folder doesn't use up the address's
        // only invitation.
        if (folder.Length == 0)
        {
            return MailingResult.GenericError;
        }
        string user = call.User!.Value.ToString();
        // No inserted row means that this user has already invited the address, compared in its
        // normalized form.
        if (call.State.Execute($"INSERT OR IGNORE INTO invitation (user, email) VALUES ({user}, {Credentials.NormalizeName(email)})") == 0)
        {
            return MailingResult.SentNoReward;
        }
        // Must directly follow the insert, since another one would change the value. AUTOINCREMENT
        // never reuses a number, so row 7 alone gets "Invitation 7.txt".
        long number = call.State.QueryValue<long>($"SELECT last_insert_rowid()");
        string code = call.State.QueryValue<string>($"SELECT friendCode FROM child WHERE id = {user}") ?? "";
        string letter = $"""
            To: {email}

            Hello,

            {inviter} plays Quillhaven and would like you to come along.
            If you play on the same computer, you can find each other by this friend code:

                {code}

            """;
        PrivateFiles.Write(Path.Combine(folder, $"Invitation {number}.txt"), Encoding.UTF8.GetBytes(letter));
        return MailingResult.Sent;
    }

    /// <summary>Whether the text is a single e-mail address, so that nothing else gets into the letter's "To" line.</summary>
    private static bool IsOneAddress(string text) =>
        text.Length <= MaxAddressLength && Utilities.IsValidEmail(text) && !text.Any(char.IsWhiteSpace)
        && MailAddress.TryCreate(text, out MailAddress? address) && address.Address == text;
}
