using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A stage or an episode in a list.</summary>
public sealed class StageCell : UICell
{
    public Text textTitle = null!,
        textDesc = null!;
    public GameObject objSelected = null!,
        objLocked = null!;

    public void Show(string title, string desc, bool isChosen, bool isLocked)
    {
        textTitle.Text = title;
        textDesc.Text = desc;
        objSelected.SetActive(isChosen);
        objLocked.SetActive(isLocked);
    }
}
