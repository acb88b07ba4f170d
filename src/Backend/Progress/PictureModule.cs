using Backend.Accounts;
using Backend.Services;
using Veltrix.Images;

namespace Backend.Progress;

/// <summary>Keeps and shows the pictures that users make.</summary>
internal sealed class PictureModule : IServiceModule
{
    private const int MostSlots = 1000;
    private const int LongestType = 50;

    private static readonly byte[] PngStart = [0x89, .. "PNG\r\n\x1a\n"u8];

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.Prepare(routes.State);
        PictureStore.Prepare(routes.State);
        routes.Add(new WebMethod(ServiceFamily.Content, "GetImage", static call => Describe(call, call.User!.Value)) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "GetImageByUserId", static call => Describe(call, call.GetUser("userId"))) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "SetImage", static call =>
        {
            (string type, int slot) = PlaceOf(call);
            PictureStore.Keep(call.State, call.User!.Value, type, slot, call.GetRecord<ImageData>("contentXml"), ReadPicture(call.Get("imageFile")));
            return WebAnswer.Xml(true);
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "DelImage", static call =>
        {
            (string type, int slot) = PlaceOf(call);
            return WebAnswer.Xml(PictureStore.Delete(call.State, call.User!.Value, type, slot));
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "SubmitImage", static call =>
        {
            (string type, int slot) = PlaceOf(call);
            return WebAnswer.Xml(PictureStore.Submit(call.State, call.User!.Value, type, slot));
        }));
    }

    /// <summary>An empty slot is told by an empty answer.</summary>
    private static WebAnswer Describe(WebCall call, Guid user)
    {
        (string type, int slot) = PlaceOf(call);
        return PictureStore.Describe(call.State, user, type, slot, call.Headers["Host"]) is { } picture ? WebAnswer.Xml(picture) : new WebAnswer();
    }

    private static (string Type, int Slot) PlaceOf(WebCall call)
    {
        (string type, int slot) = (call.Get("imageType"), call.GetNumber("imageSlot"));
        return type.Length <= LongestType && slot is >= 0 and < MostSlots ? (type, slot) : throw new BadCallException("there is no such place for a picture");
    }

    private static byte[] ReadPicture(string base64)
    {
        byte[] picture = new byte[base64.Length];
        return Convert.TryFromBase64String(base64, picture, out int length) && picture.AsSpan(0, length).StartsWith(PngStart)
            ? picture[..length]
            : throw new BadCallException("the picture is no PNG");
    }
}
