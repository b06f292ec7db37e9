/*
 * Listens to the mixer through a fake device that records samples instead of playing them. Tests
 * start sounds on the host's audio system, then call the helper that steps the host and pulls the
 * same length of audio, and judge the last sample pair or the largest jump between samples. The
 * clip used nearly throughout is one second of a constant 0.5, so a heard level is simply 0.5
 * times the volumes in effect.
 */
using System.Numerics;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;

namespace Hubbub.Engine.Tests.Audio;

public sealed class AudioTests : IDisposable
{
    private readonly Loudspeaker _speaker = new();
    private readonly TestHost _host;
    private AudioSystem Audio => _host.Host.Audio;

    public AudioTests()
    {
        _host = new TestHost(new HostOptions { AudioDevice = _speaker });
        // A constant level makes gain visible directly: a change in the output comes from volume,
        // fading or position, not from the wave.
        Audio.Library.AddClip("steady", new SoundClip(Enumerable.Repeat(0.5f, Mixer.Rate).ToArray()));
        // With no variants given, the sound plays the clip of its own name. An interval of 0 lets
        // it be started repeatedly in one frame.
        Audio.Library.Add("steady", new Sound { MinInterval = 0 });
        Audio.Library.Add(
            "hum",
            new Sound
            {
                Loop = true,
                Category = "BGM",
                Variants = [new SoundVariant { Clip = "steady" }],
            }
        );
        Audio.Library.Add(
            "drum",
            new Sound
            {
                Loop = true,
                Category = "BGM",
                Variants = [new SoundVariant { Clip = "steady", Volume = 0.5f }],
            }
        );
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ASoundHasItsVolumeDelayPitchAndEnd()
    {
        Audio.SetVolume("FX", 0.5f);
        // The level is 0.5 * 0.8 * 0.5 = 0.2. Pitch 2 halves the clip to 0.5 s, so with the delay
        // it ends at 0.6 s: still on at 0.54, over at 0.64.
        var sound = Audio.Play("steady", volume: 0.8f, delay: 0.1f, pitch: 2);
        Assert.Equal(0, Hear(0.09f).Left);
        Assert.Equal(0.2f, Hear(0.1f).Left, 0.01f);
        Hear(0.35f);
        Assert.True(sound.IsPlaying);
        Hear(0.1f);
        Assert.False(sound.IsPlaying);
    }

    [Fact]
    public void EveryChangeGlidesSoThatNothingClicks()
    {
        var sound = Audio.Play("steady").FadeIn(0.2f);
        Hear(0.3f);
        Audio.SetVolume("FX", 0.1f);
        Hear(0.1f);
        Audio.SetVolume("FX", 1);
        Hear(0.1f);
        sound.Stop(0.1f);
        Hear(0.2f);
        // The lower bound shows that something was heard at all; the upper one rules out a jump.
        // The sound was stopped well before its clip ended, so the clip's own hard end is not
        // measured.
        Assert.InRange(_speaker.LargestStep, 0.0001f, 0.01f);

        Audio.Play("steady");
        Hear(0.01f);
        _speaker.LargestStep = 0; // this clip itself begins at once
        // No fade is asked for, yet the stop has to glide too. The name is matched whatever its
        // case.
        Audio.Stop("STEADY");
        Assert.Equal(0, Hear(0.1f).Left);
        Assert.InRange(_speaker.LargestStep, 0.0001f, 0.01f);
    }

    [Fact]
    public void TheWorldsSoundsComeFromWhereTheyAre()
    {
        Audio.Listener = new GameObject("ears").Transform;
        var source = new GameObject("source").Transform;
        source.Position = new Vector3(3, 0, 0);
        Audio.Play("hum", at: source);
        var near = Hear(0.1f);
        Assert.True(near.Right > near.Left * 2);

        source.Position = new Vector3(0, 0, 20);
        var far = Hear(0.1f);
        // Straight ahead, both ears get the same, and at 20 units less than half of what the
        // nearer ear got at 3.
        Assert.Equal(far.Left, far.Right, 0.001f);
        Assert.InRange(far.Left, 0.05f, near.Right / 2);

        source.GameObject.Destroy(); // nobody is left to end a loop
        Hear(0.1f);
        Assert.Equal(0, Hear(0.1f).Left);
    }

    [Fact]
    public void WhatIsSeenOnTheLeftIsHeardFromTheLeftWhicheverWayTheFigureStands()
    {
        var figure = Audio.Listener = new GameObject("figure").Transform;
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 2, 7);
        camera.Transform.LookAt(figure.Position);
        var source = new GameObject("source").Transform;
        source.Position = figure.Right * 3;
        // Secures the premise: the figure's own right must lie on the left of the picture, or the
        // next check would prove nothing.
        Assert.True(camera.WorldToScreen(source.Position).X < camera.WorldToScreen(figure.Position).X);
        Audio.Play("hum", at: source);
        var heard = Hear(0.1f);
        Assert.True(heard.Left > heard.Right * 2);
    }

