using Hubbub.Engine.Input;
using SkiaSharp;

namespace Hubbub.Game.Voxel;

/// <summary>A kind of block. There is one object for each tile of the game; cells refer to it.</summary>
public abstract class Block
{
    public required string name { get; init; }

    /// <summary>Holds the pictures of all its faces.</summary>
    public required Atlas atlas { get; init; }

    /// <summary>Light goes through, and so does the view: neighbours keep the faces that touch it.</summary>
    public bool alpha { get; private set; }

    /// <summary>The place of <see cref="atlas"/> in the block set, and so the sub-mesh of its faces; -1 when it is not there.</summary>
    public int atlasId { get; private set; } = -1;

    /// <summary>Its place in the block set, which is the id of its tile.</summary>
    public int blockId { get; private set; }

    /// <summary>The light it gives, 0 to 15.</summary>
    public byte light { get; private set; }

    internal CellTraits Traits => CellTraits.Occupied | (alpha ? CellTraits.PassesLight : 0) | Shape;

    private protected virtual CellTraits Shape => CellTraits.None;

    internal void Init(BlockSet blockSet, int blockId)
    {
        alpha = atlas.alpha;
        atlasId = Array.IndexOf(blockSet.atlases, atlas);
        this.blockId = blockId;
    }

    public void SetLight(byte light) => this.light = Math.Min(light, (byte)LightMap.MAX_LIGHT);

    /// <summary>The part of the atlas that stands for the block in lists.</summary>
    public abstract Rect GetPreviewFace();

    /// <summary>Draws that part into a rectangle of the screen, y down. True in the frame in which the mouse is pressed there.</summary>
    public bool DrawPreview(SKCanvas screen, Rect rect)
    {
        var box = SKRect.Create(rect.X, rect.Y, rect.Width, rect.Height);
        if (atlas.texture?.Image is { } image)
        {
            var face = GetPreviewFace();
            var part = SKRect.Create(
                face.X * image.Width,
                (1 - face.Y - face.Height) * image.Height,
                face.Width * image.Width,
                face.Height * image.Height
            );
            screen.DrawImage(image, part, box, SKSamplingOptions.Default);
        }
        var mouse = Inputs.MousePosition;
        return Host.Current.Input.IsPressed(MouseButton.Left) && box.Contains(mouse.X, screen.DeviceClipBounds.Height - mouse.Y);
    }

    /// <summary>Adds the visible faces of one cell to a chunk's mesh.</summary>
    internal abstract void Build(in CellView cell, MeshBuilder mesh);

    /// <summary>Whether the block fills its cell.</summary>
    public virtual bool IsSolid() => false;
}
