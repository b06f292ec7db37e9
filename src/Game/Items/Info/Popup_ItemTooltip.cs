using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Says what an item is, beside the finger that touched it, and lets the player use it. There is only one at a time.</summary>
public sealed class Popup_ItemTooltip : UIPopup_Base
{
    private const float AboveFinger = 10;

    public Text txtName = null!;
    public Text txtDesc = null!;
    public Button btUse = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>What is shown; it stands beside that point.</summary>
    public RectTransform plate = null!;

    private TItem _titem = null!;

    private static Popup_ItemTooltip? Last => GameManager.Get().GetPopup<Popup_ItemTooltip>();

    /// <summary>For an item that the player does not own, one with nothing but its row.</summary>
    /// <param name="point">On the screen; where the pointer is when there is none.</param>
    public static Popup_ItemTooltip? Show(TItem titem, Vector2? point = null)
    {
        if (Last is { } last && last._titem.id == titem.id && last._titem.dataID == titem.dataID)
            return last;
        HideAllItemTooltip();
        if (titem.GetData() == null)
            return null;
        var tooltip = GameManager.Get().SpawnPopup_Normal<Popup_ItemTooltip>();
        tooltip?.Initialize(titem, point ?? (Inputs.Touches is [var touch, ..] ? touch.Position : Inputs.MousePosition));
        return tooltip;
    }

    public static void HideAllItemTooltip() => GameManager.Get().HideAllPopups<Popup_ItemTooltip>();

    /// <summary>The entry of the bag that the open one speaks of; 0 for none.</summary>
    public static long GetLastItemID() => Last?._titem.id ?? 0;

    /// <summary>Asks first.</summary>
    public void OnUse()
    {
        GameManager.Get().PlayClick_Default();
        var id = _titem.id;
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Alert_UseItem", _titem.GetName()), answer =>
            {
                if (answer == 1)
                    MyPlayer.Get()?.SendUseCashItem(id, onSuccess: null, withLoading: true);
            });
        HideAllItemTooltip();
    }

    // A touch beside it closes it, and does there what it always does.
    protected override void OnUpdate()
    {
        foreach (var touch in Inputs.Touches)
            if (touch.Phase == TouchPhase.Began && !plate.ContainsScreenPoint(touch.Position))
            {
                HideAllItemTooltip();
                return;
            }
    }

    private void Initialize(TItem titem, Vector2 point)
    {
        _titem = titem;
        var row = titem.GetData()!;
        txtName.Text = titem.level > 0 ? $"{row.name} +{titem.level}" : row.name;
        txtDesc.Text = row.desc;
        btUse.SetActive(titem.id > 0 && row.usable);
        Run(Place(point));
    }

    /// <summary>Its upper right corner is just above the finger, or as close to it as the screen allows. It shows when its size is known.</summary>
    private IEnumerator<Wait?> Place(Vector2 point)
    {
        canvasGroup.Alpha = 0;
        yield return null;
        canvasGroup.Alpha = 1;
        var (screen, room) = (GameObject.Rectangle!, GameObject.Rectangle!.Rect);
        screen.TryFromScreen(point, out var finger);
        var lowest = Vector2.Min(room.Min + plate.Rect.Size, room.Max);
        plate.AnchoredPosition = Vector2.Clamp(finger + new Vector2(0, AboveFinger), lowest, room.Max) - room.Max;
    }
}