    [Fact]
    public void WhatIsTooFarAwayToBeHeardSilencesNothingNearby()
    {
        Audio.Library.Add(
            "step",
            new Sound
            {
                MinInterval = 0.1f,
                MaxInstances = 2,
                Variants = [new SoundVariant { Clip = "steady" }],
            }
        );
        Audio.Listener = new GameObject("ears").Transform;
        var stranger = new GameObject("stranger").Transform;
        stranger.Position = new Vector3(0, 0, 100);
        Audio.Play("step", at: stranger);
        // The stranger's step began in the same frame, but being out of earshot it does not start
        // the 0.1 s interval.
        var near = Audio.Play("step", at: Audio.Listener);
        Assert.True(near.IsPlaying);
        Assert.False(Audio.Play("step", at: Audio.Listener).IsPlaying); // the same near by, just now
        Hear(0.2f);
        // 25 distant steps would exceed the limit of two instances if unheard sounds counted, and
        // near would be pushed out.
        for (var i = 0; i < 50; i++)
            Audio.Play(i % 2 == 0 ? "step" : "steady", at: stranger);
        Assert.True(near.GoesOn);
        Audio.Play("step", at: Audio.Listener); // the second that is heard
        Assert.True(near.GoesOn);
    }

    [Fact]
    public void ManyAtOnceMakeRoomAndNeverClip()
    {
        Audio.Library.Add("pain", new Sound { MinInterval = 0.1f, Variants = [new SoundVariant { Clip = "steady" }] });
        Audio.Library.Add(
            "coin",
            new Sound
            {
                MinInterval = 0,
                MaxInstances = 2,
                Variants = [new SoundVariant { Clip = "steady" }],
            }
        );
        var first = Audio.Play("coin");
        Audio.Play("coin");
        // The third coin exceeds the limit of two, so the oldest one gives way.
        Audio.Play("coin");
        var heard = 0;
        for (var i = 0; i < 30; i++)
        {
            if (Audio.Play("pain").IsPlaying)
                heard++;
            Hear(1 / 60f);
        }
        Assert.False(first.IsPlaying);
        // Thirty frames are half a second, which has room for about five starts 0.1 s apart.
        Assert.InRange(heard, 4, 5);
        // Simply added up, these would reach 50. The mix has to be held below 1.
        for (var i = 0; i < 100; i++)
            Audio.Play("steady");
        Assert.InRange(Hear(0.1f).Left, 0.8f, 0.89f);
    }

    [Fact]
    public void NothingIsHeardOfAMinimisedWindow()
    {
        var display = (HeadlessDisplay)_host.Host.Display;
        var size = display.Size;
        Audio.Music.Play("hum", fadeIn: 0);
        Hear(0.1f);
        // A size of zero is how the display shows itself minimised.
        display.Size = default;
        Hear(0.1f);
        Audio.Play("steady");
        Assert.Equal(0, Hear(0.1f).Left);
        display.Size = size;
        Hear(0.1f);
        Assert.NotEqual(0, Hear(0.1f).Left);
    }

