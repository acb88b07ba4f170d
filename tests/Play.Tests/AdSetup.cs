namespace Play.Tests;

/// <summary>Loads the ads, which the startup scene loads in the real game, for tests that skip that scene.</summary>
internal static class AdSetup
{
    public static void LoadAds(GameRun run)
    {
        EngineObject.Instantiate(run.Game.Assets.LoadBuiltIn<SceneObject>("PfAds")!);
        AdData.Init();
        run.WaitUntil(static () => AdData.pIsReady);
        AdManager.pInstance!.Init();
        run.WaitUntil(static () => AdMobProvider.pInstance != null && AdMobProvider.pInstance.pRewardAdLoaded);
    }
}
