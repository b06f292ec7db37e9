/*
 * Checks when option values take effect and when they are stored, and how LazyLoad asks for its
 * asset. Both tests work on the GameManager of a GameWorld built anew for each test.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Tests.Core;

public sealed class OptionTests : IDisposable
{
    private readonly GameWorld _world = new();
    private GameManager Game => _world.Game;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void VolumesActAtOnceWithinTheirRangeAndAreKeptOnlyWhenSaved()
    {
        Assert.Equal((1, 0.5f, 1, 1), (Game.fxVolume, Game.sensitivity, Game.LKeyScaleIndex, Game.RKeyScaleIndex));
        Game.bgmVolume = -0.2f;
        Game.fxVolume = 0.25f;
        Game.sensitivity = 1.7f;
        string[] categories = ["BGM", "FX", "UI", "3DFX"];
        // The -0.2 was clamped to 0, and the one fxVolume drives FX, UI and 3DFX alike.
        Assert.Equal([0, 0.25f, 0.25f, 0.25f], categories.Select(_world.Host.Host.Audio.GetVolume));

        string[] keys = ["VolumeBGM", "VolumeFX", "CamSensitivity"];
        // No option in range can be -1, so reading the fallback proves that the key is still
        // unwritten.
        Assert.All(keys, static key => Assert.Equal(-1, Preferences.GetFloat(key, -1)));
        Game.SaveOptions();
        Assert.Equal([0, 0.25f, 1], keys.Select(static key => Preferences.GetFloat(key, -1)));
    }

    [Fact]
    public void AnAssetIsLoadedAtItsFirstUseAndAMissingOneIsAskedForOnce()
    {
        var asked = new List<string>();
        var (there, lost) = (new LazyLoad<Sprite>("there", Load), new LazyLoad<Sprite>("lost", Load));
        Assert.Empty(asked);
        // Comparing as bool converts each LazyLoad, which triggers Load; a null result is
        // remembered too.
        Assert.Equal<bool>([true, false, true, false], [there, lost, there, lost]);
        Assert.Equal(["there", "lost"], asked);

        Sprite? Load(string name)
        {
            asked.Add(name);
            return name == "there" ? Game.GetMedalSprite(250) : null;
        }
    }
}
