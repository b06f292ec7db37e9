using Hubbub.Engine.Templates;

namespace Hubbub.Game.Items;

/// <summary>A pooled cut-scene that stands in the world where its template put it.</summary>
public abstract class Cinematic_Base : GameObjectPool
{
    private Vector3 _templatePosition;
    private Quaternion _templateRotation;

    /// <summary>Null when the template is missing or is something else, such as the model of a hat.</summary>
    protected static T? Spawn<T>(Template? template)
        where T : Cinematic_Base
    {
        if (template == null || ObjectPoolManager.LoadGameObject(template, parent: null) is not { } spawned)
            return null;
        if (spawned.GetComponent<T>() is not { } cinematic)
        {
            GameObjectManager.Instance.Dismiss(spawned);
            return null;
        }

        Host.Current.Scenes.MoveToActive(spawned); // the pool outlives the scene
        cinematic.Transform.LocalPosition = cinematic._templatePosition;
        cinematic.Transform.LocalRotation = cinematic._templateRotation;
        return cinematic;
    }

    protected override void OnCreate()
    {
        _templatePosition = Transform.LocalPosition;
        _templateRotation = Transform.LocalRotation;
    }
}
