/*
 * Offers an item in return for a rewarded video. Initialize has to run first, since Refresh and
 * OnClickAd read the item it stores. A watched video leads to the callback and then to Refresh,
 * which looks up the player's copy and sets button, icon and label from it.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>An item that a video pays for. While the last one lasts, its button shows for how long.</summary>
public sealed class Cell_ShopAdItem : UICell
{
    public Text text_Name = null!,
        text_Dec = null!,
        text_AdButtonText = null!;
    public Image image_Icon = null!;
    public Button btn_Ad = null!;
    public Graphic imgae_AdIcon = null!;

    private ResourceItem item = null!;
    private ShopAdCallback? callback;

    public void Initialize(ResourceItem item, ShopAdCallback? callback)
    {
        this.item = item;
        this.callback = callback;
        text_Name.Text = item.name;
        text_Dec.Text = item.desc;
        DeferredImage.Show(image_Icon, item.sprite);
        Refresh();
    }

    public override void Refresh()
    {
        var owned = MyPlayer.Get()?.GetItemByDataID(item.id, checkUntilAt: true, checkCount: true);
        // The button is locked while Perioditem reports the owned copy as running; the ad icon
        // then follows the button.
        btn_Ad.Interactable = !Perioditem.IsRunning(owned);
        imgae_AdIcon.SetActive(btn_Ad.Interactable);
        text_AdButtonText.Text = Perioditem.WatchAdText(owned);
    }

    public void OnClickAd()
    {
        PlayClick();
        MopubController.Instance.ShowRewardVideo(isWatched =>
        {
            // A video that was broken off ends here: nothing is logged and the callback does not
            // run.
            if (!isWatched)
                return;
            PlatformManager.Get().SendAdViewEventLog("reward");
            PlatformManager.Get().LogEvent("watch_ad", "lobby", "bigger_stone", 0);
            callback?.Invoke(item.id, 0, playGreat: false);
            Refresh();
        });
    }
}
