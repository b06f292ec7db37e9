using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>How often the player has turned a capsule machine, with the presents that it gives on the way, one after the other.</summary>
[Rectangle]
public sealed class Tab_Shop_Spawn : Component
{
    public Text txtTurns = null!;
    public Bar sliderProgress = null!;

    /// <summary>At a third of the way, at two, and at its end.</summary>
    public Button[] panelBuyBonus = [];

    [RuntimeState]
    public ResourceItem? selected { get; private set; }

    public void Refresh(ResourceItem machine)
    {
        selected = machine;
        GameObject.SetActive(machine.ContainsTag(Tag.SEASON_GACHA));
        var turns = MyPlayer.Get()?.GetItemByDataID(machine.id, checkUntilAt: false, checkCount: false);
        var (done, round) = (turns?.param1 ?? 0, Math.Max(machine.param1, 1));
        txtTurns.Text = LocalizerUtility.L("Gacha_Turns_F", Math.Min(done, round), round);
        sliderProgress.Value = Math.Min(1, done / (float)round);
        var waiting = turns?.param2 ?? 0;
        foreach (var (i, present) in panelBuyBonus.Index())
        {
            var bit = 1 << i;
            present.Interactable = (waiting & (bit * 2 - 1)) == bit; // none before it waits
            present.SetOnClick(() => Take(machine, bit));
        }
    }

    private static void Take(ResourceItem machine, int bit)
    {
        GameManager.Get().PlayClick_Default();
        WorldClient
            .Get()
            .SendPacket(
                new BuyCashItem { itemID = machine.id, param1 = bit },
                static reply => Popup_BuyItem.HandleBuyCashItemResult(reply?.Get<BuyCashItem.Result>()),
                withLoading: true
            );
    }
}
