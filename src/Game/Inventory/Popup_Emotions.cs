using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>All emotions of the avatar, who shows any of them. Those that the player does not know yet are for sale.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Emotions : UIPopup_Base
{
    /// <summary>Its rows have the texts "Name" and "Desc", an image "Face", and the button "Buy".</summary>
    public UITableView table = null!;

    /// <summary>How many the player knows.</summary>
    public Text txtEmotions = null!;

    private ResourceItem[] _emotions = [];

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
    }

    public override void Refresh()
    {
        _emotions =
        [
            .. ResourceManager
                .Get()
                .GetItemsByType(ResourceItem.Type.AVATAR_EMOTION)
                .Where(static emotion => emotion.IsEmotionFor(LobbyScene.Current?.Costume))
                .OrderBy(static emotion => emotion.shopOrder),
        ];
        txtEmotions.Text = $"{_emotions.Count(IsKnown)} / {_emotions.Length}";
        table.Initialize(_emotions.Length, (row, cell) => FillRow(cell, _emotions[row]), row => Play(_emotions[row]));
    }

    private static bool IsKnown(ResourceItem emotion) =>
        MyPlayer.Get()?.GetItemByDataID(emotion.id, checkUntilAt: true, checkCount: true) != null;

    private static void Play(ResourceItem emotion)
    {
        GameManager.Get().PlayClick();
        LobbyScene.Current?.PlayEmotion(emotion.id);
    }

    private void FillRow(GameObject cell, ResourceItem emotion)
    {
        cell.Get<Image>("Face")!.Sprite = emotion.sprite;
        cell.Get<Text>("Name")!.Text = emotion.name;
        cell.Get<Text>("Desc")!.Text = emotion.desc;
        var buy = cell.Get<Button>("Buy")!;
        buy.SetActive(!IsKnown(emotion) && emotion.buyable);
        buy.Icon = emotion.price > 0 ? "coin" : "soul";
        buy.Label = Utility.ToMoneyNum((long)Math.Max(emotion.price, emotion.cashPrice));
        buy.SetOnClick(() => GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(emotion, callback: Refresh));
    }
}
