namespace Hubbub.Game.Core;

/// <summary>Hides its object from players: only a build for developers shows it.</summary>
public sealed class VisibleInDev : Component
{
    protected override void OnStart() => GameObject.SetActive(Debug.isDebugBuild);
}
