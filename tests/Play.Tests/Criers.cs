namespace Play.Tests;

/// <summary>The ads as the start brings them, for games that begin later.</summary>
internal static class Criers
{
    public static void Call(GameRun run)
    {
        EngineObject.Instantiate(run.Game.Assets.Load<SceneObject>("PfAds")!);
        AdData.Init();
        run.PlayUntil(static () => AdData.pIsReady, "the settings");
        AdManager.pInstance!.Init();
        run.PlayUntil(static () => AdMobProvider.pInstance != null && AdMobProvider.pInstance.pRewardAdLoaded, "the first ad");
    }
}
