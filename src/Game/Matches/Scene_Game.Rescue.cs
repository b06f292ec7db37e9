using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

// Those whom a friend can help up.
public sealed partial class Scene_Game
{
    private const string RescueMark = "Rescue mark";

    public void SetRescueMark(MovableUnit unit, float seconds)
    {
        if (unit.unitSkin.OrNull() is not { } skin)
            return;
        if (skin.GameObject.Find(RescueMark)?.GetComponent<TouchUnitLoadingHitMark>() is { } old)
        {
            if (old.touching)
                old.Reset();
            old.GameObject.Destroy();
        }
        if (seconds < 0)
            return;
        var mark = Template.Create<TouchUnitLoadingHitMark>("Prefabs/Field/Rescue", skin.Transform);
        mark.GameObject.SetLayerRecursively(unit.GameObject.Layer);
        mark.GameObject.Name = RescueMark;
        mark.openTimer = seconds;
    }
}
