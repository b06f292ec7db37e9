using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>
/// On something that can be had only once in a time: shows how long the player still has to wait. What there is once for everybody disappears
/// when it was bought.
/// </summary>
[Rectangle]
public sealed class Perioditem : EventBehaviour
{
    public Panel Timer = null!;
    public Text txtTimer = null!;

    /// <summary>Of a wait that ends with the day, and of a longer one.</summary>
    public Color colorDay,
        colorLonger;

    private int _itemID;
    private DateTime _until;

    /// <summary>The player has to wait.</summary>
    public bool IsWaiting => Timer.IsActive();

    private TimeSpan RemainTime => _until - WorldClient.Get().serverDateTime;

    /// <summary>There is one for everybody, and the player had his.</summary>
    public static bool IsSoldOut(ResourceItem product) => product.limite == Limite.Account && Find(product.id) != null;

    public void SetItemId(int id)
    {
        _itemID = id;
        Refresh();
    }

    public override void Refresh()
    {
        if (ResourceItem.Get(_itemID) is not { limite: var limit } product)
            return;
        if (IsSoldOut(product))
            GameObject.SetActive(false);
        _until =
            limit is Limite.None or Limite.Account || Find(_itemID) is not { } bought
                ? DateTime.MinValue
                : Utility.FromSeconds(bought.untilAt);
        Timer.Color = limit == Limite.Day ? colorDay : colorLonger;
        Timer.SetActive(RemainTime >= TimeSpan.Zero);
        if (IsWaiting)
            ShowTime();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnUpdate()
    {
        if (!IsWaiting)
            return;
        if (RemainTime < TimeSpan.Zero)
            Timer.SetActive(false);
        else
            ShowTime();
    }

    private static TItem? Find(int itemID) => MyPlayer.Get()?.GetItemByDataID(itemID, checkUntilAt: false, checkCount: false);

    private void ShowTime() => txtTimer.Text = LocalizerUtility.L("TimeLeft_F", Utility.TimeSpainToTimeText(RemainTime));
}
