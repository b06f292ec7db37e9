using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Where the player works on one of his items. Each tab is an <see cref="UpgradePanel"/>; only those that suit the item show.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Management : UIPopup_Base
{
    public Text textTitle = null!;
    public Text text_info = null!;
    public Card_Item_small card = null!;
    public Text textName = null!;

    /// <summary>Around the item when it has grown.</summary>
    public Particles uiLevelupEffect = null!;

    /// <summary>In the order of the panels.</summary>
    public Toggle[] toggleTabs = [];

    private TItem _data = null!;

    /// <summary>Whether there is anything to do for such items.</summary>
    public static bool CanImprove(ResourceItem row) =>
        row.type == ResourceItem.Type.AVATAR || ResourceItem.IsGear(row.type) || ResourceItem.IsAccessory(row.type, includeTrail: false);

    public void Initialize(TItem data)
    {
        _data = data;
        uiLevelupEffect.SetActive(false);
        var row = data.GetData()!;
        textTitle.Text = LocalizerUtility.L($"Popup_Inventory_Management_Title_{(row.type == ResourceItem.Type.AVATAR ? 1 : 2)}");
        foreach (var (i, toggle) in toggleTabs.Index())
            toggle.SetActive(PanelAt(i).Suits(row));
        HideAllTabs();
        var first = Array.FindIndex(toggleTabs, static toggle => toggle.IsActive());
        toggleTabs[first].IsOn = true;
        ShowTab(first);
    }

    public override void Hide()
    {
        base.Hide();
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public override void Release()
    {
        base.Release();
        HideAllTabs();
    }

    public override void ShowTab(int index)
    {
        base.ShowTab(index);
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            RefreshSoon();
    }

    // The server changes an item first and answers then: the panel hears its answer before it shows the item anew.
    protected override void RefreshChanged()
    {
        if (MyPlayer.Get()?.GetItem(_data.id, checkUntilAt: true, checkCount: true) is not { } item)
            Hide();
        else
        {
            var hasGrown = item.level > _data.level;
            _data = item;
            Refresh();
            if (!hasGrown)
                return;
            uiLevelupEffect.SetActive(false); // begins again
            uiLevelupEffect.SetActive(true);
        }
    }

    public override void Refresh()
    {
        card.Initialize(_data);
        var name = _data.GetData()!.name;
        textName.Text = _data.level > 0 ? $"{name} +{_data.level}" : name;
        text_info.Text = LocalizerUtility.L(PanelAt(currentTabIndex).DescKey);
        PanelAt(currentTabIndex).Initialize(_data);
    }

    public void OnClickToTab(int index)
    {
        GameManager.Get().Play_Sub();
        ShowTab(index);
    }

    private UpgradePanel PanelAt(int index) => (UpgradePanel)tabs[index]!;
}
