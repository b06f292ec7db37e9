using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>A tab of <see cref="Popup_Inventory_Management"/> that spends something at one click.</summary>
public abstract class UpgradePanel : UIPanel_New
{
    /// <summary>The last request ran out of time. The server may still carry it out, and then the panel is out of date.</summary>
    [RuntimeState]
    public bool IsOverdue { get; private set; }

    protected static long Gold => MyPlayer.Get()?.wallet.gold ?? 0;

    public override void Hide()
    {
        base.Hide();
        IsOverdue = false;
    }

    protected static string TitleFor(ResourceItem? row) =>
        LocalizerUtility.L(row?.type == ResourceItem.Type.AVATAR ? "Panel_Inventory_Enhance_Avatar" : "Panel_Inventory_Enhance_Accessory");

    protected static void Allow(Button button, Graphic overlay, bool isPossible)
    {
        button.Interactable = isPossible;
        overlay.SetActive(!isPossible);
    }

    /// <summary>Plays a burst from its start, also while the last one is still in the air.</summary>
    protected static void Burst(Particles? particles)
    {
        particles.SetActive(true);
        particles?.Play();
    }

    protected void Send(UpgradeItem request, Action<UpgradeItem.Result> onSuccess) =>
        request.Send(onSuccess, reply => IsOverdue = reply == null);
}
