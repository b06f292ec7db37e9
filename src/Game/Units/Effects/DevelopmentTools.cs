namespace Hubbub.Game.Units;

/// <summary>Keeps its object across changes of scene.</summary>
public sealed class DestroyTest : Component
{
    protected override void OnStart() => Host.Current.Scenes.Keep(GameObject);
}

/// <summary>Marks a place for authors of maps. In play it does nothing.</summary>
public sealed class Gizmo : Component
{
    public float gizmoSize = 0.75f;
    public Color gizmoColor = new(1, 0.92156863f, 0.015686275f, 1);
}

/// <summary>The root of a set-up for taking pictures of models. It removes itself from a running game.</summary>
public sealed class PreviewStudio : Component
{
    protected override void OnCreate() => GameObject.Destroy();
}
