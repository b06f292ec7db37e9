using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>Which game it is, and the way out.</summary>
[Rectangle]
public sealed class Panel_WorldGameTop : Component
{
    public Text txtName = null!;
    public Panel plate = null!;

    public void Refresh()
    {
        txtName.Text = MyPlayingGame.Get()?.latestName ?? "";
        plate.GameObject.SetActive(txtName.Text != "");
    }
}
