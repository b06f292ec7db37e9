namespace network;

partial class TGameMap
{
    public bool Contains(int x, int y, int z) => (uint)x < (uint)sizeX && (uint)y < (uint)sizeY && (uint)z < (uint)sizeZ;

    /// <summary>The place of a cell in <see cref="tiles"/>.</summary>
    public int IndexOf(int x, int y, int z) => x + sizeX * (z + sizeZ * y);

    public (int X, int Y, int Z) CellOf(int index) => (index % sizeX, index / (sizeX * sizeZ), index / sizeX % sizeZ);
}
