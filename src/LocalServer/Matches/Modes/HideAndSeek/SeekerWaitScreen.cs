using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>A picture over the whole screen of players who may not look yet, with the seconds that are left.</summary>
internal sealed class SeekerWaitScreen(Match match)
{
    private const string Picture = "ModeIcon/modeicon_20.png",
        SmallPicture = "ModeIcon/modeicon_1_help_1.png";

    // The number is small and at the top, or it would hide the picture
    private const int SizeOfNumber = 48;
    private const float HeightOfNumber = 135,
        SecondsOfNumber = 2, // until after the next one has come
        UntilTakenAway = 999;

    private static readonly Text SeeksIn = new("Server_HideAndSeek_SeeksIn");

    public static void ShowTo(Fighter person) => Show(person, "Briefing_Seeker_Hiding", UntilTakenAway);

    /// <param name="left">The seconds that are left. With 0 the picture goes, and the player may go, too.</param>
    public void Count(Fighter person, int left)
    {
        var label = new SendDirectingLabel();
        if (left > 0 && person.Owner is { } player)
        {
            (label.text, label.fontsize) = ($"{SeeksIn.In(player.Language)} {left}", SizeOfNumber);
            label.directings.Add(
                new TDirectingLabelValue
                {
                    directing_type = "Move",
                    start_vector_y = HeightOfNumber,
                    end_vector_y = HeightOfNumber,
                }
            );
            label.directings.Add(new TDirectingLabelValue { directing_type = "Stay", duration = SecondsOfNumber });
        }
        person.Edge?.Send(label);
        if (left > 0)
            return;
        Show(person, "Briefing_Seeker_Go", seconds: 0);
        person.Unfreeze();
        match.Update(person);
    }

    private static void Show(Fighter person, string text, float seconds) =>
        person.Edge?.Send(
            new ShowFullBriefing
            {
                sprite = SmallPicture,
                fullsprite = Picture,
                text = text,
                duration = seconds,
            }
        );
}
