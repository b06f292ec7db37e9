/*
 * Packs a source folder into bundles, serves them from a content server and lets the game's bundle
 * manager fetch, download and load them over older built-in content. Update runs that chain as the
 * start-up does and returns the first failure and how many bundles were outdated. Tests change the
 * source and call Pack, or spoil the packed files directly, and then update again. The server
 * address and the front are static, so the constructor sets them anew for each test.
 */
using System.Text.Json.Nodes;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Core;
using Hubbub.LocalServer.Content;
using Hubbub.LocalServer.Web;
using SkiaSharp;

namespace Hubbub.Game.Tests.Data;

/// <summary>A content server on this machine, and a player whose game came with older content.</summary>
public sealed class BundleTests : IDisposable
{
    /// <summary>
    /// The first is registered as the text of the manager's alert, the second stands for a failure
    /// that came without a message, so a test can tell the two apart.
    /// </summary>
    private const string Alert = "the manager's own alert",
        Failure = "a failure without a text";

    /// <summary>
    /// Each line of Bundles.txt pairs a folder with a bundle name. The star makes one bundle per
    /// map, such as Map_town, and Commons takes what lies at the root.
    /// </summary>
    private readonly TestContent _source = new TestContent()
        .Write("Bundles.txt", "Maps/ Map_*\nSounds/ Sounds\n/ Commons")
        .Write("Tips.txt", "new")
        .Write("Maps/town.txt", "houses")
        .Write("Sounds/click.txt", "click");

    private readonly TestContent _builtIn = new TestContent().Write("Tips.txt", "old");
    private readonly TestContent _packed = new(),
        _player = new();
    private readonly ContentServer _server;
    private readonly TestHost _host;
    private readonly Front _front = new();

    public BundleTests()
    {
        // The server and the host are started on folders that are already filled.
        Pack();
        _server = new ContentServer(_packed.Folder);
        _host = new TestHost(new HostOptions { ContentRoots = [_builtIn.Folder], DataFolder = _player.Folder });
        ServerAddresses.Content = _server.Address;
        GameFront.Current = _front;
    }

    private static string? Tips => Utility.LoadResource<string>("Tips.txt");

    public void Dispose()
    {
        // Host and server stop before the folders they use are deleted.
        _host.Dispose();
        _server.Dispose();
        foreach (var folder in new[] { _source, _builtIn, _packed, _player })
            folder.Dispose();
    }

    [Theory]
    [InlineData(""), InlineData("live/")]
    public void OnlyWhatChangedIsDownloadedAndItCoversTheOldContent(string folder)
    {
        ServerAddresses.Content += folder;
        Assert.Equal("old", Tips);
        // On the first run no bundle has a local sum yet, so all 12 count as outdated. After that
        // only the bundle that holds Tips.txt differs.
        Assert.Equal(12, Update().Downloads);
        Assert.Equal("new", Tips);

        Assert.Equal(0, Update().Downloads);
        _source.Write("Tips.txt", "newer");
        Pack();
        Assert.Equal(1, Update().Downloads);
        Assert.Equal("newer", Tips);
    }

    [Fact]
    public void AMapComesWhenSomebodyPlaysThereAndOnlyOnce()
    {
        Update();
        // An update leaves map bundles out; they come only on request.
        Assert.Null(_host.Host.Content.ReadText("Maps/town.txt"));
        var answers = new List<bool>();
        // The same map is asked for twice before the first answer: both callers hear success, but
        // one file is stored. An unknown name and one that leaves the folder both fail.
        foreach (var name in new[] { "Map_town", "Map_town", "Map_nowhere", "../Map_town" })
            AssetBundleManager.Get().DownloadAndLoad(name, (success, _, _) => answers.Add(success));
        _host.Await(() => answers.Count == 4, "all asked for maps are there or not");
        Assert.Equal(2, answers.Count(success => success));
        Assert.Equal("houses", _host.Host.Content.ReadText("Maps/town.txt"));
        Assert.Single(Directory.GetFiles(_player.Folder, "Map_*"));
    }

