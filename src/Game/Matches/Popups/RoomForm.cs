using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What a room is called, and who gets in.</summary>
[Rectangle]
public sealed class RoomForm : Component
{
    public InputField inputName = null!,
        inputSecret = null!,
        inputLevel = null!;

    public string RoomName => inputName.Text.Trim();

    /// <summary>As the one who joins will type it: that dialog trims it, too.</summary>
    public string Secret => inputSecret.Text.Trim();

    /// <summary>1 lets everybody in.</summary>
    public int LevelLimit => Utility.TryReadNumber(inputLevel.Text, out var level) ? Math.Max(1, level) : 1;

    public void Fill(string name, string secret, int levelLimit)
    {
        inputName.Text = name;
        inputName.Error = "";
        inputSecret.Text = secret;
        inputLevel.Text = levelLimit.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Tells the player that the name is missing, or of a word that nobody should have to read, or to type in order to come in.
    /// </summary>
    public bool Check()
    {
        if (RoomName != "")
            return Prompts.IsClean(RoomName) && Prompts.IsClean(Secret);
        inputName.Error = LocalizerUtility.L("Popup_CreateAccount_Empty");
        inputName.Focus(); // Return and a click on the button end the typing
        return false;
    }

    protected override void OnCreate() => inputName.Changed.Add(_ => inputName.Error = "");
}
