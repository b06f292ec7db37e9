using Hubbub.Engine.Rendering.Graphics;

namespace Hubbub.Engine.Rendering;

/// <summary>Shows a mesh, each sub-mesh with the material of the same place; the last material serves for all further ones.</summary>
public sealed class MeshRenderer : Visual
{
    private Material[] _own = [];

    /// <summary>May be shared by many renderers.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    }

    /// <summary>May be shared by many renderers: a change shows on all of them.</summary>
    public Material[] Materials
    {
        get;
        set
        {
            field = value;
            Touch();
        }
    } = [];

    /// <summary>The first material.</summary>
    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value == null ? [] : [value];
    }

    /// <summary>The first material, as a copy that only this renderer shows. It is made when first asked for.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (Materials.Length == 0)
                throw new InvalidOperationException($"{this} has no material.");
            if (_own != Materials)
                Materials = _own = [.. Materials.Select(material => material.Copy())];
            return _own[0];
        }
    }

    internal override Kept Rest => Kept.Cut;

    internal override bool IsInWay(DrawList list) => list.CutsBlocks;

    private protected override Ball Measure() => Ball.Around(Mesh?.Bounds ?? default, World);

    internal override void Collect(DrawList list) => Collect(list, shadows: false);

    /// <summary>Light goes through what is not solid all over.</summary>
    internal override void CollectShadow(DrawList list) => Collect(list, shadows: true);

    private void Collect(DrawList list, bool shadows)
    {
        if (Mesh is not { IsAlive: true } || Materials.Length == 0)
            return;
        for (var i = 0; i < Mesh.SubMeshCount; i++)
        {
            var material = Materials[Math.Min(i, Materials.Length - 1)];
            if (!shadows || material.Blend == BlendMode.Opaque)
                list.Add(Mesh, i, material, this);
        }
    }
}