    [Fact]
    public void MusicChangesOverAndTheSameTrackPlaysOn()
    {
        Audio.Music.Play("hum", fadeIn: 0);
        Assert.Equal(0.5f, Hear(0.5f).Left, 0.01f);
        // Asking for the current track again must neither restart nor double it, so the level
        // stays at 0.5.
        Audio.Music.Play("hum");
        Assert.Equal(0.5f, Hear(0.1f).Left, 0.01f);

        Audio.Music.Play("drum", fadeIn: 1, fadeOut: 1);
        // Halfway through both fades, hum is at half of 0.5 and drum at half of its 0.25.
        Assert.Equal(0.25f + 0.125f, Hear(0.5f).Left, 0.03f);
        Assert.Equal(0.25f, Hear(0.7f).Left, 0.01f);
        Audio.Music.Stop(0.1f);
        Hear(0.2f);
        Assert.Equal((0f, ""), (Hear(0.1f).Left, Audio.Music.Current));

        Audio.Music.Play("hum", fadeIn: 0);
        Audio.Music.Stop(0);
        Audio.Music.Play("hum", fadeIn: 0); // at once, and from its beginning
        // The stopped hum must be gone at once, or the two would add up to more than 0.5.
        Assert.Equal(0.5f, Hear(0.1f).Left, 0.01f);

        // This ends the music by name, not through Music. The next Play must notice that the track
        // has ended and not take it for still playing.
        Audio.Stop("hum"); // as a change of scenes does to music that ends with its scene
        Audio.Music.Play("hum", fadeIn: 0);
        Assert.Equal(0.5f, Hear(0.1f).Left, 0.01f);
    }

    [Fact]
    public void WithoutADeviceSoundsStillTakeTheirTime()
    {
        using var silent = new TestHost();
        // Half a second of clip after half a second of delay ends at 1.0 s: on at 0.9, over at
        // 1.1.
        silent.Host.Audio.Library.AddClip("step", new SoundClip(Mixer.Rate / 2));
        silent.Host.Audio.Library.Add("step", new Sound());
        using (silent.Host.Enter())
        {
            var sound = Sounds.Play("step", delay: 0.5f);
            silent.StepSeconds(0.9f);
            Assert.True(sound.IsPlaying);
            silent.StepSeconds(0.2f);
            Assert.False(sound.IsPlaying);
            // An unknown name gives a sound that is not playing instead of an exception.
            Assert.False(Sounds.Play("unheard of").IsPlaying);
        }
    }

    [Fact]
    public void WhatBeganWithoutALoudspeakerIsHeardWhenThereIsOne()
    {
        _speaker.IsConnected = false;
        Audio.Music.Play("hum", fadeIn: 0);
        var sound = Audio.Play("steady");
        // Steps without listening. The one-second clip runs out meanwhile, so only the looping hum
        // is left: 0.5, not more.
        _host.StepSeconds(1.1f);
        Assert.False(sound.IsPlaying);
        _speaker.IsConnected = true;
        Assert.Equal(0.5f, Hear(0.1f).Left, 0.01f);
    }

    /// <summary>Steps the host and listens as long; the last frame heard.</summary>
    private (float Left, float Right) Hear(float seconds)
    {
        // Goes in frames of 1/60 s with a shorter last one: 0.09 s is five frames and 0.0067 s.
        // The small limit keeps rounding from adding an empty frame.
        for (var left = seconds; left > 1e-4f; left -= 1 / 60f)
        {
            var step = MathF.Min(left, 1 / 60f);
            // The host steps first so that changes made by the test reach the mixer before it is
            // asked for samples.
            _host.Host.Step(step);
            _speaker.Listen(step);
        }
        return _speaker.Last;
    }

    /// <summary>A device that asks when the test says so.</summary>
    private sealed class Loudspeaker : IAudioDevice
    {
        private FillSamples _fill = _ => { };

        public (float Left, float Right) Last { get; private set; }
        public float LargestStep { get; set; }
        public bool IsConnected { get; set; } = true;

        public void Start(FillSamples fill) => _fill = fill;

        public bool Update() => IsConnected;

        public void Dispose() { }

        public void Listen(float seconds)
        {
            // Left and right alternate, hence two floats for each sample; the cast comes before
            // the doubling, so the length is even.
            var samples = new float[(int)(seconds * Mixer.Rate) * 2];
            _fill(samples);
            for (var i = 0; i < samples.Length; i += 2)
            {
                // Last is kept between calls, so a jump at the seam of two frames counts too. Only
                // the left side is measured.
                LargestStep = Math.Max(LargestStep, Math.Abs(samples[i] - Last.Left));
                Last = (samples[i], samples[i + 1]);
            }
        }
    }
}
