using Brindlemoor.GameFlow;
using Veltrix.Sounds;

namespace Play.Tests;

/// <summary>What was kept can be old or damaged; the player gets into the game all the same.</summary>
public sealed class SavedStateTests
{
    [Theory]
    [InlineData("""[{"PairKey":"sceneName","PairValue":"Clearing of old"}]""", false)]
    [InlineData("""[{"PairKey":"sceneName","PairValue":"Login"}]""", false)]
    [InlineData("""[{"PairKey":"sceneName","PairValue":"Hu""", true)]
    [InlineData("""[null]""", true)]
    public void Leads_into_the_forest_whatever_was_kept(string kept, bool isUnreadable)
    {
        using var run = new GameRun();
        string key = $"Pairs_Global_{UserInfo.pInstance!.UserID}";
        run.Game.Store.SetText(key, kept);
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Tap("TapToStart");
        run.PlayUntil(() => run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null, "the hub");
        Assert.Equal(isUnreadable ? kept : "", run.Game.Store.GetText(key + "_Unreadable"));
        Assert.Equal("Hub", UserState.GetSavedScene());
    }

    [Fact]
    public void Who_switched_the_music_off_hears_none_at_the_title()
    {
        using var run = new GameRun();
        run.Game.Store.SetInt("TOPM_" + UserInfo.pParentUserID, 0);
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.All(SoundChannel.FindPool("Music_Pool")!.pChannels, channel => Assert.True(channel.pAudioSource.IsMuted));
        Assert.All(SoundChannel.FindPool("SFX_Pool")!.pChannels, channel => Assert.False(channel.pAudioSource.IsMuted));
    }
}
