/*
 * Tests ParentData, which holds the account that a player belongs to, on an AccountStage with fake
 * services. The constructor lets the user service return the caller's token as the user ID, so the
 * ID in a result shows which token the request carried. ProductConfig.pToken selects the parent's
 * account and has to be set before Init.
 */
using Veltrix.Message;

namespace Framework.Tests.Login;

public sealed class ParentDataTests : IDisposable
{
    private readonly AccountStage stage = new();

    public ParentDataTests()
    {
        stage.Services.Responses["GetUserInfoByApiToken"] =
            static call => $"""<UserInfo xmlns="urn:quillhaven:service"><UserID>{call["apiToken"]}</UserID></UserInfo>""";
        stage.Services.Responses["GetCommonInventory"] = static _ => "<CI/>";
        ProductConfig.pToken = "parent";
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Only_the_parents_own_calls_carry_the_parents_token()
    {
        ParentData.Init();
        // Checked before any response arrives: the player's token must be in place even while the
        // parent's requests are open.
        Assert.Equal("child", WebService.pUserToken);
        stage.WaitForResponses();
        ParentData parent = ParentData.pInstance!;
        Assert.Equal("parent", parent.pUserInfo!.UserID);
        Assert.True(parent.pHasSeparateInventory);
        // The record that the service returned holds only an ID; a minimum age of 0 is met without
        // more data, 18 is not.
        Assert.Equal([true, false], new[] { parent.IsAgeEligible(0), parent.IsAgeEligible(18) });
    }

    [Fact]
    public void A_player_without_a_parent_account_is_the_parent()
    {
        // Equals the player's token "child" except for its case, and still counts as the same
        // account.
        ProductConfig.pToken = "CHILD";
        UserInfo.Init();
        stage.WaitForResponses();
        ParentData.Init();
        Assert.Same(UserInfo.pInstance, ParentData.pInstance!.pUserInfo);
        Assert.False(ParentData.pInstance.pHasSeparateInventory);
    }

    [Fact]
    public void The_next_account_never_gets_the_parent_of_the_one_before()
    {
        ParentData.Init();
        ParentData previous = ParentData.pInstance!;
        ParentData.Init();
        // Init with an unchanged token keeps the instance; only the new token below leads to
        // another parent.
        Assert.Same(previous, ParentData.pInstance);
        ProductConfig.pToken = "other";
        ParentData.Init();
        stage.WaitForResponses();
        Assert.Equal("other", ParentData.pInstance!.pUserInfo!.UserID);
        ParentData.Init();
        ParentData.Reset();
        Assert.Null(ParentData.pInstance);
    }

    [Fact]
    public void A_message_is_removed_by_its_number()
    {
        ParentData.Init();
        ParentData parent = ParentData.pInstance!;
        var messages = new ArrayOfMessageInfo { MessageInfo = [new() { UserMessageQueueID = 1 }, new(), new() { UserMessageQueueID = 2 }] };
        // Hands the queue to the handler directly, as if the service had answered.
        parent.ServiceEventHandler("GetUserMessageQueue", ServiceEvent.COMPLETE, 1f, messages, null);
        // Without a number nothing is removed, not even the message that has none. Number 1 then
        // removes the first, which leaves null and 2.
        parent.RemoveMessage();
        parent.RemoveMessage(1);
        Assert.Equal([null, 2], parent.GetMessages.MessageInfo.Select(static message => message.UserMessageQueueID));
    }
}
