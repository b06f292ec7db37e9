using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

// Those whom a friend can help up.
public sealed partial class Scene_Game
{
    public void RefreshRescue(MovableUnit unit)
    {
        if (unit.unitSkin.OrNull() is not { } skin)
            return;
        if (skin.GetComponentInChildren<TouchUnitLoadingHitMark>() is { } old)
        {
            if (old.touching)
                old.Reset();
            old.GameObject.Destroy();
        }
        if (unit.tunit.rescueDelay <= 0)
            return;
        var mark = Template.Create<TouchUnitLoadingHitMark>("Prefabs/Field/Rescue", skin.Transform);
        mark.GameObject.SetLayerRecursively(unit.GameObject.Layer);
        mark.openTimer = unit.tunit.rescueDelay;
    }
}
