namespace Hubbub.Engine.Templates;

/// <summary>Names what is likely to be opened from a scene, so that its files are worked out in spare time and not at the click.</summary>
public sealed class Preload : Component
{
    /// <summary>The likeliest first. Those that they name in turn follow by themselves.</summary>
    public List<Template> Templates { get; set; } = [];

    protected internal override void OnStart()
    {
        if (!Host.Current.Renderer.IsWatched)
            return;
        foreach (var template in Templates)
            template.Preload();
    }
}
