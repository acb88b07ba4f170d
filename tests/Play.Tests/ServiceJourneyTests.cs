using Veltrix.Localization;
using Veltrix.Product;
using Veltrix.Resources;
using Veltrix.Util;
using Veltrix.Web;

namespace Play.Tests;

/// <summary>The way from nothing to a game that knows its services, files and languages.</summary>
public sealed class ServiceJourneyTests
{
    [Fact]
    public void Learns_where_everything_is()
    {
        using var run = new GameRun();
        ProductConfig.Init();
        run.PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        Assert.EndsWith("/content/Desktop/data", ProductConfig.pInstance!.GetDataURL(""));

        WWWAsync.InitializeAssetVersionLists();
        run.PlayUntil(() => WWWAsync.pIsVersionDownloadComplete, "the version list");
        Assert.NotEmpty(WWWAsync.pVersionList);

        bool? hasManifests = null;
        ResourceManager.LoadManifests(success => hasManifests = success);
        run.PlayUntil(() => hasManifests is not null, "the manifests");
        Assert.True(hasManifests);

        ServerTime.Init(false);
        GameDataConfig.Init();
        LocaleData.Init();
        run.PlayUntil(() => ServerTime.pIsReady && GameDataConfig.pIsReady && LocaleData.pIsReady, "time, game data and language");
        Assert.Equal(DateTime.UtcNow, ServerTime.pCurrentTime, TimeSpan.FromMinutes(1));
        Assert.NotNull(GameDataConfig.pInstance!.ServerErrorMessages);
    }
}
