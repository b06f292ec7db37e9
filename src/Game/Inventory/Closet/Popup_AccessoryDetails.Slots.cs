using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

// What is worn: the main accessories, which give options, and the skins, which cover them.
public sealed partial class Popup_AccessoryDetails
{
    private static readonly Vector2 Behind = new(10, -10);

    /// <summary>All that lies beside the avatar. It is away while an item is upgraded: nobody could click it then.</summary>
    public GameObject objSlots = null!;

    public RectTransform rtPanelSlots = null!;
    public RectTransform rtPanelSlotsBack = null!;
    public GameObject? panelOptionEmpty;
    public Button btToggleSlots = null!;

    /// <summary>Hat, face and back of the row in front, the shoes, then the row behind. Each lies on its slot's button.</summary>
    public Image[] imgSlots = [];

    /// <summary>The template of a line of the option totals.</summary>
    public Text cellStat = null!;

    private readonly TItem?[] _itemSlots = new TItem?[12];

    /// <summary>The main accessories are in front.</summary>
    private bool _isMainOrSkin = true;

    public void ToggleSlots()
    {
        _isMainOrSkin = !_isMainOrSkin;
        Refresh();
    }

    public void SetSlot(int idx, TItem? item)
    {
        var picture = imgSlots[idx];
        _itemSlots[idx] = item == null ? null : OwnedItems.Find(item.id);
        picture.Sprite = _itemSlots[idx]?.GetSprite();
        picture.Enabled = picture.Sprite != null;
        picture.Transform.Parent!.GameObject.GetComponent<Button>()?.SetOnClick(() => OnClickSlot(idx));
    }

    public void OnClickSlot(int idx)
    {
        PlayClick();
        SelectItem(_itemSlots[idx]?.id ?? 0);
    }

    private void ShowSlots(TUnitClothes? clothes)
    {
        TItem?[] main = [clothes?.hat, clothes?.face, clothes?.back];
        TItem?[] skins = [clothes?.hatSkin, clothes?.faceSkin, clothes?.backSkin];
        TItem?[] slots = _isMainOrSkin ? [.. main, clothes?.shoes, .. skins] : [.. skins, clothes?.shoes, .. main];
        foreach (var (i, item) in slots.Index())
            SetSlot(i, item);

        var front = _isMainOrSkin ? rtPanelSlots : rtPanelSlotsBack;
        var back = _isMainOrSkin ? rtPanelSlotsBack : rtPanelSlots;
        front.AnchoredPosition = Vector2.Zero;
        back.AnchoredPosition = Behind;
        back.SiblingIndex = 0;
        btToggleSlots.Label = LocalizerUtility.L(_isMainOrSkin ? "Popup_Acceossory_TransButton_1" : "Popup_Acceossory_TransButton_2");
    }

    private void ShowOptionTotals(TUnitClothes? clothes)
    {
        ItemWidgets.RemoveCopies(cellStat.GameObject);
        TItem?[] worn = [clothes?.hat, clothes?.face, clothes?.back];
        var totals = worn.OfType<TItem>()
            .SelectMany(static item => OwnedItems.Find(item.id)?.options ?? [])
            .GroupBy(static option => (ZimoStatType)option.statID, static option => option.value)
            .ToList();
        foreach (var values in totals)
            Utility.Clone(cellStat.GameObject).GetComponent<Text>()!.Text = StatTexts.Line(values.Key, values.Sum());
        panelOptionEmpty?.SetActive(totals.Count == 0);
    }
}
