/*
 * Plays every shipped sound recipe by its name, then renders it and measures its loudness and its
 * ends. Instruments are left out, being only what the arrangements read by name.
 */
using Hubbub.Engine.Audio;
using Hubbub.Engine.Audio.Synthesis;
using Hubbub.Engine.Hosting;

namespace Hubbub.Game.Tests.Content;

public class SoundContentTests
{
    /// <summary>
    /// A path is relative to the content root, without extension and with "/" on every system:
    /// Sounds/A/B.xml becomes "Sounds/A/B".
    /// </summary>
    public static TheoryData<string> Recipes()
    {
        var root = TestContent.Shipped;
        return
        [
            .. Directory
                .EnumerateFiles(Path.Combine(root, "Sounds"), "*.xml", SearchOption.AllDirectories)
                .Where(file => !file.Contains("Instruments"))
                .Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/')),
        ];
    }

    [Theory, MemberData(nameof(Recipes))]
    public void EverySoundCanBeHeardWithoutClicksOrClipping(string path)
    {
        using var host = new TestHost(new HostOptions { ContentRoots = [TestContent.Shipped] });
        Assert.True(Sounds.Play(Path.GetFileName(path)).IsPlaying);

        var sound = host.Host.Templates.Read<Sound>(path)!;
        if (sound.Tones.Count + sound.Parts.Count == 0)
            return; // plays others
        var arrangement = new Arrangement(sound, name => host.Host.Templates.Read<Instrument>("Sounds/Instruments/" + name), sound.Loop);
        var samples = arrangement.Render();
        var channels = arrangement.Channels;
        Assert.InRange(samples.Max(MathF.Abs), 0.2f, 0.9f);

        // A loop runs on into its beginning with no larger step than it has elsewhere; anything else begins and ends with nothing.
        var seam = Math.Abs(samples[0] - samples[^channels]);
        var largestStep = samples.Skip(channels).Zip(samples, static (next, last) => Math.Abs(next - last)).Max();
        Assert.InRange(sound.Loop ? seam : Math.Abs(samples[^1]) + Math.Abs(samples[0]), 0, sound.Loop ? largestStep : 0.01f);
    }
}
