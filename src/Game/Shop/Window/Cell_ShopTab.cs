using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One tab of the shop, with its badge.</summary>
public sealed class Cell_ShopTab : UICell
{
    private const int FreeVideoBadge = 4;

    public Toggle toggle = null!;

    /// <summary>By tab position.</summary>
    public string[] icons = [];

    /// <summary>By the kinds that the game data names, from 1.</summary>
    public GameObject?[] array_BannerType = [];

    private int index = -1;
    private Action<int>? OnClick;

    /// <summary>The first tabs stand for the first ad units.</summary>
    private bool HasFreeVideo =>
        index <= (int)AdUnit.Daily_Soul_Package
        && AdvertisementManager.Get() is { hasVideos: true } videos
        && videos.AvaiableAdRewardItem((AdUnit)index, null);

    public void Initialize(int index, bool isSelect, Action<int> onClick)
    {
        this.index = index;
        OnClick = onClick;
        SetBanner();
        toggle.SetWithoutNotify(isSelect);
    }

    public override void Refresh() => SetBanner();

    public void SetBanner()
    {
        BannerInitialize();
        toggle.Label = LocalizerUtility.L($"Tab_Shop_{index}");
        toggle.Icon = icons.GetSafe(index) ?? "";
        if (GameData.Get().GetIntArray("ShopTab_Banner").GetSafe(index) is not 0 and var kind)
            BannerActive(kind, true);
        else if (HasFreeVideo)
            BannerActive(FreeVideoBadge, true);
    }

    public void BannerInitialize()
    {
        foreach (var badge in array_BannerType)
            badge?.SetActive(false);
    }

    public void BannerActive(int type, bool isActive) => array_BannerType.GetSafe(type - 1)?.SetActive(isActive);

    public void OnTabClick()
    {
        Play_Sub();
        toggle.SetWithoutNotify(true); // a click on the selected tab switched it off
        OnClick?.Invoke(index);
    }
}
