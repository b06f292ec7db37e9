using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Names an item beside the point that was clicked, and lets the player use it. Only one is open at a time.</summary>
public sealed class Popup_ItemTooltip : UIPopup_Base
{
    /// <summary>Where the item is met. The content is the same for all.</summary>
    public enum Type
    {
        MINE,
        BUY,
        SELL,
        UNKNOWN,
        SELECT,
    }

    private const float AbovePointer = 10;

    public Text txtName = null!;
    public Text txtDesc = null!;
    public GameObject panelButtons = null!;
    public Button btUse = null!;
    public CanvasGroup canvasGroup = null!;

    /// <summary>The visible part; the popup itself is as large as the canvas.</summary>
    public RectTransform plate = null!;

    private TItem? _titem;
    private Vector2? _mousePt;
    private Vector2? _canvasPt;

    /// <summary>The click of this frame was for the item that it shows.</summary>
    private bool _isAskedFor;

    /// <summary>So far the keyboard had come when the player asked.</summary>
    private int _steps;

    [RuntimeState]
    public Type type { get; private set; }

    /// <summary>Kept for the screen that opened the tooltip, which never calls it itself.</summary>
    [RuntimeState]
    public Action? callback { get; private set; }

    private static Popup_ItemTooltip? last => GameManager.Get().GetPopup<Popup_ItemTooltip>();

    private static Vector2 PointerPosition =>
        Inputs.Touches is [var touch, ..] ? touch.Position : Host.Current.Interface.Focus.PressPosition;

    /// <param name="titem">For an item that the player does not own, a record with nothing but its data id.</param>
    /// <param name="mousePt">On the screen. Without either point it opens at the pointer.</param>
    /// <param name="canvasPt">In the canvas's own coordinates.</param>
    public static Popup_ItemTooltip Show(
        TItem? titem,
        Vector2? mousePt = null,
        Vector2? canvasPt = null,
        Type type = Type.UNKNOWN,
        Action? callback = null
    )
    {
        // Items that are not owned all have the id 0, so the row counts too.
        if (last is { _titem: { } shown } open && shown.id == titem?.id && shown.dataID == titem.dataID)
        {
            open.callback = callback;
            open._isAskedFor = true;
            return open;
        }
        HideAllItemTooltip();
        var tooltip = GameManager.Get().SpawnPopup_Normal<Popup_ItemTooltip>();
        tooltip.callback = callback;
        tooltip._isAskedFor = true;
        tooltip.Initialize(titem, mousePt, canvasPt, type);
        return tooltip;
    }

    public static void HideAllItemTooltip() => GameManager.Get().HideAllPopups<Popup_ItemTooltip>();

    /// <summary>The bag entry of the open tooltip; 0 when none is open.</summary>
    public static long GetLastItemID() => last?._titem?.id ?? 0;

    public void Initialize(TItem? titem, Vector2? mousePt, Vector2? canvasPt, Type type)
    {
        _titem = titem;
        _mousePt = mousePt;
        _canvasPt = canvasPt;
        this.type = type;
        Refresh();
    }

    public override void Refresh()
    {
        if (_titem?.GetData() is not { } row)
        {
            HideAllItemTooltip();
            return;
        }
        txtName.Text = _titem.level >= 1 ? $"{row.name} +{_titem.level}" : row.name;
        txtDesc.Text = row.desc;
        var isUsable = _titem.id >= 1 && row.usable;
        btUse.SetActive(isUsable);
        panelButtons.SetActive(isUsable);
        Relayout(_mousePt, _canvasPt);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.SCREEN_ORIENTATION_CHANGED)
            HideAllItemTooltip(); // what it names is elsewhere now
    }

    public void Relayout(Vector2? mousePt, Vector2? canvasPt)
    {
        if (GameObject.ActiveInHierarchy)
            Run(Place(mousePt == null && canvasPt is { } point ? point : AboveScreenPoint(mousePt ?? PointerPosition)));
    }

    /// <summary>Uses the item after a question.</summary>
    public void OnUse()
    {
        GameManager.Get().PlayClick_Default();
        var request = new UseCashItem { itemID = _titem!.id };
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Alert_UseItem", _titem.GetName()), OnAnswer);
        HideAllItemTooltip();

        void OnAnswer(int answer)
        {
            if (answer == 1)
                WorldClient.Get().Ask<UseCashItem.Result>(request, withLoading: true);
        }
    }

    /// <summary>Uses the item at once and waits for no reply.</summary>
    public void OnUseItem()
    {
        HideAllItemTooltip();
        GameManager.Get().Play_Sub();
        WorldClient.Get().SendPacket(new UseCashItem { itemID = _titem!.id });
    }

    // A click beside it closes it, and still reaches what lies there. The keyboard may have opened something else, or gone on from a
    // tooltip that has no button. The wheel moves the item away from under it.
    protected override void OnUpdate()
    {
        var steps = Host.Current.Interface.Focus.Steps;
        _steps = _isAskedFor ? steps : _steps;
        var isPressedBeside = Inputs.Touches.Any(touch => touch.Phase == TouchPhase.Ended && !plate.ContainsScreenPoint(touch.Position));
        var isLeft = steps != _steps && !panelButtons.ActiveSelf;
        var isScrolled = Inputs.Wheel != default;
        if (!_isAskedFor && (isPressedBeside || isLeft || isScrolled || DialogKeys.Get().Top is { IsModal: true }))
            HideAllItemTooltip();
        _isAskedFor = false;
    }

    private Vector2 AboveScreenPoint(Vector2 pixel)
    {
        GameObject.Rectangle!.TryFromScreen(pixel, out var point);
        return point + new Vector2(0, AbovePointer);
    }

    /// <summary>Puts the top right corner on the point, as far as the canvas allows. It shows once its size is known.</summary>
    private IEnumerator<Wait?> Place(Vector2 point)
    {
        canvasGroup.Alpha = 0;
        yield return null;
        canvasGroup.Alpha = 1;
        plate.LayoutNow();
        var canvas = GameObject.Rectangle!.Rect;
        var lowest = Vector2.Min(canvas.Min + plate.Rect.Size, canvas.Max);
        plate.AnchoredPosition = Vector2.Clamp(point, lowest, canvas.Max) - canvas.Max;
    }
}
