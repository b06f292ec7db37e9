using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One tab of the shop, with its ribbon.</summary>
public sealed class Cell_ShopTab : UICell
{
    private const int FreeVideo = 4,
        TabsWithVideos = 4;

    public Toggle toggle = null!;

    /// <summary>By the kinds that the tuning values name, from 1; the last one says that a video waits.</summary>
    public GameObject?[] array_BannerType = [];

    private Action<int>? _onClick;
    private int _index,
        _panel;

    /// <param name="panel">Decides what the tab is called and looks like.</param>
    public void Initialize(int index, int panel, bool isSelect, Action<int> onClick)
    {
        (_index, _panel, _onClick) = (index, panel, onClick);
        toggle.SetWithoutNotify(isSelect);
        Refresh();
    }

    public override void Refresh()
    {
        toggle.Label = LocalizerUtility.L($"Tab_Shop_{_panel}");
        toggle.Icon = Shop_Panel.Icons.GetSafe(_panel) ?? "";
        var banner = GameData.Get().GetIntArray("ShopTab_Banner").GetSafe(_index);
        if (banner == 0 && _panel < TabsWithVideos && AdvertisementManager.Get().AvaiableAdRewardItem((AdUnit)_panel, null))
            banner = FreeVideo;
        foreach (var (i, badge) in array_BannerType.Index())
            badge?.SetActive(i == banner - 1);
    }

    public void OnTabClick()
    {
        GameManager.Get().Play_Sub();
        _onClick?.Invoke(_index);
    }
}
