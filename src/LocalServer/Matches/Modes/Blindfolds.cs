using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>What seekers see while the others hide: fog, and a picture book over the whole screen for those who play.</summary>
internal sealed class Blindfolds(Match match, Clutter clutter)
{
    /// <summary>For the first page, which says what there is to do. Then there is a page for each second.</summary>
    private const int SecondsToRead = 5;

    /// <summary>The pictures of the things are numbered from here.</summary>
    private const int FirstThingRow = 10000;

    // How far one sees from the camera, in blocks: the own figure, but hardly anybody else
    private const float FogWhileHiding = 9,
        NoFog = -1;

    /// <summary>Until after the next one has come.</summary>
    private const float SecondsOfNumber = 2;

    // The number is small and at the top, or it would hide the head of the thing
    private const int SizeOfNumber = 48;
    private const float HeightOfNumber = 135; // above where such labels stand

    private const string SeekerPicture = "ModeIcon/modeicon_1_help_1.png",
        PlacePicture = "ModeIcon/modeicon_20.png";

    private static readonly Text SeeksIn = new("Server_HideAndSeek_SeeksIn");

    private IEnumerable<Fighter> Seekers => match.PlayersIn(Rules.Zombies);

    /// <summary>The fog is for the moments before the book opens.</summary>
    public void PutUpFog() => SetFog(FogWhileHiding);

    /// <param name="key">Of the clients' text.</param>
    public void Show(string key, float seconds)
    {
        foreach (var seeker in Seekers)
            Show(seeker, key, seconds);
    }

    public static void Show(Fighter seeker, string key, float seconds) => Show(seeker, key, seconds, PlacePicture);

    /// <summary>
    /// Another of the things that somebody may be, and the seconds that are left. These stand above the page, since clients type out what is
    /// written on it, and would begin anew each second.
    /// </summary>
    /// <param name="left">So many of all the seconds in which the others hide.</param>
    /// <param name="seconds">For which the page stays unless another follows.</param>
    public void TurnPage(int left, int all, float seconds)
    {
        var pages = all - SecondsToRead;
        if (left > pages)
            return;
        var kind = clutter.Kinds[(left - 1) * clutter.Kinds.Count / pages];
        foreach (var seeker in Seekers)
        {
            Show(seeker, "", seconds, $"Units/HideAndSeek/{kind - FirstThingRow}.png");
            var label = new SendDirectingLabel { text = $"{SeeksIn.In(seeker.Owner!.Language)} {left}", fontsize = SizeOfNumber };
            label.directings.Add(
                new TDirectingLabelValue
                {
                    directing_type = "Move",
                    start_vector_y = HeightOfNumber,
                    end_vector_y = HeightOfNumber,
                }
            );
            label.directings.Add(new TDirectingLabelValue { directing_type = "Stay", duration = SecondsOfNumber });
            seeker.Edge?.Send(label);
        }
    }

    public void TakeOff()
    {
        Show("Briefing_Seeker_Go", seconds: 0);
        foreach (var seeker in Seekers)
            seeker.Edge?.Send(new SendDirectingLabel());
    }

    public void LiftFog() => SetFog(NoFog);

    private void SetFog(float end)
    {
        match.Field.zombieFog = end;
        match.Tell(new FieldUpdated { field = match.Field });
    }

    private static void Show(Fighter seeker, string text, float seconds, string picture) =>
        seeker.Edge?.Send(
            new ShowFullBriefing
            {
                sprite = SeekerPicture,
                fullsprite = picture,
                text = text,
                duration = seconds,
            }
        );
}
