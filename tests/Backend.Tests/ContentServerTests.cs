/*
 * Runs a real backend over a temporary content folder and lets a game runtime request files from
 * it over HTTP. The tests cover which paths are served, how bundles and localized files appear in
 * the manifest and in the version list, and how requested faults reach the client. Each test first
 * fills the folder, then starts the host, then sends requests, since the host is given the folder
 * when it starts.
 */
using System.Threading.Tasks;
using Backend.Faults;

namespace Backend.Tests;

public sealed class ContentServerTests
{
    [Fact]
    public async Task Serves_files_below_its_folders_only_and_ignores_case_and_queries()
    {
        using TestContent content = new TestContent()
            .Add("files/data/Words.xml", "<Words/>")
            .Add("files/secret.txt", "not in an area")
            .Add("outside.txt", "not served");
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        using var game = new Runtime(new RuntimeOptions());

        // The address differs from the stored name in case, has a doubled slash and carries a
        // query, and still has to find data/Words.xml.
        NetRequest found = game.SendAndWait(NetRequest.Get($"{backend.Address}content/Any/data//words.XML?t=5"));
        Assert.Equal(("<Words/>", "text/xml", ""), (found.Text, found.ResponseHeaders!["Content-Type"], found.Error));
        // Covers a plain and a percent-encoded step to a parent folder, a file that lies directly
        // in files instead of in a subfolder, a folder itself and paths that are too short. The
        // refusals look the same to the client: status 404 with an error text.
        foreach (string path in new[]
        {
            "content/Any/data/../secret.txt",
            "content/Any/data/..%2f..%2f..%2foutside.txt",
            "content/Any/secret.txt",
            "content/Any/data",
            "content",
            "x",
        })
        {
            NetRequest refused = game.SendAndWait(NetRequest.Get($"{backend.Address}{path}"));
            Assert.Equal(404, refused.StatusCode);
            Assert.NotEmpty(refused.Error);
        }
    }

    [Fact]
    public async Task Packs_a_folder_the_same_way_each_time_and_lists_it()
    {
        using TestContent content = new TestContent()
            .Add("bundles/data/Shop/Hello.txt", "hello")
            .Add("bundles/data/Shop/deep/Other.txt", "other")
            .Add("bundles/data/shop.fr-fr/Hello.txt", "bonjour")
            .Add("files/data/words.fr-FR.xml", "<Mots/>")
            .Add("files/data/words.xml", "<Words/>");
        await using BackendHost first = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        await using BackendHost second = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        using var game = new Runtime(new RuntimeOptions());

        Assert.True(first.Content.Manifest.GetHash("data/shop").IsKnown);
        // Two hosts pack the same folder independently, so equal hashes show that the result
        // depends on the content only and not on the run.
        Assert.Equal(first.Content.Manifest.GetHash("data/shop"), second.Content.Manifest.GetHash("data/shop"));
        Assert.Equal(["data/shop.fr-fr"], first.Content.Manifest.LocalizedBundles);

        string list = game.SendAndWait(NetRequest.Get($"{first.Address}content/Any/data/AssetVersions.xml")).Text!;
        // Maps each asset name to its variants as pairs of locale (L) and size (S). The default
        // variant has an empty locale.
        var assets = System.Xml.Linq.XDocument.Parse(list).Root!
            .Elements("A")
            .ToDictionary(a => (string)a.Attribute("N")!, a => a.Elements("V").Select(v => ((string)v.Attribute("L")!, (int)v.Attribute("S")!)).ToArray());
        // Localized variants have no name of their own: shop.fr-fr is listed as a variant under
        // RS_DATA/shop.
        Assert.Equal(["RS_DATA/shop", "RS_DATA/words.xml"], assets.Keys.Order());
        Assert.Equal(["", "fr-fr"], assets["RS_DATA/shop"].Select(static variant => variant.Item1));
        Assert.Equal([("", "<Words/>".Length), ("fr-FR", "<Mots/>".Length)], assets["RS_DATA/words.xml"]);
    }

    [Fact]
    public async Task Simulates_the_faults_that_a_test_requests()
    {
        using TestContent content = new TestContent().Add("files/data/long.txt", new string('x', 1_000_000));
        await using BackendHost backend = await BackendHost.StartAsync(new BackendOptions { ContentFolder = content.ContentFolder });
        using var game = new Runtime(new RuntimeOptions());
        string address = $"{backend.Address}content/Any/data/long.txt";

        // Each fault applies to one request, so the three requests below get status 503, a cut-off
        // body and the whole file, in that order. The upper-case path shows that faults match
        // without regard to case.
        backend.Faults.Add(new Fault(FaultKind.Error, "/LONG", Times: 1, Status: 503));
        backend.Faults.Add(new Fault(FaultKind.CutOff, "/long", Times: 1));
        Assert.Equal(503, game.SendAndWait(NetRequest.Get(address)).StatusCode);
        NetRequest cutOff = game.SendAndWait(NetRequest.Get(address));
        Assert.Contains("cut off", cutOff.Error);
        // The status is still 200 because it arrives before the body breaks off, so only the error
        // text reveals the failure.
        Assert.Equal(200, cutOff.StatusCode);
        Assert.Equal("", game.SendAndWait(NetRequest.Get(address)).Error);

        backend.Faults.Add(new Fault(FaultKind.NoAnswer));
        // SendAndWait would wait for an answer that doesn't come, so the request is sent and
        // watched by hand. The short wait has to time out, and a step of the game must not finish
        // the request.
        NetRequest unanswered = NetRequest.Get(address);
        unanswered.Send();
        Assert.False(game.PendingWork.WaitUntilIdle(TimeSpan.FromMilliseconds(100)));
        game.Step(0.1f);
        Assert.False(unanswered.IsDone);
        unanswered.Abort();
        Assert.True(game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(5)));
        game.Step(0.1f);
        Assert.Contains("aborted", unanswered.Error);
    }
}
