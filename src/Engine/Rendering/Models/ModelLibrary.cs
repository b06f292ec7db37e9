namespace Hubbub.Engine.Rendering.Models;

/// <summary>
/// Builds the meshes of models, once for all that are made of the same boxes, and lets go of those that nobody shows any more.
/// </summary>
internal sealed class ModelLibrary
{
    private readonly Dictionary<ModelKey, WeakReference<ModelMeshes>> _known = [];
    private int _nextCleaning = 256;

    public MeshDraft Draft { get; } = new();

    /// <summary>What models look like that bring no material of their own.</summary>
    public Material Material => field ??= new Material("Block");

    /// <summary>Drawn before a see-through model, so that one does not see its own insides.</summary>
    public Material Insides =>
        field ??= new Material("Depth")
        {
            Blend = BlendMode.Alpha,
            Order = -1,
            WritesDepth = true,
        };

    public ModelMeshes Get(ModelGroup model)
    {
        var key = new ModelKey(model);
        if (_known.TryGetValue(key, out var known) && known.TryGetTarget(out var meshes))
            return meshes;

        if (_known.Count >= _nextCleaning)
        {
            foreach (var (old, reference) in _known)
                if (!reference.TryGetTarget(out _))
                    _known.Remove(old);
            _nextCleaning = Math.Max(256, _known.Count * 2);
        }
        meshes = new ModelMeshes(model, Draft);
        _known[key] = new WeakReference<ModelMeshes>(meshes);
        return meshes;
    }
}
