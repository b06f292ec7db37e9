using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

public static class UnitModels
{
    /// <summary>Makes the model of a unit, standing there as its kind does. Null for a row without a model.</summary>
    public static UnitSkin? SpawnPrefab(this ResourceUnit unit, Transform parent)
    {
        if (unit.prefab.Get()?.Create(parent) is not { } model)
            return null;
        var manners =
            unit.ContainsTag(Tag.ZOMBIE) ? "Zombie"
            : unit.ContainsTag(Tag.MONSTER) ? "Monster"
            : "Avatar";
        model.GetOrAddComponent<AniTrigger>();
        model.GetOrAddComponent<Animator>().Machine = Host.Current.Animators.Find<StateMachine>(manners);
        return model.GetOrAddComponent<UnitSkin>();
    }
}
