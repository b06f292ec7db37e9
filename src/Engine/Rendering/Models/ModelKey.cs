/*
 * Flattens a tree of groups and boxes into one row of floats and compares models by it, so that
 * ModelLibrary finds meshes it has already built. The numbers are copied out once, so a later
 * change to the model leaves its key in the dictionary valid.
 */
using System.Runtime.InteropServices;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>All numbers of a model in a row: two models with equal rows look the same.</summary>
internal sealed class ModelKey : IEquatable<ModelKey>
{
    private readonly float[] _numbers;
    private readonly int _hash;

    public ModelKey(ModelGroup model)
    {
        var numbers = new List<float>();
        Add(numbers, model);
        _numbers = [.. numbers];
        var hash = new HashCode();
        hash.AddBytes(MemoryMarshal.AsBytes<float>(_numbers));
        _hash = hash.ToHashCode();
    }

    public bool Equals(ModelKey? other) => other != null && _hash == other._hash && _numbers.AsSpan().SequenceEqual(other._numbers);

    public override bool Equals(object? obj) => Equals(obj as ModelKey);

    public override int GetHashCode() => _hash;

    private static void Add(List<float> numbers, ModelGroup group)
    {
        // The two counts show where boxes end and inner groups begin, which keeps differently
        // nested trees apart.
        numbers.AddRange([
            group.At.X,
            group.At.Y,
            group.At.Z,
            group.Turn.X,
            group.Turn.Y,
            group.Turn.Z,
            group.Scale,
            group.Boxes.Count,
            group.Groups.Count,
        ]);
        // Whatever shapes the mesh has to be listed here, or different models would share one.
        // Alpha is left out, as BoxMesher overwrites it.
        foreach (var box in group.Boxes)
            numbers.AddRange([
                box.Color.R,
                box.Color.G,
                box.Color.B,
                box.Size.X,
                box.Size.Y,
                box.Size.Z,
                box.At.X,
                box.At.Y,
                box.At.Z,
                box.Round ?? -1,
                box.Glow ? 1 : 0,
                box.Dye,
            ]);
        foreach (var inner in group.Groups)
            Add(numbers, inner);
    }
}
