namespace Hubbub.Engine.UI;

// The short way to an icon and a word: they are children like any others and can be reached as such.
public partial class Panel
{
    private const string IconPart = "icon", LabelPart = "label";

    /// <summary>The word on it. Setting one makes a <see cref="Text"/>; none hides it.</summary>
    public string Label
    {
        get => LabelText is { GameObject.ActiveSelf: true } text ? text.Text : "";
        set
        {
            if (value == "" && LabelText == null) return;
            var text = LabelText ?? AddPart<Text>(LabelPart);
            text.Text = value;
            text.GameObject.SetActive(value != "");
        }
    }

    /// <summary>The name of the icon in front of the word.</summary>
    public string Icon
    {
        get => IconImage is { GameObject.ActiveSelf: true } icon ? icon.Shape : "";
        set
        {
            if (value == "" && IconImage == null) return;
            var icon = IconImage;
            if (icon == null)
            {
                icon = AddPart<Icon>(IconPart);
                icon.Transform.SetAsFirstSibling();
            }
            icon.Shape = value;
            icon.GameObject.SetActive(value != "");
        }
    }

    /// <summary>The text that <see cref="Label"/> made.</summary>
    public Text? LabelText => FindPart<Text>(LabelPart);

    /// <summary>The icon that <see cref="Icon"/> made.</summary>
    public Icon? IconImage => FindPart<Icon>(IconPart);

    private T AddPart<T>(string name) where T : Component, new() => GameObject.CreateRectangle(name, Transform).AddComponent<T>();

    private T? FindPart<T>(string name) where T : Component
    {
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].GameObject is { IsAlive: true } child && child.Name == name && child.GetComponent<T>() is { } part)
                return part;
        return null;
    }
}
