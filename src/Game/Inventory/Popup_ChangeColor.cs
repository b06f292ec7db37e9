using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Lets the player choose a colour for his name, and shows it in that colour.</summary>
public sealed class Popup_ChangeColor : UIPopup
{
    public Text txtTitle = null!;
    public Text txtPreview = null!;

    /// <summary>Its child "Color" is the colour.</summary>
    public Toggle prefabCell = null!;

    public Button btOK = null!;

    private ColorCallback? _callback;
    private Color _chosen = Color.White;

    /// <returns>Whether the popup may close.</returns>
    public delegate bool ColorCallback(Color color);

    /// <summary>What the button says, such as a price.</summary>
    public string okText
    {
        set => btOK.Label = value;
    }

    public void Initialize(string title, string text, ColorCallback? callback)
    {
        (txtTitle.Text, txtPreview.Text, _callback) = (title, text, callback);
        prefabCell.SetActive(false);
        foreach (var (i, color) in Localizer.Get().GetColorList("NameColor").Index())
            AddColor(color, isFirst: i == 0);
    }

    /// <summary>With the paint that the player has, or buys now.</summary>
    public static bool PaintName(Color color)
    {
        var paint = ResourceManager.Get().GetItemsByType(ResourceItem.Type.NAME_COLOR).Find(row => row.color == Utility.ToColor(color));
        if (paint == null)
            return false;
        if (!Wear())
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(paint, callback: () => Wear());
        return true;

        bool Wear() => MyPlayer.Get()!.SendUseCashItemByDataID(paint.id, onSuccess: null, withLoading: true);
    }

    public override void OnOK()
    {
        GameManager.Get().PlayFX("click");
        if (_callback?.Invoke(_chosen) != false)
            Hide(null);
    }

    private void AddColor(Color color, bool isFirst)
    {
        var cell = prefabCell.Clone(prefabCell.Transform.Parent, active: true);
        cell.Get<Panel>("Color")!.Color = color;
        cell.Changed.Add(isOn =>
        {
            if (isOn)
                txtPreview.Color = _chosen = color;
        });
        cell.IsOn = isFirst;
    }
}
