namespace Hubbub.Game.Voxel;

/// <summary>One cell of the chunk being built, with a view of its neighbours.</summary>
internal readonly ref struct CellView(ChunkSurroundings surroundings, int x, int y, int z, BlockDirection direction)
{
    private readonly int _index = ChunkSurroundings.Index(x, y, z);

    public Vector3 Center => new(x, y, z);
    public BlockDirection Direction => direction;

    /// <summary>What the neighbour at a face is.</summary>
    public CellTraits Beyond(CubeFace face) => surroundings.Traits[_index + CornerLight.Step(face)];

    /// <summary>What lies above that neighbour.</summary>
    public CellTraits Above(CubeFace face) => surroundings.Traits[_index + CornerLight.Step(face) + ChunkSurroundings.StepY];

    /// <summary>At which edges of a face its surface ends.</summary>
    public int EndsOf(CubeFace face) => FaceEnds.Find(surroundings, _index, face);

    public Vector4 LightAt(CubeFace face, int corner) => CornerLight.GetVertexColor(surroundings, _index, face, corner);

    public Vector4 OwnLight => CornerLight.GetBlockColor(surroundings, _index);
}
