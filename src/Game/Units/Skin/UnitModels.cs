using Hubbub.Engine.Animation;
using Hubbub.Engine.Physics;

namespace Hubbub.Game.Units;

/// <summary>Makes the models of unit rows. Any model can be one: what it lacks for that is added here.</summary>
public static class UnitModels
{
    /// <summary>As wide as a head, so that what the crosshair is on gets hit.</summary>
    private const float BodyRadius = 0.5f;

    /// <summary>Wide models are round at their sides.</summary>
    private const float Girth = 0.4f;

    /// <summary>The model for a menu or the lobby, standing idle. None for a row without a model.</summary>
    /// <param name="isHuman">It holds the weapon <paramref name="weapon1ID"/>.</param>
    public static GameObject? SpawnPrefab(
        this ResourceUnit unit,
        Transform parent,
        Vector3 position,
        bool isHuman,
        int weapon1ID,
        string layerName
    )
    {
        if (unit.prefab.Get() is not { } template || ObjectPoolManager.LoadGameObject(template, parent) is not { } model)
            return null;
        model.Transform.LocalPosition = position;
        model.SetActive(true);
        var skin = Animate(model, unit);
        skin.animator.Set(Constants.keyLowerState, 0);
        skin.animator.SetTrigger(Constants.keyStay);
        if (isHuman)
            skin.Hold(new TItem { id = -1, dataID = weapon1ID });
        model.SetLayerRecursively(Layers.Find(layerName));
        return model;
    }

    /// <summary>The skin of an unarmed preview at its parent's origin, on its parent's layer.</summary>
    public static UnitSkin? SpawnSkin(this ResourceUnit unit, Transform parent)
    {
        var model = unit.SpawnPrefab(parent, Vector3.Zero, isHuman: true, weapon1ID: 0, Constants.Layers.PLAYERS);
        model?.SetLayerRecursively(parent.GameObject.Layer);
        return model?.GetComponent<UnitSkin>();
    }

    /// <summary>
    /// The model of a unit in a match, with a body that weapons can hit unless its row has no width. None for a row without a model.
    /// </summary>
    public static UnitSkin? CreateModel(this ResourceUnit unit, Transform parent)
    {
        if (unit.prefab.Get()?.Create(parent) is not { } model)
            return null;
        model.Transform.LocalPosition = Vector3.Zero;
        model.SetLayerRecursively(parent.GameObject.Layer);
        if (unit.width > 0 && model.GetComponentInChildren<IHitMark>(includeInactive: true) == null)
            AddBody(model, unit);
        return Animate(model, unit);
    }

    private static UnitSkin Animate(GameObject model, ResourceUnit unit)
    {
        model.GetOrAddComponent<AniTrigger>();
        model.GetOrAddComponent<Animator>().Machine = Host.Current.Animators.Find<StateMachine>(MachineOf(unit));
        var skin = model.GetOrAddComponent<UnitSkin>();
        model.GetOrAddComponent<HumanFSM>();
        return skin;
    }

    private static string MachineOf(ResourceUnit unit)
    {
        if (unit.ContainsTag(Tag.ZOMBIE))
            return "Zombie";
        return unit.ContainsTag(Tag.MONSTER) ? "Monster" : "Avatar";
    }

    private static void AddBody(GameObject model, ResourceUnit unit)
    {
        var scale = model.Transform.LocalScale.Y;
        var body = model.AddComponent<CapsuleCollider>();
        body.IsTrigger = true;
        body.Radius = Math.Max(BodyRadius, unit.width * Girth) / scale;
        body.Height = unit.height / scale;
        body.Center = new Vector3(0, body.Height / 2, 0);
        var mark = model.AddComponent<HitMark>();
        mark.bodyPart = "Body";
        mark.HitFX = ObjectPoolManager.Load("Prefabs/Effects/INGAME/Hit");
    }
}
