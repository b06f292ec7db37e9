namespace Hubbub.Game.Matches;

/// <summary>What Escape opens in a match that does not wait: back to it, to the options, or out.</summary>
public sealed class Popup_MatchMenu : UIPopup
{
    public void OnSettings()
    {
        Hide(null);
        Scene_Game.Get()?.OnMenu();
    }

    public void OnLeave()
    {
        Hide(null);
        Scene_Game.Get()?.Leave();
    }
}
