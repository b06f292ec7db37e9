namespace Hubbub.Game.Matches;

/// <summary>Lies below the chat. In a match without one it lies higher: on an upright screen it would cover the fight.</summary>
public sealed class BelowChat : Component
{
    public Transform below = null!,
        higher = null!;

    protected override void OnUpdate()
    {
        var place = Scene_Game.Get() is { panelChat.IsActiveAndEnabled: false } ? higher : below;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
