namespace Hubbub.Game.Core;

/// <summary>Names a picture or a template, and loads it when somebody first wants it.</summary>
public sealed class LazyLoad<T>(string? name, Func<string, T?> load) : IAssetReference
    where T : class
{
    public static readonly LazyLoad<T> None = new(null);

    private T? _asset;

    /// <summary>Something that the content has.</summary>
    public LazyLoad(string? name)
        : this(name, Utility.LoadResource<T>) { }

    /// <summary>None also when the asset turned out to be missing.</summary>
    public string? Name { get; private set; } = name == "" ? null : name;

    public bool HasName => !string.IsNullOrEmpty(Name);

    /// <summary>Asking for it costs nothing: it is there, or there is none.</summary>
    public bool IsSettled => _asset.IsAlive() || !HasName;

    /// <summary>None without a name. What cannot be loaded is asked for only once.</summary>
    public T? Get()
    {
        if (_asset.IsAlive() || string.IsNullOrEmpty(Name))
            return _asset;
        _asset = load(Name);
        if (_asset == null)
            Name = null;
        return _asset;
    }

    public static implicit operator T?(LazyLoad<T>? reference) => reference?.Get();

    public static implicit operator bool(LazyLoad<T>? reference) => reference?.Get() != null;

    object? IAssetReference.Get() => Get();
}

/// <summary>A <see cref="LazyLoad{T}"/> without its type.</summary>
internal interface IAssetReference
{
    string? Name { get; }
    object? Get();
}
