using System.Globalization;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Audio.Synthesis;
using Hubbub.Testing;
using Hubbub.Workshop;

namespace Hubbub.Bench;

/// <summary>Every sound of the content as it leaves the loudspeakers with all volumes at full.</summary>
internal static class SoundsTopic
{
    public static void Run()
    {
        using var preview = new Preview();
        var templates = preview.Host.Templates;
        Console.WriteLine("| sound | seconds | LUFS | loudest | peak, dBTP | lost on laptops, LU | swing of a loop |");
        Console.WriteLine("|---|---:|---:|---:|---:|---:|---:|");
        foreach (string path in preview.Host.Content.List("Sounds").Where(IsRecipe).Order())
        {
            var sound = templates.Read<Sound>(path[..^4])!;
            if (sound.Tones.Count + sound.Parts.Count == 0)
                continue; // plays others
            var arrangement = new Arrangement(sound, name => templates.Read<Instrument>("Sounds/Instruments/" + name), sound.Loop);
            var ear = new Ear(Array.ConvertAll(arrangement.Render(), sample => sample * sound.Volume), arrangement.Channels);
            string swing = sound.Loop ? Text(ear.Swing) : "";
            Console.WriteLine(
                $"| {Path.GetFileNameWithoutExtension(path)} | {Text((double)arrangement.Length / Mixer.Rate)} | {Text(ear.Loudness)} "
                    + $"| {Text(ear.Loudest)} | {Text(ear.Peak)} | {Text(ear.LostOnLaptops)} | {swing} |"
            );
        }
    }

    public static string Text(double number) => number.ToString("0.0", CultureInfo.InvariantCulture);

    private static bool IsRecipe(string path) => path.EndsWith(".xml", StringComparison.Ordinal) && !path.Contains("/Instruments/");
}
