/*
 * Checks the static Device class against a HeadlessDesktop, which supplies the locale and the
 * chosen files and records the addresses that were opened. The host is created with that desktop,
 * so what a test sets on the one is what Device sees through the other.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;

namespace Hubbub.Engine.Tests.Services;

public sealed class DeviceTests : IDisposable
{
    private readonly HeadlessDesktop _desktop = new();
    private readonly TestHost _host;

    public DeviceTests() => _host = new TestHost(new HostOptions { Desktop = _desktop });

    public void Dispose() => _host.Dispose();

    [Theory]
    [InlineData("ko", "Korean")]
    [InlineData("ja-JP", "Japanese")]
    [InlineData("zh-CN", "ChineseSimplified")]
    [InlineData("zh_TW.UTF-8", "ChineseTraditional")]
    [InlineData("tlh", "English")]
    public void TheLanguageHasItsEnglishName(string locale, string name)
    {
        _desktop.Locale = locale;
        // Chinese is told apart by region, with either separator and with an encoding behind it.
        // An unknown language falls back to English.
        Assert.Equal(name, Device.Language);
    }

    [Fact]
    public void OnlyWebAddressesReachTheBrowser()
    {
        foreach (
            var address in new[]
            {
                "https://example.org/a?b=c",
                "http://example.org",
                "file:///bin/sh",
                "/bin/sh",
                "javascript:alert(1)",
                "ms-settings:",
                "",
            }
        )
            Device.Browse(address);
        // Addresses that aren't http or https are dropped without an exception. AbsoluteUri adds
        // the slash after a bare host name.
        Assert.Equal(["https://example.org/a?b=c", "http://example.org/"], _desktop.Browsed.Select(uri => uri.AbsoluteUri));
    }

    [Fact]
    public void AChosenFileArrivesOnTheHostsThread()
    {
        _desktop.Choices.Enqueue("/pictures/me.png");
        var chosen = new List<string?>();
        Device.ChooseFile("Pictures", "png;jpg", chosen.Add);
        // One choice is queued, so the second call finds none and reports null, as when nobody
        // chooses a file. Neither answer arrives before the host steps.
        Device.ChooseFile("Pictures", "png;jpg", chosen.Add);
        Assert.Empty(chosen);
        _host.Step();
        Assert.Equal(["/pictures/me.png", null], chosen);
    }

    [Fact]
    public void TheDeviceKeepsItsId() => Assert.Equal(Device.Id, Device.Id);
}