    /// <summary>
    /// A null text deletes the file. An inspection notice stops the update even when it is empty,
    /// and its own text is then what the player is shown.
    /// </summary>
    [Theory]
    [InlineData("status.json", "<html>Not here</html>", Alert)]
    [InlineData("status.json", """{"version":1,"liveVersion":"soon"}""", Alert)]
    [InlineData("status.json", """{"version":1,"inspection":""}""", "")]
    [InlineData("status.json", """{"version":1,"inspection":"Back at five."}""", "Back at five.")]
    [InlineData("android/Commons.json", """{"md5":"","size":5}""", Alert)]
    [InlineData("android/Commons.json", null, Failure)]
    [InlineData("android/Commons.zip", "", Failure)]
    [InlineData("android/Commons.zip", "something else, which has another sum than the server said", Failure)]
    [InlineData("android/Commons.zip", null, Failure)]
    public void WhateverTheServerGetsWrongTheUpdateFailsAndTheOldContentStays(string file, string? text, string message)
    {
        Localizer.Get().AddString("AlertPatchFailed", Alert);
        Update();
        _source.Write("Tips.txt", "newer");
        Pack();
        if (text == null)
            File.Delete(Path.Combine(_packed.Folder, file));
        else
            _packed.Write(file, text);

        Assert.Equal(message, Update().Error);
        // The first update had brought "new", yet after the failure the built-in text is read:
        // downloaded bundles are out of use until an update loads them again.
        Assert.Equal("old", Tips); // nothing half new is in use

        // Packing writes the spoiled or deleted files afresh, so the next update can succeed.
        Pack();
        Assert.Null(Update().Error);
        Assert.Equal("newer", Tips);
    }

    /// <summary>An item's row may name another model by then.</summary>
    [Fact]
    public void WhatIsDrawnForANameIsDrawnAnewAfterAnUpdate()
    {
        var sprites = _host.Host.Sprites;
        // Makes a new sprite for each request, so getting the same object twice proves that it was
        // kept, and another object that the update dropped it.
        sprites.Add(static _ => new Sprite(new ImageTexture(SKImage.Create(new SKImageInfo(1, 1)))));
        var picture = sprites.Find("item_7");
        Assert.Same(picture, sprites.Find("item_7"));
        Update();
        Assert.NotSame(picture, sprites.Find("item_7"));
    }

    [Fact]
    public void AfterADamagedFileAllAreDownloadedAgain()
    {
        Update();
        _player.Write("Commons.zip", "damaged");
        Assert.NotNull(Update().Error);
        // A failed load makes every bundle count as outdated, not just the damaged one.
        Assert.Equal(12, Update().Downloads);
        Assert.Equal("new", Tips);
    }

    [Fact]
    public void ANewerClientGetsTheContentThatIsTriedOut()
    {
        var status = Path.Combine(_packed.Folder, "status.json");
        var json = JsonNode.Parse(File.ReadAllText(status))!;
        // This live version is below the client's own, which makes the client the newer one. The
        // base path leads to a port with no content server, so success shows that it was not used.
        json["liveVersion"] = "2.8.800";
        json["basePath"] = "http://127.0.0.1:1/";
        File.WriteAllText(status, json.ToJsonString());
        // The bundles now exist only in the review folder, so all 12 downloads must have come from
        // there.
        Directory.Move(Path.Combine(_packed.Folder, "android"), Path.Combine(_packed.Folder, "android_review"));
        ServerAddresses.ReviewWorld = "review:20001";
        Assert.Equal("127.0.0.1:20001", AssetBundleManager.Get().GetServerHost());
        Assert.Equal((null, 12), Update());
        Assert.Equal("review:20001", AssetBundleManager.Get().GetServerHost());

        _packed.Write("status.json", "{}"); // the live version of the last status still holds
        Assert.Null(Update().Error);
    }

    [Fact]
    public void AServerMayLeaveOutVersionAndSizesAndListBundlesThatItLacks()
    {
        // The version is not a whole number and the one listed bundle has no files. Commons is
        // fetched all the same, though the list does not name it.
        _packed.Write("status.json", """{"version":1.5,"assetBundles":["Nowhere"]}""");
        var manifest = JsonNode.Parse(File.ReadAllText(Path.Combine(_packed.Folder, "android/Commons.json")))!.AsObject();
        manifest.Remove("size");
        _packed.Write("android/Commons.json", manifest.ToJsonString());
        Assert.Null(Update().Error);
        // The sum is kept in the preferences under the bundle's name, where the next update can
        // compare it.
        Assert.Equal((string?)manifest["md5"], Engine.Services.Preferences.GetText("AssetBundleHash_Commons"));
    }

