namespace Hubbub.Game.Voxel;

/// <summary>A picture with the faces of many blocks, cut into equal tiles, and how it is drawn.</summary>
public sealed class Atlas
{
    public int width { get; init; } = 1;
    public int height { get; init; } = 1;

    /// <summary>The picture has transparent parts, so its blocks let light through.</summary>
    public bool alpha { get; init; }

    public float GetTileSizeX() => 1f / width;
    public float GetTileSizeY() => 1f / height;
}
