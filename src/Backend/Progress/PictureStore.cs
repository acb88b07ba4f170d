using Backend.Services;
using Backend.State;
using Veltrix.Images;

namespace Backend.Progress;

/// <summary>
/// The pictures that users have made. They lie in the state, and the address of each begins with a stamp that no other
/// picture ever had; nothing that a user has chosen is part of it.
/// </summary>
internal static class PictureStore
{
    private const string FileName = "/picture.png";

    public static void Prepare(StateStore state) => state.Upgrade(
        "pictures",
        $"""
        CREATE TABLE picture (
            stamp TEXT PRIMARY KEY, user TEXT NOT NULL, type TEXT NOT NULL, slot INTEGER NOT NULL, record TEXT NOT NULL, png BLOB NOT NULL,
            isSubmitted INTEGER NOT NULL DEFAULT 0, UNIQUE (user, type, slot))
        """);

    /// <summary>The picture at an address; none when there is none.</summary>
    public static WebAnswer? Find(StateStore state, string path) =>
        path.EndsWith(FileName, StringComparison.Ordinal) && state.Value<byte[]>($"SELECT png FROM picture WHERE stamp = {path[..^FileName.Length].TrimStart('/')}") is { } png
            ? new WebAnswer { ContentType = "image/png", Body = png }
            : null;

    public static void Keep(StateStore state, Guid user, string type, int slot, ImageData record, byte[] png)
    {
        string stamp = Guid.NewGuid().ToString("N");
        record.ImageURL = "";
        state.Execute(
            $"INSERT OR REPLACE INTO picture (stamp, user, type, slot, record, png) VALUES ({stamp}, {user.ToString()}, {type}, {slot}, {XmlRecords.WriteText(record)}, {png})");
    }

    /// <summary>What is known of a picture, with its address on the host under which the caller has found this one.</summary>
    public static ImageData? Describe(StateStore state, Guid user, string type, int slot, string host)
    {
        List<ImageData?> found = state.Query<ImageData?>(
            $"SELECT stamp, record FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}",
            row =>
            {
                var record = XmlRecords.ReadKept<ImageData>(row.GetString(1));
                record?.ImageURL = $"http://{host}/{row.GetString(0)}{FileName}";
                return record;
            });
        return found.FirstOrDefault();
    }

    public static bool Delete(StateStore state, Guid user, string type, int slot) =>
        state.Execute($"DELETE FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}") > 0;

    public static ImageSubmitStatus Submit(StateStore state, Guid user, string type, int slot) =>
        state.Execute($"UPDATE picture SET isSubmitted = 1 WHERE user = {user.ToString()} AND type = {type} AND slot = {slot} AND NOT isSubmitted") > 0 ? ImageSubmitStatus.Submitted
        : state.Value<long>($"SELECT count(*) FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}") > 0 ? ImageSubmitStatus.AlreadySubmitted
        : ImageSubmitStatus.ImageNotFound;
}
