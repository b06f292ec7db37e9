namespace Hubbub.Game.Shop;

/// <summary>Who is best at what. It begins with those who escaped.</summary>
public sealed class Popup_Ranking : UIPopup_Base
{
    private const int FirstTab = 3;

    public Tab_Rankings rankings = null!;

    public override void Initialize()
    {
        base.Initialize();
        if (MyPlayer.Get() != null)
            rankings.tabBar.selected = FirstTab;
    }
}
