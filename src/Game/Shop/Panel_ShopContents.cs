namespace Hubbub.Game.Shop;

/// <summary>Where the panels of the shop lie. Those that have a tab follow the player's purse, shown or not.</summary>
public sealed class Panel_ShopContents : UIPanel
{
    /// <summary>All that there are; the tuning values name them by their places.</summary>
    public Shop_Panel?[] PrefabPanels = [];

    private readonly List<Shop_Panel> Panels = [];

    public Shop_Panel? Shown => Panels.Find(static panel => panel.GameObject.ActiveSelf);

    /// <summary>Gives the next tab its panel.</summary>
    public void SetIndex(int idx)
    {
        if (PrefabPanels.GetSafe(idx) is not { } panel)
            throw new InvalidDataException($"ShopTab_Index names a panel {idx}; the shop has {PrefabPanels.Length}.");
        panel.Initialize();
        Panels.Add(panel);
    }

    /// <summary>Shows the panel of that tab, and no other.</summary>
    public void Panels_On(int idx)
    {
        foreach (var panel in Panels)
            panel.SetActive(false);
        Panels.GetSafe(idx).SetActive(true);
    }

    public override void Refresh()
    {
        foreach (var panel in Panels)
            panel.Initialize();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.CURRENCY_UPDATED)
            Refresh();
    }
}
