using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Lets the player pick a colour for the name. The caller decides what becomes of it.</summary>
public sealed class Popup_ChangeColor : UIPopup
{
    public Text txtTitle = null!;

    /// <summary>The name, in the chosen colour.</summary>
    public Text txtPreview = null!;

    /// <summary>The template of a colour. Its button frames it.</summary>
    public Cell_Color prefabCell = null!;

    public Transform inPanel = null!;
    public Button btOK = null!;

    private ColorCallback? _callback;
    private Button[] _colorButtons = [];
    private Color[] _colors = [];

    /// <returns>Whether the popup may close.</returns>
    public delegate bool ColorCallback(Color color);

    /// <summary>What the button says, such as a price.</summary>
    public string okText
    {
        set => btOK.Label = value;
    }

    /// <param name="text">The player's name.</param>
    public void Initialize(string title, string text, ColorCallback? callback)
    {
        _callback = callback;
        txtTitle.Text = title;
        txtPreview.Text = text;
    }

    public void OnClickColor(int selected)
    {
        txtPreview.Color = _colors[selected];
        foreach (var (i, frame) in _colorButtons.Index())
            frame.Color = i == selected ? Color.White : default;
    }

    public override void OnOK()
    {
        PlayClick();
        if (_colors.Length > 0 && _callback?.Invoke(txtPreview.Color ?? Color.White) != false)
            Hide(null);
    }

    public void OnNo() => OnCancel();

    protected override void OnCreate()
    {
        base.OnCreate();
        _colors = [.. Localizer.Get().GetColorList("NameColor")];
        prefabCell.SetActive(false);
        _colorButtons = [.. _colors.Select(AddCell)];
        if (_colors.Length > 0)
            OnClickColor(0);
    }

    private Button AddCell(Color color, int index)
    {
        var cell = prefabCell.Clone(inPanel, active: true);
        cell.panelColor.Color = color;
        var button = cell.GetComponent<Button>()!;
        button.SetOnClick(() => OnClickColor(index));
        return button;
    }
}
