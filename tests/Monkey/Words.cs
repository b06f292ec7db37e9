/*
 * Goes through popups, scenes and matches in each language and prints the faults that Proofreader
 * finds in what they show. ReadAll sorts the arguments and opens a new Preview for each pair of
 * place and language; ReadPages or ReadMatch then brings up one state after another and calls back
 * for each. The callback looks at that state in both window sizes, with and without a finger.
 * Known faults and the counts are shared by the whole run, so a fault is told only where it first
 * appears.
 */
using System.Text.RegularExpressions;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Monkey;

/// <summary>The command that reads all that screens and matches show, and tells what nobody could.</summary>
internal sealed partial class Words
{
    private const string Pictures = "--pictures=";

    private static readonly Size Upright = new(720, 1280),
        Wide = new(1280, 720);

    /// <summary>Some matches begin at once.</summary>
    private const float SecondsToArrive = 2;

    /// <summary>A list of all there is to buy goes on alike.</summary>
    private const int MaxScrolls = 4;

    /// <summary>
    /// Faults told so far, with each run of digits replaced by 0. It outlives the single preview,
    /// so its size is also the number of faults at the end and decides the exit code.
    /// </summary>
    private readonly HashSet<string> _known = [];
    private readonly string? _pictures;
    /// <summary>
    /// Each reading adds four looks, one for each pairing of window size and input.
    /// </summary>
    private int _looks,
        _results;

    private Words(string? pictures)
    {
        _pictures = pictures;
        if (pictures != null)
            Directory.CreateDirectory(pictures);
    }

    /// <param name="chosen">Popups, scenes, the numbers of modes, and languages; none for all.</param>
    public static int ReadAll(string[] chosen)
    {
        var pictures = Array.Find(chosen, static word => word.StartsWith(Pictures, StringComparison.Ordinal));
        var words = new Words(pictures?[Pictures.Length..]);
        string[] languages = [.. Localizer.Languages.Select(static language => language.Name)];
        // What is neither a language nor the pictures option counts as a place. Except also drops
        // repeats, and OfType drops the null that stands for a missing option.
        var places = chosen.Except([.. languages, pictures]).OfType<string>().ToArray();
        if (places.Length == 0)
            places =
            [
                .. PreparedServer.Modes.Select(static mode => $"{mode}"),
                Scenes.Lobby,
                Scenes.Rooms,
                .. Screens.Popups.Keys.Where(static name => Screens.ClassOf(name) != null).Order(),
            ];
        // Naming a language narrows the run to those named; naming only places leaves all
        // languages in.
        if (languages.Intersect(chosen).Any())
            languages = [.. languages.Intersect(chosen)];
        foreach (var place in places)
        foreach (var language in languages)
            words.Read(place, language);
        Console.WriteLine($"{words._looks} looks, {words._results} of them at results, {words._known.Count} faults");
        return words._known.Count > 0 ? 1 : 0;
    }

    /// <summary>
    /// A failure ends only this pair of place and language: it is printed, and the run goes on with
    /// the next.
    /// </summary>
    private void Read(string place, string language)
    {
        try
        {
            using var preview = new Preview(new HostOptions { LogSink = static _ => { } }, language: language);
            preview.Server.LengthenNames(language);
            // A number is a mode and is played as a match; any other name is a scene or a popup.
            if (int.TryParse(place, out var mode))
                ReadMatch(preview, mode, moment => Read(preview, $"{place} {language}, {moment}"));
            else
                ReadPages(preview, place, page => Read(preview, $"{place} {language}, {page}"));
        }
        catch (Exception exception)
        {
            Console.WriteLine($"{place} {language}: {exception}");
        }
    }

    private static void ReadPages(Preview preview, string place, Action<string> read)
    {
        List<GameObject> screens;
        // A scene is read through its root canvases, since the nested ones are reached from those;
        // a popup is opened in a scene that suits it and is the only screen.
        if (Screens.Scenes.Contains(place))
        {
            preview.Enter(place);
            screens = preview
                .Host.Objects.FindAll<Canvas>()
                .Where(static canvas => canvas.Transform.Parent == null)
                .Select(static canvas => canvas.GameObject)
                .ToList();
        }
        else
        {
            preview.EnterFor(place, choice: new RoomChoice(IsWaiting: true));
            screens = [preview.Open(place)];
        }
        preview.Settle();
        preview.IsTimeStopped = true; // nobody talks meanwhile
        foreach (var screen in screens.Where(static screen => screen.GetComponentInChildren<Button>() != null)) // others only say something, elsewhere than here
        foreach (var page in preview.TurnPages(screen))
        {
            read(page);
            // A page is read once as it opens and again after each scroll that moved something, so
            // at most five times.
            for (var i = 0; i < MaxScrolls && Scroll(preview, screen); i++)
                read(page);
        }
    }

