using System.Globalization;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Writes the records of users.</summary>
internal static class UserRecords
{
    /// <summary>A user's record as the user itself gets it.</summary>
    public static UserInfo Of(StateStore state, Guid user, DateTimeOffset now)
    {
        string id = user.ToString();
        return state.Query(
            $"SELECT child.parent, name, birthDate, age, gender, locale, child.made FROM child JOIN parent ON parent.id = child.parent WHERE child.id = {id} AND NOT isDeleted",
            row =>
            {
                // A damaged one counts as none.
                DateTime? birthDate = !row.IsDBNull(2) && DateTime.TryParse(row.GetString(2), CultureInfo.InvariantCulture, out DateTime date) ? date : null;
                UserInfo info = Make(id, row.GetString(0), AccountAccess.NameOf(state, user), row.GetString(5), row.GetInt64(6));
                info.BirthDate = birthDate;
                info.Age = birthDate is { } born ? AgeOf(born, now.DateTime) : row.IsDBNull(3) ? null : row.GetInt32(3);
                info.GenderID = (Gender)row.GetInt32(4);
                return info;
            }).FirstOrDefault()
            ?? state.Query(
                $"SELECT coalesce(email, ''), locale, made FROM parent WHERE id = {id}",
                row => Make(id, id, row.GetString(0), row.GetString(1), row.GetInt64(2))).FirstOrDefault()
            ?? new UserInfo { UserID = id, ParentUserID = id, IsApproved = true };
    }

    /// <summary>What others may know of a user.</summary>
    public static UserInfo PublicOf(StateStore state, Guid user, DateTimeOffset now) => new()
    {
        UserID = user.ToString(),
        Username = AccountAccess.NameOf(state, user),
        GenderID = Of(state, user, now).GenderID,
        IsApproved = true,
    };

    private static UserInfo Make(string user, string parent, string name, string locale, long made) => new()
    {
        MembershipID = parent,
        UserID = user,
        ParentUserID = parent,
        Username = name,
        FirstName = name,
        MultiplayerEnabled = true,
        Locale = locale,
        IsApproved = true,
        RegistrationDate = DateTimeOffset.FromUnixTimeSeconds(made).DateTime,
        CreationDate = DateTimeOffset.FromUnixTimeSeconds(made).DateTime,
    };

    private static int AgeOf(DateTime born, DateTime now) => now.Year - born.Year - (born.AddYears(now.Year - born.Year) > now ? 1 : 0);
}
