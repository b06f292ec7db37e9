using System.Text.Json.Nodes;
using Hubbub.Engine.Hosting;
using Hubbub.LocalServer.Content;
using Hubbub.LocalServer.Web;

namespace Hubbub.Game.Tests.Data;

/// <summary>A content server on this machine, and a player whose game came with older content.</summary>
public sealed class BundleTests : IDisposable
{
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

    public BundleTests()
    {
        Pack();
        _server = new ContentServer(_packed.Folder);
        _host = new TestHost(new HostOptions { ContentRoots = [_builtIn.Folder], DataFolder = _player.Folder });
        ServerAddresses.Content = _server.Address;
    }

    private string? Tips => _host.Host.Content.ReadText("Tips.txt");

    public void Dispose()
    {
        _host.Dispose();
        _server.Dispose();
        foreach (var folder in new[] { _source, _builtIn, _packed, _player })
            folder.Dispose();
    }

    [Fact]
    public void OnlyWhatChangedIsDownloadedAndItCoversTheOldContent()
    {
        Assert.Equal("old", Tips);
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
        Assert.Null(_host.Host.Content.ReadText("Maps/town.txt"));
        var answers = new List<bool>();
        foreach (var name in new[] { "Map_town", "Map_town", "Map_nowhere", "../Map_town" })
            AssetBundleManager.Get().DownloadAndLoad(name, (success, _, _) => answers.Add(success));
        _host.Await(() => answers.Count == 4, "all asked for maps are there or not");
        Assert.Equal(2, answers.Count(success => success));
        Assert.Equal("houses", _host.Host.Content.ReadText("Maps/town.txt"));
        Assert.Equal(1, Lines("Downloaded Map_town"));
    }

    [Theory]
    [InlineData("status.json", "<html>Not here</html>")]
    [InlineData("status.json", """{"version":1,"liveVersion":"soon"}""")]
    [InlineData("status.json", """{"version":1,"inspection":""}""")]
    [InlineData("status.json", """{"version":1,"inspection":"Back at five."}""", "Back at five.")]
    [InlineData("android/Commons.json", """{"md5":"","size":5}""")]
    [InlineData("android/Commons.json", null)]
    [InlineData("android/Commons.zip", "")]
    [InlineData("android/Commons.zip", "something else of any length, which is no zip file and has another sum than the server said")]
    [InlineData("android/Commons.zip", null)]
    public void WhateverTheServerGetsWrongThePlayerIsToldAndTheOldContentStays(
        string file,
        string? text,
        string message = "AlertPatchFailed"
    )
    {
        Localizer.Get().AddString("AlertPatchFailed", "AlertPatchFailed");
        Update();
        _source.Write("Tips.txt", "newer");
        Pack();
        if (text == null)
            File.Delete(Path.Combine(_packed.Folder, file));
        else
            _packed.Write(file, text);

        Assert.Equal(message, Update().Error);
        Assert.Equal("old", Tips); // nothing half new is in use

        Pack();
        Assert.Null(Update().Error);
        Assert.Equal("newer", Tips);
    }

    [Fact]
    public void ADamagedFileIsDownloadedAgain()
    {
        Update();
        foreach (var file in Directory.GetFiles(Path.Combine(_player.Folder, "Bundles"), "Commons.*"))
            File.WriteAllText(file, "damaged");
        Assert.NotNull(Update().Error);
        Assert.Equal(1, Update().Downloads);
        Assert.Equal("new", Tips);
    }

    [Fact]
    public void ANewerClientGetsTheContentThatIsTriedOut()
    {
        var status = Path.Combine(_packed.Folder, "status.json");
        var json = JsonNode.Parse(File.ReadAllText(status))!;
        json["liveVersion"] = "2.8.800";
        json["basePath"] = "http://127.0.0.1:1/";
        File.WriteAllText(status, json.ToJsonString());
        Directory.Move(Path.Combine(_packed.Folder, "android"), Path.Combine(_packed.Folder, "android_review"));
        Assert.Equal(12, Update().Downloads);
    }

    /// <summary>What the start-up does, up to the first failure.</summary>
    private (string? Error, int Downloads) Update()
    {
        var manager = AssetBundleManager.Get();
        var (before, error, progress) = (Lines("Downloaded"), (string?)null, 0f);
        var isOver = false;
        manager.FetchStatus(
            (fetched, status, _) =>
                After(fetched, status, () =>
                    manager.DownloadAll(
                        step => progress = Math.Max(progress, step),
                        (downloaded, _, download) =>
                            After(downloaded, download, () => manager.LoadAll((_, _, load) => (error, isOver) = (load, true)))
                    )
                )
        );
        _host.Await(() => isOver, "the content is up to date or not");
        Assert.InRange(progress, 0, 1);
        return (error, Lines("Downloaded") - before);

        void After(bool success, string? reason, Action next)
        {
            if (success)
                next();
            else
                (error, isOver) = (reason ?? "no reason", true);
        }
    }

    private int Lines(string start) => _host.Lines.Count(line => line.StartsWith(start));

    private void Pack() => new ContentPacker(_source.Folder).Pack(_packed.Folder);
}
