using System.Runtime.CompilerServices;

namespace Hubbub.Game.Voxel;

/// <summary>Some cells of a chunk; both corners belong to it.</summary>
public readonly record struct CellBox(Vector3i Min, Vector3i Max);

/// <summary>
/// Joins the cubes and the water of a chunk into few large boxes. Units that walk over them meet no seams between blocks, and physics has a
/// hundred times less to look through than with the triangles on the screen. Plants keep their triangles.
/// </summary>
public sealed class SolidBoxes
{
    private const CellTraits Boxed = CellTraits.OpaqueCube | CellTraits.ClearCube | CellTraits.Fluid;

    /// <summary>One bit for each cell that no box holds yet, a row of x in each number.</summary>
    private readonly int[] _rows = new int[Chunk.SIZE_Y * Chunk.SIZE_Z];

    public readonly List<CellBox> Boxes = [];

    public void Find(Chunk chunk)
    {
        Boxes.Clear();
        if (chunk.BlockCount == 0)
            return;
        ReadRows(chunk);
        for (var y = chunk.LowestLayer; y < Chunk.SIZE_Y; y++)
        for (var z = 0; z < Chunk.SIZE_Z; z++)
            while (RowAt(y, z) != 0)
                Boxes.Add(TakeBox(y, z));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void ReadRows(Chunk chunk)
    {
        var traits = chunk.map.blockSet.Traits;
        Array.Clear(_rows);
        for (var i = 0; i < chunk.Cells.Length; i++)
            if ((traits[chunk.Cells[i] >> 2] & Boxed) != 0)
                _rows[i >> Chunk.SIZE_X_BITS] |= 1 << (i & Chunk.SIZE_X - 1);
    }

    /// <summary>The longest run of the row, made as deep and then as high as the cells beside it allow.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private CellBox TakeBox(int y, int z)
    {
        var left = int.TrailingZeroCount(RowAt(y, z));
        var width = int.TrailingZeroCount(~(RowAt(y, z) >> left));
        var run = (1 << width) - 1 << left;

        var back = z;
        while (back + 1 < Chunk.SIZE_Z && (RowAt(y, back + 1) & run) == run)
            back++;
        var top = y;
        while (top + 1 < Chunk.SIZE_Y && IsLayerFull(top + 1, z, back, run))
            top++;

        for (var takenY = y; takenY <= top; takenY++)
        for (var takenZ = z; takenZ <= back; takenZ++)
            RowAt(takenY, takenZ) &= ~run;
        return new CellBox(new Vector3i(left, y, z), new Vector3i(left + width - 1, top, back));
    }

    private bool IsLayerFull(int y, int fromZ, int toZ, int run)
    {
        for (var z = fromZ; z <= toZ; z++)
            if ((RowAt(y, z) & run) != run)
                return false;
        return true;
    }

    private ref int RowAt(int y, int z) => ref _rows[z << Chunk.SIZE_Y_BITS | y];
}
