using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Content;

/// <summary>All that the game and the workshop ship, looked at one by one.</summary>
public class ScreenTests
{
    private static readonly string[] Folders = [Path.Combine(TestContent.Shipped, "../tests/Workshop/content"), TestContent.Shipped];
    private static readonly Size[] Sizes = [new(1280, 720), new(720, 1280)];

    public static TheoryData<string, Size> Scenes() => Each(Showcase.Scenes);

    public static TheoryData<string, Size> Popups() => Each(Showcase.Popups);

    [Fact]
    public void NoContentFileHasAMistake()
    {
        using var host = Start(Sizes[0]);
        var mistakes = host.Host.Content.Checks.Run().Errors;
        Assert.True(mistakes.Count == 0, string.Join("\n", mistakes));
    }

    [Theory, MemberData(nameof(Scenes))]
    public void ASceneOpensClosesAndOpensAgain(string name, Size size)
    {
        using var host = Start(size);
        Showcase.Open(host.Host, name);
        OpenTwice(host, () => host.Host.Scenes.Load(name), () => host.Host.Scenes.Unload(host.Host.Scenes.Active));
    }

    [Theory(SkipTestWithoutData = true), MemberData(nameof(Popups))]
    public void APopupOpensClosesAndOpensAgain(string name, Size size)
    {
        using var host = Start(size);
        GameObject? popup = null;
        OpenTwice(host, () => popup = Showcase.OpenPopup(host.Host, name), () => popup!.Destroy());
    }

    private static void OpenTwice(TestHost host, Action open, Action close)
    {
        var left = new List<string>[2];
        for (var round = 0; round < 2; round++)
        {
            open();
            host.StepSeconds(0.5f);
            host.Host.Renderer.CapturePicture().Dispose(); // paints, although there is no screen
            close();
            host.Step();
            left[round] = [.. host.Host.Objects.FindAll<Component>(includeInactive: true).Select(component => component.ToString())];
        }
        Assert.Equal(left[0], left[1]);
    }

    private static TestHost Start(Size size)
    {
        var host = new TestHost(
            new HostOptions
            {
                Size = size,
                ContentRoots = Folders,
                ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(StartPage).Assembly],
            }
        );
        GameSetup.Prepare(host.Host);
        return host;
    }

    private static TheoryData<string, Size> Each(Func<ContentLibrary, IReadOnlyList<string>> list)
    {
        var data = new TheoryData<string, Size>();
        foreach (var name in list(new ContentLibrary(Folders)))
        foreach (var size in Sizes)
            data.Add(name, size);
        return data;
    }
}
