using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

// Those whom a friend can help up.
public sealed partial class Scene_Game
{
    private const string RescueSign = "Rescue sign";

    /// <summary>The mark is on the body itself, which would end a swing before one that hangs beside it.</summary>
    public void SetRescueMark(MovableUnit unit, float seconds)
    {
        if (unit.unitSkin.OrNull() is not { } skin)
            return;
        if (skin.GetComponent<TouchUnitLoadingHitMark>() is { } old)
        {
            if (old.touching)
                old.Reset();
            old.Destroy();
            skin.GameObject.Find(RescueSign)?.Destroy();
        }
        if (seconds < 0)
            return;
        Template.Create("Prefabs/Field/Rescue", skin.Transform).Name = RescueSign;
        var mark = skin.GameObject.AddComponent<TouchUnitLoadingHitMark>();
        (mark.message, mark.openTimer, mark.resetOnHit) = ("Panel_Activating_Rescuing", seconds, true);
    }
}
