using Backend.Services;
using Backend.State;
using Veltrix.Images;

namespace Backend.Progress;

/// <summary>
/// The pictures that users have created, stored with the state. The URL of each begins with a unique random ID and contains nothing
/// that a user has chosen.
/// </summary>
internal static class PictureStore
{
    private const string FileName = "/picture.png";

    public static void CreateTables(StateStore state) => state.Upgrade(
        "pictures",
        $"""
        CREATE TABLE picture (
            stamp TEXT PRIMARY KEY, user TEXT NOT NULL, type TEXT NOT NULL, slot INTEGER NOT NULL, record TEXT NOT NULL, png BLOB NOT NULL,
            isSubmitted INTEGER NOT NULL DEFAULT 0, UNIQUE (user, type, slot))
        """);

    /// <summary>Returns the picture at a path, or null if there is none.</summary>
    public static ServiceResponse? Find(StateStore state, string path) =>
        path.EndsWith(FileName, StringComparison.Ordinal)
            && state.QueryValue<byte[]>($"SELECT png FROM picture WHERE stamp = {path[..^FileName.Length].TrimStart('/')}") is { } png
            ? new ServiceResponse { ContentType = "image/png", Body = png }
            : null;

    public static void Save(StateStore state, Guid user, string type, int slot, ImageData record, byte[] png)
    {
        string pictureId = Guid.NewGuid().ToString("N");
        record.ImageURL = "";
        state.Execute(
            $"""
            INSERT OR REPLACE INTO picture (stamp, user, type, slot, record, png)
            VALUES ({pictureId}, {user.ToString()}, {type}, {slot}, {XmlRecords.WriteText(record)}, {png})
            """);
    }

    /// <summary>Returns a picture's data. Its URL has the host name with which the caller reached the backend.</summary>
    public static ImageData? FindImageData(StateStore state, Guid user, string type, int slot, string host)
    {
        List<ImageData?> images = state.Query<ImageData?>(
            $"SELECT stamp, record FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}",
            row =>
            {
                var record = XmlRecords.ReadStored<ImageData>(row.GetString(1));
                record?.ImageURL = $"http://{host}/{row.GetString(0)}{FileName}";
                return record;
            });
        return images.FirstOrDefault();
    }

    public static bool Delete(StateStore state, Guid user, string type, int slot) =>
        state.Execute($"DELETE FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}") > 0;

    public static ImageSubmitStatus Submit(StateStore state, Guid user, string type, int slot) =>
        state.Execute($"UPDATE picture SET isSubmitted = 1 WHERE user = {user.ToString()} AND type = {type} AND slot = {slot} AND NOT isSubmitted") > 0
            ? ImageSubmitStatus.Submitted
        : state.QueryValue<long>($"SELECT count(*) FROM picture WHERE user = {user.ToString()} AND type = {type} AND slot = {slot}") > 0
            ? ImageSubmitStatus.AlreadySubmitted
        : ImageSubmitStatus.ImageNotFound;
}
