/*
 * Turns command-line options into a running Preview and hands its host to the launcher. Start must
 * come first: it builds the preview, enters a scene or the place of a popup, sets the view, opens
 * the popup and plays the --do steps, in that order. Reopen and End then work on the preview that
 * Start kept. The private helpers read options as numbers or points and throw a
 * CommandLineException on malformed ones.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>Leads a <see cref="Preview"/> to what the command line names.</summary>
public sealed class PreviewCommand
{
    public const string StartScene = "Workshop";

    private Preview? _preview;
    private string? _popup;

    public static IReadOnlyList<CommandOption> Options { get; } =
    [
        new("--popup", "NAME", "opens this popup; without --scene, where a player meets it"),
        new("--mode", "NAME", "of the match: a number, or a name in RoomMode"),
        new("--map", "NAME", "of the match: a file name, a row of the map table or sample1; with Scene_World the game's name"),
        new("--waiting", null, "shows the room before its match begins"),
        new(
            "--do",
            "STEP,STEP,...",
            "then does this: NAME or NAME#2 clicks by name, icon or text; key:Tab, hold:W, type:TEXT, wait:SECONDS, use:ITEM, buff:ID; "
                + "after \"finger\" it taps"
        ),
        new("--at", "X,Y,Z", "puts the player there"),
        new("--eye", "X,Y,Z", "looks from there instead, without fog and interface"),
        new("--heading", "DEGREES", "of the player or the eye: 0 is along +z, 90 along +x"),
        new("--pitch", "DEGREES", "how far it looks down"),
        new("--language", "NAME", "English, Korean or Japanese"),
        new("--seed", "NUMBER", "for other bots and other luck"),
    ];

    /// <summary>
    /// Before Start the count is null, and null &gt; 0 is false, so this reports no errors.
    /// </summary>
    public bool HadErrors => _preview?.Test.Errors.Count > 0;

    public Host Start(HostOptions options, CommandLine line)
    {
        _popup = line.Choice("--popup", Screens.Popups.Keys.Order());
        // --mode or --map alone implies a match. The result stays null if none of the three is
        // given, so that EnterFor can fall back on the popup's own scene.
        var scene = line.Choice("--scene", Screens.Scenes) ?? (line.Has("--mode") || line.Has("--map") ? Scenes.Game : null);
        var choice = new RoomChoice(ModeOf(line), line["--map"], line.Has("--waiting"));
        // The field is set before anything is entered, so End can still clean up when a later step
        // throws. The cast cuts fractions off: --seed 2.9 gives 2.
        var preview = _preview = new Preview(options with { LogSink = Print }, (int)(Number(line, "--seed") ?? 1), line["--language"]);
        preview.Host.Renderer.SkipsFrames = true;
        if (_popup == null)
            preview.Enter(scene ?? StartScene, choice);
        else
            preview.EnterFor(_popup, scene, choice);
        if (!GameManager.Get().scene.IsAlive())
            BackKey.Place();

        // Runs before the popup opens, so --eye fades only the canvases that exist by now.
        Look(preview, line);
        if (_popup != null)
            preview.Open(_popup);
        preview.Do(line["--do"] ?? "");
        preview.Host.Renderer.SkipsFrames = false;
        preview.Host.Stepping += preview.Test.StepSurroundings; // from here on the launcher steps the host
        return preview.Host;
    }

    /// <summary>A popup whose file was saved is opened anew.</summary>
    public void Reopen(GameObject remade)
    {
        var name = remade.GetComponent<UIPopup>()?.GetType().Name ?? remade.GetComponent<UIPopup_Base>()?.GetType().Name;
        if (name == null)
            return;
        // Read before the popup is destroyed; one that was hidden is destroyed without being
        // opened again.
        var wasOpen = remade.ActiveSelf;
        remade.Destroy();
        if (wasOpen)
            Openers.For(name).Open(_preview!);
    }

    /// <summary>
    /// Leaves the host itself running, but deletes the preview's data folder.
    /// </summary>
    public void End() => _preview?.EndServer();

    private static void Look(Preview preview, CommandLine line)
    {
        // Stays null when not given: --pitch alone then leaves the player's view as it was, while
        // the eye takes heading 0.
        var heading = Number(line, "--heading");
        var pitch = Number(line, "--pitch") ?? 0;
        if (MyPlayerUnit.Get() is { } me)
        {
            me.Transform.Position = Point(line, "--at") ?? me.Transform.Position;
            if (heading != null)
                me.starter.FPSmotor.Reset(heading.Value, pitch);
        }
        if (Point(line, "--eye") is not { } eye)
            return;
        var camera = new GameObject("Eye").AddComponent<Camera>();
        camera.Order = 1000;
        camera.HasFog = false;
        camera.Far = 500;
        camera.Transform.Position = eye;
        camera.Transform.LocalRotation = Rotation.FromEuler(pitch, heading ?? 0, 0);
        foreach (var canvas in preview.Host.Objects.FindAll<Canvas>())
            (canvas.GetComponent<CanvasGroup>() ?? canvas.GameObject.AddComponent<CanvasGroup>()).Alpha = 0;
    }

    private static int? ModeOf(CommandLine line)
    {
        // A number passes unchecked here; for a listed map or none, Preview.Resolve refuses modes
        // the server lacks.
        if (int.TryParse(line["--mode"], out var number))
            return number;
        var modes = typeof(RoomMode).GetFields(BindingFlags.Public | BindingFlags.Static);
        var name = line.Choice("--mode", modes.Select(static field => field.Name));
        // Without --mode the name is null, no field matches, and the result is null rather than 0.
        return (int?)Array.Find(modes, field => field.Name == name)?.GetValue(null);
    }

    private static float? Number(CommandLine line, string option) => Numbers(line, option, 1)?[0];

    private static Vector3? Point(CommandLine line, string option) => Numbers(line, option, 3) is { } xyz ? new Vector3(xyz) : null;

    private static float[]? Numbers(CommandLine line, string option, int count)
    {
        if (line[option] is not { } text)
            return null;
        // Unreadable parts become NaN, so the check below catches them together with a wrong
        // count: "1,x,3" has three parts but still throws.
        var numbers = Array.ConvertAll(text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries), static part =>
            float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN
        );
        return numbers.Length == count && Array.TrueForAll(numbers, float.IsFinite)
            ? numbers
            : throw new CommandLineException($"{option} needs {count} number(s), not '{text}'.");
    }

    private static void Print(LogEntry entry)
    {
        // Faults in the server arrive here too, since Preview logs them as errors.
        if (entry.Level != LogLevel.Info)
            Console.Error.WriteLine(entry);
    }
}
