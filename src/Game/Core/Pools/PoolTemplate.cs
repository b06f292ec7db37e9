using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>What pooled copies are made from: a file of the content or an object of the scene.</summary>
public abstract record PoolTemplate
{
    public abstract string Name { get; }

    /// <summary>Whether the template's own active flag says that a new copy is shown.</summary>
    internal abstract GameObject Copy(Transform parent);

    public static implicit operator PoolTemplate(Template file) => new FromFile(file);

    public static implicit operator PoolTemplate(GameObject original) => new FromObject(original);

    private sealed record FromFile(Template File) : PoolTemplate
    {
        public override string Name => File.Name[(File.Name.LastIndexOf('/') + 1)..];

        internal override GameObject Copy(Transform parent) => File.Create(parent);
    }

    private sealed record FromObject(GameObject Original) : PoolTemplate
    {
        public override string Name => Original.Name;

        internal override GameObject Copy(Transform parent) => Original.Clone(parent);
    }
}
