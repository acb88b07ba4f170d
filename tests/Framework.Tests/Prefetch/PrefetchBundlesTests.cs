/*
 * Checks how PrefetchBundles picks, counts and retries downloads. The bundles ask the device set
 * whether a name is present, so a test makes a bundle arrive by adding its name there. Each test
 * starts with the same three bundles, which StartNext hands out in the order they were added.
 */
namespace Framework.Tests.Prefetch;

public sealed class PrefetchBundlesTests
{
    private readonly HashSet<string> device = [];
    private readonly PrefetchBundles bundles;

    public PrefetchBundlesTests()
    {
        bundles = new PrefetchBundles(device.Contains);
        bundles.Add("forest", 30f);
        bundles.Add("shore", 10f);
        bundles.Add("peak", 60f);
    }

    [Fact]
    public void Counts_and_sizes_follow_the_downloads()
    {
        Assert.Equal("forest", bundles.StartNext());
        Assert.Equal("shore", bundles.StartNext());
        bundles.SetProgress("forest", 0.5f);
        Assert.True(bundles.SetResult("shore", isLoaded: true));
        // The loaded size of 25 is all of shore (10) plus half of forest (30 × 0.5 = 15), out of
        // 30 + 10 + 60 = 100.
        Assert.Equal(
            (3, 1, 1, 100f, 25f, 0.5f),
            (bundles.pCount, bundles.pPresentCount, bundles.pLoadingCount, bundles.pTotalSize, bundles.pLoadedSize, bundles.pProgress));
    }

    [Fact]
    public void A_failed_download_is_retried_and_a_second_result_is_ignored()
    {
        bundles.StartNext();
        Assert.True(bundles.SetResult("forest", isLoaded: false));
        Assert.False(bundles.SetResult("forest", isLoaded: true));
        Assert.Equal("forest", bundles.StartNext());
    }

    [Fact]
    public void Bundles_that_arrived_after_a_lost_connection_are_not_loaded_again()
    {
        bundles.StartNext();
        bundles.StartNext();
        bundles.MarkLoadingAsMissing();
        device.Add("forest");
        // StartNext passes over forest because the device has it by now, and counts it as present
        // without a SetResult call.
        Assert.Equal("shore", bundles.StartNext());
        Assert.Equal(1, bundles.pPresentCount);
        device.Add("shore");
        device.Add("peak");
        bundles.MarkPresent();
        Assert.Equal((3, 1f, null), (bundles.pPresentCount, bundles.pProgress, bundles.StartNext()));
    }
}
