namespace Hubbub.Engine.UI;

// The short way to an icon and a word: they are children like any others and can be reached as such.
public partial class Panel
{
    private const string IconPart = "icon",
        LabelPart = "label";

    /// <summary>The word on it. Setting one makes a <see cref="Text"/>; none hides it.</summary>
    public string Label
    {
        get => LabelText is { GameObject.ActiveSelf: true } text ? text.Text : "";
        set
        {
            if (value == "" && LabelText == null)
                return;
            var text = FindOrAddPart<Text>(LabelPart);
            text.Text = value;
            (text.Wraps, text.Align) = (WrapsLabel, WrapsLabel ? Align.Left : Align.Center);
            text.GameObject.SetActive(value != "");
        }
    }

    /// <summary>The name of the icon in front of the word.</summary>
    public string Icon
    {
        get => IconImage is { GameObject.ActiveSelf: true } icon ? icon.Shape : "";
        set
        {
            if (value == "" && IconImage == null)
                return;
            var isNew = IconImage == null;
            var icon = FindOrAddPart<Icon>(IconPart);
            if (isNew)
                icon.Transform.SetAsFirstSibling();
            icon.Shape = value;
            icon.GameObject.SetActive(value != "");
        }
    }

    /// <summary>What a bubble says while the mouse rests on it. Without one it is its word, as long as that is hidden.</summary>
    public string Hint { get; set; } = "";

    /// <summary>What the bubble would say now; empty for none.</summary>
    public string ShownHint => Hint == "" && LabelText is { GameObject.ActiveSelf: false } hidden && IconImage != null ? hidden.Text : Hint;

    /// <summary>A key has one line: a word too long for it becomes smaller.</summary>
    private protected virtual bool WrapsLabel => true;

    /// <summary>The text that <see cref="Label"/> made.</summary>
    public Text? LabelText => FindPart<Text>(LabelPart);

    /// <summary>The icon that <see cref="Icon"/> made.</summary>
    public Icon? IconImage => FindPart<Icon>(IconPart);

    /// <summary>A child that belongs to this widget. A copy of the widget finds the copy of it.</summary>
    private protected T FindOrAddPart<T>(string name)
        where T : Component, new() => FindPart<T>(name) ?? GameObject.CreateRectangle(name, Transform).AddComponent<T>();

    private protected T? FindPart<T>(string name)
        where T : Component
    {
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].GameObject is { IsAlive: true } child && child.Name == name && child.GetComponent<T>() is { } part)
                return part;
        return null;
    }
}
