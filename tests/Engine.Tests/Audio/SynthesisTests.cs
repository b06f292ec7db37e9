/*
 * Tests the way from written music to samples: pitches and scores are parsed, recipes and
 * instruments are rendered by an arrangement, and the samples are examined directly. Only the last
 * test goes through a host, where a faulty recipe file is loaded by playing its sound.
 */
using Hubbub.Engine.Audio;
using Hubbub.Engine.Audio.Synthesis;
using Hubbub.Engine.Hosting;

namespace Hubbub.Engine.Tests.Audio;

public class SynthesisTests
{
    [Theory]
    [InlineData("a4", 440)]
    [InlineData("c4", 261.63f)]
    [InlineData("bb3", 233.08f)]
    [InlineData("F#5", 739.99f)]
    [InlineData("1200", 1200)]
    public void PitchesAreNotesOrHertz(string text, float hertz) => Assert.Equal(hertz, Pitch.Parse(text).Hertz, 0.01f);

    [Theory]
    [InlineData("c4 h4", "'h4' is no note")]
    [InlineData("c4:", "no length")]
    [InlineData("c4:2 . | d4:3 . | e4 e4 e4", "bar 2 has 4 steps")]
    public void AWrongNoteIsNamed(string notes, string message) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => Score.Parse(notes)).Message);

    [Theory]
    [InlineData(Wave.Sine)]
    [InlineData(Wave.Triangle)]
    [InlineData(Wave.Square)]
    [InlineData(Wave.Pluck)]
    public void InstrumentsAreInTune(Wave wave)
    {
        var instrument = new Instrument { Tones = [new Tone { Wave = wave, Decay = 1 }] };
        var samples = new Arrangement(new Recipe { Parts = [new Part { Notes = Score.Parse("a4") }] }, _ => instrument).Render();
        // 7 Hz is about a quarter of a semitone at this pitch, so a slightly wrong note already
        // fails.
        Assert.True(EnergyAt(440) > 4 * EnergyAt(433) && EnergyAt(440) > 4 * EnergyAt(447), "The note is out of tune.");

        // Correlates a third of a second with one frequency. Squaring and adding sine and cosine
        // makes the result independent of the note's phase.
        double EnergyAt(double hertz)
        {
            double cosine = 0,
                sine = 0;
            for (var i = 0; i < Mixer.Rate / 3; i++)
            {
                cosine += samples[i] * Math.Cos(Math.Tau * hertz * i / Mixer.Rate);
                sine += samples[i] * Math.Sin(Math.Tau * hertz * i / Mixer.Rate);
            }
            return cosine * cosine + sine * sine;
        }
    }

    [Fact]
    public void PartsPlayInTheirSectionsOnly()
    {
        var knock = new Instrument { Tones = [new Tone { Pitch = new Pitch(600), Decay = 0.05f }] };
        var recipe = new Recipe
        {
            Form = "ABA",
            Parts =
            [
                new Part { Notes = Score.Parse("x . . ."), In = "A" }, // one second a section
                new Part { Notes = Score.Parse(". . x ."), In = "B" },
            ],
        };
        var samples = new Arrangement(recipe, _ => knock, loops: true).Render();
        Assert.Equal(3 * Mixer.Rate, samples.Length);
        // Twelve quarter-second steps make up the three sections. The knock of A falls on steps 0
        // and 8, that of B on 4 + 2 = 6. It decays quickly enough to leave the next step silent.
        Assert.Equal(
            [0, 6, 8],
            Enumerable
                .Range(0, 12)
                .Where(step => samples.Skip(step * Mixer.Rate / 4).Take(Mixer.Rate / 8).Any(static sample => sample != 0))
        );

        recipe.Parts[1].In = "C";
        // A part in a section that the form lacks is refused by the constructor, before anything
        // is rendered.
        Assert.Throws<FormatException>(() => new Arrangement(recipe, _ => knock));
    }

    [Fact]
    public void AMistakeInARecipeIsFoundWithFileAndLine()
    {
        using var content = new TestContent();
        content.Write(
            "Sounds/horn.xml",
            """
            <Sound volume="0.5">
              <tone wave="Trumpet"/>
              <part instrument="horn" notes="c4 d4"/>
            </Sound>
            """
        );
        using var host = new TestHost(new HostOptions { ContentRoots = [content.Folder] });
        // Mistakes in content are logged and the sound stays silent; nothing is thrown at the
        // caller. Both faults of the file are reported, not just the first.
        Assert.False(Sounds.Play("horn").IsPlaying);
        host.ExpectError("Sounds/horn.xml(2): wave: unknown Wave 'Trumpet'");
        host.ExpectError("there is no instrument 'horn'");
    }
}