    [Fact]
    public void AnAssetIsFoundByItsFileNameInTheFirstBundleThatHasIt()
    {
        _source.Write("Any/click.txt", "\uFEFFfi\uFEFFrst").Write("Hats/Cap.xml", "<Object/>").Write("Sounds/Cap.xml", "<Sound/>");
        Pack();
        Update();
        // The folder in the request does not decide: Any/click.txt lies in Commons, which comes
        // before Sounds. Byte order marks are removed, even the one within the text.
        Assert.Equal("first", Utility.LoadResource<string>("Sounds/click.txt"));
        // A model is looked up as an xml file with an Object at its root, so the Cap.xml that
        // describes a sound is passed over.
        Assert.Equal("Hats/Cap", Utility.LoadResource<Engine.Templates.Template>("Units/Cap.model")?.Name);
        Assert.NotNull(AssetBundleManager.Get().AsyncLoadAsset("Cap.model"));
        Assert.Null(AssetBundleManager.Get().AsyncLoadAsset("Boot.model"));
    }

    [Fact]
    public void DownloadedTextsWinKeyByKeyAndBuiltInOnesFillTheGaps()
    {
        _builtIn
            .Write("Strings/Lobby.xml", Texts("Play", "Play_Korean", "Shop", "Shop_Korean", "Tip_1", "Tip_2"))
            .Write("Strings/Tables/Items.xml", Texts("Item_1_Name"))
            .Write("Strings/Tables/Maps.xml", Texts("Map_1_Name"));
        _source
            .Write("Strings/One.xml", "<A><String Key='Play'>new</String></A>")
            .Write("Strings/Two.xml", "<B><String Key='Tip_1'>new</String></B>")
            .Write("Items.xml", "<Items/>");
        // The built-in files were written after the host had started, so it has to look at its
        // folders again.
        _host.Host.Content.Rescan();
        Pack();
        Update();
        Localizer.Get().SetLanguage("Korean");
        Localizer.Get().Initialize();

        string[] keys = ["Play", "Shop", "Item_1_Name", "Map_1_Name"];
        // A downloaded Play beats even the built-in Korean one, while Shop falls back to the
        // built-in Korean text. The downloaded Items.xml, though empty, replaces the whole
        // built-in table, so the item has no text; no Maps.xml was downloaded, so that table still
        // counts.
        Assert.Equal(["new", "old Shop_Korean", "none", "old Map_1_Name"], keys.Select(key => LocalizerUtility.LRaw(key, "none")));
        // Lists are not mixed: once a downloaded Tip exists, the built-in Tip_2 stays out.
        Assert.Equal(["new"], Localizer.Get().GetList("Tip"));

        static string Texts(params string[] keys) =>
            $"<S>{string.Concat(keys.Select(key => $"<String Key='{key}'>old {key}</String>"))}</S>";
    }

    /// <summary>What the start-up does, up to the first failure.</summary>
    private (string? Error, int Downloads) Update()
    {
        var manager = AssetBundleManager.Get();
        string? error = null;
        var progress = new List<float>();
        var outdated = 0;
        var isOver = false;
        // Alerts of an earlier update would otherwise end the wait below at once.
        _front.Alerts.Clear();
        manager.FetchStatus((fetched, message, _) => After(fetched, message, Download));
        // An alert ends the wait too, since a failure that is shown to the player need not reach
        // the callback.
        _host.Await(() => isOver || _front.Alerts.Count > 0, "the content is up to date or not");
        Assert.All(progress, share => Assert.InRange(share, 0, 1));
        return (_front.Alerts.FirstOrDefault() ?? error, outdated);

        void Download()
        {
            // Counted before the download starts, because afterwards the local sums match the
            // server's.
            outdated = manager.assetBundles.Values.Count(bundle => bundle.GetLocalMD5() != bundle.md5);
            manager.DownloadAll(progress.Add, (downloaded, _, _) => After(downloaded, null, Load));
        }

        void Load() => manager.LoadAll((loaded, _, _) => After(loaded, null, () => isOver = true));

        void After(bool success, string? message, Action next)
        {
            if (success)
            {
                next();
                return;
            }
            error = message ?? Failure;
            isOver = true;
        }
    }

    private void Pack() => new ContentPacker(_source.Folder).Pack(_packed.Folder);
}
