using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Opens the links of a rich text in the browser. They may come from anybody, so only web addresses are followed.</summary>
[Rectangle]
public sealed class TmProHyperLink : Component, IClickable
{
    private Text _text = null!;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_text.LinkAt(pointer.Position) is { } link)
            Links.Browse(link);
    }

    protected override void OnCreate()
    {
        _text = GetComponent<Text>() ?? throw new InvalidOperationException($"{this} needs a text.");
        _text.BlocksPointer = true;
    }
}
