/*
 * Gives users numbered slots for pictures of each type, and checks requests before PictureStore
 * handles the data. Each handler gets its slot from GetSlot, which rejects values out of range.
 * Saving, deleting and submitting act on the caller's own pictures, while GetImageByUserId reads
 * those of the user named in the request.
 */
using Backend.Accounts;
using Backend.Services;
using Veltrix.Images;

namespace Backend.Progress;

/// <summary>Stores and returns the pictures that users create.</summary>
internal sealed class PictureModule : IServiceModule
{
    /// <summary>
    /// Slots run from 0 to 999.
    /// </summary>
    private const int MaxSlots = 1000;
    private const int MaxTypeLength = 50;

    /// <summary>
    /// The eight bytes with which a PNG file starts. The first stands apart because a UTF-8 literal
    /// would encode that character as two bytes.
    /// </summary>
    private static readonly byte[] PngSignature = [0x89, .. "PNG\r\n\x1a\n"u8];

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.CreateTables(routes.State);
        PictureStore.CreateTables(routes.State);
        routes.Add(new WebMethod(ServiceFamily.Content, "GetImage", AuthenticationKind.Token, static call => GetImageData(call, call.User!.Value)));
        routes.Add(new WebMethod(ServiceFamily.Content, "GetImageByUserId", AuthenticationKind.Token, static call =>
            GetImageData(call, call.GetUser("userId"))));
        routes.Add(new WebMethod(ServiceFamily.Content, "SetImage", static call =>
        {
            (string type, int slot) = GetSlot(call);
            // ReadPicture runs before Save is entered, so a bad picture leaves the slot as it was.
            // A good one replaces the old picture, gets a new URL and counts as not submitted
            // again.
            PictureStore.Save(call.State, call.User!.Value, type, slot, call.GetRecord<ImageData>("contentXml"), ReadPicture(call.Get("imageFile")));
            return ServiceResponse.Xml(true);
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "DelImage", static call =>
        {
            (string type, int slot) = GetSlot(call);
            // Deleting from an empty slot is no error; the answer is then false.
            return ServiceResponse.Xml(PictureStore.Delete(call.State, call.User!.Value, type, slot));
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "SubmitImage", static call =>
        {
            (string type, int slot) = GetSlot(call);
            // The first call for a picture gives Submitted, later ones AlreadySubmitted, and an
            // empty slot gives ImageNotFound.
            return ServiceResponse.Xml(PictureStore.Submit(call.State, call.User!.Value, type, slot));
        }));
    }

    /// <summary>Returns a picture's data; the body is empty if the slot is.</summary>
    private static ServiceResponse GetImageData(WebCall call, Guid user)
    {
        (string type, int slot) = GetSlot(call);
        return PictureStore.FindImageData(call.State, user, type, slot, call.Headers["Host"]) is { } picture
            ? ServiceResponse.Xml(picture)
            : new ServiceResponse();
    }

    private static (string Type, int Slot) GetSlot(WebCall call)
    {
        (string type, int slot) = (call.Get("imageType"), call.GetNumber("imageSlot"));
        return type.Length <= MaxTypeLength && slot is >= 0 and < MaxSlots ? (type, slot) : throw new BadRequestException("there is no such picture slot");
    }

    /// <summary>
    /// Decodes the picture and rejects both invalid Base64 and data without the PNG signature with
    /// the same error.
    /// </summary>
    private static byte[] ReadPicture(string base64)
    {
        // Base64 turns 4 characters into at most 3 bytes, so a buffer as long as the text is
        // always big enough. The unused end is cut off below.
        byte[] picture = new byte[base64.Length];
        return Convert.TryFromBase64String(base64, picture, out int length) && picture.AsSpan(0, length).StartsWith(PngSignature)
            ? picture[..length]
            : throw new BadRequestException("the picture is not a PNG file");
    }
}
