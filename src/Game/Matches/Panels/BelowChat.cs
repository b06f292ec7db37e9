namespace Hubbub.Game.Matches;

/// <summary>Lies below the chat. PvE has none, so it lies higher there: on an upright screen it would cover the fight.</summary>
public sealed class BelowChat : Component
{
    public Transform below = null!,
        higher = null!;

    protected override void OnUpdate()
    {
        var place = Scene_Game.Get()?.room.isPVEMode == true ? higher : below;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
