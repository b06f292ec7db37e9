using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>Shows where one can walk on its map, which is otherwise hidden. For those who build maps.</summary>
public sealed class NavMeshRenderer : Component
{
    public MeshRenderer? mf { get; private set; }

    protected override void OnStart()
    {
        mf = GetComponent<MeshRenderer>();
        mf?.Mesh = GetComponentInParent<MapRoot>()?.navMesh?.Mesh;
    }
}
