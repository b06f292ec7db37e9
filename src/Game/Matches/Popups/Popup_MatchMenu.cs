using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What Escape opens in a match that does not wait: back to it, to the options, or out.</summary>
public sealed class Popup_MatchMenu : UIPopup
{
    public Text txtPrice = null!;

    /// <summary>Above the menu, and Escape leads back to it.</summary>
    public void OnSettings() => Scene_Game.Get()?.OnMenu();

    public void OnLeave()
    {
        Hide(null);
        Scene_Game.Get()?.Leave();
    }

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        if (e.type is GameEventType.MY_ROOM_UPDATED or GameEventType.LANGUAGE_CHANGED)
            Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        txtPrice.Text = Scene_Game.Get()?.PriceOfLeaving ?? "";
        txtPrice.SetActive(txtPrice.Text != "");
    }
}
