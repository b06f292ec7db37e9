using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>What hangs over a unit of a block world: its name, and what it says.</summary>
public sealed class WorldUnitStarter : Component
{
    public Text txtName = null!,
        txtClanName = null!;
    public Panel nametag = null!;
    public WorldLabel panelSay = null!;
    public CanvasGroup groupSay = null!;
    public Text txtSay = null!;

    [RuntimeState]
    public WorldMovableUnit unit { get; set; } = null!;

    protected override void OnCreate() => panelSay.SetActive(false);

    public void ShowName(TUnit tunit, string clanName)
    {
        txtName.Text = tunit.name;
        txtName.Color = tunit.nameColor == 0 ? null : Utility.ColorFrom(tunit.nameColor);
        nametag.SetActive(!tunit.dead && tunit.name != "");
        txtClanName.Text = clanName;
        txtClanName.SetActive(clanName != "");
    }
}
