using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Names a key as it is printed on the player's keyboard.</summary>
public sealed class KeyText : Component
{
    public Key key;

    protected override void OnCreate() => OnUpdate();

    protected override void OnUpdate() => GetComponent<Text>()!.Text = KeyNames.For(key);
}
