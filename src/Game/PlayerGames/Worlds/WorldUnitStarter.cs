using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>What hangs over a unit of a block world: its name, and what it says.</summary>
public sealed class WorldUnitStarter : Component
{
    /// <summary>The name, which makes room for tall hats.</summary>
    public WorldLabel label = null!;
    public Text txtName = null!,
        txtClanName = null!;
    public Panel nametag = null!,
        plateClan = null!;
    public WorldLabel panelSay = null!;
    public CanvasGroup groupSay = null!;
    public Text txtSay = null!;

    /// <summary>What a unit looks like when the unit table has no model for it.</summary>
    public Template usualModel = null!;

    /// <summary>Only the player's own unit has one.</summary>
    public Animator? animatorMyHand;

    private Vector3 _usualPlaceOfName,
        _usualPlaceOfSpeech;

    [RuntimeState]
    public WorldMovableUnit unit { get; set; } = null!;

    protected override void OnCreate()
    {
        (_usualPlaceOfName, _usualPlaceOfSpeech) = (label.Offset, panelSay.Offset);
        panelSay.SetActive(false);
    }

    public void PlaceAbove(UnitSkin skin)
    {
        var more = Vector3.UnitY * skin.RoomForHat;
        (label.Offset, panelSay.Offset) = (_usualPlaceOfName + more, _usualPlaceOfSpeech + more);
    }

    public void ShowName(TUnit tunit, string clanName)
    {
        GlobalUtility.ShowName(txtName, string.IsNullOrEmpty(tunit.imageID) ? "" : tunit.name, tunit.nameColor);
        nametag.SetActive(!tunit.dead && txtName.Text != "");
        txtClanName.Text = clanName;
        plateClan.SetActive(clanName != "");
    }
}
