namespace Hubbub.Game.Core;

/// <summary>Names a picture or a template, and loads it when somebody first wants it.</summary>
public sealed class LazyLoad<T>(string? name) : IAssetReference where T : class
{
    public static readonly LazyLoad<T> None = new(null);

    private string? _name = name;
    private T? _asset;

    /// <summary>False also when the asset turned out to be missing.</summary>
    public bool HasName => !string.IsNullOrEmpty(_name);

    /// <summary>None without a name. What cannot be loaded is asked for only once.</summary>
    public T? Get()
    {
        if (_asset.IsAlive() || string.IsNullOrEmpty(_name)) return _asset;
        _asset = Utility.LoadResource<T>(_name);
        if (_asset == null) _name = null;
        return _asset;
    }

    public static implicit operator T?(LazyLoad<T>? reference) => reference?.Get();

    object IAssetReference.To(string name) => new LazyLoad<T>(name);
}

/// <summary>A <see cref="LazyLoad{T}"/> without its type.</summary>
internal interface IAssetReference
{
    /// <summary>A reference of the same kind to something else.</summary>
    object To(string name);
}
