/*
 * Gives the resource manager a manifest with the bundles of one data row and checks which variant
 * it then names for "data/shop".
 */
using System.Text;
using Framework.Tests;

namespace Game.Tests.Startup;

/// <summary>Tests which bundle is loaded if there are bundles for certain languages, such as "data/shop.fr-fr".</summary>
public sealed class BundleLanguageTests
{
    /// <summary>
    /// The player's own language wins over the order of the list. Without it, de-DE gets shop.en-us
    /// although shop.fr-fr is listed first, and only without either does it get the first entry.
    /// </summary>
    [Theory]
    [InlineData("fr-FR", "shop.en-us shop.fr-fr", "shop.fr-fr")]
    [InlineData("de-DE", "shop.fr-fr shop.en-us", "shop.en-us")]
    [InlineData("de-DE", "shop.fr-fr shop.es-es", "shop.fr-fr")]
    [InlineData("fr-FR", "shop shop.fr-fr", "shop.fr-fr")]
    [InlineData("en-US", "shop shop.fr-fr", "shop")]
    [InlineData("en-US", "shop", "shop")]
    public void A_bundle_is_loaded_in_the_language_of_the_player_if_there_is_one(string language, string bundles, string expected)
    {
        using var stage = new LaunchStage(language);
        stage.Configure();
        IEnumerable<string> entries = bundles.Split(' ').Select(static bundle => $"""<Bundle Name="data/{bundle}" Hash="{new string('1', 32)}" Size="1"/>""");
        LoadedBundles.Add("RS_ROOT/test", ("BundleManifest.manifest", Encoding.UTF8.GetBytes($"<Manifest>{string.Concat(entries)}</Manifest>")));
        // The answer may come some frames later, so the callback only sets a flag. A reported
        // failure leaves it false and ends in the time-out of WaitUntil.
        bool isLoaded = false;
        ResourceManager.LoadManifests(success => isLoaded = success);
        stage.WaitUntil(() => isLoaded);
        Assert.Equal("data/" + expected, ResourceManager.GetCurrentBundleVariant("data/shop"));
    }
}
