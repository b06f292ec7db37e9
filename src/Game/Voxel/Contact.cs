namespace Hubbub.Game.Voxel;

/// <summary>Where something touches a cell: a point on it, and the one on the cell.</summary>
public readonly record struct Contact(Vector3 a, Vector3 b, Vector3i blockPos)
{
    public Vector3 delta => a - b;
    public float sqrDistance => delta.LengthSquared();
}
