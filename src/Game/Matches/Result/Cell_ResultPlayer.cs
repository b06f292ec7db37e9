using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A player in a result table. Each table has three of the four statistics.</summary>
public sealed class Cell_ResultPlayer : UICell
{
    public GameObject objMine = null!,
        objMVP = null!;

    /// <summary>Says it of a winner whose table has no word for how it ended.</summary>
    public GameObject objWon = null!;

    /// <summary>In a race that is listed in one table.</summary>
    public Text txtPlace = null!;

    public Text txtEndGameState = null!,
        txtName = null!,
        txtReward = null!;
    public Image imgJob = null!;
    public Text? txtKills,
        txtDeads,
        txtAssists,
        txtGetParts;
    public Button btRateFame = null!,
        btAddFriend = null!;

    /// <summary>In the order of the headings.</summary>
    public IEnumerable<Text> Statistics => new[] { txtGetParts, txtKills, txtDeads, txtAssists }.OfType<Text>();

    /// <param name="isSecret">In a story nobody is shown up for having done little.</param>
    public void ShowNumbers(TPlayerGame game, bool isSecret)
    {
        Write(txtKills, game.kills);
        Write(txtDeads, game.deads);
        Write(txtAssists, game.assists);
        Write(txtGetParts, game.getParts);

        void Write(Text? text, int number) => text?.Text = isSecret ? "-" : Utility.ToMoneyNum(number);
    }
}
