namespace Play.Tests;

/// <summary>Loads the ads, which the startup scene loads in the real game, for tests that skip that scene.</summary>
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
