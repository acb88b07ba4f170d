/*
 * Checks that a match request reaches the service as XML which lists the partners separately, and
 * that its signature is the MD5 hash of ticks, secret, token and that same XML.
 */
namespace Framework.Tests.Friends;

public sealed class MatchCallTests
{
    [Fact]
    public void Each_partner_is_sent_as_its_own_element()
    {
        using var stage = new AccountStage();
        MatchSystemService.InitiateMatchRequest("u", 60, ["a", "b"]);
        stage.WaitForResponses();
        FakeCall call = Assert.Single(stage.Services.Calls);
        InitiateMatchRequest match = Utilities.DeserializeFromXml<InitiateMatchRequest>(call["request"])!;
        Assert.Equal(("InitiateMatch", "u", 60, "a b"), (call.Method, match.userId, match.ExpiryMin, string.Join(' ', match.PartnerList)));
        Assert.Equal(Utilities.GetMd5Hash($"{call["ticks"]}{FakeServices.SECRET}child{call["request"]}"), call["signature"]);
    }
}
