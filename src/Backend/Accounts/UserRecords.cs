/*
 * Builds user records from the child and parent tables. GetFullInfo looks for an undeleted child
 * first, then for a parent, and otherwise returns a bare record, so callers get a record even for
 * an unknown ID. GetPublicInfo takes only the gender from that full record, which keeps birth
 * date, age and parent out of what other users see.
 */
using System.Globalization;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Accounts;

/// <summary>Creates the user records that the game reads.</summary>
internal static class UserRecords
{
    /// <summary>Returns the full record of a user, as only the user itself may see it.</summary>
    public static UserInfo GetFullInfo(StateStore state, Guid user, DateTimeOffset now)
    {
        string id = user.ToString();
        // FirstOrDefault gives null when no row matches, which moves on to the next source. A
        // deleted child therefore doesn't show its stored gender or parent.
        return state.Query(
            $"""
            SELECT child.parent, name, birthDate, age, gender, locale, child.made FROM child JOIN parent ON parent.id = child.parent
            WHERE child.id = {id} AND NOT isDeleted
            """,
            row =>
            {
                // A damaged date is read as null.
                DateTime? birthDate = !row.IsDBNull(2) && DateTime.TryParse(row.GetString(2), CultureInfo.InvariantCulture, out DateTime date) ? date : null;
                // The indexes follow the order of the SELECT list, so both must change together.
                UserInfo info = CreateInfo(id, row.GetString(0), AccountAccess.GetDisplayName(state, user), row.GetString(5), row.GetInt64(6));
                info.BirthDate = birthDate;
                // A readable birth date wins over the stored age, which would not grow with time;
                // without either, the age stays null.
                info.Age = birthDate is { } dateOfBirth ? GetAge(dateOfBirth, now.DateTime) : row.IsDBNull(3) ? null : row.GetInt32(3);
                info.GenderID = (Gender)row.GetInt32(4);
                return info;
            }).FirstOrDefault()
            ?? state.Query(
                $"SELECT coalesce(email, ''), locale, made FROM parent WHERE id = {id}",
                row => CreateInfo(id, id, row.GetString(0), row.GetString(1), row.GetInt64(2))).FirstOrDefault()
            ?? new UserInfo { UserID = id, ParentUserID = id, IsApproved = true };
    }

    /// <summary>Returns the part of a user's record that other users may see.</summary>
    public static UserInfo GetPublicInfo(StateStore state, Guid user, DateTimeOffset now) => new()
    {
        UserID = user.ToString(),
        Username = AccountAccess.GetDisplayName(state, user),
        GenderID = GetFullInfo(state, user, now).GenderID,
        IsApproved = true,
    };

    /// <summary>
    /// The creation time is in Unix seconds, so 0 becomes 1 January 1970, and the dates are in UTC.
    /// </summary>
    private static UserInfo CreateInfo(string user, string parent, string name, string locale, long creationTime) => new()
    {
        MembershipID = parent,
        UserID = user,
        ParentUserID = parent,
        Username = name,
        FirstName = name,
        MultiplayerEnabled = true,
        Locale = locale,
        IsApproved = true,
        RegistrationDate = DateTimeOffset.FromUnixTimeSeconds(creationTime).DateTime,
        CreationDate = DateTimeOffset.FromUnixTimeSeconds(creationTime).DateTime,
    };

    /// <summary>
    /// Subtracts a year while this year's birthday is still ahead: born 2015-06-15, on 2024-03-01
    /// the result is 9 - 1 = 8. AddYears turns 29 February into 28 February in common years.
    /// </summary>
    private static int GetAge(DateTime dateOfBirth, DateTime now) =>
        now.Year - dateOfBirth.Year - (dateOfBirth.AddYears(now.Year - dateOfBirth.Year) > now ? 1 : 0);
}