    /// <summary>On to what its lists have not shown yet; false at the end of all.</summary>
    private static bool Scroll(Preview preview, GameObject screen)
    {
        // Moves each vertical list on by its own visible height. A list at its end stays where it
        // is, and a move of one unit or less does not count, so the caller's loop stops once none
        // gets further.
        var hasMoved = false;
        foreach (var view in screen.GetComponentsInChildren<ScrollView>().Where(static view => view.Vertical))
        {
            var before = view.Offset;
            view.ScrollTo(before with { Y = before.Y + view.GameObject.Rectangle!.Rect.Height });
            hasMoved |= view.Offset.Y > before.Y + 1;
        }
        preview.Wait(hasMoved ? 0.3f : 0);
        return hasMoved;
    }

    /// <summary>One after the other, whatever a player may be in the middle of.</summary>
    private static void ReadMatch(Preview preview, int mode, Action<string> read)
    {
        preview.EnterMatch(new RoomChoice(mode, IsWaiting: true));
        preview.Wait(SecondsToArrive);
        read("waiting");
        preview.Server.StartMatch();
        Watch("beginning", 20);
        if (Scene_Game.Get() is { } scene)
        {
            scene.OnScoreboard();
            preview.Wait(1);
            read("scores");
            FreshLook.CloseAll(preview); // the table would hide all that follows
        }
        foreach (var (moment, begin) in TwinMatch.Moments)
        {
            // The "or" belongs to the pattern, so both modes skip only this moment and go through
            // the others.
            if (moment == "looking on" && mode is RoomMode.HIDEANDSEEK or RoomMode.CLAN_HOME)
                continue; // the player seeks by now, and seekers never do; nor does anybody at home
            begin(preview);
            Watch(moment, 3);
            // Ends the looking on that a moment may have begun, so that the next one starts with
            // the player in the match.
            preview.Server.Observe(false);
        }
        // The moments may have ended the match already, and then there is no result left to play
        // to.
        if (Room.Get() is not { isPlaying: true })
            return;
        preview.PlayToTheResult();
        Watch("end", 12);

        void Watch(string moment, int seconds)
        {
            // Reads once a second and stops early when the match scene is gone.
            for (var second = 0; second < seconds && Scene_Game.Get() != null; second++)
            {
                preview.Wait(1);
                read(moment);
            }
        }
    }

    private void Read(Preview preview, string where)
    {
        // The input is set before the size, and the click and the steps come before the
        // proofreading, because controls and lists only then have the form that is to be read.
        foreach (var usesFinger in (bool[])[true, false])
        foreach (var size in (Size[])[Upright, Wide])
        {
            preview.Test.UsesFinger = usesFinger;
            preview.Test.Click(default); // which brings up other controls
            preview.WindowSize = size;
            preview.Test.Step(3); // lists fill their new size a frame later
            _looks++;
            _results += preview.Host.Objects.FindFirst<Popup_GameResult>() == null ? 0 : 1;
            var seen = $"{where}{(size == Upright ? ", upright" : "")}{(usesFinger ? ", on a touch screen" : "")}";
            // "Costs 120" and "Costs 95" both become "Costs 0", so only the first is told, though
            // with its own figures. Add changes the set while filtering, so the list is made at
            // once: a second pass would find nothing new.
            var faults = Proofreader.FaultsOn(preview.Host).Where(fault => _known.Add(Figures().Replace(fault, "0"))).ToList();
            faults.ForEach(fault => Console.WriteLine($"{seen}: {fault}"));
            // Only a look with a new fault is painted, while the preview still has the size and
            // input that showed it.
            if (faults.Count > 0 && _pictures != null)
                Paint(preview, $"{_pictures}/{seen}.png");
        }
    }

    private static void Paint(Preview preview, string path)
    {
        using var picture = preview.Host.Renderer.CapturePicture();
        using var file = File.Create(path);
        picture.Encode().SaveTo(file);
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Figures();
}
