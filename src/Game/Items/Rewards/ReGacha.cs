/*
 * Prices a repeat of the last turns and sells it through the purchase dialog. Show stores the row,
 * the count and the callback that BuyItme and Close use later, so it has to run first.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Offers as many more turns of a capsule machine as it has just had.</summary>
[Rectangle]
public sealed class ReGacha : Component
{
    public Text txCount = null!;
    public Icon icon = null!;
    public Text txPrice = null!;

    private ResourceItem _gacha = null!;
    private int _turns;
    private Action? _bought;

    /// <param name="bought">Runs when the player turns again, or has to give up.</param>
    public void Show(ResourceItem gacha, int turns, Action bought)
    {
        (_gacha, _turns, _bought) = (gacha, turns, bought);
        var cost = GachaCost.Of(gacha, turns);
        txCount.Text = LocalizerUtility.L(turns > 1 ? "Gacha_Ten" : "Gacha_Once");
        icon.Shape = cost.Icon;
        txPrice.Text = Utility.ToMoneyNum(cost.Amount);
        GameObject.SetActive(true);
    }

    public void Hide() => GameObject.SetActive(false);

    public void BuyItme()
    {
        // The cost is worked out again here, so the answer belongs to the moment of the click and
        // not to that of Show.
        if (!GachaCost.Of(_gacha, _turns).CanPay)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("-118"), _ => Close());
        else
        {
            var popup = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>();
            popup.Initialize(_gacha, _turns, callback: Close);
            // One turn shows the plain name, ten show it followed by x10.
            popup.SetName(_turns > 1 ? $"{_gacha.name} x{_turns}" : _gacha.name);
        }
    }

    /// <summary>
    /// Only reports through the callback; the offer itself stays visible until Hide is called.
    /// </summary>
    private void Close()
    {
        GameManager.Get().Play_Open();
        _bought?.Invoke();
    }
}
