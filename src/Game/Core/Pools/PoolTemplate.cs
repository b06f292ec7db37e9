using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>What pooled copies are made from: a file of the content or an object of the scene.</summary>
public abstract record PoolTemplate
{
    /// <summary>How many copies it wants made ahead of use; 0 when it is not poolable.</summary>
    internal abstract int ReserveCount { get; }

    /// <summary>The copy has the template's own active flag.</summary>
    internal abstract GameObject Copy(Transform parent);

    public static implicit operator PoolTemplate(Template file) => new FromFile(file);

    public static implicit operator PoolTemplate(GameObject original) => new FromObject(original);

    private sealed record FromFile(Template File) : PoolTemplate
    {
        internal override int ReserveCount
        {
            get
            {
                var sample = File.Create(null, active: false); // a file has no components to ask
                var count = sample.GetComponent<GameObjectPool>()?.reserveCount ?? 0;
                sample.DestroyNow();
                return count;
            }
        }

        internal override GameObject Copy(Transform parent) => File.Create(parent);
    }

    private sealed record FromObject(GameObject Original) : PoolTemplate
    {
        internal override int ReserveCount => Original.GetComponent<GameObjectPool>()?.reserveCount ?? 0;

        internal override GameObject Copy(Transform parent) => Original.Clone(parent);
    }
}
